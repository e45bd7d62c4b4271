import { type FormEvent, useEffect, useRef, useState } from 'react';
import type { KeyStatus } from '../../../assistant/messages.ts';
import { KEY_PREFIX } from '../../../core/assistant/attachments.ts';
import { Button } from '../../kit/Button.tsx';
import { FieldStack } from '../../kit/fields/Field.tsx';
import { PasswordField } from '../../kit/fields/PasswordField.tsx';
import { Note } from '../../kit/Note.tsx';
import { localPost } from '../../store/storeRequest.ts';
import styles from '../Settings.module.css';
import { AI_ADDRESSES } from './aiAddresses.ts';
import { askStatus, serviceFault } from './assistantService.ts';
import { extractApiKey } from './extractApiKey.ts';

const OFFLINE = 'Ключ сохранён, но проверить его не удалось: нет связи с Claude API. Проверьте интернет.';
const REFUSED =
  'Ключ сохранён, но Claude API его не принял. Проверьте, что ключ скопирован целиком и на счёте есть деньги.';

export interface ApiKeyEditorProps {
  /** Where the key is kept. */
  secretsFile: string;
  /** Called when the key is stored and works. */
  onSaved: () => void;
}

/** How to get a key of the vendor, and the field for it. */
export function ApiKeyEditor({ secretsFile, onSaved }: ApiKeyEditorProps) {
  const [typed, setTyped] = useState('');
  const [refusal, setRefusal] = useState<string>();
  const [busy, setBusy] = useState(false);
  const key = extractApiKey(typed);
  const form = useRef<HTMLFormElement>(null);
  useEffect(() => {
    form.current!.scrollIntoView({ block: 'end' });
  }, []);
  const save = async (event: FormEvent) => {
    event.preventDefault();
    if (!key) return;
    setRefusal(undefined);
    setBusy(true);
    try {
      const { key: state } = await localPost<{ key: KeyStatus }>('/api/key', { key });
      setTyped('');
      await askStatus();
      if (state === 'ok') onSaved();
      else setRefusal(state === 'offline' ? OFFLINE : REFUSED);
    } catch (error) {
      setRefusal(serviceFault(error));
    } finally {
      setBusy(false);
    }
  };
  return (
    <form ref={form} noValidate onSubmit={save} className={styles.column}>
      <h4>Как получить ключ Anthropic API</h4>
      <ol>
        <li>
          Откройте{' '}
          <a href={AI_ADDRESSES.console} target="_blank" rel="noreferrer">
            {new URL(AI_ADDRESSES.console).host}
          </a>{' '}
          и войдите или зарегистрируйтесь (лучше на рабочую почту).
        </li>
        <li>
          Раздел <em>Billing</em> (Оплата): пополните баланс, например на $20. Там же в <em>Limits</em>{' '}
          поставьте месячный лимит расхода.
        </li>
        <li>
          Раздел <em>API Keys</em> → <em>Create Key</em>, название «Kelvora». Скопируйте ключ: он начинается с{' '}
          <code>{KEY_PREFIX}</code> и показывается один раз.
        </li>
        <li>
          Вставьте ключ сюда и нажмите «Сохранить». Он запишется только на этом компьютере, в файл{' '}
          <code>{secretsFile}</code>, вне папки проектов. На втором компьютере ключ нужно ввести так же.
        </li>
      </ol>
      <FieldStack className={styles.keyRow}>
        <PasswordField
          label="Ключ"
          autoComplete="off"
          autoFocus
          placeholder={`${KEY_PREFIX}…`}
          value={typed}
          onChange={setTyped}
        />
        <Button type="submit" look="main" busy={busy} disabled={!key}>
          Сохранить
        </Button>
      </FieldStack>
      {typed.trim() !== '' && !key && (
        <Note kind="warn">
          Во вставленном тексте нет ключа: он начинается с <code>{KEY_PREFIX}</code> и намного длиннее.
          Скопируйте ключ целиком и вставьте заново.
        </Note>
      )}
      {refusal && <Note kind="error">{refusal}</Note>}
      <Note>
        Claude API доступен не во всех странах. Если консоль не даёт зарегистрироваться или оплатить, помощник
        работает и через сервер Кельвора: выберите его выше. Ключ никуда, кроме Anthropic, не отправляется;
        отозвать его можно в той же консоли.
      </Note>
    </form>
  );
}
