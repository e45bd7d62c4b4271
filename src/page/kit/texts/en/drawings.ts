import type { drawings as russian } from '../ru/drawings.ts';
import type { Translated } from '../text.ts';

export const drawings: Translated<typeof russian> = {
  'cad.zoom.outTitle': 'Zoom out (mouse wheel)',
  'cad.zoom.inTitle': 'Zoom in (mouse wheel)',
  'cad.zoom.fit': 'Show all',
  'cad.zoom.fitTitle': 'Show all (double-click the mouse wheel)',

  'c3d.in': 'Zoom in (wheel)',
  'c3d.inCompact': 'Zoom in (Ctrl + wheel)',
  'c3d.out': 'Zoom out (wheel)',
  'c3d.outCompact': 'Zoom out (Ctrl + wheel)',
  'c3d.hint':
    'Drag to turn, wheel to zoom towards the pointer, drag with the wheel, the right button or Shift to move, double-click the wheel to show all.',
  'c3d.hintCompact':
    'Drag to turn, Ctrl + wheel or “+ / −” to zoom, drag with the right button or Shift to move.',

  'cad.room3d.chamber': 'Chamber',
  'cad.room3d.aria': '3D model of the chamber: walls, adjacent rooms and the door',
};
