import { tip } from './tip.ts';
import styles from './WarnBadge.module.css';

/** How many warnings wait behind a tab, a room or a step; nothing for none. */
export function WarnBadge({ n }: { n: number }) {
  if (n === 0) return null;
  return (
    <span className={styles.badge} {...tip(`Предупреждений: ${n}`)}>
      {n}
    </span>
  );
}
