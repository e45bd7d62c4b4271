// One piece of a 3D model, whoever draws it: a room, a wall, a column, a cooler. Metres; z is 0 on the rooms' floor.
import type { ElementRef } from './elementRef.ts';

export type ModelPoint = [x: number, y: number, z: number];

export type ModelLayer =
  | 'grid'
  | 'foundations'
  | 'floor'
  | 'curb'
  | 'chambers'
  | 'columns'
  | 'trusses'
  | 'purlins'
  | 'bracing'
  | 'hangers'
  | 'roof'
  | 'coolers'
  | 'units'
  | 'route'
  | 'storage';

interface ModelPiece {
  layer: ModelLayer;
  /** The first and the second line of its tip. */
  title: string;
  info: string;
  /** Decides the colour of boxes and faces in place of the layer. */
  tone?: string;
  /** Pieces of one group light up together. */
  group?: string;
  /** What it stands for in the editor. */
  item?: ElementRef;
  /** kg. */
  mass?: number;
}

export interface ModelBox extends ModelPiece {
  kind: 'box';
  min: ModelPoint;
  max: ModelPoint;
}

export interface ModelBar extends ModelPiece {
  kind: 'bar';
  a: ModelPoint;
  b: ModelPoint;
  /** Depth of the section; 0 for axis lines. */
  w: number;
}

/** A flat polygon. */
export interface ModelFace extends ModelPiece {
  kind: 'face';
  pts: ModelPoint[];
}

export type ModelElement = ModelBox | ModelBar | ModelFace;

/** What a picture of a model has to show: two opposite corners. */
export interface ModelSpan {
  min: ModelPoint;
  max: ModelPoint;
}
