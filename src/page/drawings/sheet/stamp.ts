// What the title block of a sheet says.

export interface SheetStamp {
  project: string;
  /** What is built, where and for whom. */
  object: string;
  sheetTitle: string;
  sheet: number;
  sheets: number;
  /** Month and year: 03.26. */
  date: string;
  engineer?: string;
  /** Number of the set of documents; only inside a numbered one. */
  code?: string;
  /** Stage of the design; absent: "ТКП". */
  stage?: string;
  /** Company in the stamp; absent: the user's own. */
  company?: string;
}

/** One numbering across all sheets of a set. */
export interface SheetNumbering {
  code: string;
  total: number;
  /** Numbers of the sheets by their ids. */
  no: ReadonlyMap<string, number>;
}

/** The stamp as the set numbers it; outside a set as it is. */
export function stampFor(stamp: SheetStamp, sheetId: string, numbering?: SheetNumbering): SheetStamp {
  if (!numbering) return stamp;
  const { code, total, no } = numbering;
  return { ...stamp, code, sheet: no.get(sheetId) ?? stamp.sheet, sheets: total };
}

/** Month and year as the stamp writes them: 03.26. */
export function stampDate(today: Date): string {
  const twoDigits = (value: number) => String(value % 100).padStart(2, '0');
  return `${twoDigits(today.getMonth() + 1)}.${twoDigits(today.getFullYear())}`;
}
