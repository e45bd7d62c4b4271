// The panels of one wall, or of the stretches of it that the room builds: how far they run over the corners,
// how high each one is, and which are cut for a door.
import type { RaisedSpan, TakenSpan, WallSpans } from '../../plan/wallOwnership.ts';
import type { ChamberInput, WallId } from '../../records.ts';
import { overlap } from '../../room/doorSides.ts';
import { doorsOf } from '../../room/doorTypes.ts';
import { type RoofGeometry, wallProfile } from '../../room/roof.ts';
import { posOf, SURFACE_TITLES, wallLen } from '../../room/surfaces.ts';
import { rounded, roundTo, sumOf } from '../../text/numbers.ts';
import {
  areaM2,
  cutArea,
  inMm,
  orderLength,
  type PanelOpening,
  type PanelPiece,
  type PanelSurface,
  splitPanels,
  type TopPoint,
} from './panelCut.ts';
import { type EqualPanels, panelsAlong } from './wallThickness.ts';

/** What the walls of one room have in common. */
export interface RoomToLay {
  input: ChamberInput;
  g: RoofGeometry;
  panelWidthMm: number;
  /** Height from the foot of the wall panels up to the floor. */
  baseMm: number;
  /** The panels of each wall from end to end; none where the room builds none. */
  walls: Readonly<Record<WallId, readonly EqualPanels[]>>;
}

/** A stretch of a wall's run, mm. */
interface Stretch {
  from: number;
  to: number;
}

/** A stretch where a higher neighbour needs longer panels. */
interface RaisedStretch extends Stretch {
  lengthMm: number;
}

/**
 * Walls B and D run over the ends of A and C: B where their stretches begin, D where they end. Seen from outside, these
 * stand at their left and right ends.
 */
const CORNER_WALLS: Readonly<Partial<Record<WallId, readonly [left: WallId, right: WallId]>>> = {
  wallB: ['wallA', 'wallC'],
  wallD: ['wallC', 'wallA'],
};

/** The panels of a wall: one surface for the whole of it, or one for each stretch that no neighbour takes. */
export function wallPanels(
  room: RoomToLay,
  wall: WallId,
  spans: WallSpans | undefined,
  higher: readonly RaisedSpan[] = [],
): PanelSurface[] {
  const length = wallLen(wall, room.input.room);
  const onRun = (a0: number, a1: number) => runOf(wall, length, a0, a1);
  const raised = higher.map(({ a0, a1, hM }) => ({
    ...onRun(a0, a1),
    lengthMm: orderLength(inMm(hM) + room.baseMm),
  }));
  const own = spans?.own ?? [[0, length]];
  const stretches = own.flatMap(([from, to]) =>
    room.walls[wall].flatMap((panels) => {
      const [a0, a1] = [Math.max(from, panels.a0), Math.min(to, panels.a1)];
      return a1 > a0 ? [{ ...onRun(a0, a1), panels }] : [];
    }),
  );
  const isWhole = !spans && stretches.length === 1;
  return stretches
    .sort((a, b) => a.from - b.from)
    .map((stretch, i) => {
      const shared = [spans ? sharedText(spans) : '', thicknessText(stretch.panels)].filter(
        (text) => text !== '',
      );
      return {
        ...layStretch(room, wall, stretch, raised, (runMm) =>
          isWhole ? SURFACE_TITLES[wall] : `${SURFACE_TITLES[wall]}, участок ${rounded(runMm / 1000, 2)} м`,
        ),
        ...(!isWhole && { key: `${wall}:${i}` }),
        ...(shared.length > 0 && { shared: shared.join('; ') }),
      };
    });
}

/** A stretch of a wall, given from its end nearer the room's origin, along the wall's run. */
function runOf(wall: WallId, length: number, a0: number, a1: number): Stretch {
  const [from, to] = [a0, a1].map((along) => inMm(posOf(wall, along, length) * length));
  return { from: Math.min(from!, to!), to: Math.max(from!, to!) };
}

