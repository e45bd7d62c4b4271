// How goods stand in a room: bands of places with aisles between them, tiers, capacity and tare.
//
// The layout lies in the room's own frame, the origin at the corner of walls A and B. Rows run along u, which
// is x or y, and stand side by side along v.
import { catalogByKey } from '../data/catalog.ts';
import type { ChamberInput } from '../records.ts';
import { doorAlong } from '../room/doorSides.ts';
import { doorsOf } from '../room/doorTypes.ts';
import { isAlongX } from '../room/surfaces.ts';
import { num, roundTo, sumOf, TOLERANCE } from '../text/numbers.ts';
import { freeColumns } from './freePlaces.ts';
import { defaultDensity } from './loading.ts';
import { PACK_CP, placeWord, type ResolvedStorage, resolveStorage } from './stackKinds.ts';
import type { StorageAisle, StorageBlock, StorageLayout, UnitGeometry } from './storageLayout.ts';

/** Carcasses on a metre of hanging track. */
const TRACK_KG_PER_M = 250;

/** Places on the floor as the user counts them: of hanging goods the metres of track. */
export function countedPlaces({
  kind,
  floorPlaces,
  sizeU,
}: Pick<StorageLayout, 'kind' | 'floorPlaces' | 'sizeU'>): number {
  return kind === 'hanging' ? floorPlaces * sizeU : floorPlaces;
}

/** All places with their tiers: "96 паллетомест", "60 м пути". */
export function placesText(layout: StorageLayout): string {
  const { kind, cargoArea, places } = layout;
  const n = kind === 'bulk' ? cargoArea : kind === 'hanging' ? countedPlaces(layout) : places;
  return `${num(n)} ${placeWord(n, kind)}`;
}

/** Nothing when the room has no storage settings. */
export function storageLayout(input: ChamberInput): StorageLayout | undefined {
  if (!input.storage) return undefined;
  const settings = resolveStorage(input.storage);
  const { kind, unit } = settings;
  const { length, width } = input.room;
  const plan = choosePlan(input, settings, input.storage.along);
  const stack = stackUp(settings, input.room.height);
  const places = plan.floorPlaces * stack.tiers;
  const kgPerUnit = Math.max(
    0,
    input.storage.kgPerUnit ?? roundTo(massOfPlace(input, settings, stack.stackH), 5),
  );
  const cargoArea = sumOf(plan.blocks.map(({ l, w }) => l * w));
  return {
    kind: input.storage.kind,
    title: kind.title,
    unitTitle: unit.title,
    along: plan.along,
    ...plan.geometry,
    blocks: plan.blocks,
    aisles: plan.aisles,
    floorPlaces: plan.floorPlaces,
    tiers: stack.tiers,
    places,
    kgPerUnit,
    capacityKg: places * kgPerUnit,
    tareKg: unit.tareKg,
    ...(unit.material && { material: unit.material }),
    stackH: stack.stackH,
    aisleM: settings.aisle,
    wallGapM: settings.wallGap,
    topGapM: settings.topGap,
    cargoArea,
    floorUse: length * width > 0 ? cargoArea / (length * width) : 0,
    dense: isDense(settings),
    notes: [...plan.notes, ...stack.notes],
  };
}

/** Changes `input`: its first product and the packaging follow the layout, where nobody typed them. */
export function applyStorage(input: ChamberInput): void {
  const product = input.products[0];
  const { storage } = input;
  if (!storage || !product || input.existingRoom) return;
  const layout = storageLayout(input)!;
  if (!storage.massManual) {
    const fill = Math.min(100, Math.max(0, storage.fillPct ?? 100)) / 100;
    product.storedMass = roundTo(layout.capacityKg * fill, 1);
  }
  const { material, tareKg, kgPerUnit } = layout;
  if (!storage.tareManual && tareKg > 0 && material && kgPerUnit > 0) {
    const mass = roundTo((product.mass / kgPerUnit) * tareKg, 1);
    input.packaging = [{ material, cp: PACK_CP[material], mass, tIn: product.tIn, tOut: product.tOut }];
  }
}

/** Size and pitch of the places in a row that runs along u. */
function geometry(settings: ResolvedStorage): UnitGeometry {
  const { a, b, gap } = settings;
  switch (settings.kind.id) {
    case 'driveIn': {
      // Pallets follow each other into a channel, which is wider than they are by the room for the rails.
      const channel = b + 0.25;
      return { sizeU: channel, sizeV: a, pitchU: channel, pitchV: a + gap };
    }
    case 'hanging':
      return { sizeU: a, sizeV: 0.5, pitchU: a, pitchV: b };
    default:
      return { sizeU: a, sizeV: b, pitchU: a + gap, pitchV: b + gap };
  }
}

/** Places of a size that fit into a span. */
function fit(span: number, pitch: number, size: number): number {
  return span < size - TOLERANCE ? 0 : Math.max(0, floorOf((span - size) / pitch) + 1);
}

