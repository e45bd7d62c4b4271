// What walls, ceilings, floors and doors consist of, in one table for the whole object.
import { isChamberPanel } from '../../data/insulation.ts';
import { uValue } from '../../loads/envelope.ts';
import { THROUGH_WALL } from '../../plan/site.ts';
import { wallOwnership } from '../../plan/wallOwnership.ts';
import type { ChamberInput, Layer, Surface, WallId } from '../../records.ts';
import { doorKindTitle } from '../../room/doorTypes.ts';
import { isCooled } from '../../room/purpose.ts';
import { hasPanelRoof, roofText } from '../../room/roof.ts';
import { isWall } from '../../room/surfaces.ts';
import { fmtSignedTemp, numFixed } from '../../text/numbers.ts';
import { joinAnd, lowerFirst } from '../../text/words.ts';
import type { KpContext } from './context.ts';
import { floorLayers, layerTexts } from './facts.ts';
import type { KpChamber, KpDoor } from './rooms.ts';
import { DOOR_KIND_PLURALS, openingText } from './vocabulary.ts';

export interface ConstructionRow {
  title: string;
  /** The layers. */
  comp: string;
  /** W/(m²·K), as text. */
  k: string;
  note: string;
}

export function constructionsTable({
  chambers,
  existing,
  rooms,
  doors,
  slabs,
}: Pick<KpContext, 'chambers' | 'existing' | 'rooms' | 'doors' | 'slabs'>): ConstructionRow[] {
  // Existing chambers get no rows of their own, yet they still take part in working out who owns a
  // wall.
  const offered = chambers.filter((chamber) => !existing.includes(chamber));
  // Being in this map means that the offer builds the room; the value tells whether it is cooled.
  // The two questions are asked separately below.
  const built = new Map(offered.map(({ id, input }) => [id, isCooled(input)]));
  const parts = rooms.flatMap((room) => partsOf(room, wallOwnership(chambers, room.c.id).skip, built, slabs));
  // A group arises from its first part and is never empty, which is what the cast to a non-empty
  // tuple states.
  const groups = [...Map.groupBy(parts, ({ key }) => key).values()] as Group[];
  const rows = groups.map((group) => ({ kind: group[0].kind, ...rowOf(group) }));
  // Has to run while the rows still carry their kind, which is removed only on return. It changes
  // the array in place.
  mergeOutside(rows);
  // The sort is stable, so rows of equal rank stay in the order in which the rooms brought them
  // up.
  const ordered = rows.toSorted((a, b) => ORDER[a.kind] - ORDER[b.kind]);
  return [...ordered.map(({ kind: _, ...row }) => row), ...doorRows(doors)];
}

/**
 * The first element is known to exist, so `group[0]` needs no check.
 */
type Group = [Part, ...Part[]];

/** What surfaces are to the object, and the order of their rows. */
const ORDER = {
  wallOut: 0,
  roof: 1,
  ceilingOut: 1,
  ceilingIn: 1,
  wallIn: 2,
  existing: 2.5,
  standing: 2.5,
  partition: 3,
  ground: 4,
  floor: 4,
};
/**
 * Taken from the keys of the order, so a new kind cannot be added without giving its row a place.
 */
type PartKind = keyof typeof ORDER;

interface Part {
  kind: PartKind;
  surface: Surface;
  input: ChamberInput;
  /** The construction of the whole wall, where some of it stood before. */
  layers: readonly Layer[];
  /** A partition: both rooms are chambers. */
  isBetweenChambers: boolean;
  /**
   * Kind and printed layers. Parts with the same key end up in one row, whichever room they belong
   * to.
   */
  key: string;
}

/**
 * A wall that another room of the offer builds, its neighbour or the hall around it, is told of there. `built`: whether
 * those rooms are cooled, by id.
 */
