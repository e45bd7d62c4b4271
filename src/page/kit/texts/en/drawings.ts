/*
 * Gives the English wording for the drawings on screen: zoom buttons, the 3D model of a chamber,
 * the compass and the 3D picture of the proposal. Hints for the pointer come in variants, since
 * the wheel zooms by itself in one view and needs Ctrl in the compact one.
 */
import type { drawings as russian } from '../ru/drawings.ts';
import type { Translated } from '../text.ts';

/**
 * 'cad.room3d.hintDoor' and 'cad.room3d.existing' begin with a space and a dot because they
 * continue another text; without that the two would run together. The compact texts belong
 * together: if the wheel gets another meaning, 'c3d.inCompact', 'c3d.outCompact' and
 * 'c3d.hintCompact' all change.
 */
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
  'cad.room3d.hint':
    '{dims} · drag to turn · wheel to zoom · Shift or the right button to move · click a wall for its properties',
  'cad.room3d.hintDoor': ' · drag a door along its wall',
  'cad.room3d.existing': ' · existing',

  'cad.compass.N': 'N',
  'cad.compass.E': 'E',
  'cad.compass.S': 'S',
  'cad.compass.W': 'W',

  'cad.scene3d.inKp': 'In the proposal: {cam}',
  'cad.scene3d.inKpTitle': 'The view of the picture on the first sheet of the proposal',
  'cad.scene3d.toKp': 'Use this view in the proposal',
  'cad.scene3d.toKpTitle': 'Show the 3D picture on the first sheet of the proposal from here (in every look)',
  'cad.scene3d.asKp': 'As in the proposal',
  'cad.scene3d.asKpTitle': 'Back to the view of the proposal (or double-click the picture)',
  'cad.scene3d.auto': 'Auto',
  'cad.scene3d.autoTitle': 'The usual view: from the side of the condensing units',
  'cad.scene3d.hint':
    'drag to turn · wheel to zoom · Shift or the right button to move · click to select a room',
};
