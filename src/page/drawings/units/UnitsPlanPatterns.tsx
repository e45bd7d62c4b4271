/*
 * Defines the hatched fills of the plan and the references to them. `usePatterns` makes the
 * references, and `UnitsPlanPatterns` has to be rendered with the same object for them to lead
 * anywhere.
 */
import { useId, useMemo } from 'react';
import styles from './UnitsPlan.module.css';

/** Fills of this picture. Their ids are its own: with shared ones a hidden picture would blank another. */
export interface Patterns {
  id: string;
  existing: string;
  roof: string;
  door: string;
}

export function usePatterns(): Patterns {
  const id = useId();
  // The object stays the same between renders, so the memoized parts of the plan that receive it
  // are not redrawn for its sake.
  return useMemo(() => {
    const fill = (name: string) => `url(#${id}${name})`;
    return { id, existing: fill('existing'), roof: fill('roof'), door: fill('door') };
  }, [id]);
}

export function UnitsPlanPatterns({ patterns: { id } }: { patterns: Patterns }) {
  // `name` must be spelled as in `usePatterns`, or the fill finds no pattern. The line runs down
  // the middle of the tile, and the tiles are turned by 45° together.
  const hatch = (name: string, ground: string | undefined, line: string | undefined) => (
    <pattern
      id={`${id}${name}`}
      width={6}
      height={6}
      patternUnits="userSpaceOnUse"
      patternTransform="rotate(45)"
    >
      <rect width={6} height={6} className={ground} />
      <line x1={3} y1={0} x2={3} y2={6} strokeWidth={1.5} className={line} />
    </pattern>
  );
  return (
    <defs>
      {hatch('existing', styles.existingGround, styles.existingHatch)}
      {hatch('roof', styles.roofGround, styles.roofHatch)}
      <pattern id={`${id}door`} width={5} height={5} patternUnits="userSpaceOnUse">
        <rect width={5} height={5} className={styles.doorGround} />
        <path d="M0 0 5 5M5 0 0 5" className={styles.doorHatch} />
      </pattern>
    </defs>
  );
}
