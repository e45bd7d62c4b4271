import { expect, it } from 'vitest';
import { bandPieces } from './freePlaces.ts';

it('leaves the way to a door free between two pieces of a band', () => {
  // Places of 1 m every 1.1 m from 0.3 m; the door keeps 2.5 … 4.1 m free.
  const band = { x: 0.3, y: 0.3, l: 6.5, w: 2.1, cols: 6, rows: 2, cut: [2.5, 4.1] as [number, number] };
  const layout = { along: 'x', pitchU: 1.1, sizeU: 1 } as const;
  const pieces = bandPieces(band, layout).map(({ x, y, l, w }) => [x, y, l, w]);
  expect(pieces).toEqual([
    [0.3, 0.3, expect.closeTo(2.1, 9), 2.1],
    [expect.closeTo(4.7, 9), 0.3, expect.closeTo(2.1, 9), 2.1],
  ]);
  expect(bandPieces({ ...band, cut: undefined } as never, layout)).toHaveLength(1);
});
