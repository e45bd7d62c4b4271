// The ways in which goods stand in a room, and the load units in which they come.
import type { StackKindId, StorageSettings, UnitPresetId } from '../records.ts';
import { roundTo } from '../text/numbers.ts';
import { plural } from '../text/words.ts';

export interface StackKind {
  id: StackKindId;
  title: string;
  hint: string;
  /** The load units that can stand so, the usual one first. */
  units: readonly [UnitPresetId, ...UnitPresetId[]];
  /** 0: dense, without aisles. */
  aisleMm: number;
  /** Places in depth of a band at a wall, and of one between two aisles. */
  depthWall: number;
  depthInner: number;
  /** What is left of the room's depth makes the bands at the walls deeper. */
  deepen: boolean;
  /** Height between two tiers, for the beams. */
  tierGapMm: number;
  /** Most tiers; absent: as many as the load unit bears. */
  maxTiers?: number;
  wallGapMm: number;
  gapMm: number;
  topGapMm: number;
}

export const STACK_KINDS: readonly [StackKind, ...StackKind[]] = [
  {
    id: 'bins',
    title: 'Контейнеры-боксы штабелем',
    hint: 'деревянные или пластиковые боксы (кубы) друг на друге, без стеллажей: яблоки, груши, овощи',
    units: ['bin-wood', 'bin-plastic', 'bin-veg'],
    aisleMm: 0,
    depthWall: 4,
    depthInner: 8,
    deepen: true,
    tierGapMm: 0,
    wallGapMm: 200,
    gapMm: 50,
    topGapMm: 1000,
  },
  {
    id: 'pallets',
    title: 'Паллеты штабелем',
    hint: 'ящики или коробки на поддонах, поддон на поддон, без стеллажей',
    units: ['euro', 'euro-crates', 'fin'],
    aisleMm: 3500,
    depthWall: 3,
    depthInner: 6,
    deepen: true,
    tierGapMm: 0,
    wallGapMm: 300,
    gapMm: 100,
    topGapMm: 1000,
  },
  {
    id: 'racks',
    title: 'Фронтальные паллетные стеллажи',
    hint: 'доступ к каждому поддону: ряд у стены, спаренные ряды между проходами',
    units: ['euro', 'euro-crates', 'fin'],
    aisleMm: 3000,
    depthWall: 1,
    depthInner: 2,
    deepen: false,
    tierGapMm: 250,
    maxTiers: 6,
    wallGapMm: 300,
    gapMm: 100,
    topGapMm: 800,
  },
  {
    id: 'driveIn',
    title: 'Набивные стеллажи (drive-in)',
    hint: 'погрузчик заезжает в канал, поддоны на рельсах в глубину: плотное хранение однородного товара',
    units: ['euro', 'fin'],
    aisleMm: 3500,
    depthWall: 6,
    depthInner: 12,
    deepen: true,
    tierGapMm: 250,
    maxTiers: 5,
    wallGapMm: 300,
    gapMm: 50,
    topGapMm: 800,
  },
  {
    id: 'shelves',
    title: 'Полочные стеллажи',
    hint: 'ручная загрузка ящиков и коробок: небольшие камеры',
    units: ['shelf'],
    aisleMm: 1000,
    depthWall: 1,
    depthInner: 2,
    deepen: false,
    tierGapMm: 0,
    maxTiers: 6,
    wallGapMm: 100,
    gapMm: 0,
    topGapMm: 500,
  },
  {
    id: 'bulk',
    title: 'Навал',
    hint: 'насыпью на полу (картофель, корнеплоды, лук): высота насыпи до 4–5 м при активной вентиляции',
    units: ['bulk'],
    aisleMm: 0,
    depthWall: 1,
    depthInner: 1,
    deepen: true,
    tierGapMm: 0,
    wallGapMm: 300,
    gapMm: 0,
    topGapMm: 1500,
  },
  {
    id: 'hanging',
    title: 'Подвесные пути',
    hint: 'туши и полутуши на крюках: загрузка — кг на метр пути',
    units: ['track'],
    aisleMm: 0,
    depthWall: 1,
    depthInner: 1,
    deepen: true,
    tierGapMm: 0,
    wallGapMm: 400,
    gapMm: 0,
    topGapMm: 0,
  },
];

export interface UnitPreset {
  title: string;
  /** Size along the row, in depth, and upwards with the load, mm. */
  a: number;
  b: number;
  h: number;
  /** Height of the pallet or of the bottom of the box, which holds no product, mm. */
  base: number;
  /** Mass of the tare of one place. */
  tareKg: number;
  /** Material of the tare. */
  material?: PackMaterial;
  /** Places that may stand on each other. */
  maxStack: number;
}

/** Heat capacity of packaging, kJ/(kg·K). */
export const PACK_CP = { Дерево: 2.72, Пластик: 1.38, Металл: 0.5, Картон: 1.46 };
export type PackMaterial = keyof typeof PACK_CP;

