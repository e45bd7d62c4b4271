// What the 3D models of canopy and frames are made of alike: bars of a section, axes and footings.
import type { ModelBar, ModelElement, ModelPoint } from '../../plan/modelElement.ts';
import { numFixed, roundTo } from '../../text/numbers.ts';
import { type Footing, PEDESTAL_COVER_M } from '../ground/footings.ts';
import type { SectionBrief } from './sections.ts';

/** How far axes reach beyond roof or room, m. */
export const AXIS_END_M = 1.2;

export function barLength([ax, ay, az]: ModelPoint, [bx, by, bz]: ModelPoint): number {
  return Math.hypot(bx - ax, by - ay, bz - az);
}

/** Mass of a bar, kg. */
function barMass(length: number, section: Pick<SectionBrief, 'mass'>): number {
  return roundTo(length * section.mass, 1);
}

/** The text of a bar: "□60×40×3 · L = 1,46 м · 6 кг". */
function barInfo(section: Pick<SectionBrief, 'name' | 'mass'>, a: ModelPoint, b: ModelPoint): string {
  const length = barLength(a, b);
  return `${section.name} · L = ${numFixed(length)} м · ${barMass(length, section)} кг`;
}

type Piece = Pick<ModelBar, 'layer' | 'title'> & Partial<Pick<ModelBar, 'group'>>;

export function member(section: SectionBrief, a: ModelPoint, b: ModelPoint, piece: Piece): ModelBar {
  return {
    ...piece,
    kind: 'bar',
    a,
    b,
    w: section.h / 1000,
    info: barInfo(section, a, b),
    mass: barMass(barLength(a, b), section),
  };
}

/** A bar whose text has no mass. */
export function plainMember(section: SectionBrief, a: ModelPoint, b: ModelPoint, piece: Piece): ModelBar {
  return { ...member(section, a, b, piece), info: `${section.name} · L = ${numFixed(barLength(a, b))} м` };
}

export function axisBar(name: string, a: ModelPoint, b: ModelPoint): ModelElement {
  return { kind: 'bar', a, b, w: 0, layer: 'grid', title: `Ось ${name}`, info: '' };
}

/** The plate of a footing and the pedestal on it, at a point of the ground. `axis`: where axes cross there. */
export function footingBoxes(
  { mark, B, hPlate, bColumn, depth }: Footing,
  [x, y, ground]: ModelPoint,
  axis: string,
  texts: { plate: string; pedestal: string },
): ModelElement[] {
  const bottom = ground - depth;
  const box = (side: number, from: number, to: number, title: string, info: string): ModelElement => ({
    kind: 'box',
    min: [x - side / 2, y - side / 2, from],
    max: [x + side / 2, y + side / 2, to],
    layer: 'foundations',
    title,
    info,
    group: `f-${axis}`,
  });
  return [
    box(B, bottom, bottom + hPlate, `${mark}, ось ${axis}`, texts.plate),
    box(
      bColumn,
      bottom + hPlate,
      ground - PEDESTAL_COVER_M,
      `${mark}, подколонник, ось ${axis}`,
      texts.pedestal,
    ),
  ];
}
