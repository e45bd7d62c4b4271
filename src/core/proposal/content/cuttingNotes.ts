// Which surfaces of each room are drawn with their panels, and what the customer should know about the others.
import type { PanelSurface } from '../../construction/panels/panelCut.ts';
import type { ChamberPanels } from '../../construction/panels/panels.ts';
import type { TakenSpan } from '../../plan/wallOwnership.ts';
import type { SurfaceId, WallId, WorkingChamber } from '../../records.ts';
import { isCooled } from '../../room/purpose.ts';
import { hasPanelRoof } from '../../room/roof.ts';
import { surfaceOf, surfaceText, WALL_LETTERS, WALLS } from '../../room/surfaces.ts';
import { num } from '../../text/numbers.ts';
import { chamberGenitive, chamberInstrumental, joinAnd, lowerFirst, upperFirst } from '../../text/words.ts';

/** Notes on the panels of one room. */
export interface CuttingNotes {
  chamber: WorkingChamber;
  /** Surfaces to draw: those that no earlier room shows already. */
  draw: PanelSurface[];
  /** Surfaces cut like those of an earlier room. */
  same: { ids: SurfaceId[]; as: string }[];
  shared: SharedWall[];
  notes: string[];
}

/** A wall that the room has in common with others, or that they build. */
export interface SharedWall {
  wall: WallId;
  /** Name of the room behind it. */
  with: string;
  /** The room behind the wall stands already. */
  existing: boolean;
  /** There is no partition. */
  off: boolean;
}

/** `existing`: rooms that are called so. */
export function panelCuttingNotes(
  chambers: readonly WorkingChamber[],
  existing: readonly WorkingChamber[],
  layouts: readonly ChamberPanels[],
): CuttingNotes[] {
  const byId = new Map(chambers.map((chamber) => [chamber.id, chamber]));
  const firstWith = new Map<string, WorkingChamber>();
  return layouts.map((panels) => {
    const { chamber, layout } = panels;
    const drawnWith = (surface: PanelSurface) => {
      const key = cuttingKey(surface);
      const first = firstWith.get(key) ?? chamber;
      firstWith.set(key, first);
      return first;
    };
    const byRoom = Map.groupBy(layout.surfaces, drawnWith);
    const draw = byRoom.get(chamber) ?? [];
    byRoom.delete(chamber);
    const shared = sharedWalls(panels, byId);
    return {
      chamber,
      draw,
      same: [...byRoom].map(([{ name }, alike]) => ({ ids: alike.map(({ id }) => id), as: name })),
      shared: shared.map(({ wall, neighbour, existing, off }) => ({
        wall,
        with: neighbour?.name ?? '',
        existing,
        off,
      })),
      notes: [
        ...[...byRoom].map(([{ name }, alike]) => sameText(alike, name)),
        ...WALLS.flatMap((wall) => {
          const beyond = shared.filter((span) => span.wall === wall);
          if (beyond.length === 0) return [];
          return [
            panels.skipped.includes(wall) ? skippedText(beyond, existing) : partlyText(beyond, chamber),
          ];
        }),
        ...oldWallTexts(panels),
        ...offTexts(panels),
        ...ceilingTexts(panels),
      ],
    };
  });
}

/** A key that is equal for surfaces whose drawings would be the same. */
function cuttingKey(surface: PanelSurface): string {
  const { id, thicknessMm, filler, runMm, lengthMm, from, pieces, doors, roof } = surface;
  return JSON.stringify([id, thicknessMm, filler, runMm, lengthMm, from, pieces, doors, roof]);
}

function sameText(surfaces: readonly PanelSurface[], room: string): string {
  const names = surfaces.map(({ id, title, roof, shared, contour }) =>
    // A list has commas of its own.
    roof || shared || contour ? lowerFirst(title).replace(/, (.+)$/, ' ($1)') : surfaceText(id),
  );
  const isFeminine = /^(стена|кровля)/.test(names[0]!);
  const cut = names.length > 1 ? 'раскроены' : isFeminine ? 'раскроена' : 'раскроен';
  return `${upperFirst(joinAnd(names))} ${cut} так же, как у ${chamberGenitive(room)}.`;
}

// ---------------------------------------------------------------- walls in common

/** What a neighbour has of a wall; a wall that the room around this one gives has no length of its own. */
interface Shared {
  wall: WallId;
  neighbour: WorkingChamber | undefined;
  existing: boolean;
  off: boolean;
  lengthM: number;
}

