import { type ReactNode, useState } from 'react';
import type { StaleChoices } from '../../core/estimate/staleChoices.ts';
import { whereOf } from '../../core/project/checks/checks.ts';
import { balanceOf } from '../../core/project/derived.ts';
import { manualOverrides } from '../../core/project/edits/overrides.ts';
import { REMARK_SCREENS, type Remark } from '../../core/remark.ts';
import type { ScreenId } from '../../core/screens.ts';
import { plural, upperFirst } from '../../core/text/words.ts';
import { LinkButton } from '../kit/Button.tsx';
import { tip } from '../kit/tip.ts';
import { METHOD_LABELS } from './balance/methods.ts';
import styles from './ChecksBar.module.css';
import type { Editor } from './editor.ts';

interface ChecksBarProps {
  editor: Editor;
  checks: readonly Remark[];
  /** Parts with a choice that the estimate lacks now. */
  gone: StaleChoices['gone'];
}

/** The line at the foot: what is wrong with the project, and what was set by hand in it. */
export function ChecksBar({ editor, checks, gone }: ChecksBarProps) {
  const [open, setOpen] = useState<'checks' | 'manual'>();
  const manual = manualOverrides(editor.project, gone);
  const toggle = (list: 'checks' | 'manual') => setOpen(open === list ? undefined : list);
  const close = () => setOpen(undefined);
  const [first] = checks;
  const placeOf = (check: Remark) => ({ ...check, screen: REMARK_SCREENS[check.code] });
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: closes what its buttons have opened
    <footer
      className={styles.foot}
      onKeyDown={(event) => {
        if (event.key !== 'Escape' || !open) return;
        event.preventDefault();
        close();
      }}
    >
      <div className={styles.bar}>
        <button
          type="button"
          className={styles.toggle}
          disabled={checks.length === 0}
          aria-expanded={open === 'checks'}
          onClick={() => toggle('checks')}
        >
          <b>Проверки</b>{' '}
          {checks.length === 0 ? (
            <span className={styles.ok}>✓ замечаний нет</span>
          ) : (
            <>
              <span className={styles.warn}>!</span> {checks.length}{' '}
              {plural(checks.length, 'предупреждение', 'предупреждения', 'предупреждений')}{' '}
              {arrow(open === 'checks')}
            </>
          )}
        </button>
        {manual.length > 0 && (
          <button
            type="button"
            className={styles.toggle}
            aria-expanded={open === 'manual'}
            onClick={() => toggle('manual')}
            {...tip('Что задано вручную поверх автоматики — у каждой строки «вернуть авто»')}
          >
            <span className={styles.byHand}>✎</span> вручную: {manual.length} {arrow(open === 'manual')}
          </button>
        )}
        {!open && first ? (
          <Place editor={editor} to={placeOf(first)} onGo={close} className={styles.first}>
            {whereOf(first, editor.rooms)}: {first.text}
          </Place>
        ) : (
          <span className={styles.first} />
        )}
        <span className={styles.method}>
          {METHOD_LABELS[balanceOf(editor.project, editor.room.id).method]}
        </span>
      </div>
      {open === 'checks' && checks.length > 0 && (
        <ul className={styles.list} aria-label="Проверки">
          {checks.map((check, i) => (
            // Two doors of a room may have the same fault.
            <li key={i} className={styles.row}>
              <Place editor={editor} to={placeOf(check)} onGo={close}>
                <span className={styles.warn}>!</span>
                <b>{whereOf(check, editor.rooms)}</b> {upperFirst(check.text)}
              </Place>
            </li>
          ))}
        </ul>
      )}
      {open === 'manual' && manual.length > 0 && (
        <ul className={styles.list} aria-label="Задано вручную">
          {manual.map((override) => (
            <li key={override.key} className={styles.row}>
              <Place editor={editor} to={override} onGo={close}>
                <span className={styles.byHand}>✎</span>
                <b>{override.where}</b> {override.text}
              </Place>
              <LinkButton
                title="Вернуть автоматическое значение"
                onClick={() => editor.edit(override.reset, 'push')}
              >
                вернуть авто
              </LinkButton>
            </li>
          ))}
        </ul>
      )}
    </footer>
  );
}

interface PlaceProps {
  editor: Editor;
  to: { screen: ScreenId; chamberId?: string };
  /** Called when the user goes there: the list then makes room for it. */
  onGo: () => void;
  className?: string | undefined;
  children: ReactNode;
}

/** Leads to where a thing is edited; plain text where the editor has no such screen. */
function Place(props: PlaceProps) {
  const { editor, to, onGo, className = styles.place, children } = props;
  const { screen, chamberId } = to;
  if (!editor.has(screen)) return <span className={className}>{children}</span>;
  const go = () => {
    if (chamberId === undefined) editor.goTo(screen);
    else editor.selectRoom(chamberId, screen);
    onGo();
  };
  return (
    <button type="button" className={className} onClick={go}>
      {children}
    </button>
  );
}

function arrow(open: boolean): string {
  return open ? '▾' : '▴';
}
