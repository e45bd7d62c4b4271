// Where the trusses of the canopy stand over the rooms.
import { memoByRef } from '../../memo.ts';
import type { AnyChamber, BuildSettings } from '../../records.ts';
import { canopyChambers } from '../buildItems.ts';
import { usableBuild } from '../buildSettings.ts';
import { type ChamberOutline, chamberOutlines } from '../panels/outlines.ts';
import { baysOver, clearestBay, stepsIn } from '../steel/bays.ts';
import { doorwaysOnRow, type RowDoorway } from '../steel/doorways.ts';
import { columnPlaces, middleRows } from './middleColumns.ts';

export interface CanopyLayout {
  chambers: AnyChamber[];
  out: ChamberOutline[];
  /** Limits of all outlines. */
  x0: number;
  x1: number;
  y0: number;
  y1: number;
  /** Trusses follow one another along x and span along y. */
  alongX: boolean;
  /** Size between the outermost column axes, along and across. */
  Lraw: number;
  Braw: number;
  /** Middle columns along a corridor, else equal spans of the trusses. */
  rows?: number[];
  spans: number;
  bays: number;
  /** The longest bay. */
  step: number;
  /** Places of the trusses; like the outlines, from the first room's corner. */
  trussAt: number[];
  /** Places of the rows of columns; like those of the trusses. */
  rowAt: number[];
  /** The bay with crosses between the columns, at the first and at the last row. */
  crossed: readonly [first: number, last: number];
  /** The doorways that each row of columns crosses, along it from the first truss. */
  doorways: RowDoorway[][];
}

const LEAST_EXTENT_M = 0.1;

/** The grid of trusses over the rooms that stand in the open. */
export const trussLayout = memoByRef(
  (chambers: readonly AnyChamber[], build: BuildSettings): CanopyLayout => {
    const settings = usableBuild(build);
    const { offsetM, stepM, maxSpanM } = settings;
    const under = underCanopy(chambers);
    const out = chamberOutlines(under, chambers);
    const x0 = Math.min(...out.map(({ x }) => x));
    const x1 = Math.max(...out.map(({ x, l }) => x + l));
    const y0 = Math.min(...out.map(({ y }) => y));
    const y1 = Math.max(...out.map(({ y, w }) => y + w));
    const alongX = x1 - x0 >= y1 - y0 - 1e-9;
    const [length, width] = alongX ? [x1 - x0, y1 - y0] : [y1 - y0, x1 - x0];
    const Lraw = Math.max(LEAST_EXTENT_M, length + 2 * offsetM);
    const Braw = Math.max(LEAST_EXTENT_M, width + 2 * offsetM);
    const rows = middleRows({ out, alongX, x0, y0, Braw }, settings);
    const spans = rows ? 1 : stepsIn(Braw, maxSpanM);
    const start = (alongX ? x0 : y0) - offsetM;
    const rowAt = columnPlaces(rows, spans, Braw).map((at) =>
      alongX ? y0 - offsetM + at : x0 - offsetM + Braw - at,
    );
    const doorways = rowAt.map((at) => doorwaysOnRow(chambers, alongX, at, start));
    const { at, step } = baysOver(Lraw, stepM, doorways.flat());
    return {
      ...{ chambers: under, out, x0, x1, y0, y1, alongX, Lraw, Braw },
      ...(rows && { rows }),
      spans,
      bays: at.length - 1,
      step,
      trussAt: at.map((place) => start + place),
      rowAt,
      crossed: [clearestBay(at, doorways[0]!), clearestBay(at, doorways.at(-1)!)],
      doorways,
    };
  },
);

function underCanopy(chambers: readonly AnyChamber[]): AnyChamber[] {
  const open = canopyChambers(chambers);
  if (open.length > 0) return open;
  const built = chambers.filter(({ input }) => !input.existingRoom);
  return built.length > 0 ? built : [...chambers];
}
