import { useId, useMemo } from 'react';
import type { ChamberInput, SurfaceId } from '../../core/records.ts';
import { adjacencyOf } from '../../core/room/adjacency.ts';
import { surfaceOf } from '../../core/room/surfaces.ts';
import styles from './Room3dPatterns.module.css';

/** What a surface of a room can be filled with. */
const ROOM_FILLS = [
  'outdoor',
  'adjacentRoom',
  'corridor',
  'ground',
  'open',
  'building',
  'existing',
  'door',
] as const;
export type RoomFill = (typeof ROOM_FILLS)[number];

export interface RoomFills {
  id: string;
  of: (fill: RoomFill) => string;
}

/** The ids of the patterns are those of one picture: with shared ones a hidden picture would blank another. */
export function useRoomFills(): RoomFills {
  const id = useId();
  return useMemo(
    () => ({
      id,
      of: (fill) =>
        fill === 'adjacentRoom' || fill === 'open' ? `var(--beyond-${fill})` : `url(#${id}${fill})`,
    }),
    [id],
  );
}

/**
 * The fill of a surface by what lies behind it; a wall of the old building and an existing room have looks of their
 * own.
 */
export function fillOf(input: ChamberInput, id: SurfaceId): RoomFill {
  const surface = surfaceOf(input, id);
  if (input.existingRoom) return 'existing';
  if (surface?.noPanels) return 'building';
  return (surface && adjacencyOf(surface)) ?? 'open';
}

export function Room3dPatterns({ fills: { id } }: { fills: RoomFills }) {
  const pattern = (name: RoomFill, width: number, height: number, turn = 0) => ({
    id: `${id}${name}`,
    width,
    height,
    patternUnits: 'userSpaceOnUse',
    patternTransform: turn ? `rotate(${turn})` : undefined,
    className: styles[name],
  });
  return (
    <defs>
      <pattern {...pattern('outdoor', 8, 8, 45)}>
        <rect width={8} height={8} />
        <path d="M0 0V8" strokeWidth={2} />
      </pattern>
      <pattern {...pattern('corridor', 7, 7)}>
        <rect width={7} height={7} />
        <circle cx={3.5} cy={3.5} r={1.3} />
      </pattern>
      <pattern {...pattern('ground', 8, 6)}>
        <rect width={8} height={6} />
        <path d="M0 3H8" strokeWidth={1.5} />
      </pattern>
      <pattern {...pattern('building', 12, 8)}>
        <rect width={12} height={8} />
        <path d="M0 0H12M0 4H12M3 0V4M9 4V8" strokeWidth={0.8} />
      </pattern>
      <pattern {...pattern('existing', 7, 7, 45)}>
        <rect width={7} height={7} />
        <path d="M0 0V7" strokeWidth={0.6} />
      </pattern>
      <pattern {...pattern('door', 6, 6)}>
        <rect width={6} height={6} />
        <path d="M0 0 6 6M6 0 0 6" strokeWidth={1} />
      </pattern>
    </defs>
  );
}
