/*
 * Draws the sign-in card: title, account form and a foldable server form. The mode is kept here,
 * not in the account form, because the title and the lead depend on it too.
 */
import { useRef, useState } from 'react';
import { AppLogo } from '../kit/AppLogo.tsx';
import { Icon } from '../kit/Icon.tsx';
import { translate } from '../kit/texts/translate.ts';
import { useTitleBarColor } from '../kit/windowFrame.ts';
import { ServerForm } from '../settings/ServerForm.tsx';
import { AccountForm, type AccountMode } from './AccountForm.tsx';
import styles from './SignInScreen.module.css';

/**
 * Asking for a reset and entering the code are two modes under one title.
 */
const TITLES = {
  login: 'signin.title',
  register: 'signin.titleReg',
  reset: 'signin.titleReset',
  code: 'signin.titleReset',
} as const;

/** Stands in place of everything else while nobody is signed in. */
export function SignInScreen() {
  const strip = useRef<HTMLDivElement>(null);
  useTitleBarColor(strip);
  const [mode, setMode] = useState<AccountMode>('login');
  // Opened by the account form through `onOffline` or by the user. `onToggle` writes the user's
  // own folding back, so that the state and the element agree at the next drawing.
  const [serverShown, showServer] = useState(false);
  // The number itself is not read; raising it after a save makes the screen render again.
  const [, setServerChanges] = useState(0); // the form says where the account will lie
  return (
    <div className={styles.screen}>
      <div ref={strip} className={styles.strip} />
      <main className={styles.card}>
        <AppLogo height={40} />
        <h1>{translate(TITLES[mode])}</h1>
        <p className={styles.lead} hidden={mode === 'register'}>
          {translate('signin.lead')}
        </p>
        <AccountForm mode={mode} onMode={setMode} onOffline={() => showServer(true)} />
        <details
          className={styles.server}
          open={serverShown}
          onToggle={(event) => showServer(event.currentTarget.open)}
        >
          <summary>
            <Icon name="right" size={12} />
            {translate('account.server')}
          </summary>
          <ServerForm onSaved={() => setServerChanges((count) => count + 1)} />
        </details>
      </main>
    </div>
  );
}
