// Insulation materials of today's market: panels of cold rooms, boards, sprayed layers and fills.

export interface InsulationMaterial {
  /** Layers name their material by it. */
  name: string;
  /** The maker's figure, only shown. */
  lambdaDeclared: number;
  /** Conductivity for the calculation: with ageing, joints and the humidity of a cold store. */
  lambda: number;
  /**
   * Only 'panel' has an effect in this module: it puts the name into CHAMBER_PANELS. The core does
   * not count, so «PIR плита», a 'board', is no chamber panel although it is of PIR too.
   */
  use: 'panel' | 'board' | 'spray' | 'fill';
  /** The core as specifications name it; panels only. */
  filler?: string;
  /** Usual thicknesses, mm, rising. */
  thicknesses: readonly number[];
  /**
   * Free text for a reader; no code here parses it. By this text the mineral wool panel is for
   * fire partitions, yet isChamberPanel accepts it, because `use` alone decides.
   */
  where: string;
  /**
   * Free text as well. Thicknesses and classes named in it are tied to no other field, so a change
   * of `thicknesses` or `lambda` in a row calls for a look at its note.
   */
  note: string;
}

/** Thicknesses of PIR and PUR panels for cold rooms, mm. */
const PANEL_T: readonly number[] = [60, 80, 100, 120, 150, 170, 200, 250];

/**
 * Each row keeps `lambda` above `lambdaDeclared`, so a calculation with it asks for the thicker
 * layer: 100 mm of the PIR panel resist 0.1 / 0.024 ≈ 4.17 m²·K/W, against 4.55 by the declared
 * figure. Names must differ, since both lookups below go by name alone. The first two rows share
 * PANEL_T, so an edit there changes both.
 */
export const MODERN_INSULATION: readonly InsulationMaterial[] = [
  {
    name: 'Сэндвич-панель PIR',
    lambdaDeclared: 0.022,
    lambda: 0.024,
    use: 'panel',
    filler: 'PIR',
    thicknesses: PANEL_T,
    where: 'стены и потолок камер — основной вариант на рынке',
    note: 'Полиизоцианурат: Г1 / Г1–Г2, лучше держит форму и горит хуже PUR. Обычно 80 мм для +2…+8 °C, 100–120 мм для −18 °C, 150–200 мм для −25…−30 °C.',
  },
  {
    name: 'Сэндвич-панель PUR (ППУ)',
    lambdaDeclared: 0.022,
    lambda: 0.025,
    use: 'panel',
    filler: 'PUR',
    thicknesses: PANEL_T,
    where: 'стены и потолок камер',
    note: 'Пенополиуретан: та же теплоизоляция, что PIR, но ниже пожарный класс (Г3–Г4).',
  },
  {
    name: 'Сэндвич-панель минвата',
    lambdaDeclared: 0.045,
    lambda: 0.048,
    use: 'panel',
    filler: 'Минвата',
    thicknesses: [50, 80, 100, 120, 150, 200, 250],
    where: 'противопожарные перегородки, тамбуры, техпомещения',
    note: 'НГ, но в 2 раза хуже по теплоизоляции и боится влаги — в холодильных камерах только по требованию пожарных.',
  },
  {
    name: 'Сэндвич-панель EPS (ПСБ-С)',
    lambdaDeclared: 0.038,
    lambda: 0.041,
    use: 'panel',
    filler: 'EPS',
    thicknesses: [50, 100, 150, 200, 250],
    where: 'бюджетные камеры, временные постройки',
    note: 'Пенополистирол: дешевле, хуже по теплу и пожарному классу (Г3–Г4).',
  },
  {
    name: 'XPS (экструдированный пенополистирол)',
    lambdaDeclared: 0.03,
    lambda: 0.034,
    use: 'board',
    thicknesses: [50, 80, 100, 120, 150, 200],
    where: 'полы камер (под стяжку), фундамент, иногда стены',
    note: 'Не впитывает воду, прочность на сжатие 250–500 кПа — основной материал для пола. Расчётная λ — для условий эксплуатации А/Б.',
  },
  {
    name: 'PIR плита',
    lambdaDeclared: 0.022,
    lambda: 0.025,
    use: 'board',
    thicknesses: [30, 50, 80, 100, 120, 150],
    where: 'утепление существующих стен и перекрытий, пол с умеренной нагрузкой',
    note: 'Плиты в фольге/стеклохолсте; прочность ниже XPS (≈ 120–150 кПа).',
  },
  {
    name: 'Пеностекло',
    lambdaDeclared: 0.045,
    lambda: 0.05,
    use: 'board',
    thicknesses: [50, 100, 120, 150],
    where: 'полы под большую нагрузку (стеллажи, погрузчики)',
    note: 'НГ, паронепроницаемо, прочность > 600 кПа; дороже XPS.',
  },
  {
    name: 'Минвата плиты (каменная)',
    lambdaDeclared: 0.036,
    lambda: 0.042,
    use: 'board',
    thicknesses: [50, 100, 150, 200],
    where: 'утепление кровли и стен здания (не внутри камеры)',
    note: 'Требует надёжной пароизоляции с тёплой стороны.',
  },
  {
    name: 'Напыляемый ППУ',
    lambdaDeclared: 0.025,
    lambda: 0.028,
    use: 'spray',
    thicknesses: [50, 80, 100, 150],
    where: 'реконструкция существующих складов, сложные узлы',
    note: 'Бесшовный слой; качество зависит от исполнителя.',
  },
  {
    name: 'Керамзит (засыпка)',
    lambdaDeclared: 0.12,
    lambda: 0.14,
    use: 'fill',
    thicknesses: [100, 200, 300],
    where: 'подсыпка пола в старых складах',
    note: 'Слабая теплоизоляция, впитывает влагу — для новых камер не применяют.',
  },
];

/**
 * Keys match exactly, letter case and blanks included, so after a renaming a layer that still
 * holds the old name finds nothing. Of two rows with one name the later would win. The values are
 * the very objects of the list, not copies.
 */
export const modernByName: ReadonlyMap<string, InsulationMaterial> = new Map(
  MODERN_INSULATION.map((material) => [material.name, material]),
);

/** Names of the sandwich panels that cold rooms are built of. */
const CHAMBER_PANELS: ReadonlySet<string> = new Set(
  MODERN_INSULATION.filter((material) => material.use === 'panel').map((material) => material.name),
);

/**
 * A missing name and one that the list does not have both give false, without an error.
 */
export function isChamberPanel(name: string | undefined): boolean {
  // The test for undefined comes first because the set takes strings only.
  return name !== undefined && CHAMBER_PANELS.has(name);
}
