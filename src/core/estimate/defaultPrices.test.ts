import { afterEach, describe, expect, it } from 'vitest';
import { COMPRESSORS } from '../data/compressors/catalog.ts';
import { INVOICE_PRICES, type InvoiceLine } from '../data/prices/invoices.ts';
import type { CompressorChoice } from '../records.ts';
import { COPPER } from '../refrigeration/pipes.ts';
import { resolveUnit } from '../refrigeration/unit/unitConfig.ts';
import { compressorSpec } from '../refrigeration/unit/unitSpec.ts';
import { withDefaultPrices } from './defaultPrices.ts';
import { invoiceDoorPrice } from './doorPrices.ts';
import type { EstimateLine } from './line.ts';
import { readUnitText } from './unitText.ts';

const NOW = new Date('2026-12-31');

function line(key: string, changes: Partial<EstimateLine> = {}): EstimateLine {
  return { key, matchKey: key, group: 'equipment', title: '', spec: '', qty: 1, unit: 'шт', ...changes };
}

/** The lines as priced together with the unit of their room. */
function priced(unitSpec: string, ...lines: EstimateLine[]): EstimateLine[] {
  return withDefaultPrices([line('eq|к1|1', { spec: unitSpec }), ...lines], NOW);
}

const unit10 = 'Q0 ≥ 18,5 кВт при t0 = -10';

describe('condensing units', () => {
  it.each([
    { spec: unit10, rub: 409_793 },
    { spec: '3 компрессора в параллель; спиральный; Q0 ≥ 60 кВт при t0 = -10', rub: 1_020_408 },
    { spec: 'спиральный; Q0 ≥ 60 кВт при t0 = -10', rub: 666_804 },
    { spec: 'без режима', rub: undefined },
  ])('$spec: $rub ₽', ({ spec, rub }) => {
    expect(priced(spec)[0]!.defaultCost).toBe(rub);
  });

  it('without chosen compressors cost what as many as carry the load do', () => {
    const costOf = (spec: string, carrying?: number) =>
      withDefaultPrices([line('eq|к1|1', { spec, ...(carrying && { carrying }) })], NOW)[0]!.defaultCost;
    expect(costOf('Q0 ≥ 60 кВт при t0 = -10', 3)).toBe(1_020_408);
    expect(costOf('3 компрессора в параллель; Q0 ≥ 60 кВт при t0 = -10', 2)).toBe(1_020_408);
    // 81.1 horsepower: where the tables tell no number, no compressor has more than 50.
    const large = 'Q0 ≥ 150 кВт при t0 = -10';
    expect(costOf(large)).toBe(costOf(`2 компрессора в параллель; ${large}`));
  });

  it('beyond the sizes of the archive claim no accuracy', () => {
    // 1.85 kW for one horsepower at −10 °C: 3.24 and 3.19.
    const [known, beyond] = [6, 5.9].map((kw) => priced(`Q0 ≥ ${kw} кВт при t0 = -10`)[0]!.priceNote);
    expect(known).toContain('по 67 ценам архива (погрешность ~12 %)');
    expect(beyond).toContain('(размер вне архива, там 3,2–80 л.с.: запросите цену у поставщика)');
  });

  it('a condenser with a smaller margin costs less', () => {
    const condenser = line('eq|к1|4', { inUnit: true, condenser: { qkKw: 50, selKw: 50, marginPct: 0 } });
    const [unit] = priced('3 × Проба Y (номинал 7,5 л.с.); Q0 ≥ 40 кВт при t0 = -32', condenser);
    expect(unit!.defaultCost).toBe(793_794);
    expect(unit!.priceNote).toContain('× 0,71 на запас 0 % вместо 40 % в архивных агрегатах');
  });

  it('a remote condenser costs as much as the one that its unit lacks', () => {
    const spec = '3 компрессора в параллель; Q0 ≥ 60 кВт при t0 = -10';
    const remoteCondenser = true;
    const [unit, condenser] = withDefaultPrices(
      [line('eq|к1|1', { spec, remoteCondenser }), line('eq|к1|4', { remoteCondenser })],
      NOW,
    );
    expect(unit!.defaultCost! + condenser!.defaultCost!).toBeCloseTo(1_020_408, -1);
  });

  it('a catalogue compressor has its own price, a digital one its controller besides', () => {
    // ZB45KQE costs 0.81 of the market price 86 300; the digital one 1.32 of it and 54 800 for the controller.
    const digital = { model: 'ZBD45KCE', instead: 'ZB45KQE' };
    const specOf = (model: string) => `Copeland ${model}, 9,3 кВт (каталог); спиральный; ${unit10}`;
    const [plain] = priced(specOf('ZB45KQE'));
    const [twin] = withDefaultPrices([line('eq|к1|1', { spec: specOf('ZBD45KCE'), digital })], NOW);
    const compressorRub = Number(/компрессор (\d[\d\s]*)\s₽/.exec(plain!.priceNote!)![1]!.replace(/\s/g, ''));
    expect(plain!.priceNote).toContain('по интернет-магазинам: ZB45KQE');
    expect(twin!.defaultCost! - plain!.defaultCost!).toBeCloseTo(0.32 * compressorRub + 54_800, -1);
  });

  it('are read as they are written', () => {
    const duty = { refrigerant: 'R404A', t0: -10, tk: 45 } as const;
    const choices: CompressorChoice[] = [
      {},
      { type: 'scroll', count: 5 },
      ...COMPRESSORS.flatMap(({ brand, model }) => [1, 3].map((count) => ({ brand, model, count }))),
    ];
    for (const compressor of choices) {
      for (const modulation of [false, true]) {
        const request = {
          ...duty,
          compressor,
          qCompKw: 18.5,
          cop: 2.6,
          modulation,
          modulationByUser: false,
        };
        const unit = resolveUnit(request);
        const spec = compressorSpec(unit, { ...duty, qCompKw: 18.5, powerKw: 7, exactTail: '' });
        const read = readUnitText({ spec, ...(unit.digital && { digital: unit.digital }) });
        expect(read, spec).toMatchObject({ q0: 18.5, t0: -10, count: unit.count });
        expect(read!.compressor, spec).toBe(unit.model);
        // A single digital compressor is written without its size.
        if (!unit.digital) expect(read!.hp, spec).toBe(unit.model?.hp ?? undefined);
      }
    }
  });
});