function partsOf(
  room: KpChamber,
  builtByOthers: readonly WallId[],
  built: ReadonlyMap<string, boolean>,
  slabs: KpContext['slabs'],
): Part[] {
  const { cooled } = room;
  const { input } = room.c;
  return input.surfaces.flatMap((surface) => {
    // Undefined: no room of the offer lies behind this surface. False: one does, but it is not
    // cooled.
    const beyond = built.get(surface.adjacentChamberId ?? '');
    const isOthers = isWall(surface.id) && builtByOthers.includes(surface.id);
    // Dropped only if the neighbour or the surrounding room is itself in the offer, since
    // otherwise nobody would list the wall.
    if (isOthers && (beyond !== undefined || built.has(input.inside?.id ?? ''))) return [];
    const ownKind = kindOf(input, surface, beyond !== undefined);
    // A wall that belongs to a room outside the offer remains in the table as one that already
    // stands.
    const kind = isOthers && ownKind !== 'existing' ? 'standing' : ownKind;
    // Both kinds of standing wall share the rank 2.5, and this comparison relies on it: giving
    // them different ranks would make one lose its `existingLayers`.
    const standing = ORDER[kind] === ORDER.existing ? surface.existingLayers : undefined;
    // A standing wall whose construction is not entered falls back to the layers of the surface,
    // which `standingText` then checks.
    const layers = standing ?? (surface.id === 'floor' ? floorLayers(room, surface, slabs) : surface.layers);
    const key = `${kind}|${layersText(layers)}`;
    // A neighbour that is offered but not cooled makes a partition too, only not one between two
    // chambers.
    return [{ kind, surface, input, layers, isBetweenChambers: cooled && beyond === true, key }];
  });
}

/**
 * The order of the tests decides. Floor and ceiling are settled before the tests for walls, a
 * panel roof goes before what lies above it, and a wall without panels is existing even if it
 * divides two rooms. A surface with no adjacency counts as facing outdoors.
 */
function kindOf(input: ChamberInput, surface: Surface, isPartition: boolean): PartKind {
  const { id, adjacency = 'outdoor', noPanels } = surface;
  if (id === 'floor') return adjacency === 'ground' ? 'ground' : 'floor';
  if (id === 'ceiling') {
    if (hasPanelRoof(input)) return 'roof';
    return adjacency === 'outdoor' ? 'ceilingOut' : 'ceilingIn';
  }
  if (noPanels) return 'existing';
  if (isPartition) return 'partition';
  return adjacency === 'outdoor' ? 'wallOut' : 'wallIn';
}

/** What a wall that stands is made of. Until the engineer tells, the loads take it for one of panels, which it is not. */
function standingText(layers: readonly Layer[]): string {
  // Layers that are all chamber panels, or no layers, mean that the real construction is unknown,
  // and the wall is just called existing.
  return layers.some(({ material }) => !isChamberPanel(material)) ? layersText(layers) : 'существующая';
}

function layersText(layers: readonly Layer[]): string {
  return layerTexts(layers).join(' + ');
}

function rowOf(group: Group): ConstructionRow {
  // The first part stands for the group: kind and printed layers are the same in all of them.
  const [{ kind, surface, layers, input }] = group;
  return {
    title: titleOf(group),
    comp: kind === 'existing' || kind === 'standing' ? standingText(layers) : layersText(layers),
    k: numFixed(uValue({ ...surface, layers: [...layers] }, input.method ?? 'modern'), 2),
    note: noteOf(group),
  };
}

function titleOf(group: Group): string {
  switch (group[0].kind) {
    case 'ground':
    case 'floor':
      return 'Пол';
    case 'roof':
      return 'Кровля из сэндвич-панелей';
    case 'ceilingOut':
      return 'Потолок';
    case 'ceilingIn':
      return 'Потолок под помещением';
    case 'existing':
      return `${group.length > 1 ? 'Стены' : 'Стена'} существующего здания`;
    case 'standing':
      return `${group.length > 1 ? 'Стены' : 'Стена'} существующего помещения`;
    case 'wallOut':
      return 'Стены наружные';
    case 'partition':
      // One uncooled side anywhere in the group is enough for the general word for rooms.
      return `Перегородки между ${group.every((part) => part.isBetweenChambers) ? 'камерами' : 'помещениями'}`;
    default:
      return 'Стены во внутренние помещения';
  }
}

function noteOf(group: Group): string {
  const range = temperatures(group.map(({ surface }) => surface.tOutside));
  switch (group[0].kind) {
    case 'ground':
      return `грунт ${range}${group.some(({ surface }) => surface.baseHeating) ? ', обогрев основания' : ''}`;
    case 'floor':
      return `под полом ${range}`;
    case 'roof':
      return `улица ${range}, ${roofKinds(group)}`;
    case 'ceilingOut':
      return `над кровлей ${range}`;
    case 'ceilingIn':
      return `над потолком ${range}`;
    case 'existing':
    case 'standing':
      return `панели не ставятся; ${beyond(group) || 'за стеной'} ${range}`;
    case 'wallOut':
      return `улица ${range}`;
    case 'partition': {
      // Each partition is compared with its own room, as rooms of different temperatures can be in
      // one group. A difference of up to 0.05 K counts as the same regime.
      const isSame = group.every(
        ({ surface, input }) => Math.abs(surface.tOutside - input.room.tRoom) <= 0.05,
      );
      return isSame ? 'за стеной тот же режим' : `за стеной ${range}`;
    }
    default:
      // The neighbours may have no names; trimming removes the space that would then be left in
      // front.
      return `${beyond(group)} ${range}`.trim();
  }
}

