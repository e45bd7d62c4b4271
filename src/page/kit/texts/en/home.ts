/*
 * Gives the English wording for choosing an object type, for the state of the comparison with the
 * server and for creating a proposal folder. Each type is a name plus a longer text under the same
 * key with “.desc” added, so a new type needs both.
 */
import type { home as russian } from '../ru/home.ts';
import type { Translated } from '../text.ts';

/**
 * The signs at the start of the sync texts are part of them, so no icon has to be added. Both
 * 'kpFolder' texts end with a full stop after the value: pass {path} and {error} without one.
 */
export const home: Translated<typeof russian> = {
  'objtype.inside': 'Room in a building',
  'objtype.inside.desc':
    'One cold room inside an existing warehouse or workshop. Its walls face the hall, the unit stands behind the building wall. No canopy, no construction.',
  'objtype.outdoor': 'Room under a canopy',
  'objtype.outdoor.desc':
    'One cold room standing alone outdoors: canopy, foundations and floor, equipment and proposal.',
  'objtype.warehouse': 'Cold store',
  'objtype.warehouse.desc':
    'Several rooms, corridors, packing, office, machine room; a new building or a reconstruction. All tools.',
  'objtype.dry': 'Building without cooling',
  'objtype.dry.desc':
    'A dry store, workshop or other building of sandwich panels: layout, panels, canopy or frame, estimate and proposal. No refrigeration.',

  'sync.hint':
    'Projects are compared with the Kelvora server by themselves (your phone and other computers see them). Click to compare now.',
  'sync.running': '⟳ Comparing with the server…',
  'sync.done': '✓ Synced · {time}',
  'sync.never': '☁ Compare with the server',
  'sync.error': '⚠ Server: {error}',
  'sync.both':
    'Project “{name}” has two versions. It holds one of them, the other one lies beside it: “{copy}”.',
  'sync.seen': 'Got it',

  'kpFolder.created': 'Proposal folder: {path}.',
  'kpFolder.createFailed': 'The proposal folder could not be created: {error}.',
};