describe('coolers', () => {
  const cooler = { brand: 'DEKNA', model: 'X', capKw: 9.8 };

  it('cost by the compressor for their capacity, without a model by that of the room', () => {
    const [, own, plain] = priced(unit10, line('eq|к1|11', { qty: 2, cooler }), line('eq|к1|11', { qty: 2 }));
    expect([own!.defaultCost, plain!.defaultCost]).toEqual([105_850, 100_843]);
  });

  it('of one model have one price in all rooms', () => {
    const lines = withDefaultPrices(
      [
        line('eq|к1|1', { spec: unit10 }),
        line('eq|к2|1', { spec: 'Q0 ≥ 18,5 кВт при t0 = -25' }),
        line('eq|к1|11', { qty: 2, cooler }),
        line('eq|к2|11', { qty: 1, cooler }),
        line('eq|к3|11', { qty: 9, cooler, defaultCost: 5 }),
      ],
      NOW,
    );
    // At −25 °C one cooler needs 10.094 hp: 52 516 · 10.094^0.555 · 1.07 = 202 736.
    const mean = Math.round((2 * 105_850 + 202_736) / 3);
    expect(lines.slice(2).map(({ defaultCost }) => defaultCost)).toEqual([mean, mean, 5]);
    expect(lines[2]!.priceNote).toMatch(/; одна цена на модель: среднее по 2 камерам проекта$/);
  });
});

describe('pipes and parts', () => {
  it('a route costs what its tubes cost, not what its load would usually take', () => {
    const [wide, middle, thin] = [54, 28.6, 22.2].map(
      (mm) => COPPER.find(({ od }) => Math.abs(od - mm) < 0.1)!,
    );
    const main = { suction: wide!, discharge: middle!, liquid: thin! };
    const tubes = { main, branch: { ...main, suction: middle! } };
    const route = { branchM: 5, coolers: 2 };
    const costOf = (key: string, changes: Partial<EstimateLine>) =>
      priced(unit10, line(key, { qty: 20, tubes, ...changes }))[1]!.defaultCost;
    // Copper 3455 and 848, insulation 609 and 204; a branch 993 and 848, 210 and 204; fittings 20 %.
    expect(costOf('eq|к1|18', {})).toBe(6139);
    expect(costOf('eq|к1|18', { route })).toBe(Math.round((6139.2 * 15 + 2706 * 5) / 20));
    expect(costOf('eq|к1|25', {})).toBe(Math.round((993 + 848) * 1.2 + 100));
  });

  it('branches to single coolers are thinner', () => {
    const route = { qty: 42, route: { branchM: 30, coolers: 3 } };
    expect(priced('Q0 ≥ 36 кВт при t0 = -10', line('eq|к1|18', route))[1]!.defaultCost).toBe(2636);
    expect(priced(unit10, line('eq|к1|18', { qty: 20 }))[1]!.defaultCost).toBe(2219);
    // 28 · 0.75 = 21 mm is bought as 22: (848 + 350) · 1.2 + 100.
    expect(priced(unit10, line('eq|к1|25', { qty: 8 }))[1]!.defaultCost).toBe(1538);
  });

  it.each([
    {
      node: 10,
      title: 'ТРВ',
      rub: 19_829,
      status: 'архив',
      note: 'ТРВ: медиана архива ТКП 2022–2026 гг. в ценах 2026 г.',
    },
    { node: 10, title: 'Электронный ТРВ', rub: 32_623, status: 'оценка' },
    { node: 20, spec: 'номинальный выходной ток не меньше 38 А — …', rub: 76_300, status: 'оценка' },
    { node: 21, title: 'Узел оттайки горячим газом' },
  ])('$node $title: $rub ₽', ({ node, title = '', spec = '', rub, status, note }) => {
    const [priceLine] = withDefaultPrices([line(`eq|к1|${node}`, { title, spec })], NOW);
    expect(priceLine!.defaultCost).toBe(rub);
    expect(priceLine!.priceStatus).toBe(status);
    if (note) expect(priceLine!.priceNote).toBe(note);
  });

  it('leave alone what has a price or comes in the unit', () => {
    const lines = [line('eq|к1|9', { defaultCost: 1 }), line('eq|к1|8', { inUnit: true })];
    expect(withDefaultPrices(lines, NOW)).toEqual(lines);
  });
});

