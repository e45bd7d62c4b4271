// What the lit pictures are made of. Lights shade these colours, so they stand here as values.
import { DoubleSide, LineBasicMaterial, type Material, MeshBasicMaterial, MeshStandardMaterial } from 'three';

/**
 * What a surface is made of. `surfaceMaterial` fills the gaps: opacity 1, roughness 0.55,
 * metalness 0.05.
 */
interface Look {
  colour: string;
  roughness?: number;
  metalness?: number;
  /** Opacity; below 1 what lies behind shines through. */
  opacity?: number;
  /**
   * Without this three.js leaves out a face seen from behind, so a thin sheet would vanish from
   * one side.
   */
  twoSided?: true;
  /** Drawn without light and shade. */
  plain?: true;
}

/**
 * Panes are two-sided, as one looks at them from above and below or from within and without.
 */
const glass = (colour: string, opacity: number, roughness: number, metalness = 0.05): Look => ({
  colour,
  opacity,
  roughness,
  metalness,
  twoSided: true,
});

/**
 * The keys of this table are the type `SurfaceMaterial`, so a new entry can be used at once and a
 * removed one shows up as a type error. `satisfies` checks each entry without losing the exact
 * keys.
 */
const SURFACES = {
  wall: { colour: '#f2f5f7', roughness: 0.42, metalness: 0.15, twoSided: true },
  level: glass('#dcebf5', 0.16, 0.2),
  ceiling: glass('#dce6ee', 0.3, 0.3),
  slope: glass('#d9e2ea', 0.55, 0.45, 0.15),
  roof: glass('#aebbc8', 0.38, 0.5, 0.3),
  face: { colour: '#eef2f5', roughness: 0.45, metalness: 0.15, twoSided: true },
  existing: { colour: '#e9ecef', opacity: 0.35, plain: true },
  cooler: { colour: '#e4e9ee', roughness: 0.35, metalness: 0.45 },
  fan: { colour: '#0072b2', roughness: 0.4, metalness: 0.3 },
  unit: { colour: '#5e6b78', roughness: 0.4, metalness: 0.55 },
  unitBase: { colour: '#2a333c', roughness: 0.7 },
  grille: { colour: '#14191e', roughness: 0.8 },
  copper: { colour: '#c9733a', roughness: 0.3, metalness: 0.75 },
  frozen: { colour: '#2c7fb8', roughness: 0.35, metalness: 0.3, twoSided: true },
  chilled: { colour: '#1e9e78', roughness: 0.35, metalness: 0.3, twoSided: true },
  door: { colour: '#e69f00', roughness: 0.5, metalness: 0.2 },
  opening: { colour: '#3f4a55', roughness: 0.9, metalness: 0 },
  steel: { colour: '#3e5468', roughness: 0.45, metalness: 0.6 },
  purlin: { colour: '#6c7f90', roughness: 0.45, metalness: 0.5 },
  concrete: { colour: '#c7c2b8', roughness: 0.9 },
  bins: { colour: '#c9a26b', roughness: 0.85 },
  bulk: { colour: '#c8b27a', roughness: 0.85 },
  hanging: { colour: '#c98f8f', roughness: 0.85 },
  shelves: { colour: '#9fbfa5', roughness: 0.85 },
  goods: { colour: '#b9ccdd', roughness: 0.85 },
  mark: { colour: '#1677d9', plain: true },
  ground: { colour: '#dadfe4', roughness: 0.95 },
  darkGround: { colour: '#3a424c', roughness: 0.95 },
} as const satisfies Record<string, Look>;

export type SurfaceMaterial = keyof typeof SURFACES;

/**
 * Only colour and opacity are allowed here, because `lineMaterial` reads nothing else.
 */
const LINES = {
  edge: { colour: '#6f7f8f' },
  joint: { colour: '#c3ccd5' },
  seam: { colour: '#9fb0c0' },
  existingEdge: { colour: '#9aa3ad' },
  coolerEdge: { colour: '#8a99a8' },
  unitEdge: { colour: '#36414c' },
  goodsEdge: { colour: '#6b5a45', opacity: 0.45 },
} as const satisfies Record<string, Pick<Look, 'colour' | 'opacity'>>;

export type LineMaterial = keyof typeof LINES;

/** Colours of the floors and the outlines of the rooms; `active` is the open room. */
export const ROOM_COLOURS = {
  floor: { frozen: '#bfddf3', chilled: '#cfebdf', active: '#7fc0ff' },
  edge: { frozen: LINES.edge.colour, chilled: LINES.edge.colour, active: '#1677d9' },
} as const;

/**
 * Makes a new material at each call and keeps none, so sharing and disposing are up to the caller.
 */
export function surfaceMaterial(id: SurfaceMaterial): Material {
  const { colour, opacity = 1, twoSided, plain, ...look }: Look = SURFACES[id];
  // A false condition spreads to nothing, which leaves the defaults of three.js in place.
  // See-through surfaces do not write depth; otherwise a pane drawn first would blot out another
  // one behind it.
  const common = {
    color: colour,
    ...(opacity < 1 && { opacity, transparent: true, depthWrite: false }),
    ...(twoSided && { side: DoubleSide }),
  };
  // `MeshBasicMaterial` ignores lights and has no roughness or metalness, so it gets the common
  // values alone. For the others the later spread wins: bins keep their roughness of 0.85 and take
  // the default metalness of 0.05.
  return plain
    ? new MeshBasicMaterial(common)
    : new MeshStandardMaterial({ roughness: 0.55, metalness: 0.05, ...look, ...common });
}

/**
 * Unlike see-through surfaces, see-through lines go on writing depth.
 */
export function lineMaterial(id: LineMaterial): Material {
  const { colour, opacity = 1 }: Pick<Look, 'colour' | 'opacity'> = LINES[id];
  return new LineBasicMaterial({ color: colour, ...(opacity < 1 && { opacity, transparent: true }) });
}

/** The material of stacked goods; `tone` as the elements of the model carry it. */
export function goodsMaterial(tone = ''): SurfaceMaterial {
  // Both 'stack-bins' and 'bins' lead to 'bins'; an absent tone stays empty and ends as 'goods'.
  const kind = tone.replace('stack-', '');
  // The comparisons also narrow the text to keys of the table. Any other tone becomes 'goods',
  // even one such as 'door' that names a surface.
  return kind === 'bins' || kind === 'bulk' || kind === 'hanging' || kind === 'shelves' ? kind : 'goods';
}
