// Heat through walls, ceiling and floor. A surface is cut into pieces by what lies beyond it.
import type { CalcMethod, ChamberInput, RoofInput, RoomInput, Surface, SurfaceId } from '../records.ts';
import { restName } from '../room/behindText.ts';
import { hasPanelRoof, surfaceAreaOf } from '../room/roof.ts';
import { isWall, SURFACE_TITLES, wallLen } from '../room/surfaces.ts';
import { fixed, roundTo, sumOf, TOLERANCE } from '../text/numbers.ts';
import { type CalcContext, type CalcStep, creditItem, type LoadItem } from './items.ts';
import { sunAllowance } from './solar.ts';

/** Ends the title of a wall that the room beyond it has already. */
export const EXISTING_WALL = ' (стена существующего помещения)';

/** Resistance of the inner face, m²·K/W. */
const R_SI = 1 / 8.7;

/** m². A pitched roof counts along its slope. */
export function surfaceArea(id: SurfaceId, room: RoomInput, roof?: RoofInput): number {
  if (roof) return surfaceAreaOf(id, room, roof);
  return isWall(id) ? wallLen(id, room) * room.height : room.length * room.width;
}

/** Resistance of the outer face, m²·K/W. */
export function rSe({ adjacency }: Pick<Surface, 'adjacency'>, method: CalcMethod = 'tbal'): number {
  if (method === 'tbal') return 1 / 28;
  if (adjacency === 'ground') return 0;
  return adjacency === 'adjacentRoom' || adjacency === 'corridor' ? R_SI : 1 / 23;
}

/** W/(m²·K). */
export function uValue(s: Pick<Surface, 'adjacency' | 'layers'>, method: CalcMethod = 'tbal'): number {
  let resistance = R_SI + rSe(s, method);
  for (const { thicknessMm, lambda } of s.layers) {
    if (thicknessMm > 0) resistance += thicknessMm / 1000 / lambda;
  }
  return 1 / resistance;
}

export function walls(input: ChamberInput, ctx: CalcContext): LoadItem {
  const modern = ctx.method === 'modern';
  const steps: CalcStep[] = [];
  let kw = 0;
  for (const flow of heatFlows(input, ctx.method)) {
    if (modern && isOutflow(flow)) continue;
    const { piece, u, area, deltaT } = flow;
    const value = Math.max(0, u * area * deltaT) / 1000;
    kw += value;
    const formula = `k·F·Δt = ${fixed(u, 3)} · ${fixed(area, 2)} · ${fixed(deltaT, 1)}${sunRemark(flow)}`;
    steps.push({ label: piece.title, formula, value, unit: 'кВт' });
  }
  return { id: 'walls', title: 'Через ограждения', kw, enabled: true, steps };
}

export function coldWalls(input: ChamberInput, ctx: CalcContext): LoadItem | undefined {
  if (ctx.method !== 'modern') return undefined;
  const steps: CalcStep[] = [];
  let kw = 0;
  for (const flow of heatFlows(input, ctx.method)) {
    if (!isOutflow(flow)) continue;
    const { piece, u, area, deltaT, sun } = flow;
    const value = (u * area * deltaT) / 1000;
    kw += value;
    const temperatures = `${fixed(piece.s.tOutside + sun, 1)} − ${fixed(input.room.tRoom, 1)}`;
    steps.push({
      label: piece.beyondName ? `${piece.title} → ${piece.beyondName}` : piece.title,
      formula: `k·F·Δt = ${fixed(u, 3)} · ${fixed(area, 2)} · (${temperatures})${sunRemark(flow)}`,
      value,
      unit: 'кВт',
    });
  }
  if (steps.length === 0) return undefined;
  const note =
    'За ограждением холоднее, чем в камере: тепло уходит туда. У более холодной камеры тот же поток — приток через её стену.';
  return creditItem('coldWalls', 'Теплоотток через ограждения к более холодным', kw, steps, note);
}

export interface HeatFlow {
  piece: SurfacePiece;
  u: number;
  area: number;
  /** What the sun adds to `deltaT`, K. */
  sun: number;
  /** Temperature beyond less the one inside. */
  deltaT: number;
}

export function heatFlows(input: ChamberInput, method: CalcMethod): HeatFlow[] {
  const { room, roof } = input;
  return input.surfaces.flatMap((surface) =>
    piecesOf(surface, input).map((piece) => {
      const sun = sunAllowance(piece.s, input.sun);
      return {
        piece,
        u: uValue(piece.s, method),
        area: surfaceArea(surface.id, room, roof) * piece.share,
        sun,
        deltaT: piece.s.tOutside - room.tRoom + sun,
      };
    }),
  );
}