export const UNIT_PRESETS: Readonly<Record<UnitPresetId, UnitPreset>> = {
  'bin-wood': {
    title: 'Деревянный бокс 1200×1000×760',
    a: 1200,
    b: 1000,
    h: 760,
    base: 120,
    tareKg: 60,
    material: 'Дерево',
    maxStack: 8,
  },
  'bin-plastic': {
    title: 'Пластиковый бокс 1200×1000×760',
    a: 1200,
    b: 1000,
    h: 760,
    base: 100,
    tareKg: 45,
    material: 'Пластик',
    maxStack: 8,
  },
  'bin-veg': {
    title: 'Овощной контейнер 1600×1200×1200',
    a: 1600,
    b: 1200,
    h: 1200,
    base: 150,
    tareKg: 120,
    material: 'Дерево',
    maxStack: 6,
  },
  euro: {
    title: 'Европаллет 1200×800, груз до 1,8 м',
    a: 800,
    b: 1200,
    h: 1800,
    base: 150,
    tareKg: 25,
    material: 'Дерево',
    maxStack: 2,
  },
  'euro-crates': {
    title: 'Пластиковые ящики 600×400 на европаллете',
    a: 800,
    b: 1200,
    h: 1800,
    base: 150,
    tareKg: 85,
    material: 'Пластик',
    maxStack: 2,
  },
  fin: {
    title: 'Финпаллет 1200×1000, груз до 1,8 м',
    a: 1000,
    b: 1200,
    h: 1800,
    base: 150,
    tareKg: 30,
    material: 'Дерево',
    maxStack: 2,
  },
  shelf: {
    title: 'Полка 1000×600, шаг 400 мм',
    a: 1000,
    b: 600,
    h: 400,
    base: 100,
    tareKg: 0,
    maxStack: 6,
  },
  bulk: { title: 'Насыпь', a: 1000, b: 1000, h: 4000, base: 0, tareKg: 0, maxStack: 1 },
  track: { title: 'Подвесной путь, шаг 800 мм', a: 1000, b: 800, h: 0, base: 0, tareKg: 0, maxStack: 1 },
};

export function stackKind(id: StackKindId): StackKind {
  return STACK_KINDS.find((kind) => kind.id === id) ?? STACK_KINDS[0];
}

/** The load unit with that id where it can stand so, else the usual one of the kind. */
function unitPreset(id: UnitPresetId | undefined, kind: StackKind): UnitPreset {
  return UNIT_PRESETS[id !== undefined && kind.units.includes(id) ? id : kind.units[0]];
}

/** What `n` places of a kind are called. */
export function placeWord(n: number, kind: StackKindId): string {
  switch (kind) {
    case 'bins':
      return plural(n, 'бокс', 'бокса', 'боксов');
    case 'shelves':
      return plural(n, 'полка', 'полки', 'полок');
    case 'bulk':
      return 'м²';
    case 'hanging':
      return 'м пути';
    default:
      return plural(n, 'паллетоместо', 'паллетоместа', 'паллетомест');
  }
}

/** Every setting with its value: the stored one within what the editor allows, else the kind's or the unit's. */
export interface ResolvedStorage {
  kind: StackKind;
  unit: UnitPreset;
  /** Sizes in m from here on. */
  a: number;
  b: number;
  h: number;
  gap: number;
  wallGap: number;
  topGap: number;
  aisle: number;
  depthWall: number;
  depthInner: number;
  tierGap: number;
  maxTiers: number;
  pile: number;
}

/**
 * Smallest size of a place. A project file can hold sizes that no editor allows; a place of no size would fit in
 * without end.
 */
const SMALLEST_PLACE_MM = 100;

export function isDense(settings: Pick<ResolvedStorage, 'aisle'>): boolean {
  return settings.aisle <= 0;
}

export function resolveStorage(settings: StorageSettings): ResolvedStorage {
  const kind = stackKind(settings.kind);
  const unit = unitPreset(settings.unit, kind);
  const metres = (value: number, least = 0) => Math.max(least, value) / 1000;
  const count = (value: number) => Math.max(1, roundTo(value, 1));
  return {
    kind,
    unit,
    a: metres(settings.a ?? unit.a, SMALLEST_PLACE_MM),
    b: metres(settings.b ?? unit.b, SMALLEST_PLACE_MM),
    h: metres(settings.h ?? unit.h, SMALLEST_PLACE_MM),
    gap: metres(settings.gapMm ?? kind.gapMm),
    wallGap: metres(settings.wallGapMm ?? kind.wallGapMm),
    topGap: metres(settings.topGapMm ?? kind.topGapMm),
    aisle: metres(settings.aisleMm ?? kind.aisleMm),
    depthWall: count(settings.depthWall ?? kind.depthWall),
    depthInner: count(settings.depthInner ?? kind.depthInner),
    tierGap: metres(kind.tierGapMm),
    maxTiers: count(settings.maxTiers ?? kind.maxTiers ?? unit.maxStack),
    pile: metres(settings.pileMm ?? unit.h),
  };
}
