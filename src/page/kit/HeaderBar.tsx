import { type ReactNode, useRef } from 'react';
import { AppLogo } from './AppLogo.tsx';
import styles from './HeaderBar.module.css';
import { useNotice } from './notice.ts';
import { textWidth } from './textWidth.ts';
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

/** Size of the letters, as in the styles. */
const NOTICE_FONT = 12;
const FRAME_PX = 22;
/** How much longer than half the text a line may be: words do not break in the very middle. */
const LONGER_LINE = 1.15;
/** Largest share of the bar: the tools and the start of the name stay. */
const MOST = '45%';

/**
 * What has just happened, in the room that the bar has to spare: it covers nothing and moves nothing. For two whole
 * lines of it a long name before it gives way.
 */
function Notice() {
  const notice = useNotice();
  const wanted = (LONGER_LINE * textWidth(notice, NOTICE_FONT)) / 2 + FRAME_PX;
  return (
    <output className={styles.notice} style={notice ? { minWidth: `min(${wanted}px, ${MOST})` } : {}}>
      {notice && (
        <span className={styles.text} {...tip(notice)}>
          {notice}
        </span>
      )}
    </output>
  );
}
