import { describe, expect, it } from 'vitest';
import type { CalcResult } from '../../../core/loads/calculate.ts';
import type { LoadItem } from '../../../core/loads/items.ts';
import { capacityLines, differs, pctToCurrent } from './balanceTexts.ts';

const fans: LoadItem = { id: 'fans', title: '', kw: 0.5, enabled: true, steps: [] };
const balance = { method: 'modern' as const, loads: [fans], base: 4, credit: 0, q0Daily: 5.791 };
const input = { safetyFactor: 1.1, runHours: 20 };

describe('how the capacity came about', () => {
  it.each<{ result: Partial<CalcResult>; lines: string[] }>([
    {
      result: { peak: 5.332, qMin: 4.784, credit: -0.106 },
      lines: [
        'суточный баланс 5,79 кВт · пик в смену 5,33 кВт → берётся суточный',
        'отрицательные статьи −0,11 кВт входят в суточный баланс, в пик — нет; день без работы 4,78 кВт',
      ],
    },
    {
      result: { peak: 5.332, qMin: 5.791, credit: -2 },
      lines: [
        'суточный баланс 5,79 кВт · пик в смену 5,33 кВт → берётся день без работы',
        'отрицательные статьи −2,00 кВт входят в суточный баланс, в пик — нет; день без работы 5,79 кВт — суточный баланс поднят до него',
      ],
    },
    { result: { peak: 6 }, lines: ['суточный баланс 5,79 кВт · пик в смену 6,00 кВт → берётся пик'] },
    { result: { method: 'tbal' }, lines: ['ΣQ 4,00 кВт × 1,1 × 24/20 + вентиляторы 0,50 кВт'] },
  ])('$lines.0', ({ result, lines }) => {
    expect(capacityLines({ ...balance, ...result }, input)).toEqual(lines);
  });
});

it.each([
  { current: 5.791, other: 8.134, text: '+40 % к текущей' },
  { current: 8.134, other: 5.791, text: '−29 % к текущей' },
  { current: 0, other: 5, text: '—' },
])('compares $other with $current', ({ current, other, text }) => {
  expect(pctToCurrent(current, other)).toBe(text);
});

it.each([
  { kw: 0.1, other: 0.11, marked: false }, // rounding
  { kw: -2, other: -2.2, marked: true },
  { kw: 2, other: 2.09, marked: false },
])('marks $other beside $kw: $marked', ({ kw, other, marked }) => {
  expect(differs(kw, other)).toBe(marked);
});
