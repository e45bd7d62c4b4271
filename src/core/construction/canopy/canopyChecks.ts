// What is doubtful about where the canopy stands. Its columns are looked at together with those of frames.
import { overlaps, widened } from '../../plan/rects.ts';
import type { AnyChamber, BuildSettings } from '../../records.ts';
import { type Remark, remark } from '../../remark.ts';
import { roofGeom } from '../../room/roof.ts';
import { decimalText, fixed } from '../../text/numbers.ts';
import { chamberOutlines, outlineRect } from '../panels/outlines.ts';
import { doorwaysIn } from '../steel/bays.ts';
import { betweenRows } from './middleColumns.ts';
import type { CanopyLayout } from './trussLayout.ts';

/** What reaches this far into a room is still in its wall, m. */
export const IN_WALL_M = 0.05 + 1e-9;

/** `H`: height of the trusses' underside; `chambers`: all of the project. */
export function canopyRemarks(
  layout: CanopyLayout,
  H: number,
  chambers: readonly AnyChamber[],
  settings: BuildSettings,
): Remark[] {
  return [
    ...spans(layout, settings),
    ...trussesInRooms(layout, H, chambers, settings),
    ...crossesAtDoors(layout),
  ];
}

function spans({ rows, spans, Braw: B }: CanopyLayout, { colRoom, maxSpanM }: BuildSettings): Remark[] {
  const limit = `${decimalText(maxSpanM)} м`;
  const remarks: Remark[] = [];
  const widest = rows ? Math.max(...betweenRows(rows, B)) : 0;
  if (widest > maxSpanM + 1e-9) {
    remarks.push(remark('columnSpan', `Пролёт между колоннами ${fixed(widest, 1)} м больше ${limit}.`));
  }
  if (colRoom && !rows) {
    const text =
      'Помещение для средних колонн не под навесом или идёт поперёк конька — колонны равными пролётами.';
    remarks.push(remark('corridorWithoutColumns', text));
  }
  if (spans > 1) {
    const text = `Ширина ${fixed(B, 1)} м больше пролёта ${limit}: ${spans - 1} средн. ряд колонн.`;
    remarks.push(remark('middleColumns', text));
  }
  return remarks;
}

/** Rooms beside those of the canopy that reach up into its trusses. */
function trussesInRooms(
  { out, x0, y0, x1, y1 }: CanopyLayout,
  H: number,
  chambers: readonly AnyChamber[],
  { offsetM }: BuildSettings,
): Remark[] {
  const under = new Set(out.map(({ c }) => c));
  const others = chambers.filter((one) => !under.has(one) && !one.input.inside && !('inBuilding' in one));
  const trusses = widened({ x: x0, y: y0, length: x1 - x0, width: y1 - y0 }, offsetM);
  const high = chamberOutlines(others, chambers).filter(
    (one) =>
      roofGeom(one.c.input.room, one.c.input.roof).maxH > H && overlaps(trusses, outlineRect(one), IN_WALL_M),
  );
  if (high.length === 0) return [];
  const names = high.map(({ name }) => `«${name}»`).join(', ');
  const text = `Фермы навеса проходят через помещения выше него: ${names}. Отодвиньте их от камер навеса, поднимите навес или выберите им плоскую кровлю.`;
  return [remark('trussesInRoom', text)];
}

function crossesAtDoors({ trussAt, doorways, crossed }: CanopyLayout): Remark[] {
  const places = trussAt.map((at) => at - trussAt[0]!);
  const outerRows = [doorways[0]!, doorways.at(-1)!];
  const crossing = crossed.flatMap((bay, i) => doorwaysIn(places, bay, outerRows[i]!));
  if (crossing.length === 0) return [];
  const names = [...new Set(crossing.map(({ name }) => `«${name}»`))].join(', ');
  const text = `Вертикальные связи навеса перекрывают двери: ${names}. Замените кресты портальными связями.`;
  return [remark('crossInDoorway', text)];
}
