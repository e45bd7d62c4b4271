/*
 * Shows who is signed in, with a button to sign out, and below it two cards that unfold into small
 * forms for a new password and for deleting the account. Each form keeps its own fields and calls
 * `useRequest` for itself, which tells it whether a request is running and what went wrong.
 * Submitting passes the typed values through `run` to the account functions. The password card
 * also waits for the result, since it has a success of its own to report.
 */
import { type FormEvent, useState } from 'react';
import { Button } from '../kit/Button.tsx';
import { FieldStack } from '../kit/Field.tsx';
import { Note } from '../kit/Note.tsx';
import { PasswordField } from '../kit/PasswordField.tsx';
import { translate } from '../kit/texts/translate.ts';
import { changePassword, deleteAccount, signOut } from './account.ts';
import { useAccount } from './accountRecord.ts';
import { isPassword } from './credentials.ts';
import styles from './Settings.module.css';
import { SettingsCard } from './SettingsCard.tsx';
import { useRequest } from './useRequest.ts';

/** The account that is signed in: the way out, its password, its end. */
export function AccountCard() {
  // The address comes from the account record, while the two cards below take nothing from this
  // component.
  const { email } = useAccount();
  return (
    <>
      <SettingsCard>
        <div className={`${styles.row} ${styles.apart}`}>
          <div>
            <strong>{email}</strong>
            <p className={styles.lead}>{translate('set.acc.lead')}</p>
          </div>
          <Button icon="logout" onClick={signOut}>
            {translate('account.signOut')}
          </Button>
        </div>
      </SettingsCard>
      <PasswordCard />
      <DeleteCard />
    </>
  );
}

function PasswordCard() {
  // 'closed' shows the button, 'open' the form, and 'done' the button again with the confirmation
  // above it. From 'done' the form can be opened once more, which also takes the confirmation
  // away.
  const [state, setState] = useState<'closed' | 'open' | 'done'>('closed');
  const [old, setOld] = useState('');
  const [next, setNext] = useState('');
  const { busy, error, run } = useRequest();
  const [tried, setTried] = useState(false);
  // Worked out anew at each render: nothing is marked before the first attempt, and after it the
  // message goes away as soon as the new password fits.
  const wrong = tried && !isPassword(next) ? translate('account.passwordWrong') : undefined;

  const submit = async (event: FormEvent) => {
    // Without this the browser would send the form itself and load the page anew.
    event.preventDefault();
    setTried(true);
    // The order matters: a new password that does not fit ends here before any request is made. If
    // `run` reports a failure, the form stays open with what was typed, and `error` shows the
    // reason.
    if (!isPassword(next) || !(await run(() => changePassword(old, next)))) return;
    // After a success the passwords are not kept in the state. `tried` has to go back as well, or
    // the emptied field could be marked as wrong when the form is opened again.
    setOld('');
    setNext('');
    setTried(false);
    setState('done');
  };
  return (
    <SettingsCard title={translate('set.acc.passTitle')}>
      {state === 'done' && <Note kind="ok">{translate('set.acc.passDone')}</Note>}
      {state !== 'open' ? (
        <div>
          <Button onClick={() => setState('open')}>{translate('set.acc.passTitle')}…</Button>
        </div>
      ) : (
        <form noValidate onSubmit={submit} className={styles.half}>
          <FieldStack>
            <PasswordField
              label={translate('set.acc.passOld')}
              value={old}
              onChange={setOld}
              autoComplete="current-password"
              required
              autoFocus
            />
            <PasswordField
              label={translate('set.acc.passNew')}
              value={next}
              onChange={setNext}
              error={wrong}
              autoComplete="new-password"
              minLength={8}
              required
            />
            {error && <Note kind="error">{error}</Note>}
            <div className={styles.row}>
              <Button type="submit" look="main" disabled={busy || old === ''}>
                {busy ? '…' : translate('set.acc.passGo')}
              </Button>
              <Button look="quiet" onClick={() => setState('closed')}>
                {translate('company.cancel')}
              </Button>
            </div>
          </FieldStack>
        </form>
      )}
    </SettingsCard>
  );
}

function DeleteCard() {
  const [open, setOpen] = useState(false);
  const [password, setPassword] = useState('');
  const { busy, error, run } = useRequest();
  // The result is not used here: while the request runs the button is disabled, and a refusal
  // shows through `error` with the form still open.
  const submit = (event: FormEvent) => {
    event.preventDefault();
    run(() => deleteAccount(password));
  };
  // Cancelling forgets the password too, so a card that is opened again starts empty and with its
  // button disabled.
  const close = () => {
    setPassword('');
    setOpen(false);
  };
  return (
    <SettingsCard title={translate('account.delete')} lead={translate('set.acc.deleteHint')}>
      {!open ? (
        <div>
          <Button onClick={() => setOpen(true)}>{translate('account.delete')}…</Button>
        </div>
      ) : (
        <form noValidate onSubmit={submit} className={styles.half}>
          <FieldStack>
            <PasswordField
              label={translate('account.passwordShort')}
              value={password}
              onChange={setPassword}
              autoComplete="current-password"
              required
              autoFocus
            />
            {error && <Note kind="error">{error}</Note>}
            <div className={styles.row}>
              <Button type="submit" look="danger" disabled={busy || password === ''}>
                {busy ? '…' : translate('account.deleteGo')}
              </Button>
              <Button look="quiet" onClick={close}>
                {translate('company.cancel')}
              </Button>
            </div>
          </FieldStack>
        </form>
      )}
    </SettingsCard>
  );
}
