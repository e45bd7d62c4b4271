// What lies behind a surface in one short line: "«Камера 2» 33 % · улица 67 %".
import type { Surface, SurfacePart, WallRest } from '../records.ts';
import { sumOf, wholePercentages } from '../text/numbers.ts';

/** A smaller share of the surface is not worth a word. */
const SMALLEST_SHARE = 0.005;

/** What lies behind a surface, in words; empty where the plan knows nothing of it. */
export function behindText(surface: Surface): string {
  const { parts, rest, adjacentChamberId, adjacentName = '', linkShare = 1 } = surface;
  const otherwise = restName(rest);
  if (parts) {
    const shares = new Map<string, number>();
    for (const part of parts) {
      const name = partName(part);
      shares.set(name, (shares.get(name) ?? 0) + part.share);
    }
    const known = sumOf(parts.map(({ share }) => share));
    return sharesText([...shares, [otherwise, 1 - known]]);
  }
  if (adjacentChamberId) {
    const neighbour = `«${adjacentName}»`;
    if (linkShare >= 1 - SMALLEST_SHARE) return neighbour;
    return sharesText([
      [neighbour, linkShare],
      [otherwise, 1 - linkShare],
    ]);
  }
  if (!surface.byBuilding) return '';
  return surface.adjacency === 'corridor' ? 'зал здания' : 'через стену здания';
}

/** What lies behind the part of a wall that no neighbour covers, as words of the sentence. */
export function restName(rest: WallRest | undefined, street = 'улица'): string {
  if (!rest || rest.adjacency === 'outdoor') return street;
  return rest.adjacentName?.toLowerCase() ?? 'зал здания';
}

/** A room of the project in quotes, anything else as a word of the sentence. */
export function partName({ chamberId, name }: SurfacePart): string {
  return chamberId ? `«${name}»` : name.toLowerCase();
}

function sharesText(shares: readonly [name: string, share: number][]): string {
  const known = shares.filter(([, share]) => share > SMALLEST_SHARE);
  const percent = wholePercentages(known.map(([, share]) => share));
  return known.map(([name], i) => `${name} ${percent[i]} %`).join(' · ');
}
