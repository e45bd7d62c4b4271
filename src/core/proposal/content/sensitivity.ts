// What would change the refrigerating capacity most: the most loaded room with one input changed at a time.
import type { ChamberInput, DoorKind, ProductLoad } from '../../records.ts';
import { DEFAULT_OPERATIONS } from '../../room/defaults.ts';
import { alwaysOpen, doorsOf } from '../../room/doorTypes.ts';
import { fmtSignedTemp, fmtTonnes, num, numFixed, roundTo, sumOf } from '../../text/numbers.ts';
import { chamberDative, joinAnd, plural, upperFirst } from '../../text/words.ts';
import type { KpContext } from './context.ts';
import { cityMatches, equipmentBears, uniformPanel } from './facts.ts';
import { largestBy } from './groups.ts';
import type { KpColdChamber } from './rooms.ts';
import { kwText } from './vocabulary.ts';
import { type InputChange, nextPanels, outdoorAt, panelAt, q0With } from './whatIf.ts';

export type SensitivityKind = keyof typeof SENSITIVITY_NAMES;

/** What is changed, as the caption names it. */
const SENSITIVITY_NAMES = {
  inflow: 'часы приёмки',
  mass: 'суточный завоз',
  tin: 'температура продукта',
  door: 'защита двери',
  passes: 'число проходов через дверь',
  climate: 'расчётная температура улицы',
  panels: 'толщина панелей',
};

export interface SensitivityRow {
  kind: SensitivityKind;
  /** The change in words. */
  title: string;
  /** What the room would need, kW. */
  q: number;
  /** Difference from what the room needs now, %. */
  dPct: number;
}

export interface Sensitivity {
  room: KpColdChamber;
  /** What it needs, kW. */
  base: number;
  /** Changes, at least three, the largest need first. */
  rows: SensitivityRow[];
  caption: string;
}

interface Change {
  kind: SensitivityKind;
  title: string;
  change: InputChange;
}

/** How the need of the most loaded room follows its inputs; nothing where fewer than three changes can be told. */
export function powerSensitivity(context: KpContext): Sensitivity | undefined {
  const { top } = context;
  const base = top.r.q0;
  const changes = [
    ...productChanges(top.c.input),
    ...doorChanges(top),
    ...climateChanges(context),
    ...panelChanges(context),
  ];
  if (changes.length < 3) return undefined;
  const rows = changes
    .map(({ kind, title, change }): SensitivityRow => {
      const q = q0With(top, change);
      return { kind, title, q, dPct: (q / base - 1) * 100 };
    })
    .sort((a, b) => b.q - a.q);
  return { room: top, base, rows, caption: captionOf(rows, top.c.input) };
}

/** The figure of the customer that matters most, and whether the chosen equipment bears its change. */
export function mainDriverText(
  { top, cold }: Pick<KpContext, 'top' | 'cold'>,
  sensitivity: Sensitivity | undefined,
): string | undefined {
  const rows = sensitivity?.rows.filter(({ kind }) => ['mass', 'inflow', 'tin'].includes(kind)) ?? [];
  const row = largestBy(rows, ({ dPct }) => dPct);
  if (!row || row.dPct < 5) return undefined;
  const { mode } = top.c.input;
  const subjects = {
    mass: mode === 'storage' ? 'суточный завоз' : 'масса партии',
    inflow: 'время, за которое поступает продукт',
    tin: 'температура поступающего продукта',
  };
  const subject = subjects[row.kind as keyof typeof subjects];
  return `Из ваших данных на мощность холода сильнее всего влияет ${subject}. ${row.title}: ${cold.length > 1 ? chamberDative(top.c.name) : 'камере'} нужно ${kwText(row.q)} вместо ${numFixed(top.r.q0, 1)}${bearingText(top, row.q)}.`;
}

/** Whether the chosen equipment bears the change, in words; empty where it is not chosen, or too weak already. */
function bearingText(top: KpColdChamber, q0: number): string {
  if (!equipmentBears(top, top.r.q0)) return '';
  return equipmentBears(top, q0)
    ? '; выбранное оборудование это покрывает'
    : ', и выбранного оборудования уже не хватит';
}

// ---------------------------------------------------------------- the changes

function productChanges(input: ChamberInput): Change[] {
  const mass = sumOf(input.products.map((product) => product.mass));
  if (!(mass > 0)) return [];
  return [...inflowChanges(input), ...massChanges(input, mass), ...entryChanges(input)];
}

/** Goods that arrive in fewer hours. */
function inflowChanges({ mode, method, operations = DEFAULT_OPERATIONS }: ChamberInput): Change[] {
  const { productInflowHours: hours } = operations;
  if (mode !== 'storage' || method === 'tbal' || hours < 4) return [];
  const fewer = hours > 8 ? 8 : roundTo(hours / 2, 1);
  const title = `Приёмка за ${num(fewer)} ч вместо ${num(hours, 1)} ч`;
  return [
    {
      kind: 'inflow',
      title,
      change: (copy) => {
        copy.operations = { ...(copy.operations ?? DEFAULT_OPERATIONS), productInflowHours: fewer };
      },
    },
  ];
}

/** Changes to half more goods and to a third less, in round masses. */
function massChanges({ mode }: ChamberInput, mass: number): Change[] {
  return [1.5, 0.7].flatMap((factor): Change[] => {
    const other = roundMass(mass * factor);
    if (Math.abs(other - mass) < 0.1 * mass) return [];
    const amount = mode === 'storage' ? `Завоз ${fmtTonnes(other)} в сутки` : `Партия ${fmtTonnes(other)}`;
    const title = `${amount} вместо ${fmtTonnes(mass)}`;
    const change = ofProducts((product) => {
      product.mass *= other / mass;
    });
    return [{ kind: 'mass', title, change }];
  });
}

