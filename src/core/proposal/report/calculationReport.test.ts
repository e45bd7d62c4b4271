import { expect, it } from 'vitest';
import { named, room } from '../../../../tools/objects/testRooms.ts';
import { warehousePanels } from '../../construction/panels/panels.ts';
import { workingChambers } from '../../placement/coolerLoads.ts';
import { DEFAULT_SITE_BUILDING } from '../../plan/building.ts';
import { syncLinks } from '../../plan/links.ts';
import type { Chamber, Site } from '../../records.ts';
import { productLoad } from '../../room/defaultInput.ts';
import { type CalculationReport, calculationReport } from './calculationReport.ts';

const freezer = room('Камера 1', [0, 0], [12, 6, 4], {
  tRoom: -20,
  products: [productLoad('tbal:Говядина постная', { storedMass: 40_000, mass: 3000, tIn: -10, tOut: -18 })],
  equipment: { cooler: { purpose: 'frozen' } },
});
const gable = { kind: 'gable', highM: 5, lowWall: 'wallB', eaveM: 0.25, vergeM: 0.1 } as const;
const store = room('Камера 2', [12, 0], [12, 6, 4], { tRoom: 4, roof: gable, noDoors: true });
const meta = { name: 'Склад', customer: 'ООО «Заря»', engineer: '', comment: '' };

function reportOf(rooms: readonly Chamber[], id: string, site?: Site): CalculationReport {
  const chambers = workingChambers(syncLinks(rooms), site);
  const panels = warehousePanels(chambers, undefined);
  return calculationReport({ meta, chambers, id, panels, today: new Date(2026, 0, 15) });
}

const figure = (text: string) => Number(text.replace(/\s/g, '').replace('−', '-').replace(',', '.'));
const textOf = (report: CalculationReport, title: string) =>
  report.inputs.filter((row) => row.title === title).map(({ text }) => text.replaceAll(/\s/g, ' '));

it('leads another engineer from its own lines to the same capacity', () => {
  const report = reportOf([freezer], 'Камера 1');
  // Every wall: k · F · Δt.
  for (const step of report.loads[0]!.steps) {
    const [, k, f, t, kw] = /= ([\d,]+) · ([\d,]+) · ([\d,]+).* = ([\d,]+)/.exec(step)!.map(figure);
    expect(kw).toBeCloseTo((k! * f! * t!) / 1000, 2);
  }
  const sum = report.loads.reduce((all, { kw }) => all + figure(kw), 0);
  expect(figure(report.sums[0]!.text)).toBeCloseTo(sum, 1);
  const [, hours, reserve] = /^([\d,]+) ч.* ([\d,]+)$/.exec(textOf(report, 'Работа оборудования')[0]!)!;
  const ofDay = (sum * figure(reserve!) * 24) / figure(hours!);
  expect(figure(/баланс ([\d,]+)/.exec(report.basis[1]!)![1]!)).toBeCloseTo(ofDay, 1);
  expect(report.capacity).toBe(report.results.at(-1)!.value);

  // Some chambers need their capacity for the worst hour.
  const inShift = report.loads.reduce((all, { peak }) => all + figure(peak!), 0);
  expect(figure(report.sums[0]!.peak!)).toBeCloseTo(inShift, 1);
  expect(figure(/пик в смену ([\d,]+)/.exec(report.basis[1]!)![1]!)).toBeCloseTo(
    inShift * figure(reserve!),
    1,
  );
});

it('shows the wall that was there before the room with the layers that its loads count with', () => {
  const corridor = room('Коридор', [0, 6], [12, 3, 4], { tRoom: 15, existingRoom: true });
  const { surfaces, loads } = reportOf([freezer, corridor], 'Камера 1');
  expect(loads[0]!.steps[3]).toContain(`(стена существующего помещения): k·F·Δt = ${surfaces[3]!.k} ·`);

  // Outside, against the 0.3 m thick wall of the old building.
  const site = {
    kind: 'reconstruction',
    building: { ...DEFAULT_SITE_BUILDING, length: 30, width: 18 },
  } as const;
  const annexe = { ...freezer, place: { x: 30.3, y: 0 } };
  const outside = reportOf([annexe], 'Камера 1', site);
  expect(outside.surfaces[0]!.layers).toMatch(/PIR 100 мм \+ Сэндвич-панель здания/);
  expect(outside.loads[0]!.steps[0]).toContain(`100 % площади: k·F·Δt = ${outside.surfaces[0]!.k} ·`);
});

it('tells of one room without naming it', () => {
  const report = reportOf([freezer], 'Камера 1');
  expect([report.heading, report.panels!.title]).toEqual(['Склад', 'Сэндвич-панели']);
  expect(report.about).toBe('Заказчик: ООО «Заря» · 15 января 2026 г.');
  expect([report.creditNote, report.sums.length]).toEqual([undefined, 1]);
  expect(textOf(report, 'Кровля')).toEqual([]);
  expect(textOf(report, 'Режим в камере')[0]).toMatch(/^−20,0 °C/);
});

it('tells of a room beside a colder one, under a roof and without doors', () => {
  const report = reportOf([freezer, store], 'Камера 2');
  expect([report.heading, report.panels!.title]).toEqual(['Склад — Камера 2', 'Сэндвич-панели (весь склад)']);
  expect(report.sums.map(({ title }) => title)).toEqual([
    'Сумма теплопритоков',
    'Итого среднесуточно, с отрицательными статьями',
  ]);
  expect(report.creditNote).toMatch(/^Отрицательная статья/);
  expect(textOf(report, 'Двери')).toEqual(['своих нет']);
  expect(textOf(report, 'Камера')[0]).toContain('(высота внизу…вверху)');
  expect(report.surfaces[4]!.title).toBe('Кровля (по скату)');
});

it("names a neighbour's door with its number there", () => {
  const warm = room('Камера 3', [0, 6], [12, 6, 4], { tRoom: 4 });
  const { door } = named([freezer], 'Камера 1').input;
  const cold = { ...freezer, input: { ...freezer.input, door: { ...door, wall: 'wallD' as const } } };
  expect(textOf(reportOf([cold, warm], 'Камера 3'), 'Проём в общей стене')).toEqual([
    '2,0 × 2,5 м на стене Б: дверь 1 камеры «Камера 1» (−20,0 °C), 20 проходов/сут по 15 с; в смете — у той камеры',
  ]);
});