/** The wall over lower rooms from which no partition parts the room. */
export function panelsOverRooms(room: RoomToLay, wall: WallId, { taken }: WallSpans): PanelSurface[] {
  const length = wallLen(wall, room.input.room);
  const [panels] = panelsAlong(room.input, wall);
  return taken.flatMap(({ a0, a1, overM, name }, i) => {
    if (overM === undefined || !panels) return [];
    const stretch = { ...runOf(wall, length, a0, a1), panels };
    const whole = layStretch(room, wall, stretch, [], (runMm) => {
      return `${SURFACE_TITLES[wall]} над «${name}», участок ${rounded(runMm / 1000, 2)} м`;
    });
    return [{ ...standingAt(whole, overM, inMm(overM) + room.baseMm), key: `${wall}:over:${i}` }];
  });
}

/** What of a wall stands over this height. */
function standingAt(
  { door: _, doors: __, ...whole }: PanelSurface,
  footM: number,
  footMm: number,
): PanelSurface {
  const lengthMm = whole.lengthMm - footMm;
  const pieces = whole.pieces.map(({ top, lengthMm: own, ...piece }) => ({
    ...piece,
    opening: false,
    ...(own !== undefined && { lengthMm: own - footMm }),
    ...(top && { top: top.map(([u, z]): TopPoint => [u, z - footMm]) }),
  }));
  const area = sumOf(pieces.map((piece) => cutArea(piece, piece.lengthMm ?? lengthMm)));
  return { ...whole, lengthMm, pieces, footM, grossAreaM2: area, netAreaM2: area };
}

/** For whom the panels are thicker than the room asks for: "толщина — как у «Камера 1»". */
function thicknessText({ names }: EqualPanels): string {
  return names.length > 0 ? `толщина — как у ${names.map((name) => `«${name}»`).join(', ')}` : '';
}

/** Who builds the rest of the wall: "3 м стены — панели «Тамбур»". */
function sharedText({ taken }: WallSpans): string {
  const part = (spans: readonly TakenSpan[], text: (metres: string, names: string) => string) => {
    if (spans.length === 0) return [];
    const metres = spans.reduce((sum, { a0, a1 }) => sum + a1 - a0, 0);
    const names = new Set(spans.map(({ name }) => `«${name}»`));
    return [text(rounded(metres, 2), [...names].join(', '))];
  };
  return [
    ...part(
      taken.filter(({ off }) => !off),
      (metres, names) => `${metres} м стены — панели ${names}`,
    ),
    ...part(
      taken.filter(({ off }) => off),
      (metres, names) => `${metres} м — перегородка с ${names} убрана`,
    ),
  ].join('; ');
}

function layStretch(
  room: RoomToLay,
  wall: WallId,
  { from, to, panels: { thicknessMm, filler } }: Stretch & { panels: EqualPanels },
  raised: readonly RaisedStretch[],
  titleOf: (runMm: number) => string,
): PanelSurface {
  const { input, g, baseMm } = room;
  const [left, right] = CORNER_WALLS[wall] ?? [];
  const cornerMm = (corner: WallId) => room.walls[corner].at(wall === 'wallB' ? 0 : -1)?.thicknessMm ?? 0;
  const toCorner = inMm(wallLen(wall, input.room)) - 0.5;
  const start = left && from <= 0.5 ? -cornerMm(left) : from;
  const end = right && to >= toCorner ? to + cornerMm(right) : to;
  const startMm = roundTo(start, 1);
  const runMm = roundTo(end - start, 1);
  const title = titleOf(runMm);
  const openings = openingsOf(input, wall, startMm, runMm);
  const plainMm = inMm(g.low) + baseMm;
  const pieces = standingPanels(room, wall, startMm, runMm, thicknessMm).map((panel): PanelPiece => {
    const piece = raisedPanel(panel, startMm, plainMm, raised);
    const { offsetMm, widthMm } = piece;
    const opening = openings.some(
      (o) => offsetMm < o.offsetMm + o.widthMm && offsetMm + widthMm > o.offsetMm,
    );
    return { ...piece, opening };
  });
  const grossAreaM2 = sumOf(pieces.map((piece) => cutArea(piece, piece.lengthMm ?? plainMm)));
  const cutOut = sumOf(openings.map(({ widthMm, heightMm }) => areaM2(widthMm, heightMm)));
  return {
    id: wall,
    title,
    thicknessMm,
    filler,
    runMm,
    lengthMm: pieces.reduce((longest, { lengthMm = plainMm }) => Math.max(longest, lengthMm), plainMm),
    startMm,
    pieces,
    grossAreaM2,
    netAreaM2: grossAreaM2 - cutOut,
    ...(openings[0] && { door: openings[0], doors: openings }),
  };
}

