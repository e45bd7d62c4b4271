import type { EstimateTable } from '../../../core/estimate/estimateTable.ts';
import { LinkButton } from '../../kit/Button.tsx';
import { Note } from '../../kit/Note.tsx';
import styles from './EstimateCards.module.css';

export interface EstimateCardsProps {
  table: EstimateTable;
  /** Leads to the first line without a price. Absent on paper. */
  onMissing?: () => void;
}

/** What the object costs the firm, what the customer pays, what stays; and what is wrong with these sums. */
export function EstimateCards({ table: { cards, remarks, missing }, onMissing }: EstimateCardsProps) {
  return (
    <>
      <dl className={styles.cards}>
        {cards.map(({ title, value, note }) => (
          <div key={title}>
            <dt>{title}</dt>
            <dd>
              <b>{value}</b>
              <small>{note}</small>
            </dd>
          </div>
        ))}
      </dl>
      {remarks.map(({ code, text }) => (
        <Note key={code} kind="warn">
          {text}
        </Note>
      ))}
      {missing && (
        <Note kind="warn" action={onMissing && <LinkButton onClick={onMissing}>Показать</LinkButton>}>
          {missing.text}
        </Note>
      )}
    </>
  );
}
