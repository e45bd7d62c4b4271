import type { CalcStep, LoadItem } from '../../../core/loads/items.ts';
import { numDisplay } from '../../../core/text/numbers.ts';
import { classes } from '../../kit/classes.ts';
import { CheckBox } from '../../kit/fields/Switches.tsx';
import table from '../../kit/table.module.css';
import styles from './BalancePanel.module.css';
import { differs } from './balanceTexts.ts';

export interface BalanceRowsProps {
  item: LoadItem;
  /** The engineer wants it in the balance. */
  isCounted: boolean;
  onCount: (isCounted: boolean) => void;
  /** Share of the largest item, 0 … 1. */
  share: number;
  /** Power by the other method, while the two are compared. */
  otherKw: number | undefined;
  open: boolean;
  onOpen: (open: boolean) => void;
}

/** One item of the heat balance, and under it how it was worked out. */
export function BalanceRows({ item, isCounted, onCount, share, otherKw, open, onOpen }: BalanceRowsProps) {
  const { title, kw, enabled, credit, steps, notes = [] } = item;
  return (
    <>
      <tr className={classes(styles.item, !enabled && styles.off, credit && styles.credit)}>
        <td>
          <CheckBox
            className={styles.count}
            label=""
            aria-label={`Учитывать статью «${title}»`}
            hint="Учитывать статью"
            checked={isCounted}
            onChange={onCount}
          />
        </td>
        <td>
          <button type="button" className={styles.title} aria-expanded={open} onClick={() => onOpen(!open)}>
            {title}
          </button>
        </td>
        <td className={styles.share}>
          <span style={{ width: `${100 * share}%` }} />
        </td>
        <td className={table.number}>{numDisplay(kw)}</td>
        {otherKw !== undefined && (
          <td className={classes(table.number, styles.other, differs(kw, otherKw) && styles.differs)}>
            {numDisplay(otherKw)}
          </td>
        )}
      </tr>
      {open && (
        <tr>
          <td colSpan={otherKw === undefined ? 4 : 5} className={styles.formula}>
            {steps.map((step) => (
              <Step key={step.label} step={step} />
            ))}
            {notes.map((note) => (
              <p key={note} className={styles.note}>
                {note}
              </p>
            ))}
          </td>
        </tr>
      )}
    </>
  );
}

function Step({ step: { label, formula, value, unit } }: { step: CalcStep }) {
  return (
    <p>
      {label}
      {formula && ` — ${formula}`} ={' '}
      <b>
        {numDisplay(value, 3)} {unit}
      </b>
    </p>
  );
}
