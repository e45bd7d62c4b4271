import { type ReactNode, useRef } from 'react';
import { AppLogo } from './AppLogo.tsx';
import styles from './HeaderBar.module.css';
import { useNotice } from './notice.ts';
import { tip } from './tip.ts';
import { useTitleBarColor } from './windowFrame.ts';

export interface HeaderBarProps {
  logoHeight?: number;
  /** Where the user is; the rest follows at the right end. */
  crumbs: ReactNode;
  children?: ReactNode;
}

/** The bar at the top of a whole screen. The window's title bar takes its colour. */
export function HeaderBar({ logoHeight = 40, crumbs, children }: HeaderBarProps) {
  const bar = useRef<HTMLElement>(null);
  useTitleBarColor(bar);
  return (
    <header ref={bar} className={styles.bar}>
      <AppLogo height={logoHeight} />
      <div className={styles.crumbs}>{crumbs}</div>
      <Notice />
      {children}
    </header>
  );
}

/** What has just happened, in the room that the bar has to spare: it covers nothing and moves nothing. */
function Notice() {
  const notice = useNotice();
  return (
    <output className={styles.notice}>
      {notice && (
        <span className={styles.text} {...tip(notice)}>
          {notice}
        </span>
      )}
    </output>
  );
}
