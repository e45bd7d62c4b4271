/*
 * Shows who is signed in, with a way to sign out, and offers two rarer actions: changing the
 * password and deleting the account. Both actions run through one shared form, which keeps track
 * of whether it is open, of the request under way and of its error. What is typed stays in the
 * card around that form, which passes the request down as a closure over it. A successful request
 * or a cancel closes the form and tells the card to empty its fields; a refusal leaves everything
 * in place.
 */
import { type FormEvent, type ReactNode, useState } from 'react';
import { changePassword, deleteAccount, signOut } from '../cloud/account.ts';
import { useAccount } from '../cloud/accountRecord.ts';
import { isPassword } from '../cloud/credentials.ts';
import { Button } from '../kit/Button.tsx';
import { classes } from '../kit/classes.ts';
import { FieldStack } from '../kit/fields/Field.tsx';
import { PasswordField } from '../kit/fields/PasswordField.tsx';
import { Note } from '../kit/Note.tsx';
import { translate } from '../kit/texts/translate.ts';
import { useRequest } from '../kit/useRequest.ts';
import styles from './Settings.module.css';
import { SettingsCard } from './SettingsCard.tsx';

/** The account that is signed in: the way out, its password, its end. */
export function AccountCard() {
  const { email } = useAccount();
  return (
    <>
      <SettingsCard>
        <div className={classes(styles.row, styles.apart)}>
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

/**
 * The old password only has to be present, while the new one must pass isPassword. An old password
 * that would not be accepted as a new one can therefore still be replaced.
 */
function PasswordCard() {
  const [old, setOld] = useState('');
  const [next, setNext] = useState('');
  return (
    <FormCard
      title={translate('set.acc.passTitle')}
      go={translate('set.acc.passGo')}
      isReady={old !== '' && isPassword(next)}
      request={() => changePassword(old, next)}
      done={translate('set.acc.passDone')}
      onClosed={() => {
        // This state belongs to the card, which stays mounted when the form disappears. Without
        // the reset, both passwords would be back in the fields at the next opening.
        setOld('');
        setNext('');
      }}
    >
      <PasswordField
        label={translate('set.acc.passOld')}
        value={old}
        onChange={setOld}
        autoComplete="current-password"
        autoFocus
      />
      <PasswordField
        label={translate('set.acc.passNew')}
        value={next}
        onChange={setNext}
        autoComplete="new-password"
      />
    </FormCard>
  );
}

/**
 * Gives no `done` text, so after a success the card falls back to its opening button without a
 * note.
 */
function DeleteCard() {
  const [password, setPassword] = useState('');
  return (
    <FormCard
      title={translate('account.delete')}
      lead={translate('set.acc.deleteHint')}
      go={translate('account.deleteGo')}
      look="danger"
      isReady={password !== ''}
      request={() => deleteAccount(password)}
      onClosed={() => setPassword('')}
    >
      <PasswordField
        label={translate('account.passwordShort')}
        value={password}
        onChange={setPassword}
        autoComplete="current-password"
        autoFocus
      />
    </FormCard>
  );
}

interface FormCardProps {
  title: string;
  lead?: string;
  /** Text of the button that sends the form. */
  go: string;
  look?: 'main' | 'danger';
  isReady: boolean;
  /**
   * Takes no arguments: the cards build it anew on each render, so it sends the values that the
   * fields hold at that moment.
   */
  request: () => Promise<void>;
  /** Stands in place of the form after it has succeeded. */
  done?: string;
  /** Called when the form has gone: what was typed in it should go, too. */
  onClosed: () => void;
  children: ReactNode;
}

/** Something rare: its button opens the form that does it. A refused form keeps what was typed. */
function FormCard(props: FormCardProps) {
  const { title, lead, go, look = 'main', isReady, request, done, onClosed, children } = props;
  // Undefined means that the form has not been opened yet, which differs from 'closed'. Only after
  // the first opening does the button ask for focus when it returns; starting with 'closed' would
  // make both cards grab the focus as the page appears.
  const [state, setState] = useState<'closed' | 'open' | 'done'>();
  const { busy, error, run, forget } = useRequest();
  // The one way out for both success and cancel. The request's error is kept here and not in the
  // form, so it has to be forgotten too, or it would greet whoever opens the form again.
  const close = (next: 'closed' | 'done') => {
    setState(next);
    forget();
    onClosed();
  };
  const submit = async (event: FormEvent) => {
    // Keeps the browser from sending the form itself, which would load the page anew.
    event.preventDefault();
    // Any other outcome leaves the state at 'open' and skips onClosed, so the error appears below
    // fields that are still filled.
    if (await run(request)) close('done');
  };
  return (
    <SettingsCard title={title} {...(lead && { lead })}>
      {state === 'done' && done && <Note kind="ok">{done}</Note>}
      {state !== 'open' ? (
        <div>
          {/* Whoever has left the form goes on from the button that had opened it. */}
          <Button autoFocus={state !== undefined} onClick={() => setState('open')}>
            {title}…
          </Button>
        </div>
      ) : (
        <form noValidate onSubmit={submit} className={styles.half}>
          <FieldStack>
            {children}
            {error && <Note kind="error">{error}</Note>}
            <div className={styles.row}>
              <Button type="submit" look={look} disabled={busy || !isReady}>
                {busy ? '…' : go}
              </Button>
              <Button look="quiet" onClick={() => close('closed')}>
                {translate('company.cancel')}
              </Button>
            </div>
          </FieldStack>
        </form>
      )}
    </SettingsCard>
  );
}
