import type { ScreenBox } from '../../boxes.ts';
import { LINE_WEIGHTS } from '../../sheet/paper.ts';
import { HANGER_INK } from '../colours.ts';
import type { SectionPlace } from '../section.tsx';
import type { CanopyView } from './canopyView.ts';
import type { CutHanger } from './cutHangers.ts';

interface CeilingHangersProps {
  view: CanopyView;
  place: SectionPlace;
  hangers: readonly CutHanger[];
}

/** What the ceilings hang on, from them up to the trusses. */
export function CeilingHangers({ view, place: { x, y }, hangers }: CeilingHangersProps) {
  const top = y(view.canopy.H);
  const lines = hangers.map(({ at, ceiling, isCut }) =>
    isCut ? `M${x(at) - 0.4} ${y(ceiling)}V${top}m.8 0V${y(ceiling)}` : `M${x(at)} ${y(ceiling)}V${top}`,
  );
  return <path d={lines.join('')} fill="none" stroke={HANGER_INK} strokeWidth={LINE_WEIGHTS.main} />;
}

/** What the hangers take of the sheet. */
export function hangerBoxes({ view, place: { x, y }, hangers }: CeilingHangersProps): ScreenBox[] {
  const top = y(view.canopy.H);
  return hangers.map(({ at, ceiling }) => ({ x: x(at) - 0.6, y: top, w: 1.2, h: y(ceiling) - top }));
}
