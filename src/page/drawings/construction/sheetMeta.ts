// Whose project a set of drawings belongs to, and what its title blocks say of it.
import { newMeta } from '../../../core/project/file/projectFile.ts';
import type { ProjectMeta } from '../../../core/records.ts';
import { type SheetNumbering, type SheetStamp, stampDate, stampFor } from '../sheet/stamp.ts';

export interface SheetMeta {
  project: string;
  customer: string;
  engineer: string;
  city: string;
  /** The day of issue. */
  today: Date;
  /** Numbering in the whole construction set; absent for a set of its own. */
  kr?: SheetNumbering;
}

const UNNAMED = newMeta().name;

/** What the sheets say of the project, as the editor knows it. `city`: of its construction part. */
export function projectSheetMeta(
  { name, customer, engineer }: Pick<ProjectMeta, 'name' | 'customer' | 'engineer'>,
  city: string,
  today: Date,
): SheetMeta {
  return { project: name === UNNAMED ? '' : name, customer, engineer, city, today };
}

/** The stamp of one sheet. `object`: what is built, to which place and customer are added. */
export function stampOf(
  { project, customer, engineer, city, today, kr }: SheetMeta,
  id: string,
  sheet: Pick<SheetStamp, 'object' | 'sheetTitle' | 'sheet' | 'sheets'>,
): SheetStamp {
  const stamp: SheetStamp = {
    ...sheet,
    project: project || 'Холодильный склад',
    object: sheet.object + (city && `, ${city}`) + (customer && ` · ${customer}`),
    date: stampDate(today),
    engineer,
  };
  return stampFor(stamp, id, kr);
}
