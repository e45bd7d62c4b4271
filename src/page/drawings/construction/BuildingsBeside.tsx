import { boxesOverlap, commonBox, largestFree, type ScreenBox } from '../boxes.ts';
import { boxLabel, type LabelLine } from '../sheet/labelInBox.ts';
import { INK, LINE_WEIGHTS, TEXT_SIZES } from '../sheet/paper.ts';

export interface BuildingOnSheet {
  name: string;
  box: ScreenBox;
}

interface BuildingsBesideProps {
  buildings: readonly BuildingOnSheet[];
  /** What the sheet shows of them, and the parts of it with other things. */
  within: ScreenBox;
  taken: readonly ScreenBox[];
}

/** Thin outlines of what stands beside the steel; they end where the sheet shows no more of it. */
export function BuildingsBeside({ buildings, within }: Pick<BuildingsBesideProps, 'buildings' | 'within'>) {
  const sides = buildings.map(({ box }) => sidesWithin(box, within));
  return <path d={sides.join('')} fill="none" stroke={INK} strokeWidth={LINE_WEIGHTS.thin} />;
}

/** Their names, where there is room for one. */
export function buildingNames({ buildings, within, taken }: BuildingsBesideProps) {
  const names: { id: string; box: ScreenBox; lines: LabelLine[] }[] = [];
  for (const { name, box } of buildings) {
    const seen = commonBox(box, within);
    const written = [...taken, ...names.map((one) => boxLabel(one.box, one.lines).box)];
    const free = seen && largestFree(seen, written);
    if (!free || written.some((other) => boxesOverlap(free, other))) continue;
    const lines = [{ text: name, size: TEXT_SIZES.s }];
    const { w, h } = boxLabel(free, lines).box;
    if (w < free.w && h < free.h) names.push({ id: `${name} ${box.x} ${box.y}`, box: free, lines });
  }
  return names;
}

/** The sides of a box, as far as they are seen. */
function sidesWithin(box: ScreenBox, within: ScreenBox): string {
  const seen = commonBox(box, within);
  if (!seen) return '';
  const [right, bottom] = [seen.x + seen.w, seen.y + seen.h];
  const isSeen = (side: number, edge: number) => Math.abs(side - edge) < 0.01;
  return [
    isSeen(box.y, seen.y) && `M${seen.x} ${seen.y}H${right}`,
    isSeen(box.y + box.h, bottom) && `M${seen.x} ${bottom}H${right}`,
    isSeen(box.x, seen.x) && `M${seen.x} ${seen.y}V${bottom}`,
    isSeen(box.x + box.w, right) && `M${right} ${seen.y}V${bottom}`,
  ]
    .filter(Boolean)
    .join('');
}
