// How goods stand in a room: where on the floor, how high, how much of them, and their tare.
import type { ChamberInput } from '../records.ts';
import { num, roundTo, sumOf } from '../text/numbers.ts';
import { choosePlan, floorOf, isDense, whatWouldFit } from './floorPlan.ts';
import { stackedDensity } from './loading.ts';
import { PACK_CP, placeWord, type ResolvedStorage, resolveStorage } from './stackKinds.ts';
import type { StorageLayout } from './storageLayout.ts';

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

/** How goods stand in a room; nothing when it has no storage settings. */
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
  const isTooSmall = plan.floorPlaces === 0 && stack.tiers > 0;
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
    notes: [...plan.notes, ...(isTooSmall ? [whatWouldFit(input, settings)] : []), ...stack.notes],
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
  const density = stackedDensity(input.products[0]);
  return kind.id === 'bulk' ? density * stackH : density * a * b * Math.max(0.05, h - unit.base / 1000);
}
