import type { SurfaceId } from '../records.ts';

/** What of the project an element of any picture, list or table stands for. `id` is always that of its room. */
export type ElementRef =
  /** A line of the estimate. */
  | { kind: 'line'; key: string; title: string }
  | { kind: 'chamber'; id: string }
  /** `i` among the room's own doors, from 0. */
  | { kind: 'door'; id: string; i: number }
  /** `i` in the room's planned coolers, from 0. */
  | { kind: 'cooler'; id: string; i: number }
  | { kind: 'unit'; id: string }
  | { kind: 'condenser'; id: string }
  | { kind: 'surface'; id: string; s: SurfaceId };
