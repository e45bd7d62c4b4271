import styles from './ScaleBar.module.css';

const STEPS_M = [1, 2, 5, 10, 20, 50, 100, 200];
const SHORTEST_PX = 50;

/** How long so many metres are at this scale, px per metre. */
export function ScaleBar({ s }: { s: number }) {
  const metres = STEPS_M.find((one) => one * s >= SHORTEST_PX) ?? STEPS_M.at(-1)!;
  return (
    <div className={styles.scale} data-layer="dims" style={{ width: metres * s }}>
      {metres} м
    </div>
  );
}
