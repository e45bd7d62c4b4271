import type { drawings as russian } from '../ru/drawings.ts';
import type { Translated } from '../text.ts';

export const drawings: Translated<typeof russian> = {
  'cad.zoom.outTitle': 'Zoom out (mouse wheel)',
  'cad.zoom.inTitle': 'Zoom in (mouse wheel)',
  'cad.zoom.fit': 'Show all',
  'cad.zoom.fitTitle': 'Show all (double-click the mouse wheel)',
};
