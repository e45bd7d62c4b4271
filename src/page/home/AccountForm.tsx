/*
 * One form serves four ways in: signing in, registering, asking for a code by mail and setting a
 * new password with that code. The parent holds the mode and is asked to change it through
 * `onMode`; the fields shown, the checks and the request all follow from it. Submitting checks the
 * fields first and then sends a single request through `run`. An accepted request for a code leads
 * on to the mode that takes it. What was typed is kept in this component, so it has to stay
 * mounted while the mode changes.
 */
import { type FormEvent, useState } from 'react';
import { confirmPasswordReset, requestPasswordReset, signIn } from '../cloud/account.ts';
import { accountEmail } from '../cloud/accountRecord.ts';
import { CloudError, usesOwnService } from '../cloud/cloudRequest.ts';
import { isEmail, isPassword } from '../cloud/credentials.ts';
import { trackEvent } from '../cloud/statistics.ts';
import { Button, LinkButton } from '../kit/Button.tsx';
import { FieldStack } from '../kit/fields/Field.tsx';
import { PasswordField } from '../kit/fields/PasswordField.tsx';
import { CheckBox } from '../kit/fields/Switches.tsx';
import { TextField } from '../kit/fields/TextField.tsx';
import { Note } from '../kit/Note.tsx';
import { Tabs } from '../kit/Tabs.tsx';
import { translate } from '../kit/texts/translate.ts';
import { useRequest } from '../kit/useRequest.ts';
import styles from './AccountForm.module.css';

/** `reset` asks for the one-time code by mail, `code` takes it with the new password. */
export type AccountMode = 'login' | 'register' | 'reset' | 'code';

export interface AccountFormProps {
  mode: AccountMode;
  /**
   * The form never changes the mode by itself; until the parent passes the new one, the old fields
   * stay.
   */
  onMode: (mode: AccountMode) => void;
  /** Called when the service could not be reached. */
  onOffline: () => void;
}

/**
 * Text keys for the submit button; a new mode needs an entry here.
 */
const SUBMIT = {
  login: 'account.login',
  register: 'account.registerGo',
  reset: 'account.sendCode',
  code: 'account.setPassword',
} as const;

/**
 * There is no entry for `reset`, which has no password field. The form checks for that mode before
 * it looks up a label here.
 */
const PASSWORD = {
  login: 'account.passwordShort',
  register: 'account.password',
  code: 'account.newPassword',
} as const;

/** The way into the program. What was typed survives every refusal and every change of the mode. */
export function AccountForm({ mode, onMode, onOffline }: AccountFormProps) {
  // The starting address also decides the focus: with an empty one the cursor goes to the address,
  // otherwise to the password.
  const [email, setEmail] = useState(accountEmail);
  const [password, setPassword] = useState('');
  const [code, setCode] = useState('');
  const [agreed, setAgreed] = useState(false);
  const [tried, setTried] = useState(false);
  const { busy, error, run, forget } = useRequest((failure) => {
    // A `CloudError` with status 0 counts as a service that could not be reached. Other failures
    // do not call the parent.
    if (failure instanceof CloudError && failure.status === 0) onOffline();
  });
  // Clears the marks and the last error, so that the next mode does not open with complaints about
  // the previous one. The fields are left alone.
  const go = (next: AccountMode) => {
    setTried(false);
    forget();
    onMode(next);
  };

  // Each entry is either false or the message to show. A field that the mode does not have counts
  // as right: in `reset` both code and password are false, so only the address can hold the form
  // back.
  const wrong = {
    email: !isEmail(email) && translate('account.emailWrong'),
    code: mode === 'code' && code.trim() === '' && translate('account.codeWrong'),
    password: mode !== 'reset' && !isPassword(password) && translate('account.passwordWrong'),
  };
  // Silent until the first attempt to submit. The last part turns false into undefined, as the
  // fields expect a text or nothing.
  const errorOf = (field: keyof typeof wrong) => (tried && wrong[field]) || undefined;

  const submit = async (event: FormEvent) => {
    event.preventDefault();
    setTried(true);
    // Stops here while a request is running, so a second submit does not send another, and also
    // when any check has left a message.
    if (busy || Object.values(wrong).some(Boolean)) return;
    if (mode === 'reset') {
      // The next step opens only after the request has succeeded; after a refusal the form stays
      // in `reset` and shows the error.
      if (await run(() => requestPasswordReset(email))) go('code');
    } else if (mode === 'code') {
      // Spaces copied along with the code are cut off, so " 123 " is sent as "123". The password
      // goes as it was typed, since a space may belong to it.
      await run(() => confirmPasswordReset(email, code.trim(), password));
    } else if ((await run(() => signIn(mode, email, password))) && mode === 'register') {
      // Reached only when `signIn` has succeeded in the mode `register`; a plain sign-in is not
      // counted here.
      trackEvent('register');
    }
  };

  // A new account also needs the tick of agreement. It is not among the checks in `wrong`: the
  // submit button stays disabled until it is set, and a note below says why.
  const isNew = mode === 'register';
  return (
    <form noValidate onSubmit={submit}>
      <Tabs<AccountMode>
        label={translate('account.login')}
        tabs={[
          { id: 'login', title: translate('account.login') },
          { id: 'register', title: translate('account.register') },
        ]}
        on={mode}
        onTab={go}
      />
      <FieldStack className={styles.fields}>
        {mode === 'code' && <Note kind="ok">{translate('account.codeSent')}</Note>}
        <TextField
          label={translate('account.email')}
          type="email"
          name="email"
          autoComplete="username"
          required
          autoFocus={email === ''}
          value={email}
          onChange={setEmail}
          error={errorOf('email')}
        />
        {mode === 'code' && (
          <TextField
            label={translate('account.code')}
            inputMode="numeric"
            autoComplete="one-time-code"
            required
            autoFocus
            value={code}
            onChange={setCode}
            error={errorOf('code')}
          />
        )}
        {mode !== 'reset' && (
          <PasswordField
            label={translate(PASSWORD[mode])}
            name="password"
            autoComplete={mode === 'login' ? 'current-password' : 'new-password'}
            required
            minLength={8}
            autoFocus={email !== '' && mode !== 'code'}
            value={password}
            onChange={setPassword}
            error={errorOf('password')}
          />
        )}
        {isNew && (
          <CheckBox
            label={translate(usesOwnService() ? 'account.agreeHere' : 'account.agree')}
            checked={agreed}
            onChange={setAgreed}
          />
        )}
        {error && <Note kind="error">{error}</Note>}
        <Button type="submit" look="main" disabled={busy || (isNew && !agreed)}>
          {busy ? '…' : translate(SUBMIT[mode])}
        </Button>
        {isNew && !agreed && <Note className={styles.under}>{translate('account.needAgree')}</Note>}
        {mode === 'login' && (
          <LinkButton className={styles.forgot} onClick={() => go('reset')}>
            {translate('account.forgot')}
          </LinkButton>
        )}
      </FieldStack>
    </form>
  );
}