function sharedWalls(
  { chamber: { input }, skipped, shares }: ChamberPanels,
  byId: ReadonlyMap<string, WorkingChamber>,
): Shared[] {
  const sharedWith = (wall: WallId, id: string | undefined, span?: TakenSpan): Shared => {
    const neighbour = byId.get(id ?? '');
    const existing = neighbour?.input.existingRoom === true;
    return { wall, neighbour, existing, off: span?.off === true, lengthM: span ? span.a1 - span.a0 : 0 };
  };
  return WALLS.flatMap((wall) => {
    const taken = shares[wall]?.taken;
    if (taken) return taken.map((span) => sharedWith(wall, span.chamberId, span));
    if (!skipped.includes(wall)) return [];
    return [sharedWith(wall, surfaceOf(input, wall)?.adjacentChamberId ?? input.inside?.id)];
  });
}

/** The sentence about a wall without panels of this room. */
function skippedText(beyond: readonly Shared[], existingRooms: readonly WorkingChamber[]): string {
  if (new Set(beyond.map(({ neighbour }) => neighbour)).size > 1) {
    return `${spansText(beyond)}; своих панелей нет.`;
  }
  const { wall, neighbour, existing, off } = beyond.find((span) => !span.off) ?? beyond[0]!;
  const title = `Стена ${WALL_LETTERS[wall]}`;
  if (off) return `${title} — перегородка с ${withRoom(neighbour)} убрана, панелей нет.`;
  if (existing) {
    const which = existingRooms.includes(neighbour!) ? 'существующего помещения' : 'помещения';
    return `${title} — стена ${which} «${neighbour!.name}», панели по ней не ставятся.`;
  }
  return `${title} общая с ${withRoom(neighbour)} и учтена у ${isChamber(neighbour) ? 'неё' : 'него'}.`;
}

/** The sentence about a wall of which neighbours build a part. */
function partlyText(beyond: readonly Shared[], { input }: WorkingChamber): string {
  const own = isCooled(input) ? 'этой камеры' : 'этого помещения';
  return `${spansText(beyond)}; панели ${own} — только на остальном участке.`;
}

function spansText(beyond: readonly Shared[]): string {
  const parts = beyond.map(({ neighbour, existing, off, lengthM }) => {
    const length = `${num(lengthM, 1)} м`;
    if (off) return `${length} без перегородки`;
    return `${length} — ${existing ? 'стена' : 'панели'} ${ofRoom(neighbour)}`;
  });
  return `Стена ${WALL_LETTERS[beyond[0]!.wall]}: ${parts.join(', ')}`;
}

// Only cooled rooms are chambers: a corridor or a workshop is called a room.

function isChamber(room: WorkingChamber | undefined): boolean {
  return !room || isCooled(room.input);
}

function withRoom(room: WorkingChamber | undefined): string {
  if (!room) return 'соседней камерой';
  return isChamber(room) ? chamberInstrumental(room.name) : `помещением «${room.name}»`;
}

function ofRoom(room: WorkingChamber | undefined): string {
  if (!room) return 'соседней камеры';
  return isChamber(room) ? chamberGenitive(room.name) : `помещения «${room.name}»`;
}

// ---------------------------------------------------------------- what is left out

function oldWallTexts({ chamber: { input }, skipped }: ChamberPanels): string[] {
  const old = WALLS.filter((wall) => surfaceOf(input, wall)?.noPanels && !skipped.includes(wall));
  return old.map(
    (wall) => `Стена ${WALL_LETTERS[wall]} — стена существующего здания, панели по ней не ставятся.`,
  );
}

function offTexts({ chamber: { input }, layout }: ChamberPanels): string[] {
  const isRoof = (id: SurfaceId) => id === 'ceiling' && hasPanelRoof(input) && layout.surfaces.length > 0;
  return (input.panelsOff ?? []).map(
    (id) => `${upperFirst(isRoof(id) ? 'кровля' : surfaceText(id))} — без панелей, не в поставке.`,
  );
}

function ceilingTexts({ contour, ceilingBy }: ChamberPanels): string[] {
  if (contour) {
    const names = joinAnd(contour.names.map((name) => `«${name}»`));
    return [
      `Потолок — общий по наружному контуру камер ${names}: панели ${contour.thicknessMm} мм от фермы до фермы на спаренном уголке под нижним поясом ферм, перегородки — до потолка.`,
    ];
  }
  if (ceilingBy === undefined) return [];
  return [`Потолок — в общем потолке по контуру, учтён у ${chamberGenitive(ceilingBy)}.`];
}
