import { describe, expect, it } from 'vitest';
import {
  ethyleneText,
  type ProduceRecord,
  produce,
  produceRangeText,
  respirationHeatWPerT,
  storageAdvice,
} from './produce.ts';

const byId = (id: string) => produce.find((record) => record.id === id)!;

describe('corrected records', () => {
  it('lay their values over the handbook, and blank where it has none', () => {
    expect(byId('persimmon')).toMatchObject({ storageTemp: [0, 1], freezingPoint: -2 });
    expect(byId('pumpkin-and-winter-squash').storageRh).toEqual([50, 70]);
    expect(byId('white-sapote')).toMatchObject({ storageTemp: null, storageRh: null, storageLife: null });
    expect(byId('carrot')).toMatchObject({ storageTemp: [0, 1], freezingPoint: -1.2 });
    // A correction with a wrong id would have no effect.
    expect(produce.filter((record) => record.note !== undefined)).toHaveLength(13);
  });

  it('can all be computed with', () => {
    expect(new Set(produce.map((record) => record.id)).size).toBe(125);
    for (const { id, storageTemp, storageRh, respiration } of produce) {
      const rises = respiration.every(({ t, rate }, i) => rate > 0 && (i === 0 || t > respiration[i - 1]!.t));
      const ranges = [storageTemp, storageRh].every((range) => !range || range[0] <= range[1]);
      expect({ id, rises, ranges }).toEqual({ id, rises: true, ranges: true });
    }
  });
});

describe('heat of respiration, W/t', () => {
  it.each([
    ['broccoli', 2, 75.3],
    ['broccoli', 25, 1564.9],
    ['carrot', 20, 73.9], // less than at 15 °C
    ['carrot', 15, 118.2],
    ['cassava', 20, 74.8], // one measured point
    ['cassava', 0, 12],
    ['lettuce', 5, 0],
    ['carrot', -2, 0],
  ])('%s at %s °C: %s', (id, t, heat) => {
    expect(respirationHeatWPerT(byId(id).respiration, t)).toBeCloseTo(heat, 1);
  });

  it('takes points in any order and stops only below the freezing point', () => {
    const points = [
      { t: 10, rate: 25 },
      { t: 0, rate: 10 },
    ];
    expect(respirationHeatWPerT(points, 5)).toBeCloseTo(46.74, 2);
    expect(respirationHeatWPerT(points, -3, -4)).toBeGreaterThan(20);
    expect(points[0]?.t).toBe(10);
  });
});

describe('advice', () => {
  const silent: ProduceRecord = {
    ...byId('lettuce'),
    storageTemp: null,
    freezingPoint: null,
    chilling: null,
    ethyleneSensitivity: null,
    ethyleneProduction: null,
    o2: null,
    co2: null,
  };

  it('tells all that the handbook says', () => {
    expect(storageAdvice(byId('garlic')).slice(0, 2)).toEqual([
      'Оптимальное хранение: -1…0 °C, относительная влажность 60…70 %; срок хранения 6–7 мес.',
      'Длительное хранение: −1…0 °C, 60–70 %. При 20–30 °C — 1–2 мес.',
    ]);
    expect(storageAdvice(byId('broccoli'))).toEqual([
      'Оптимальное хранение: 0 °C, относительная влажность 98…100 %; срок хранения 2–3 нед.',
      'К охлаждению не чувствителен.',
      'Этилен: выделение <0,1 мкл/(кг·ч) (20 °C); чувствительность высокая.',
      'Регулируемая газовая среда: O₂ 1…2 %, CO₂ 5…10 %.',
    ]);
  });

  it.each([
    [{}, 'Режим хранения в справочнике не указан.'],
    [
      { storageTemp: [0, 0], storageRh: [90, 100], storageLife: null },
      'Оптимальное хранение: 0 °C, относительная влажность 90…100 %.',
    ],
    [
      { storageTemp: [0, 5], storageRh: null, storageLife: { min: 30, max: 30, unit: 'дн.' } },
      'Оптимальное хранение: 0…5 °C; срок хранения 30 дн.',
    ],
    [{ freezingPoint: -1.2 }, 'Наивысшая точка замерзания: -1,2 °C.'],
    [
      { chilling: { sensitive: true, below: 10 } },
      'Чувствителен к охлаждению: повреждается ниже 10 °C — не хранить ниже рекомендованной температуры.',
    ],
    [
      { chilling: { sensitive: true, below: null } },
      'Чувствителен к охлаждению — не хранить ниже рекомендованной температуры.',
    ],
    [{ ethyleneSensitivity: 'high' }, 'Этилен: чувствительность высокая.'],
    [{ co2: [2, 2] }, 'Регулируемая газовая среда: CO₂ 2 %.'],
  ] as [Partial<ProduceRecord>, string][])('%o: %s', (fields, line) => {
    expect(storageAdvice({ ...silent, ...fields }).at(-1)).toBe(line);
  });

  it.each([
    ['<0.1 (0 °C)', '<0,1 мкл/(кг·ч) (0 °C)'],
    ['>100 (ripe; 20 °C)', '>100 мкл/(кг·ч) (спелые, 20 °C)'],
    ['5.0 (15 °C)', '5,0 мкл/(кг·ч) (15 °C)'],
    ['varies; 0.1 to 2.0', 'зависит от зрелости:0,1–2,0 мкл/(кг·ч)'],
    ['varies greatly', 'сильно зависит от сорта и зрелости'],
    ['very little', 'очень низкое'],
    ['nd', 'nd'],
  ])('translates "%s"', (text, russian) => {
    expect(ethyleneText(text)).toBe(russian);
  });

  it('writes ranges with a comma', () => {
    expect(produceRangeText([-0.5, 0], ' °C')).toBe('-0,5…0 °C');
    expect(produceRangeText([12.5, 15], ' °C')).toBe('12,5…15 °C');
  });
});
