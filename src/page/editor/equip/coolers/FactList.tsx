import styles from './CoolerModelCard.module.css';
import type { Fact } from './modelFacts.ts';

/** Terms with their values. Values that nobody vouches for are muted and carry "≈". */
export function FactList({ facts, estimated }: { facts: readonly Fact[]; estimated: boolean }) {
  return (
    <dl className={styles.facts}>
      {facts.map(([term, value]) => {
        const isGuess = estimated && /\d/.test(value);
        return (
          <div key={term}>
            <dt>{term}</dt>
            <dd className={isGuess ? styles.guess : undefined}>{isGuess ? `≈ ${value}` : value}</dd>
          </div>
        );
      })}
    </dl>
  );
}
