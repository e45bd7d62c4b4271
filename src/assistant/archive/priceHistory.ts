// What a position has cost over the years: to customers, in own calculations and on suppliers' bills.
import type { DatabaseSync } from 'node:sqlite';
import { median } from '../../core/data/median.ts';
import { stemOf } from '../../core/text/stems.ts';
import { searchKey } from '../../core/text/words.ts';
import { clean, whole } from './archiveQueries.ts';
import { conditions } from './search.ts';

export interface PriceInput {
  query?: string | undefined;
  category?: string | undefined;
  source?: string | undefined;
  year_from?: number | undefined;
  q_min?: number | undefined;
  q_max?: number | undefined;
  limit?: number | undefined;
}

interface PricedLine {
  source: string;
  year: number | null;
  date: string | null;
  name: string;
  unit: string | null;
  price: number;
  q_kw: number | null;
  supplier: string | null;
  project: string;
  file: string | null;
}

export function priceHistory(db: DatabaseSync, input: PriceInput): object {
  const { query = '', category, source = 'all', year_from, q_min, q_max, limit = 12 } = input;
  if (!query && !category) return { error: 'Задайте query (слова из названия позиции) или category.' };
  const words = query.toLowerCase().match(/[\p{L}\p{N}][\p{L}\p{N}.-]+/gu) ?? [];
  const hasRange = q_min !== undefined || q_max !== undefined;
  const where = conditions([
    ['l.source = ?', source === 'all' ? undefined : source],
    ['l.category = ?', category],
    ...words.map((word): [string, string] => ['instr(search_key(l.name), ?)', stemOf(searchKey(word))]),
    ['l.year >= ?', year_from],
    ['e.q_kw >= ?', hasRange ? (q_min ?? 0) : undefined],
    ['e.q_kw <= ?', hasRange ? (q_max ?? 1_000_000) : undefined],
  ]);
  const lines = db
    .prepare(
      `SELECT l.source, l.year, l.date, l.name, l.unit, l.price, e.q_kw, s.name AS supplier,
       l.project_id AS project, d.rel AS file
       FROM lines l LEFT JOIN (SELECT line_id, q_kw, min(id) FROM equipment GROUP BY line_id) e ON e.line_id = l.id
       LEFT JOIN documents d ON d.id = l.doc_id LEFT JOIN suppliers s ON s.id = l.supplier_id
       WHERE l.dup = 0 AND l.price > 0 AND l.source IN ('sale', 'cost', 'invoice') AND ${where.sql}
       ORDER BY l.date DESC, l.year DESC`,
    )
    .all(...where.values) as unknown as PricedLine[];
  const groups = [...Map.groupBy(lines, ({ source, year }) => `${source}|${year}`)];
  return {
    note: 'sale — цена в ТКП заказчику, cost — себестоимость (закупка), invoice — счёт поставщика. Цены без пересчёта на сегодня; разброс — разные модели и комплектации, смотрите примеры.',
    found: lines.length,
    by_year: groups.sort(([a], [b]) => (a < b ? -1 : 1)).map(([, group]) => yearOf(group)),
    examples: lines.slice(0, limit).map((line) => {
      const { source, year, date, name, unit, price, q_kw, supplier, project, file } = line;
      const what = { source, year, date, name: name.slice(0, 160), unit, price: whole(price), q_kw };
      return clean({ ...what, supplier, project, file });
    }),
  };
}

function yearOf(lines: readonly PricedLine[]): object {
  const { source, year } = lines[0]!;
  const prices = lines.map(({ price }) => price).sort((a, b) => a - b);
  const perKw = lines.flatMap(({ price, q_kw }) => (q_kw && q_kw > 0 ? [price / q_kw] : []));
  return {
    source,
    year,
    n: lines.length,
    median: whole(median(prices)),
    min: whole(prices[0]),
    max: whole(prices.at(-1)),
    ...(perKw.length > 0 && { median_per_kw: whole(median(perKw)) }),
  };
}
