import type { AssistantStatus, Job } from '../../assistant/messages.ts';
import { num } from '../../core/text/numbers.ts';
import { ask, tell } from '../kit/ask.tsx';
import { Button } from '../kit/Button.tsx';
import { Note } from '../kit/Note.tsx';
import { askStatus, serviceFault } from '../settings/assistant/assistantService.ts';
import { localPost } from '../store/storeRequest.ts';
import styles from './Assistant.module.css';

/** How far the archive of past proposals is read, and what reads more of it. */
export function ArchiveIndex({ status, usable }: { status: AssistantStatus; usable: boolean }) {
  const { index, job } = status;
  const { queued = 0, done = 0, error = 0, skipped = 0, units } = index;
  const { new: unread = 0, text = 0 } = index;
  const read = text + queued + done;
  const start = async (path: string, body: object) => {
    await localPost(path, body).catch((failure) => tell(serviceFault(failure)));
    askStatus();
  };
  const submitAll = async () => {
    const question = `Отправить в разбор ${num(text)} файлов? По оценке это несколько долларов; результат — в течение часа.`;
    if (await ask(question)) start('/api/index/submit', { mode: 'all' });
  };
  return (
    <section className={styles.index} aria-label="База КП">
      <p>
        Файлов в архиве: {num(unread + read + error + skipped)} · текст прочитан: {num(read)} · в разборе:{' '}
        {num(queued)} · разобрано: {num(done)} (агрегатов: {num(units)}) · не читается: {num(error + skipped)}
      </p>
      {job && <p>{jobText(job)}</p>}
      <div className={styles.indexTools}>
        <Button onClick={() => start('/api/index/update', {})}>Обновить базу (новые файлы)</Button>
        <Button
          disabled={!usable || text === 0}
          onClick={() => start('/api/index/submit', { mode: 'trial', n: 50 })}
        >
          Проба: разобрать 50 КП
        </Button>
        <Button disabled={!usable || text === 0} onClick={submitAll}>
          Разобрать весь архив
        </Button>
      </div>
      <Note>
        Чтение текста — на этом компьютере, бесплатно. Разбор делает Claude Haiku 5.5 пакетом со скидкой 50 %;
        результаты забираются сами, обычно в течение часа. Индекс лежит рядом с архивом КП (папка ai-index).
      </Note>
    </section>
  );
}

function jobText({ name, done, total, result, error }: Job): string {
  if (error !== undefined) return `${name}: ошибка — ${error}`;
  return `${name}: ${result === undefined ? `${num(done)} из ${total === 0 ? '…' : num(total)}` : 'готово'}`;
}
