// Which places of a band a door leaves, and where each one stands.
import { TOLERANCE } from '../text/numbers.ts';
import type { StorageAisle, StorageBlock, StorageLayout } from './storageLayout.ts';

type Rows = Pick<StorageLayout, 'along' | 'pitchU' | 'sizeU'>;

/** Where the places of a row begin, in its direction. */
export function freeColumns(
  { x, y, cols, cut }: Pick<StorageBlock, 'x' | 'y' | 'cols' | 'cut'>,
  { along, pitchU, sizeU }: Rows,
): number[] {
  const start = along === 'x' ? x : y;
  const columns = Array.from({ length: cols }, (_, i) => start + i * pitchU);
  if (!cut) return columns;
  const [from, to] = cut;
  return columns.filter((u) => u + sizeU <= from + TOLERANCE || u >= to - TOLERANCE);
}

export function freePlaces(
  block: StorageBlock,
  layout: Rows & Pick<StorageLayout, 'pitchV' | 'sizeV'>,
): StorageAisle[] {
  const { along, pitchV, sizeU, sizeV } = layout;
  const alongX = along === 'x';
  const v0 = alongX ? block.y : block.x;
  return freeColumns(block, layout).flatMap((u) =>
    Array.from({ length: block.rows }, (_, j) => {
      const v = v0 + j * pitchV;
      return alongX ? { x: u, y: v, l: sizeU, w: sizeV } : { x: v, y: u, l: sizeV, w: sizeU };
    }),
  );
}

/** A band of goods; in two pieces where it leaves the way to a door free. */
export function bandPieces(band: StorageBlock, layout: Rows): StorageAisle[] {
  if (!band.cut) return [band];
  const { along, sizeU } = layout;
  const [from] = band.cut;
  const places = freeColumns(band, layout);
  const sides = [places.filter((u) => u < from), places.filter((u) => u >= from)];
  return sides
    .filter((side) => side.length > 0)
    .map((side) => {
      const length = side.at(-1)! + sizeU - side[0]!;
      return along === 'x' ? { ...band, x: side[0]!, l: length } : { ...band, y: side[0]!, w: length };
    });
}
