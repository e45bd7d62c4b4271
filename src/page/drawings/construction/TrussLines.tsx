import type { HungTruss } from '../../../core/construction/frames/frameRafters.ts';
import { INK, LINE_WEIGHTS } from '../sheet/paper.ts';
import type { SectionPlace } from './section.tsx';

export interface TrussLinesProps {
  place: SectionPlace;
  trusses: readonly Pick<HungTruss, 'from' | 'z' | 'bars'>[];
}

/** Trusses in a section, their chords bolder than the lattice. */
export function TrussLines({ place: { x, y }, trusses }: TrussLinesProps) {
  const lines = (isChord: boolean) =>
    trusses
      .flatMap(({ from, z, bars }) =>
        bars
          .filter(({ mark }) => (mark === 'В1' || mark === 'Н1') === isChord)
          .map(({ u1, z1, u2, z2 }) => `M${x(from + u1)} ${y(z + z1)}L${x(from + u2)} ${y(z + z2)}`),
      )
      .join('');
  return (
    <g fill="none" stroke={INK}>
      <path d={lines(false)} strokeWidth={0.4} />
      <path d={lines(true)} strokeWidth={LINE_WEIGHTS.bold} strokeLinecap="round" />
    </g>
  );
}