/** Metres that n places take. */
function bandW(n: number, pitch: number, size: number): number {
  return n > 0 ? (n - 1) * pitch + size : 0;
}

/** Whole steps; what fits exactly must not be lost. */
function floorOf(value: number): number {
  return Math.floor(value + TOLERANCE);
}

function isDense(settings: ResolvedStorage): boolean {
  return settings.aisle <= 0;
}

// ---------------------------------------------------------------- the floor

type Axis = 'x' | 'y';

interface FloorPlan {
  along: Axis;
  geometry: UnitGeometry;
  blocks: StorageBlock[];
  aisles: StorageAisle[];
  floorPlaces: number;
  notes: string[];
}

/** Towards the door, unless the other direction holds half as much again; without aisles the fullest plan. */
function choosePlan(input: ChamberInput, settings: ResolvedStorage, along?: Axis): FloorPlan {
  const place = geometry(settings);
  const planAlong = (axis: Axis, unit = place) => planFloor(input, settings, axis, unit);
  if (along) return planAlong(along);
  const dense = isDense(settings);
  const door = doorOf(input);
  if (door && !dense) {
    const towards = isAlongX(door.wall) ? 'y' : 'x';
    const [direct, across] = [planAlong(towards), planAlong(towards === 'x' ? 'y' : 'x')];
    return across.floorPlaces > 1.5 * direct.floorPlaces ? across : direct;
  }
  const plans = [planAlong('x'), planAlong('y')];
  if (dense && settings.kind.id !== 'hanging') {
    const turned = { sizeU: place.sizeV, sizeV: place.sizeU, pitchU: place.pitchV, pitchV: place.pitchU };
    plans.push(planAlong('x', turned), planAlong('y', turned));
  }
  return plans.reduce((best, plan) => (plan.floorPlaces > best.floorPlaces + TOLERANCE ? plan : best));
}

/** The first own door: its wall, its middle from the wall's end nearer the origin, half its width. */
function doorOf(input: ChamberInput) {
  const door = doorsOf(input)[0];
  if (!door) return undefined;
  return { wall: door.wall ?? 'wallA', at: doorAlong(input, door), half: door.width / 2 };
}

/** A piece of floor along the rows and across them. */
interface Stretch {
  u: number;
  v: number;
  du: number;
  dv: number;
}

function planFloor(
  input: ChamberInput,
  settings: ResolvedStorage,
  along: Axis,
  place: UnitGeometry,
): FloorPlan {
  const { length, width } = input.room;
  const [uLen, vLen] = along === 'x' ? [length, width] : [width, length];
  const { aisle, wallGap: gap } = settings;
  const rowLen = Math.max(0, uLen - 2 * gap);
  const depth = Math.max(0, vLen - 2 * gap);
  const dense = isDense(settings);
  const { bands, notes } = bandDepths(settings, place, vLen - 2 * gap);
  const onFloor = ({ u, v, du, dv }: Stretch): StorageAisle =>
    along === 'x' ? { x: u, y: v, l: du, w: dv } : { x: v, y: u, l: dv, w: du };

  // Across the rows: the bands and the aisles behind them, in the middle between the walls.
  const widths = bands.map((rows) => bandW(rows, place.pitchV, place.sizeV));
  const aisleCount = dense ? 0 : bands.length === 1 ? 1 : Math.max(0, bands.length - 1);
  const used = sumOf(widths) + aisleCount * aisle;
  const aisles: Stretch[] = [];
  const starts: number[] = [];
  let v = gap + Math.max(0, (depth - used) / 2);
  for (const w of widths) {
    starts.push(v);
    v += w;
    if (aisles.length === aisleCount) continue;
    aisles.push({ u: gap, v, du: rowLen, dv: aisle });
    v += aisle;
  }

  // Along the rows: a cross aisle at a door in an end wall that opens into no aisle, or into one of several.
  const door = dense ? undefined : doorOf(input);
  const atEnd = door !== undefined && isAlongX(door.wall) !== (along === 'x');
  const atOrigin = door?.wall === 'wallA' || door?.wall === 'wallB';
  let [from, to] = [gap, uLen - gap];
  if (door && atEnd && (aisles.length > 1 || !aisles.some((one) => opensInto(door, one)))) {
    const cross = Math.min(aisle, rowLen);
    aisles.push({ u: atOrigin ? gap : gap + rowLen - cross, v: gap, du: cross, dv: depth });
    if (atOrigin) from += aisle;
    else to -= aisle;
  }
  const cols = fit(to - from, place.pitchU, place.sizeU);
  const run = bandW(cols, place.pitchU, place.sizeU);
  const start = from + Math.max(0, (to - from - run) / 2);

  const blocks = (cols > 0 ? bands : []).map((rows, i): StorageBlock => {
    const band = { u: start, v: starts[i]!, du: run, dv: widths[i]! };
    const block = { ...onFloor(band), cols, rows };
    if (!door || atEnd) return block;
    const atItsWall = atOrigin ? band.v <= gap + NEAR : band.v + band.dv >= vLen - gap - NEAR;
    const cut: [number, number] = [door.at - door.half - DOOR_SIDE, door.at + door.half + DOOR_SIDE];
    const free = atItsWall ? freeColumns({ ...block, cut }, { along, ...place }).length : cols;
    const lost = (cols - free) * rows;
    return lost > 0 ? { ...block, cut, lost } : block;
  });
  const floorPlaces = blocks.reduce((sum, block) => sum + block.cols * block.rows - (block.lost ?? 0), 0);
  return { along, geometry: place, blocks, aisles: aisles.map(onFloor), floorPlaces, notes };
}

