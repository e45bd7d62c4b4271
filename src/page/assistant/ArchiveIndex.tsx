/*
 * Shows the counts of the proposal archive and offers three actions: updating the index, sending a
 * trial batch, and sending all files whose text is read. The counts come from the status passed
 * in. Each action posts to the local service and then asks for the status again, which is how the
 * numbers shown here move on.
 */
import { useState } from 'react';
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
  const { index, job, archiveFolder } = status;
  const { queued = 0, done = 0, error = 0, skipped = 0, units } = index;
  // Counts missing from the status are taken as 0, so the sums below never become NaN.
  const { new: unread = 0, text = 0 } = index;
  // Text stays read when a file moves on to the queue or is done, so all three states count. With
  // 10 new, 5 text, 3 queued, 20 done, 1 error and 1 skipped, 28 are read and 40 are in the
  // archive.
  const read = text + queued + done;
  const all = unread + read + error + skipped;
  const [sending, setSending] = useState<'trial' | 'all'>();
  const canSend = usable && text > 0 && !sending;
  const start = async (path: string, body: object) => {
    // A failure is told and ends here, so the status is asked for either way and submit always
    // gets to clear its sending mark.
    await localPost(path, body).catch((failure) => tell(serviceFault(failure)));
    askStatus();
  };
  // Scans are sent as they are, which may take minutes.
  const submit = async (mode: 'trial' | 'all') => {
    setSending(mode);
    // Spreading false adds nothing, so n goes along only with a trial.
    await start('/api/index/submit', { mode, ...(mode === 'trial' && { n: 50 }) });
    setSending(undefined);
  };
  const submitAll = async () => {
    const question = `Отправить в разбор ${num(text)} файлов? По оценке это несколько долларов; результат — в течение часа.`;
    if (await ask(question)) submit('all');
  };
  return (
    <section className={styles.index} aria-label="База КП">
      <p>
        Файлов в архиве: {num(all)} · текст прочитан: {num(read)} · в разборе: {num(queued)} · разобрано:{' '}
        {num(done)} (агрегатов: {num(units)}) · не читается: {num(error + skipped)}
      </p>
      {job && <p>{jobText(job)}</p>}
      {all === 0 && (
        <Note>
          Положите прошлые КП в папку <code>{archiveFolder}</code>, по папке на каждый год, например «2025
          ГОД», и обновите базу.
        </Note>
      )}
      <div className={styles.indexTools}>
        <Button onClick={() => start('/api/index/update', {})}>Обновить базу (новые файлы)</Button>
        <Button busy={sending === 'trial'} disabled={!canSend} onClick={() => submit('trial')}>
          Проба: разобрать 50 КП
        </Button>
        <Button busy={sending === 'all'} disabled={!canSend} onClick={submitAll}>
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
  // An error goes before a result, so a job that has both is shown as failed.
  if (error !== undefined) return `${name}: ошибка — ${error}`;
  // A total of 0 is shown as an ellipsis: 3 done of 0 reads "3 из …", and 3 done of 10 reads "3 из
  // 10".
  return `${name}: ${result === undefined ? `${num(done)} из ${total === 0 ? '…' : num(total)}` : 'готово'}`;
}
