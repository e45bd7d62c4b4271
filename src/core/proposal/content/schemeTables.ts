// What stands in the tables under the scheme of a refrigeration system: one scheme for a group of equal systems.
import { NODE } from '../../refrigeration/nodeNumbers.ts';
import { fmtSigned, num, numFixed } from '../../text/numbers.ts';
import { plural } from '../../text/words.ts';
import { type ChamberGroup, groupInText, isOneValue } from './groups.ts';
import type { KpColdChamber } from './rooms.ts';
import { isPartSold } from './supply.ts';

/** The controller of the room and its remote monitoring belong to no refrigerant circuit. */
export const SCHEME_LIST_SKIP_NODES: readonly number[] = [NODE.controller, NODE.remoteMonitoring];

/** Short titles of the nodes for narrow tables. */
const NODE_SHORT_TITLES: Readonly<Record<string, string>> = {
  'Компрессор с частотным регулированием': 'Компрессор с ЧП',
  'Компрессор цифровой спиральный': 'Компрессор цифровой',
  'Компрессоры, ведущий с частотным регулированием': 'Компрессоры, ведущий с ЧП',
  'Компрессоры, ведущий цифровой спиральный': 'Компрессоры, ведущий цифровой',
  'Конденсатор воздушного охлаждения': 'Воздушный конденсатор',
  'Ресивер линейный (увеличенный)': 'Ресивер увеличенный',
  'Запорный вентиль жидкостной линии': 'Запорный вентиль',
  'Смотровое стекло с индикатором влаги': 'Смотровое стекло',
  'Манометры высокого и низкого давления': 'Манометры',
  'Трубопроводы с изоляцией всасывающей линии': 'Трубопроводы с изоляцией',
  'Регулятор давления конденсации (зимний пуск)': 'Регулятор давления конденсации',
  'Модуль удалённого мониторинга': 'Удалённый мониторинг',
  'Теплообменник рекуперации тепла': 'Теплообменник рекуперации',
};

/** The line above a scheme that stands for several systems; otherwise nothing. */
export function schemeLead(groups: readonly Pick<ChamberGroup<KpColdChamber>, 'rooms'>[]): string {
  const n = groups[0]?.rooms.length ?? 0;
  if (groups.length !== 1 || n < 2) return '';
  return `${n} ${plural(n, 'система', 'системы', 'систем')} одного устройства, отличия — в таблице под схемой`;
}

export interface SchemeNodeRow {
  n: number;
  title: string;
  short: string;
  /** Quantity with its unit. */
  qty: string;
  /** The rooms that have the node, where others of the group do not. */
  rooms?: string;
}

/** The nodes of all systems of the group, by their numbers. */
export function schemeNodes({ rooms }: Pick<ChamberGroup<KpColdChamber>, 'rooms'>): SchemeNodeRow[] {
  const nodes = rooms.flatMap((room) =>
    room.eq.nodes.filter(({ n }) => isPartSold(room, n)).map((node) => ({ room, node })),
  );
  const byNumber = Map.groupBy(nodes, ({ node }) => node.n);
  return [...byNumber]
    .filter(([n]) => !SCHEME_LIST_SKIP_NODES.includes(n))
    .sort(([a], [b]) => a - b)
    .map(([n, found]) => ({
      n,
      ...titlesOf(found[0]!.node),
      qty:
        n === NODE.pipes
          ? runText(rooms.map(({ eqIn }) => eqIn.pipeLength))
          : `${rangeText(found.map(({ node }) => node.qty))} шт`,
      ...(found.length < rooms.length && { rooms: groupInText(found.map(({ room }) => room)) }),
    }));
}

/** "2", or "1–2" where the systems have different numbers. */
function rangeText(counts: readonly number[]): string {
  return [...new Set([Math.min(...counts), Math.max(...counts)])].map((count) => num(count)).join('–');
}

function titlesOf({ title }: { title: string }) {
  return { title, short: NODE_SHORT_TITLES[title] ?? title };
}

/** "24,0 м", or "до 31,5 м" where the systems have runs of several lengths. */
function runText(lengths: readonly number[]): string {
  return `${isOneValue(lengths) ? '' : 'до '}${numFixed(Math.max(...lengths), 1)} м`;
}

/** What tells the systems of a group apart, as texts. */
export interface SystemFigures {
  name: string;
  /** °C. */
  t0: string;
  /** kW of the coolers and of the condenser. */
  q0: string;
  qk: string;
  /** Longest run of pipes, m. */
  run: string;
}

export function systemFigures({ rooms }: Pick<ChamberGroup<KpColdChamber>, 'rooms'>): SystemFigures[] {
  return rooms.map(({ c, eq, eqIn }) => ({
    name: c.name,
    t0: fmtSigned(eq.t0, 1),
    q0: numFixed(eq.q0, 1),
    qk: numFixed(eq.qkSel, 1),
    run: numFixed(eqIn.pipeLength, 1),
  }));
}
