import type { PlanPoint } from '../../../core/records.ts';
import { numDisplay } from '../../../core/text/numbers.ts';
import { usePlanMessage } from './planStatus.ts';
import styles from './RoomBuilder.module.css';
import { ScaleBar } from './ScaleBar.tsx';
import { type PlanSituation, statusText } from './statusText.ts';

export interface StatusLineProps extends PlanSituation {
  /** Pixels for a metre. */
  s: number;
  /** Where the pointer is. */
  at: PlanPoint | undefined;
}

/** The line at the foot of the plan: its scale, what is going on, and where. */
export function StatusLine({ s, at, ...situation }: StatusLineProps) {
  const message = usePlanMessage();
  return (
    <div className={styles.status}>
      <ScaleBar s={s} />
      <output className={message ? styles.message : undefined}>{message ?? statusText(situation)}</output>
      {at && (
        <span className={styles.at}>
          X {numDisplay(at.x)} · Y {numDisplay(at.y)} м
        </span>
      )}
    </div>
  );
}
