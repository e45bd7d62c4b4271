import type { ModelBox } from '../plan/modelElement.ts';
import type { AnyChamber } from '../records.ts';
import { placesText, storageLayout } from '../storage/storage.ts';
import { blockPlaces } from '../storage/storageLayout.ts';
import { numFixed } from '../text/numbers.ts';

/** More places than these are drawn band by band. */
const MOST_PLACES = 600;
/** Carcasses hang clear of the floor and of the ceiling, m. */
const HANGING = { from: 0.4, under: 0.3, top: 2.8 };

/** The goods of a room with its corner at (x; y): racks, stacks, heaps and carcasses. */
export function storageElements({ id, name, input }: AnyChamber, x: number, y: number): ModelBox[] {
  const layout = storageLayout(input);
  if (!layout || layout.places === 0) return [];
  const { kind, title, unitTitle, capacityKg, floorPlaces, stackH } = layout;
  const isWhole = kind === 'bulk' || floorPlaces > MOST_PLACES;
  const [from, to] =
    kind === 'hanging'
      ? [HANGING.from, Math.min(input.room.height - HANGING.under, HANGING.top)]
      : [0, stackH];
  return layout.blocks
    .flatMap((block) => (isWhole ? [block] : blockPlaces(block, layout)))
    .map((place) => ({
      kind: 'box',
      layer: 'storage',
      min: [x + place.x, y + place.y, from],
      max: [x + place.x + place.l, y + place.y + place.w, to],
      title: `${name}: ${title.toLowerCase()}`,
      info: `${unitTitle} · ${placesText(layout)} · ${numFixed(capacityKg / 1000, 1)} т`,
      tone: `stack-${kind}`,
      group: `s-${id}`,
    }));
}
