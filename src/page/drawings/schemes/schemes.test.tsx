/*
 * Checks the drawings by the texts and attributes of their static markup, without a browser. The
 * circuit tests run the real calculation from one cold room through `system`, while the table
 * tests use hand-made feeders, so their expected figures can be read off the fixtures. Each test
 * builds its own variants by spreading, and the shared fixtures are not changed.
 */
import { renderToStaticMarkup } from 'react-dom/server';
import { expect, it } from 'vitest';
import { findModel } from '../../../core/coolers/coolerCatalog.ts';
import { calculate } from '../../../core/loads/calculate.ts';
import type { SystemOptionId } from '../../../core/records.ts';
import { type Feeder, panelScheme, schemeInput } from '../../../core/refrigeration/electrical/electrical.ts';
import type { PlannedEquipment } from '../../../core/refrigeration/equipment.ts';
import { designSystem } from '../../../core/refrigeration/systemDesign.ts';
import { outdoorInput } from '../../../core/room/defaultInput.ts';
import { CoolerDrawing } from '../CoolerDrawing.tsx';
import { gatheredFeeders } from './alikeFeeders.ts';
import { compressorCaption } from './circuitCaptions.ts';
import { ElectricScheme } from './ElectricScheme.tsx';
import { feederCell } from './feederTable.ts';
import { RefrigerationScheme } from './RefrigerationScheme.tsx';

const input = { ...outdoorInput(), room: { length: 20, width: 12, height: 6, tRoom: -20, rhRoom: 90 } };
const load = calculate(input);
/**
 * Load and room stay the same for all tests; only the planned equipment differs.
 */
const system = (equipment: PlannedEquipment) => designSystem(input, load, equipment);
/**
 * Names every option of the default system and sets it to true or false, so that none is left to
 * its default. `only()` therefore switches them all off.
 */
const only = (...on: SystemOptionId[]): NonNullable<PlannedEquipment['options']> =>
  Object.fromEntries(system({}).options.map(({ id }) => [id, on.includes(id)]));
/** What a picture says, text by text. */
const textsOf = (markup: string) =>
  [...markup.matchAll(/<text[^>]*>(.*?)<\/text>/g)].map(([, text]) => text!.replaceAll('<!-- -->', ''));

it.each([
  { count: 1, control: 'onoff', lines: ['компрессор'] },
  { count: 1, control: 'vfd', lines: ['компрессор + ПЧ'] },
  { count: 1, control: 'digital', lines: ['цифровой компрессор'] },
  { count: 6, control: 'vfd', lines: ['6 компрессоров', 'ПЧ на ведущем'] },
  { count: 3, control: 'digital', lines: ['3 компрессора', 'ведущий цифровой'] },
  { count: 2, control: 'steps', lines: ['2 компрессора'] },
] as const)('names $count compressor(s), $control', ({ count, control, lines }) => {
  expect(compressorCaption({ unit: { count, control } })).toEqual(lines);
});

it('draws the circuit with the devices that the system has', () => {
  // Zero margin and no options give the shortest captions: the condenser shows its basis alone,
  // without duty and percentage.
  const bare = textsOf(
    renderToStaticMarkup(
      <RefrigerationScheme eq={system({ options: only(), condenserMarginPct: 0, dtEvap: 7 })} />,
    ),
  );
  // The room's −20 °C less the `dtEvap` of 7 gives −27 °C.
  expect(bare).toContain('Холодильная камера · кипение −27 °C');
  expect(bare).toContain('Компрессорно-конденсаторный агрегат (улица)');
  expect(bare).toContain('по требуемой');
  // A number stands in a text of its own, so this finds the marker and not a digit within a
  // caption.
  expect(bare).toContain('5');
  expect(bare).not.toContain('горячий газ');

  // Each option shows in the picture: the place changes the title of the ground, the defrost adds
  // its pipe and the valve changes its label.
  const remote = system({ unitPlace: 'machineRoom', options: only('hotGasDefrost', 'eev') });
  const plain = textsOf(renderToStaticMarkup(<RefrigerationScheme eq={remote} nodes={[1, 21]} plain />));
  // These are whole texts, so "ЭРВ" and "конденсатор" also prove that `plain` has left out
  // quantity and duty.
  expect(plain).toEqual(expect.arrayContaining(['Агрегат в агрегатной', 'улица', 'горячий газ', 'ЭРВ']));
  expect(plain).toEqual(expect.arrayContaining(['конденсатор', 'Холодильная камера', 'ресивер']));
  // The design has this node, but the given `nodes` leave it out.
  expect(plain).not.toContain('5');
});

it('has buttons only where a number can be picked', () => {
  const eq = system({});
  expect(renderToStaticMarkup(<RefrigerationScheme eq={eq} />)).not.toContain('role="button"');
  const picked = renderToStaticMarkup(<RefrigerationScheme eq={eq} selected={5} onPick={() => {}} />);
  // Exactly one match: the selected number is pressed and the others are not.
  expect(picked.match(/aria-pressed="true"/g)).toHaveLength(1);
});

const cable = {
  mark: 'ВВГнг(А)-LS',
  cores: 4,
  mm2: 2.5,
  lengthM: 20.4,
  count: 2,
  duPct: 0.456,
  outdoor: true,
};
/**
 * Holds only the fields that the cells read, hence the cast through unknown.
 */