function roundMass(kg: number): number {
  const step = kg < 100 ? 10 : kg < 1000 ? 100 : kg < 10_000 ? 500 : kg < 100_000 ? 1000 : 10_000;
  return Math.max(step, roundTo(kg, step));
}

/** Warmer goods, and goods cooled somewhere else before. */
function entryChanges({ products }: ChamberInput): Change[] {
  const { tIn } = products[0]!;
  if (products.some((product) => product.tIn !== tIn)) return [];
  const warmer: Change = {
    kind: 'tin',
    title: `Продукт с ${fmtSignedTemp(tIn + 5)} вместо ${fmtSignedTemp(tIn)}`,
    change: ofProducts((product) => {
      product.tIn += 5;
    }),
  };
  const tOut = Math.max(...products.map((product) => product.tOut));
  if (tIn - tOut < 6) return [warmer];
  // Goods that arrive unfrozen are frozen here, however well they were cooled before.
  const middle = roundTo((tIn + tOut) / 2, 1);
  const precooled = tIn > 0 ? Math.max(0, middle) : middle;
  const title = `Продукт предохлаждён до ${fmtSignedTemp(precooled)}`;
  const change = ofProducts((product) => {
    product.tIn = Math.max(product.tOut, precooled);
  });
  return [warmer, { kind: 'tin', title, change }];
}

function ofProducts(change: (product: ProductLoad) => void): InputChange {
  return ({ products }) => products.forEach(change);
}

function doorChanges({ doors }: KpColdChamber): Change[] {
  const [first] = doors;
  if (!first) return [];
  const { d: door } = first;
  const title = doorWord(doors.map(({ res }) => res.kind));
  const hasNone = door.protection === 'none';
  const curtain = door.protection === 'airCurtain' ? 'воздушной завесы' : 'ПВХ-завесы';
  const other = hasNone ? 'stripCurtain' : 'none';
  const curtains: Change = {
    kind: 'door',
    title: hasNone ? `${title} с ПВХ-завесой` : `${title} без ${curtain}`,
    change: (copy) => {
      for (const one of doorsOf(copy)) one.protection = other;
    },
  };
  const passes = door.passesPerDay;
  if (!(passes > 0) || alwaysOpen(door)) return [curtains];
  const twice = `${num(2 * passes)} ${plural(2 * passes, 'проход', 'прохода', 'проходов')}`;
  return [
    curtains,
    {
      kind: 'passes',
      title: `${twice} в сутки вместо ${num(passes)}`,
      change: (copy) => {
        for (const one of doorsOf(copy)) one.passesPerDay *= 2;
      },
    },
  ];
}

function doorWord(kinds: readonly DoorKind[]): string {
  if (kinds.every((kind) => kind === 'СВ')) return 'Ворота';
  const isMany = kinds.length > 1;
  if (kinds.every((kind) => kind === 'ПР')) return isMany ? 'Проёмы' : 'Проём';
  return isMany ? 'Двери' : 'Дверь';
}

function climateChanges({ city, top: { c } }: KpContext): Change[] {
  const { tOutside } = c.input.climate;
  if (!cityMatches(city, c.input) || city.tSummer95 === undefined || city.tSummer95 >= tOutside) return [];
  const title = `На улице ${fmtSignedTemp(city.tSummer95)} вместо ${fmtSignedTemp(tOutside)}`;
  return [{ kind: 'climate', title, change: outdoorAt(city.tSummer95) }];
}

function panelChanges({ rooms }: KpContext): Change[] {
  const panel = uniformPanel(rooms);
  if (!panel) return [];
  return Object.values(nextPanels(panel)).map((mm) => ({
    kind: 'panels',
    title: `Панели ${mm} мм вместо ${num(panel.mm)} мм`,
    change: panelAt(panel, mm),
  }));
}

// ---------------------------------------------------------------- the caption

/** Changes of the capacity that are worth a word, and those that are not, %. */
const STRONG_PCT = 10;
const WEAK_PCT = 3;

function captionOf(rows: readonly SensitivityRow[], { mode }: ChamberInput): string {
  const most = largestBy(rows, ({ dPct }) => Math.abs(dPct))!;
  const strongRows = rows.filter(({ dPct }) => Math.abs(dPct) >= STRONG_PCT);
  const strong = kindsOf(strongRows.length > 0 ? strongRows : Math.abs(most.dPct) >= WEAK_PCT ? [most] : []);
  const weak = kindsOf(rows).filter(
    (kind) =>
      !strong.includes(kind) && rows.every((row) => row.kind !== kind || Math.abs(row.dPct) < WEAK_PCT),
  );
  const names = (kinds: readonly SensitivityKind[]) =>
    joinAnd(
      kinds.map((kind) => (kind === 'mass' && mode !== 'storage' ? 'масса партии' : SENSITIVITY_NAMES[kind])),
    );
  return [
    strong.length > 1 && `Сильнее всего мощность меняют: ${names(strong)}.`,
    strong.length === 1 && `Сильнее всего мощность меняет ${names(strong)}.`,
    weak.length > 0 && `${upperFirst(names(weak))}: меньше ${WEAK_PCT} %.`,
  ]
    .filter(Boolean)
    .join(' ');
}

function kindsOf(rows: readonly SensitivityRow[]): SensitivityKind[] {
  return [...new Set(rows.map(({ kind }) => kind))];
}
