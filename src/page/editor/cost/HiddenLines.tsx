import type { EstimateTable } from '../../../core/estimate/estimateTable.ts';
import { LinkButton } from '../../kit/Button.tsx';
import styles from './HiddenLines.module.css';

export interface HiddenLinesProps {
  hidden: EstimateTable['hidden'];
  /** Puts a line back; absent on paper. */
  onRestore?: (key: string) => void;
}

/** What was taken out of the estimate, and the way back. */
export function HiddenLines({ hidden, onRestore }: HiddenLinesProps) {
  if (hidden.length === 0) return null;
  const title = `Убраны из сметы и КП (${hidden.length}):`;
  return (
    <section className={styles.hidden} aria-label={title}>
      <h4>{title}</h4>
      <ul>
        {hidden.map((line) => (
          <li key={line.key}>
            {line.title}{' '}
            {onRestore && (
              <LinkButton aria-label={`вернуть «${line.title}»`} onClick={() => onRestore(line.key)}>
                вернуть
              </LinkButton>
            )}
          </li>
        ))}
      </ul>
    </section>
  );
}
