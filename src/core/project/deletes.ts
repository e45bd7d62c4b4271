// What a right click on an element of any picture or list can delete, what that would do, and doing it.
import type { SurfaceId } from '../records.ts';

/** The element under the pointer. `id` is always that of its room, `i` counts from 0. */
export type ElementRef =
  | { kind: 'line'; key: string; title: string }
  | { kind: 'chamber'; id: string }
  /** `i` among the room's own doors. */
  | { kind: 'door'; id: string; i: number }
  /** `i` in the room's planned coolers. */
  | { kind: 'cooler'; id: string; i: number }
  | { kind: 'unit'; id: string }
  | { kind: 'condenser'; id: string }
  | { kind: 'surface'; id: string; s: SurfaceId };
