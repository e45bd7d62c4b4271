import { balanceOf } from '../../../core/project/derived.ts';
import { isCooled } from '../../../core/room/purpose.ts';
import { numFixed } from '../../../core/text/numbers.ts';
import { translate } from '../../kit/texts/translate.ts';
import type { EditorProps } from '../editor.ts';
import styles from './BalanceDrawer.module.css';
import { BalancePanel } from './BalancePanel.tsx';

export interface BalanceDrawerProps extends EditorProps {
  open: boolean;
  onOpen: (open: boolean) => void;
}

/** The heat balance under the steps of a room; closed it still shows what every keystroke does to the capacity. */
export function BalanceDrawer({ editor, open, onOpen }: BalanceDrawerProps) {
  const { project, room } = editor;
  return (
    <section aria-label={translate('balance.title')}>
      <button type="button" className={styles.bar} aria-expanded={open} onClick={() => onOpen(!open)}>
        <span>
          {translate('balance.title')} <span aria-hidden>{open ? '▾' : '▴'}</span>
        </span>
        {!isCooled(room.input) && <span>{translate('balance.noCold')}</span>}
        {isCooled(room.input) && !open && (
          <b className={styles.figure}>{numFixed(balanceOf(project, room.id).q0)} кВт</b>
        )}
      </button>
      {open && (
        <div className={styles.body}>
          <BalancePanel editor={editor} />
        </div>
      )}
    </section>
  );
}