describe('panels and doors', () => {
  it.each([
    { key: 'panel|Стеновая|PIR|120', thicknessMm: 120, rub: 3170 },
    { key: 'panel|Кровельная|PIR|100', thicknessMm: 100, rub: 3191 },
  ])('$key: $rub ₽ a m²', ({ key, thicknessMm, rub }) => {
    expect(withDefaultPrices([line(key, { group: 'panels', thicknessMm })], NOW)[0]!.defaultCost).toBe(rub);
  });

  it('a door costs by its opening, its leaf and its heating', () => {
    const costOf = (changes: Partial<EstimateLine>) =>
      withDefaultPrices([line('door', { group: 'doors', ...changes })], NOW)[0]!;
    const door = { kind: 'РДО', lt: true, areaM2: 2 } as const;
    expect(costOf({ door }).defaultCost).toBe(67_815);
    // · 1.03 for 120 mm, · 0.96 without heating.
    const cold = costOf({ door: { ...door, lt: false }, thicknessMm: 120 });
    expect(cold.defaultCost).toBe(67_055);
    expect(cold.priceNote).toContain('погрешность ~12 %), СТ −4 %, полотно 120 мм +3 %; закупка');
    expect(costOf({ spec: 'проём 1,2×2,1 м' }).defaultCost).toBe(81_263);
  });
});

describe('doors by invoice', () => {
  afterEach(() => {
    INVOICE_PRICES.lines = [];
  });
  const bought = (name: string, date: string, door: Partial<InvoiceLine['door']> = {}): InvoiceLine => ({
    date,
    supplier: 'Двери',
    doc: 'счёт 7 от 01.12.2026',
    name,
    kind: 'door',
    door: { kind: 'РДО', lt: true, width: 1, height: 2, thicknessMm: 100, ...door },
    qty: 1,
    unit: 'шт',
    priceGross: 122_000,
    vatPct: 22,
  });
  const wanted = { kind: 'РДО', lt: true, areaM2: 2 } as const;

  it('the most similar one of the last twelve months, then the newest', () => {
    INVOICE_PRICES.lines = [
      bought('старая', '2025-12-01'),
      bought('откатная', '2026-12-01', { kind: 'ОД' }),
      bought('большая', '2026-12-01', { height: 3 }),
      bought('такая же', '2026-06-01'),
      bought('такая же, новее', '2026-11-01'),
    ];
    const price = invoiceDoorPrice(wanted, 100, NOW)!;
    expect(price).toMatchObject({ unitCost: 100_000, status: 'счёт' });
    expect(price.note.replace(/\s/g, ' ')).toBe(
      'Двери, счёт 7 от 01.12.2026: такая же, новее — 100 000 ₽ без НДС',
    );
    // Swing doors of 4 m² by the archive: 119 539 · 0.96 against 67 815.
    const larger = invoiceDoorPrice({ kind: 'РДД', lt: false, areaM2: 4 }, 100, NOW)!;
    expect(larger.note).toContain('большая');
    expect(larger.note).toContain('; пересчёт на РДД 4,00 м², полотно 100 мм, СТ по зависимости архива ×');
  });

  it('none for another class of door, and the archive steps in', () => {
    INVOICE_PRICES.lines = [bought('откатная', '2026-12-01', { kind: 'ОД' })];
    expect(invoiceDoorPrice(wanted, 100, NOW)).toBeUndefined();
    const door = line('door', { group: 'doors', door: wanted });
    expect(withDefaultPrices([door], NOW)[0]!.priceStatus).toBe('оценка');
  });
});
