// How goods stand in a room: where on the floor, how high, how much of them, and their tare.
import { memoByText } from '../memo.ts';
import type { ChamberInput } from '../records.ts';
import { type Remark, remark } from '../remark.ts';
import { floorM2 } from '../room/roof.ts';
import { num, roundTo, sumOf, TOLERANCE } from '../text/numbers.ts';
import { narrowerAisle, whatWouldFit } from './advice.ts';
import { floorOf, turned } from './floor.ts';
import { chooseRows } from './floorPlan.ts';
import { stackedDensity } from './loading.ts';
import { isPackedByLayout } from './packaging.ts';
import { wholeSteps } from './places.ts';
import { placesOf, type Rows } from './rows.ts';
import { isDense, PACK_CP, placeWord, type ResolvedStorage, resolveStorage } from './stackKinds.ts';
import type { StorageAisle, StorageLayout } from './storageLayout.ts';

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

/** Every edit asks again for all rooms, and few of them have changed. */
const KEPT = 200;
const rowsIn = memoByText(KEPT, chooseRows);
const adviceFor = memoByText(KEPT, whatWouldFit);

/** How goods stand in a room; nothing when it has no storage settings. */
export function storageLayout(input: ChamberInput): StorageLayout | undefined {
  if (!input.storage) return undefined;
  const settings = resolveStorage(input.storage);
  const { kind, unit } = settings;
  const floor = floorOf(input);
  const rows = rowsIn(floor, settings, input.storage.along);
  const { along } = rows.floor;
  const inRoom = <R extends StorageAisle>(rect: R) => (along === 'x' ? rect : turned(rect));
  const floorPlaces = placesOf(rows);
  const stack = stackUp(settings, input);
  const places = floorPlaces * stack.tiers;
  const kgPerUnit = Math.max(
    0,
    input.storage.kgPerUnit ?? roundTo(massOfPlace(input, settings, stack.stackH), 5),
  );
  const cargoArea = sumOf(rows.blocks.map(({ l, w }) => l * w));
  const area = floorM2(input);
  const advice = () => (stack.tiers > 0 ? [adviceFor(floor, settings, input.storage!.along)] : []);
  const ofFloor = places > 0 ? [...checkWays(rows), ...narrowerAisle(rows, settings)] : advice();
  return {
    kind: input.storage.kind,
    title: kind.title,
    unitTitle: unit.title,
    along,
    ...rows.place,
    blocks: rows.blocks.map(inRoom),
    aisles: rows.aisles.map(inRoom),
    innerRooms: input.innerRooms ?? [],
    floorPlaces,
    tiers: stack.tiers,
    places,
    kgPerUnit,
    capacityKg: places * kgPerUnit,
    tareKg: unit.tareKg,
    ...(unit.material && { material: unit.material }),
    stackH: stack.stackH,
    aisleM: settings.aisle,
    wallGapM: settings.wallGap,
    topGapM: stack.topGap,
    cargoArea,
    floorUse: area > 0 ? cargoArea / area : 0,
    dense: isDense(settings),
    remarks: [...ofFloor, ...stack.remarks],
  };
}

/** Only a room inside the room closes a door. Where none leads into the room, nobody knows from where people come. */
function checkWays({ floor, closedDoors }: Rows): Remark[] {
  if (floor.doors.length === 0 || closedDoors === 0) return [];
  const text = 'не ко всем дверям есть проход: передвиньте дверь или помещение внутри камеры';
  return [remark('doorWithoutWay', text)];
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
  if (isPackedByLayout(input) && material && kgPerUnit > 0) {
    const mass = roundTo((product.mass / kgPerUnit) * tareKg, 1);
    input.packaging = [{ material, cp: PACK_CP[material], mass, tIn: product.tIn, tOut: product.tOut }];
  }
}

// ---------------------------------------------------------------- the height, and the goods of a place

/** Air above the goods with which a low room still holds one tier, m. */
const LEAST_TOP_GAP_M = 0.5;

function stackUp(
  settings: ResolvedStorage,
  { room: { height }, storage }: ChamberInput,
): { tiers: number; stackH: number; topGap: number; remarks: Remark[] } {
  const { kind, h, tierGap, maxTiers, topGap, pile } = settings;
  if (kind.id === 'bulk') {
    return { tiers: 1, stackH: Math.max(0.3, Math.min(pile, height - topGap)), topGap, remarks: [] };
  }
  if (kind.id === 'hanging') return { tiers: 1, stackH: Math.min(height, 3), topGap, remarks: [] };
  const tiers = Math.max(0, Math.min(maxTiers, wholeSteps((height - topGap + tierGap) / (h + tierGap))));
  if (tiers === 0 && storage?.topGapMm === undefined && height - h >= LEAST_TOP_GAP_M - TOLERANCE) {
    return { tiers: 1, stackH: h, topGap: height - h, remarks: lowRoom(1, maxTiers) };
  }
  const stackH = tiers * h + Math.max(0, tiers - 1) * tierGap;
  const tooLow = remark('placeTooHigh', 'место не входит по высоте камеры');
  return { tiers, stackH, topGap, remarks: tiers === 0 ? [tooLow] : lowRoom(tiers, maxTiers) };
}

function lowRoom(tiers: number, maxTiers: number): Remark[] {
  return tiers < maxTiers ? [remark('fewTiers', `ярусов по высоте камеры: ${tiers}`, 'info')] : [];
}

/** kg of product that fill a place: above the pallet, of loose goods a m² of floor, of carcasses the track. */
function massOfPlace(input: ChamberInput, settings: ResolvedStorage, stackH: number): number {
  const { kind, unit, a, b, h } = settings;
  if (kind.id === 'hanging') return TRACK_KG_PER_M * a;
  const density = stackedDensity(input.products[0]);
  return kind.id === 'bulk' ? density * stackH : density * a * b * Math.max(0.05, h - unit.base / 1000);
}
