import { renderToStaticMarkup } from 'react-dom/server';
import { expect, it } from 'vitest';
import type { ChamberInput, StorageSettings } from '../../core/records.ts';
import { defaultInput } from '../../core/room/defaultInput.ts';
import { doorsOf } from '../../core/room/doorTypes.ts';
import { storageLayout } from '../../core/storage/storage.ts';
import { StorageLayoutDrawing } from './StorageLayoutDrawing.tsx';

/** The default room of 12 × 6 × 4 m with its goods. */
function drawn(
  storage: StorageSettings,
  change: Partial<ChamberInput> = {},
  size = { maxW: 560, maxH: 300 },
) {
  const input = { ...defaultInput(), ...change, storage };
  const svg = renderToStaticMarkup(
    <StorageLayoutDrawing
      room={input.room}
      layout={storageLayout(input)!}
      doors={doorsOf(input)}
      {...size}
    />,
  );
  return {
    size: svg
      .match(/viewBox="0 0 (\S+) (\S+)"/)!
      .slice(1)
      .map((side) => Math.round(Number(side))),
    label: svg.match(/aria-label="([^"]+)"/)![1],
    texts: [...svg.matchAll(/<text[^>]*>(.*?)<\/text>/g)].map(([, text]) => text!.replaceAll('<!-- -->', '')),
    aisleLabels: [...svg.matchAll(/translate\((\S+) (\S+)\)[^>]*><text class="[^"]*aisleLabel/g)].map(
      ([, x, y]) => [Number(x), Number(y)],
    ),
    /** Upright labels are turned. */
    turned: svg.split('rotate(-90)').length - 1,
    places: svg.split('_place_').length - 1,
    door: svg.match(/<path[^>]* d="(M[^"]+)"/)![1],
    doors: [...svg.matchAll(/_door_[^>]* d="(M[^"]+)"/g)].map(([, d]) => d),
  };
}

it('draws a band of pallets behind the aisle at the door', () => {
  const { size, label, texts, turned } = drawn({ kind: 'pallets' });
  expect(size).toEqual([540, 300]);
  expect(label).toBe('Расстановка: паллеты штабелем, 36 паллетомест на полу');
  expect(texts).toEqual(['проход 3,5 м', '6 × 6', '12 м', '6 м']);
  expect(turned).toBe(2); // the aisle and the width
});

it('names the width of an aisle, also where it is wider than long', () => {
  const room = { ...defaultInput().room, length: 8, width: 4 };
  const door = { ...defaultInput().door, wall: 'wallD', width: 1.2 } as const;
  expect(drawn({ kind: 'pallets' }, { room, door }).texts).toContain('проход 3,5 м');
});

it('writes no name of an aisle over that of another one', () => {
  // Two aisles between pallets, and the one that joins them at the door.
  const room = { ...defaultInput().room, length: 30, width: 30 };
  const { aisleLabels } = drawn({ kind: 'pallets' }, { room }, { maxW: 640, maxH: 420 });
  expect(aisleLabels).toHaveLength(3);
  const [[x1, y1], ...others] = aisleLabels.toReversed() as [[number, number], ...[number, number][]];
  for (const [x, y] of others) expect(Math.hypot(x1 - x, y1 - y)).toBeGreaterThan(30);
});

it('fits a room into the size of a sheet', () => {
  const room = { ...defaultInput().room, length: 24, width: 12 };
  expect(drawn({ kind: 'bins' }, { room }, { maxW: 640, maxH: 420 }).size).toEqual([640, 350]);
});

it('draws thousands of places as blocks, and a heap as one', () => {
  const room = { length: 120, width: 60, height: 8, tRoom: 2, rhRoom: 90 };
  const many = drawn({ kind: 'pallets' }, { room });
  expect([many.places, many.texts.some((text) => /^\d+ × \d+ × 2 яр\.$/.test(text))]).toEqual([0, true]);
  expect(drawn({ kind: 'bulk' }).texts[0]).toBe('навал h 2,5 м');
  // Tracks across a room of 12 × 9 m, 0.5 m off its walls: each is 8 m long, 0.8 m from the next.
  const hall = { ...room, length: 12, width: 9 };
  expect(drawn({ kind: 'hanging' }, { room: hall }).texts[0]).toBe('14 пут. × 8 м');
});

it('leaves out the places in front of a door', () => {
  const door = { ...defaultInput().door, wall: 'wallB' } as const;
  // 24 places along the length, four of them at the door.
  expect(drawn({ kind: 'racks' }, { door }).places).toBe(20);
  // The door and what stays free beside it take two of twelve shelves to the millimetre.
  const room = { ...defaultInput().room, length: 7, width: 2.4, height: 3 };
  expect(drawn({ kind: 'shelves' }, { room, door: { ...door, width: 1.4 } }).places).toBe(10);
});

it.each([
  ['wallA', 0.25, 'M30 50L30 130'], // 2 m wide, its middle 1.5 m below the upper corner, 40 units a metre
  ['wallB', 0.25, 'M110 270L190 270'],
  ['wallC', 0.25, 'M510 250L510 170'],
  ['wallD', 0.25, 'M430 30L350 30'],
] as const)('puts a door on %s', (wall, position, path) => {
  const door = { ...defaultInput().door, wall, position };
  expect(drawn({ kind: 'bulk' }, { door }).door).toBe(path);
});

it('draws the room among the goods with its name and its doors', () => {
  const doors = [
    { wall: 'wallA', along: 1, width: 1 },
    { wall: 'wallD', along: 2, width: 1 },
  ] as const;
  const box = {
    id: 'b',
    name: 'Морозилка',
    x: 8,
    y: 0,
    length: 4,
    width: 3,
    height: 3,
    doors: [...doors],
    outerDoors: [],
  };
  const { texts, doors: paths } = drawn({ kind: 'bulk' }, { innerRooms: [box] });
  expect(texts).toContain('Морозилка');
  // 40 units a metre, 30 from the edges.
  expect(paths.slice(1)).toEqual(['M350 250L350 210', 'M410 150L450 150']);
});