/** The panels of a run; under a pitched roof each with a length and an upper edge of its own. */
function standingPanels(
  { g, panelWidthMm, baseMm }: RoomToLay,
  wall: WallId,
  startMm: number,
  runMm: number,
  thicknessMm: number,
): PanelPiece[] {
  const pieces = splitPanels(runMm, panelWidthMm);
  if (g.kind === 'flat') return pieces;
  const profile = (fromMm: number, toMm: number, outwardsMm = 0) =>
    wallProfile(g, wall, (startMm + fromMm) / 1000, (startMm + toMm) / 1000, outwardsMm / 1000);
  const heights = profile(0, runMm);
  // Whole panels start at the high end: the remainder is the shortest one.
  if (heights[0]![1] < heights.at(-1)![1] - 1e-6) {
    for (const piece of pieces) piece.offsetMm = runMm - piece.offsetMm - piece.widthMm;
    pieces.reverse();
  }
  return pieces.map((piece) => {
    const end = piece.offsetMm + piece.widthMm;
    const outside = profile(piece.offsetMm, end, thicknessMm);
    const highest = Math.max(...[...profile(piece.offsetMm, end), ...outside].map(([, height]) => height));
    return {
      ...piece,
      lengthMm: orderLength(1000 * highest + baseMm),
      top: outside.map(([u, height]) => [inMm(u) - startMm, inMm(height) + baseMm]),
    };
  });
}

/** A panel that meets a higher neighbour reaches its height. */
function raisedPanel(
  piece: PanelPiece,
  startMm: number,
  plainMm: number,
  raised: readonly RaisedStretch[],
): PanelPiece {
  if (raised.length === 0) return piece;
  const from = startMm + piece.offsetMm;
  const to = from + piece.widthMm;
  const lengthMm = piece.lengthMm ?? plainMm;
  const needed = raised
    .filter((stretch) => Math.min(to, stretch.to) - Math.max(from, stretch.from) > 1)
    .reduce((highest, stretch) => Math.max(highest, stretch.lengthMm), 0);
  if (needed <= lengthMm) return { ...piece, lengthMm };
  const end = piece.offsetMm + piece.widthMm;
  return {
    ...piece,
    lengthMm: needed,
    top: [
      [piece.offsetMm, needed],
      [end, needed],
    ],
  };
}

/**
 * The doors in this run: the room's own, then those of neighbours and of rooms inside it. A door that both have is one
 * opening.
 */
function openingsOf(input: ChamberInput, wall: WallId, startMm: number, runMm: number): PanelOpening[] {
  const own = doorsOf(input);
  const inner = (input.innerRooms ?? []).flatMap(({ outerDoors }) => outerDoors);
  const others = [...(input.sharedDoors ?? []), ...inner].filter(
    (door) => !own.some((one) => overlap(input, one, door)),
  );
  const length = wallLen(wall, input.room);
  return [...own, ...others].flatMap((door) => {
    if ((door.wall ?? 'wallA') !== wall) return [];
    const center = 1000 * length * (door.position ?? 0.5) - startMm;
    if (center < -1 || center > runMm + 1) return [];
    const widthMm = inMm(door.width);
    return [{ offsetMm: roundTo(center - widthMm / 2, 1), widthMm, heightMm: inMm(door.height) }];
  });
}