const motor = {
  title: 'Вентиляторы ВО 1–4',
  phases: 3,
  kw: 1.234,
  ib: 3,
  iMax: 4.2,
  device: { type: 'mpcb', rating: 6.3, range: [4, 6.3], setting: 4.2, text: '' },
  contactor: { tag: 'KM1', ac3: 9 },
  drive: { tag: 'UZ1', short: 'УПП', text: '' },
  cable,
} as unknown as Feeder;
/**
 * The 3.05 lies just at the limit where a maximum current would get its own line, and must not get
 * one.
 */
const lamp = {
  ...motor,
  phases: 1,
  phase: 'L2',
  iMax: 3.05,
  device: { type: 'mcb', rating: 10, curve: 'B', text: '1P B10' },
  contactor: undefined,
  drive: undefined,
} as unknown as Feeder;

it.each([
  { feeder: motor, key: 'dev', lines: ['АЗД 4–6,3 А', 'уставка 4,2 А'] },
  { feeder: lamp, key: 'dev', lines: ['1P B10', 'автомат 1P'] },
  { feeder: motor, key: 'km', lines: ['KM1 · 9 А', 'UZ1 УПП'] },
  { feeder: { ...lamp, drive: motor.drive! }, key: 'km', lines: ['UZ1 УПП'] },
  { feeder: lamp, key: 'km', lines: ['—'] },
  { feeder: motor, key: 'cab', lines: ['ВВГнг(А)-LS', '4×2,5, улица'] },
  { feeder: motor, key: 'len', lines: ['20 × 2'] },
  { feeder: motor, key: 'ib', lines: ['3', 'MOC 4,2'] },
  { feeder: lamp, key: 'ib', lines: ['3'] },
  { feeder: motor, key: 'ph', lines: ['L1–L3'] },
  { feeder: lamp, key: 'ph', lines: ['L2'] },
  { feeder: motor, key: 'who', lines: ['Вентиляторы ВО', '1–4'] },
] as const)('writes $key as $lines', ({ feeder, key, lines }) => {
  expect(feederCell(feeder, key)).toEqual(lines);
});

// From 6 to 9 feeders the width grows by 88 for each. At that rate 5 would come to 572, but 652 is
// expected, so a small panel does not shrink in step.
it.each([
  { n: 5, width: 652 },
  { n: 6, width: 660 },
  { n: 9, width: 924 },
])('draws a panel with $n feeders $width wide', ({ n, width }) => {
  const scheme = panelScheme(schemeInput(input, {}, system({})));
  const feeders = Array.from({ length: n }, (_, i) => ({ ...motor, tag: `QF${i + 2}` }));
  const markup = renderToStaticMarkup(<ElectricScheme scheme={{ ...scheme, feeders }} />);
  expect(markup).toContain(`viewBox="0 0 ${width} 586"`);
});

it('prints one column for the heaters of many coolers', () => {
  const heater = (i: number) => ({
    ...lamp,
    tag: `QF${i + 5}`,
    load: `EK${i}`,
    title: `ТЭНы оттайки ВО ${i}`,
    contactor: { tag: `KM${i + 4}`, ac3: 18 },
  });
  // Numbered from 1, so the tags run from QF6 to QF13 and the contactors from KM5 to KM12.
  const heaters = Array.from({ length: 8 }, (_, i) => heater(i + 1));
  // Ten feeders exceed the limit of nine columns, so the like neighbours are gathered. Motor and
  // lamp differ in their ratings and keep columns of their own; the empty place skips the lamp.
  const [fans, , all, ...others] = gatheredFeeders([motor, lamp, ...heaters]);
  expect([fans!.alike, others]).toEqual([1, []]);
  expect(all).toMatchObject({ tag: 'QF6…QF13', load: 'EK1…EK8', title: 'ТЭНы оттайки ВО 1–8' });
  // Protection and power are given for one heater with "8 × " before them, while the cable counts
  // them all: 8 × 2 = 16.
  expect((['dev', 'km', 'len', 'kw'] as const).map((key) => feederCell(all!, key)[0])).toEqual([
    '8 × 1P B10',
    'KM5…KM12 · 18 А',
    '20 × 16',
    '8 × 1,23',
  ]);
  // Eight alone fit on the sheet, so nothing is gathered although all are alike.
  expect(gatheredFeeders(heaters)).toHaveLength(8);
});

it('draws a cooler to scale and marks what is estimated', () => {
  const model = { ...findModel('BS-130/10A5')!, fans: 3, fanDiaMm: 500 };
  // Without `dims` the sizes have to be estimated, which the "≈" in the labels shows.
  const { dims: _, ...bare } = model;
  const front = renderToStaticMarkup(<CoolerDrawing model={bare} />);
  expect(textsOf(front)).toEqual(expect.arrayContaining(['Вид спереди', 'L ≈ 2080', 'H ≈ 690']));
  // 478 units for 2080 + 660 mm, fans of 500 mm
  expect(front).toContain(`r="${(500 * (478 / 2740)) / 2}"`);

  // With its dimensions known the same model is labelled without "≈".
  expect(textsOf(renderToStaticMarkup(<CoolerDrawing model={model} />))).toContain('L 730');
  const below = textsOf(renderToStaticMarkup(<CoolerDrawing model={{ ...bare, kind: 'twoWay' }} />));
  expect(below).toEqual(expect.arrayContaining(['Вид снизу', 'Вид с торца']));
  expect(below.join()).not.toMatch(/[AEC] /);
});