/** Whether heat leaves the room here. A sunny wall counts with its raised temperature. */
function isOutflow({ deltaT }: HeatFlow): boolean {
  return deltaT < -TOLERANCE;
}

function sunRemark({ sun }: HeatFlow): string {
  return sun > 0 ? ` (в т. ч. солнце +${fixed(sun, 1)} К)` : '';
}

/** A piece of a surface with one thing beyond it. */
interface SurfacePiece {
  /** The surface as it is on this piece. */
  s: Pick<Surface, 'id' | 'adjacency' | 'tOutside' | 'layers' | 'finish' | 'sunProtection' | 'baseHeating'>;
  /** Share of the surface's area. */
  share: number;
  title: string;
  /** What lies beyond, where the title does not tell. */
  beyondName?: string | undefined;
}

function piecesOf(surface: Surface, input: ChamberInput): SurfacePiece[] {
  const title = surfaceTitle(surface.id, input);
  const { manual, parts, existingLayers, linkShare, adjacentName: beyondName } = surface;
  const whole = existingLayers ? { ...surface, layers: existingLayers } : surface;
  if (manual) {
    const { adjacency, tOutside, adjacentName } = manual;
    const s = { ...whole, adjacency, tOutside };
    return [{ s, share: 1, title: `${title} — задано вручную`, beyondName: adjacentName }];
  }
  if (parts?.length) {
    const pieces: SurfacePiece[] = parts.map((part) => {
      const { adjacency = 'adjacentRoom', tOutside, layers = surface.layers, share } = part;
      const s = { ...surface, adjacency, tOutside, layers };
      return { s, share, title: `${title} — ${partTitle(part)}` };
    });
    const left = 1 - sumOf(parts.map(({ share }) => share));
    if (left > 0.001 + TOLERANCE) {
      const rest = restOf(surface, input);
      const restTitle = `${title} — остальная часть (${rest.place}), ${percent(left)} % площади`;
      pieces.push({ s: rest.s, share: left, title: restTitle, beyondName: rest.name });
    }
    return pieces;
  }
  const byBuilding = surface.byBuilding && !surface.adjacentChamberId;
  const construction = existingLayers ? (byBuilding ? ' (через стену здания)' : EXISTING_WALL) : '';
  if (linkShare === undefined || linkShare >= 0.999) {
    return [{ s: whole, share: 1, title: `${title}${construction}`, beyondName }];
  }
  const rest = restOf(surface, input);
  const linkTitle = `${title} — у смежной камеры, ${percent(linkShare)} %${construction}`;
  const restTitle = `${title} — вне смежной камеры (${rest.place})`;
  return [
    { s: whole, share: linkShare, title: linkTitle, beyondName },
    { s: rest.s, share: 1 - linkShare, title: restTitle, beyondName: rest.name },
  ];
}

function partTitle({ chamberId, name, share, via, layers }: NonNullable<Surface['parts']>[number]): string {
  const area = `${percent(share)} % площади`;
  if (!chamberId) return `зал здания через стену здания, ${area}`;
  if (via) return `у «${name}» через стену здания, ${area}`;
  return `у «${name}», ${area}${layers ? EXISTING_WALL : ''}`;
}

/** What neither parts nor a link cover: the building, else the street; of a floor the floor itself. */
function restOf(
  surface: Surface,
  input: ChamberInput,
): { s: SurfacePiece['s']; place: string; name?: string | undefined } {
  if (surface.id === 'floor') {
    const { adjacency, adjacentName: name } = surface;
    const place = adjacency === 'ground' ? 'грунт' : (name?.toLowerCase() ?? 'улица');
    return { s: surface, place, name };
  }
  const { rest } = surface;
  if (!rest) {
    // The climate's air without the roof's extra degrees.
    return { s: { ...surface, adjacency: 'outdoor', tOutside: input.climate.tOutside }, place: 'улица' };
  }
  const { adjacency, tOutside, adjacentName: name, layers } = rest;
  return {
    s: { ...surface, adjacency, tOutside, layers: layers ?? surface.layers },
    place: restName(rest, layers && 'улица через стену здания'),
    name,
  };
}

export function surfaceTitle(id: SurfaceId, input: ChamberInput): string {
  return id === 'ceiling' && hasPanelRoof(input) ? 'Кровля (по скату)' : SURFACE_TITLES[id];
}

function percent(share: number): number {
  return roundTo(share * 100, 1);
}
