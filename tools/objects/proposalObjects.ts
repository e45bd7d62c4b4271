// Six made-up objects whose proposals say everything that a proposal can say, for reading and for tests.
import { DEFAULT_BUILD } from '../../src/core/construction/buildSettings.ts';
import type { Prices } from '../../src/core/estimate/warehouseEstimate.ts';
import { DEFAULT_SITE_BUILDING } from '../../src/core/plan/building.ts';
import { pickCity } from '../../src/core/project/edits/projectCity.ts';
import type { Chamber, ChamberInput, ProductLoad, ProjectState } from '../../src/core/records.ts';
import { productLoad } from '../../src/core/room/defaultInput.ts';
import { sampleObjectRooms } from './sampleObject.ts';
import { room } from './testRooms.ts';

/** No price list and nothing remembered: every line has its default price. */
export const PRICES: Prices = { book: { suppliers: [], items: [] }, memory: {}, now: new Date(2026, 0, 15) };

/** The objects by a few words that tell them apart. */
export function proposalObjects(): Record<string, ProjectState> {
  return {
    'одна камера': project('Хранение картофеля', [potatoes()]),
    'две одинаковые': project('Склад мяса', twoFreezers()),
    'пять разных и агрегатная': project('Комплекс', mixedObject(), { build: withBuild }),
    'старое здание': project('Реконструкция', inOldBuilding(), {
      site: { kind: 'reconstruction', building: { ...DEFAULT_SITE_BUILDING, length: 30, width: 18 } },
    }),
    'сухой склад': project('Сухой склад', dryStore(), { build: withBuild }),
    'шоковая заморозка': project('Шоковая заморозка', [blastFreezer()]),
  };
}

const withBuild = { ...DEFAULT_BUILD, enabled: true };

export function project(
  name: string,
  rooms: readonly Chamber[],
  parts: Pick<ProjectState, 'build' | 'site' | 'cost'> = {},
): ProjectState {
  const { chambers } = pickCity(rooms, DEFAULT_BUILD, 'Краснодар');
  const meta = { name, customer: 'ООО «Заря»', engineer: '', comment: '' };
  return { meta, chambers, activeId: chambers[0]!.id, ...parts };
}

/** A store of potatoes that stands alone; `compressor` by maker and model. */
export function potatoes(compressor?: { brand: string; model: string }): Chamber {
  return room('Камера 1', [0, 0], [9, 6, 4], {
    tRoom: 4,
    products: [productLoad('usda:potato', { storedMass: 40_000, mass: 5000, tIn: 12, tOut: 4 })],
    equipment: { cooler: { purpose: 'produce' }, ...(compressor && { compressor }) },
  });
}

/** Two freezers so far apart that neither changes the other. */
export function twoFreezers(): Chamber[] {
  const frozen: Partial<ChamberInput> & { tRoom: number } = {
    tRoom: -18,
    products: [meat({ storedMass: 60_000, mass: 6000, tIn: -15, tOut: -18 })],
    equipment: { cooler: { purpose: 'frozen' } },
  };
  return [room('Камера 1', [0, 0], [12, 6, 5], frozen), room('Камера 2', [30, 0], [12, 6, 5], frozen)];
}

/** Two freezers, an apple store under a roof of its own, a warm corridor and a dispatch hall with a gate. */
function mixedObject(): Chamber[] {
  const { door } = room('', [0, 0], [1, 1, 1]).input;
  const gate = { ...door, wall: 'wallC', kind: 'СВ', width: 3, height: 3.5 } as const;
  const dispatch = room('Экспедиция', [21, 13], [9, 12, 6], {
    tRoom: 5,
    products: [meat({ storedMass: 8000, mass: 12_000, tIn: 8, tOut: 5 })],
    equipment: { cooler: { purpose: 'dispatch' } },
    door: gate,
    moreDoors: [{ ...door, wall: 'wallB' }],
  });
  return [...sampleObjectRooms(), dispatch];
}

/** A chamber in the hall, and one outside whose roof rests on the wall of the old building. */
function inOldBuilding(): Chamber[] {
  const dairy = productLoad('tbal:Сметана (40%)', { storedMass: 12_000, mass: 2000, tIn: 6, tOut: 3 });
  const annexe = room('Склад овощей', [30.3, 0], [9, 12, 4], {
    tRoom: 2,
    products: [productLoad('usda:carrot', { storedMass: 30_000, mass: 3000, tIn: 10, tOut: 2 })],
    equipment: { cooler: { purpose: 'produce', catalogModel: 'SBE-62-140' } },
    roof: { kind: 'shed', highM: 5.5, lowWall: 'wallC', eaveM: 0.25, vergeM: 0.1 },
    storage: { kind: 'bins' },
  });
  const [oldWall] = annexe.input.surfaces;
  Object.assign(oldWall!, {
    noPanels: true,
    layers: [{ material: 'Кирпич', lambda: 0.7, thicknessMm: 380 }],
  });
  return [
    room('Камера 1', [0, 0], [9, 6, 4], {
      tRoom: 3,
      products: [dairy],
      equipment: { cooler: { purpose: 'chilled' } },
      storage: { kind: 'racks' },
    }),
    annexe,
  ];
}

/** A store in which nothing is cooled. */
function dryStore(): Chamber[] {
  const { door } = room('', [0, 0], [1, 1, 1]).input;
  const dry: Partial<ChamberInput> & { tRoom: number } = {
    tRoom: 15,
    products: [],
    equipment: { cooler: { purpose: 'none' } },
    door: { ...door, kind: 'СВ', width: 3, height: 3 },
  };
  const roof = { kind: 'gable', highM: 7, lowWall: 'wallB', eaveM: 0.25, vergeM: 0.1 } as const;
  return [
    room('Склад упаковки', [0, 0], [18, 12, 5], { ...dry, roof, storage: { kind: 'racks' } }),
    room('Мастерская', [18, 0], [6, 12, 4], dry),
  ];
}

function blastFreezer(): Chamber {
  return room('Камера 1', [0, 0], [8, 6, 4], {
    tRoom: -30,
    mode: 'freezing',
    products: [meat({ storedMass: 4000, mass: 4000, tIn: 10, tOut: -18, processHours: 14 })],
    equipment: { cooler: { purpose: 'blastFreeze' } },
  });
}

function meat(goods: Partial<ProductLoad>): ProductLoad {
  return productLoad('tbal:Говядина постная', goods);
}
