// The input of a new room. Every call gives records of its own: the setters change inputs in place.
import { catalogByKey, catalogProducts } from '../data/catalog.ts';
import { regions } from '../data/tbal/tables.ts';
import type { ChamberInput, ClimateInput, Layer, ProductLoad, Surface, SurfaceId } from '../records.ts';
import { DEFAULT_DEFROST, DEFAULT_FANS, DEFAULT_OPERATIONS } from './defaults.ts';
import { layerOf } from './materials.ts';
import { outdoorT } from './outdoorAir.ts';
import { SURFACE_IDS } from './surfaces.ts';

const DEFAULT_PRODUCT = 'usda:apple';
/** Goods arrive at this temperature while nobody says another, °C. */
export const USUAL_ARRIVAL_T = 4;

const moscow = regions.find(({ name }) => name === 'Москва')!;
const DEFAULT_CLIMATE: ClimateInput = {
  region: moscow.name,
  tOutside: moscow.tSummer,
  rhOutside: moscow.rhSummer,
};

/** What lies beyond each surface of a room that nobody has placed yet. */
const DEFAULT_SURROUNDINGS: Readonly<
  Record<SurfaceId, Readonly<Pick<Surface, 'adjacency' | 'tOutside' | 'adjacentName'>>>
> = {
  wallA: { adjacency: 'corridor', tOutside: 25, adjacentName: 'Коридор' },
  wallB: { adjacency: 'outdoor', tOutside: outdoorT(DEFAULT_CLIMATE, 'wallB') },
  wallC: { adjacency: 'adjacentRoom', tOutside: -18, adjacentName: 'Камера 2' },
  wallD: { adjacency: 'outdoor', tOutside: outdoorT(DEFAULT_CLIMATE, 'wallD') },
  ceiling: { adjacency: 'outdoor', tOutside: outdoorT(DEFAULT_CLIMATE, 'ceiling') },
  floor: { adjacency: 'ground', tOutside: 16 },
};

export function defaultInput(): ChamberInput {
  const regime = catalogByKey.get(DEFAULT_PRODUCT)?.regime;
  return {
    room: { length: 12, width: 6, height: 4, tRoom: regime?.t ?? 2, rhRoom: regime?.rh ?? 85 },
    climate: { ...DEFAULT_CLIMATE },
    surfaces: SURFACE_IDS.map((id) => ({ id, ...DEFAULT_SURROUNDINGS[id], layers: defaultLayers(id) })),
    sun: { enabled: true, wallAAzimuth: 270 },
    ventilation: {},
    door: {
      height: 2.5,
      width: 2,
      protection: 'stripCurtain',
      passesPerDay: 20,
      secondsPerPass: 15,
      openMinutesPerDay: 0,
      wall: 'wallA',
      position: 0.5,
    },
    mode: 'storage',
    products: [productLoad(DEFAULT_PRODUCT, { tOut: regime?.t ?? 2 })],
    packaging: [],
    internal: { lightingWPerM2: 5, lightingHours: 12, people: 1, forkliftKw: 0, forkliftFactor: 0.25 },
    fans: { ...DEFAULT_FANS },
    method: 'modern',
    operations: { ...DEFAULT_OPERATIONS },
    defrost: { ...DEFAULT_DEFROST },
    runHours: 18,
    safetyFactor: 1.1,
    disabled: [],
  };
}

/** The first room of a new project: it stands alone in the open. */
export function outdoorInput(): ChamberInput {
  const input = defaultInput();
  const surfaces = input.surfaces.map((surface): Surface => {
    if (surface.id === 'floor') return surface;
    const { adjacentName: _, ...rest } = surface;
    return { ...rest, adjacency: 'outdoor', tOutside: outdoorT(input.climate, surface.id) };
  });
  return { ...input, surfaces };
}

function defaultLayers(id: SurfaceId): Layer[] {
  if (id !== 'floor') return [layerOf('Сэндвич-панель PIR', 100)];
  return [layerOf('Железобетон', 200), layerOf('XPS (экструдированный пенополистирол)', 100)];
}

/** A product of the catalogue as a room's load; the first product where the catalogue lacks the key. */
export function productLoad(key: string, overrides: Partial<ProductLoad> = {}): ProductLoad {
  const product = catalogByKey.get(key) ?? catalogProducts[0]!;
  const { respirationTbal, respirationCurve } = product;
  return {
    key: product.key,
    name: product.nameRu,
    tFreeze: product.tFreeze,
    cpAbove: product.cpAbove,
    cpBelow: product.cpBelow,
    latent: product.latent,
    ...(respirationTbal && { respiration: [...respirationTbal] }),
    ...(respirationCurve && { respirationCurve: respirationCurve.map((point) => ({ ...point })) }),
    storedMass: 20_000,
    mass: 4000,
    tIn: USUAL_ARRIVAL_T,
    tOut: 2,
    ...overrides,
  };
}