function temperatures(values: readonly number[]): string {
  const [low, high] = [Math.min(...values), Math.max(...values)].map(fmtSignedTemp);
  // The formatted texts are compared, so temperatures that differ by less than the rounding give
  // one value and not a range between equal figures.
  return low === high ? low! : `от ${low} до ${high}`;
}

/** Names of what lies behind the walls. */
function beyond(group: Group): string {
  // Walls without a named neighbour contribute nothing, so the result can be empty and the callers
  // have to allow for that.
  const names = group.flatMap(({ surface }) => surface.adjacentName?.replace(THROUGH_WALL, '') ?? []);
  return joinAnd([...new Set(names)].map(lowerFirst));
}

function roofKinds(group: Group): string {
  // Where the water runs differs from room to room.
  return [...new Set(group.map(({ input }) => roofText(input).replace(/, (вода|конёк).*/, '')))].join('; ');
}

/** Walls and ceiling towards the street in one row, where they are of the same panel. */
function mergeOutside(rows: (ConstructionRow & { kind: PartKind })[]): void {
  const outside = rows.filter(({ kind }) => ['wallOut', 'roof', 'ceilingOut'].includes(kind));
  const wall = outside.find(({ kind }) => kind === 'wallOut');
  const top = outside.find(({ kind }) => kind !== 'wallOut');
  // Merges only a single wall row with a single roof or ceiling row. Two kinds of outer wall
  // already make three rows, and a joint title would not tell which of them matches the roof.
  // Layers and U-value are compared as printed.
  if (outside.length !== 2 || !wall || !top || wall.comp !== top.comp || wall.k !== top.k) return;
  const isRoof = top.kind === 'roof';
  wall.title = isRoof ? 'Стены наружные и кровля' : 'Стены наружные и потолок';
  // The note of a roof starts with the street temperature, which the wall's note already gives.
  // Everything up to the first "°C, " is cut, so only the kind of roof is added.
  wall.note = `${wall.note}, ${isRoof ? `кровля ${top.note.replace(/^.*? °C, /, '')}` : top.note}`;
  // The wall row now speaks for both, so the other one is removed from the caller's array.
  rows.splice(rows.indexOf(top), 1);
}

// ---------------------------------------------------------------- doors

function doorRows(doors: readonly KpDoor[]): ConstructionRow[] {
  // Doors that agree in kind, tightness, gate, temperature class, leaf thickness and opening are
  // counted in one row.
  const key = ({ d, res }: KpDoor) =>
    [res.kind, res.gasTight, res.gate?.spec.id, res.temp, res.thicknessMm, d.width, d.height].join('|');
  return [...Map.groupBy(doors, key).values()].map(doorRow);
}

function doorRow(doors: readonly KpDoor[]): ConstructionRow {
  const { d, res } = doors[0]!;
  const { kind, gate, gasTight, temp, thicknessMm, uLeaf } = res;
  // Number decides the grammatical form of the title and of the word for gas-tight.
  const many = doors.length > 1;
  const tight = gasTight ? ` ${many ? 'герметичные' : 'герметичная'} (РГС)` : '';
  const title = many ? `Двери ${DOOR_KIND_PLURALS[kind]}` : `Дверь ${doorKindTitle(kind)}`;
  // Only the class "НТ" is heated; on a gate the heating runs along its contour, on a door along
  // the opening.
  const heating = temp === 'НТ' ? `с обогревом ${gate ? 'контура' : 'проёма'}` : 'без обогрева';
  const lift = gate ? `, ${gate.drive ? `привод ${gate.drive.model}` : 'ручной подъём'}` : '';
  // A gate is titled by its specification, so the door title and the mark for gas-tight doors are
  // not used for it.
  return {
    title: gate ? `Ворота секционные ${gate.spec.title}` : `${title}${tight}`,
    comp: gate ? `панель ${thicknessMm} мм PUR` : `полотно ${thicknessMm} мм`,
    k: numFixed(uLeaf, 2),
    note: `${doors.length} шт, ${openingText(d)}, ${heating}${lift}`,
  };
}
