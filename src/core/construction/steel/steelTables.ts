// The tables that a steel structure is read from: its loads and its members.
import { decimalText, numFixed, roundTo, sumOf } from '../../text/numbers.ts';
import type { SteelSection } from './sections.ts';

export interface LoadRow {
  name: string;
  /** kPa. */
  normative: number;
  design: number;
  note: string;
}

export interface MemberRow {
  role: string;
  section: string;
  /** Length of one member, m; 0 for allowances. Of members that differ, that of the longest one. */
  length: number;
  shortest?: number;
  qty: number;
  /** Mass of all members of the row, kg. */
  massKg: number;
  force?: string;
  /** Share of its strength that a column uses. */
  use?: number;
}

export function loadRow(name: string, normative: number, factor: number, note: string): LoadRow {
  return { name, normative: roundTo(normative, 0.01), design: roundTo(normative * factor, 0.01), note };
}

/** Members of one section. `extra`: what welds, gussets and offcuts add to their mass. */
export function memberRow(
  role: string,
  section: SteelSection,
  length: number,
  qty: number,
  extra: number,
  rest: Pick<MemberRow, 'force' | 'use'> = {},
): MemberRow {
  const massKg = roundTo(length * section.mass * qty * extra, 1);
  return { role, section: section.name, length: roundTo(length, 0.01), qty, massKg, ...rest };
}

/** Bracing and fasteners, which no list of members names, as a share of the members. */
export function bracingRow(members: readonly MemberRow[], bracingPct: number): MemberRow {
  return {
    role: 'Связи, фасонки, опорные узлы, метизы',
    section: `${decimalText(bracingPct)} % от каркаса`,
    length: 0,
    qty: 1,
    massKg: roundTo((massOf(members) * bracingPct) / 100, 1),
  };
}

/** The length of one member, or that of the shortest and of the longest one: "5,98–7,31". Nothing for allowances. */
export function lengthText({ length, shortest }: MemberRow): string {
  if (length === 0) return '';
  return shortest === undefined ? numFixed(length) : `${numFixed(shortest)}–${numFixed(length)}`;
}

export function massOf(members: readonly MemberRow[]): number {
  return sumOf(members.map(({ massKg }) => massKg));
}
