import { type FormEvent, useState } from 'react';
import { cloudBaseUrl, DEFAULT_CLOUD_URL, setCloudBaseUrl } from '../cloud/cloudRequest.ts';
import { Button } from '../kit/Button.tsx';
import { TextInput } from '../kit/fields/TextField.tsx';
import { Note } from '../kit/Note.tsx';
import { translate } from '../kit/texts/translate.ts';
import { errorText } from '../kit/useRequest.ts';
import styles from './Settings.module.css';

/** The address of the account service. An empty field leads back to the program's own. */
export function ServerForm({ onSaved }: { onSaved?: () => void }) {
  const [typed, setTyped] = useState(cloudBaseUrl);
  const [error, setError] = useState<string>();
  const submit = (event: FormEvent) => {
    event.preventDefault();
    try {
      setCloudBaseUrl(typed);
      setTyped(cloudBaseUrl());
      setError(undefined);
      onSaved?.();
    } catch (refusal) {
      setError(errorText(refusal));
    }
  };
  return (
    <form noValidate onSubmit={submit}>
      <div className={styles.row}>
        <TextInput
          className={styles.grow}
          aria-label={translate('account.server')}
          aria-invalid={error !== undefined}
          type="url"
          placeholder={DEFAULT_CLOUD_URL}
          value={typed}
          onChange={setTyped}
        />
        <Button type="submit" disabled={typed.trim() === cloudBaseUrl()}>
          {translate('account.save')}
        </Button>
      </div>
      {error && <Note kind="error">{error}</Note>}
    </form>
  );
}