/** A band or a door this close to a line lies on it, m. */
const NEAR = 0.05;
/** Kept free on both sides of a door, m. */
const DOOR_SIDE = 0.3;

function opensInto(door: { at: number; half: number }, aisle: Stretch): boolean {
  return door.at - door.half >= aisle.v - NEAR && door.at + door.half <= aisle.v + aisle.dv + NEAR;
}

/** How many places deep the bands are, in order across the room. */
function bandDepths(
  settings: ResolvedStorage,
  { pitchV, sizeV }: UnitGeometry,
  depth: number,
): { bands: number[]; notes: string[] } {
  const { aisle, depthWall, depthInner } = settings;
  const { deepen } = settings.kind;
  const widthOf = (rows: number) => bandW(rows, pitchV, sizeV);
  if (isDense(settings)) {
    const rows = fit(depth, pitchV, sizeV);
    return { bands: rows > 0 ? [rows] : [], notes: [] };
  }
  const spareWith = (inner: number) =>
    depth - 2 * widthOf(depthWall) - inner * widthOf(depthInner) - (inner + 1) * aisle;
  let inner = Math.max(0, floorOf(depth / Math.max(0.1, widthOf(depthInner) + aisle)));
  while (inner >= 0 && spareWith(inner) < -TOLERANCE) inner -= 1;
  if (inner < 0) {
    if (widthOf(1) + aisle > depth + TOLERANCE) return { bands: [], notes: [] };
    const rows = fit(depth - aisle, pitchV, sizeV);
    return { bands: [Math.max(1, Math.min(deepen ? DEEPEST : depthWall, rows))], notes: [] };
  }
  const bands = [depthWall, ...Array.from({ length: inner }, () => depthInner), depthWall];
  if (deepen) {
    let spare = spareWith(inner);
    // In turn at the first and at the last wall.
    for (let pass = 0; pass < 400 && spare >= pitchV - TOLERANCE; pass++) {
      const i = pass % 2 === 0 ? 0 : bands.length - 1;
      if (inner > 0 && bands[i]! >= Math.max(depthWall, depthInner)) break;
      bands[i]! += 1;
      spare -= pitchV;
    }
    return { bands, notes: [] };
  }
  const narrower = (depth - 2 * widthOf(depthWall) - (inner + 1) * widthOf(depthInner)) / (inner + 2);
  if (narrower < 0.9 - TOLERANCE || narrower >= aisle - TOLERANCE) return { bands, notes: [] };
  const width = num(floorOf(narrower * 10) / 10, 1);
  return { bands, notes: [`при проходе ${width} м войдёт ещё один ряд мест в глубину ${depthInner}`] };
}

/** Places in depth of a band that stands alone. */
const DEEPEST = 99;

// ---------------------------------------------------------------- the height, and the goods of a place

function stackUp(
  settings: ResolvedStorage,
  height: number,
): { tiers: number; stackH: number; notes: string[] } {
  const { kind, h, tierGap, maxTiers, topGap, pile } = settings;
  if (kind.id === 'bulk')
    return { tiers: 1, stackH: Math.max(0.3, Math.min(pile, height - topGap)), notes: [] };
  if (kind.id === 'hanging') return { tiers: 1, stackH: Math.min(height, 3), notes: [] };
  const tiers = Math.max(0, Math.min(maxTiers, floorOf((height - topGap + tierGap) / (h + tierGap))));
  const stackH = tiers * h + Math.max(0, tiers - 1) * tierGap;
  if (tiers === 0) return { tiers, stackH, notes: ['место не входит по высоте камеры'] };
  return { tiers, stackH, notes: tiers < maxTiers ? [`ярусов по высоте камеры: ${tiers}`] : [] };
}

/** kg of product that fill a place: above the pallet, of loose goods a m² of floor, of carcasses the track. */
function massOfPlace(input: ChamberInput, settings: ResolvedStorage, stackH: number): number {
  const { kind, unit, a, b, h } = settings;
  if (kind.id === 'hanging') return TRACK_KG_PER_M * a;
  const product = input.products[0];
  const group = catalogByKey.get(product?.key ?? '')?.group ?? 'Прочие';
  const density = defaultDensity(product?.name ?? '', group, 'pallets');
  return kind.id === 'bulk' ? density * stackH : density * a * b * Math.max(0.05, h - unit.base / 1000);
}
