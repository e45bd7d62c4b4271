// The proposal as a spreadsheet that the engineer goes on editing: rooms, price by systems with formulas, terms. What
// the firm pays and earns is never in it.
import type { WorkBook } from '@e965/xlsx';
import { DEFAULT_COST_SETTINGS } from '../../core/estimate/cost.ts';
import { type TotalRow, totalRows, vatWords } from '../../core/estimate/vat.ts';
import type { Prices } from '../../core/estimate/warehouseEstimate.ts';
import { kpPartsOf } from '../../core/project/derived.ts';
import { type CompanyBrand, kpCompanyName, kpContactsLine } from '../../core/proposal/company.ts';
import type { KpModel } from '../../core/proposal/content/kpModel.ts';
import type { ObjectParams } from '../../core/proposal/content/object.ts';
import {
  blockHeading,
  extraLineSum,
  type PrintedBlock,
  shownVatPct,
  vatFactorOf,
} from '../../core/proposal/content/priceRows.ts';
import type { KpParts } from '../../core/proposal/content/snapshot.ts';
import { DEFAULT_KP, DEFAULT_SERVICE, kpStages, kpWarranty } from '../../core/proposal/kpDefaults.ts';
import { kpExcluded, kpIncluded } from '../../core/proposal/kpLists.ts';
import { sectionOn } from '../../core/proposal/kpSections.ts';
import { unlessSold } from '../../core/proposal/ownLines.ts';
import type { KpExtraLine, KpState, ProjectMeta, ProjectState } from '../../core/records.ts';
import { daysLater, proposalDate } from '../../core/text/dates.ts';
import { decimalText, num, sumOf } from '../../core/text/numbers.ts';
import { lowerFirst } from '../../core/text/words.ts';
import { downloadFile } from '../kit/downloadFile.ts';
import { type GridRow, gridToSheet } from './gridToSheet.ts';

const XLSX_TYPE = 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet';

export async function downloadKpXlsx(
  project: ProjectState,
  prices: Prices,
  brand: CompanyBrand,
): Promise<void> {
  const { write } = await import('@e965/xlsx');
  const bytes: ArrayBuffer = write(kpWorkbook(project, prices, brand), { bookType: 'xlsx', type: 'array' });
  downloadFile(kpXlsxFileName(project), bytes, XLSX_TYPE);
}

export function kpXlsxFileName({ meta, cost }: Pick<ProjectState, 'meta' | 'cost'>): string {
  const allowed = (text: string) => text.replace(/[\\/:*?"<>|]/g, ' ').trim();
  const number = allowed(cost?.kp.number ?? '');
  return `КП${number && ` № ${number}`} — ${allowed(meta.name || 'расчёт')}.xlsx`;
}

/** The proposal as a workbook, dated by the day of the prices. */
export function kpWorkbook(project: ProjectState, prices: Prices, brand: CompanyBrand): WorkBook {
  const parts = kpPartsOf(project, prices);
  const kp = project.cost?.kp ?? DEFAULT_KP;
  const until = proposalDate(daysLater(prices.now, kp.validDays));
  const head = headRows(project.meta, kp, parts, brand, proposalDate(prices.now), until);
  const rooms = roomRows(parts.model.object);
  const price = priceRows(parts, kp, head.length + rooms.length);
  return {
    SheetNames: ['КП', 'Условия'],
    Sheets: {
      КП: gridToSheet([...head, ...rooms, ...price], [58, 46, 16, 18, 12, 8, 8], [SUM_COLUMN]),
      Условия: gridToSheet(termRows(kp, until, parts.model), [26, 90]),
    },
  };
}

function headRows(
  { name, customer, contact, phone, address }: ProjectMeta,
  kp: KpState,
  { model }: KpParts,
  brand: CompanyBrand,
  today: string,
  until: string,
): GridRow[] {
  const person = [contact, phone].filter(Boolean).join(', ');
  const firm = kpCompanyName(kp, brand);
  const contacts = kpContactsLine(kp, brand);
  return [
    [`Коммерческое предложение${kp.number && ` № ${kp.number}`} от ${today}`],
    ['Действует до', until],
    ['Заказчик', customer],
    ...(person ? [['Контакт', person]] : []),
    ['Объект', name],
    ['Адрес объекта', address || model.object.city],
    ...(firm ? [['Исполнитель', firm]] : []),
    ...(contacts ? [['Контакты', contacts]] : []),
    [],
  ];
}

function roomRows({ rows }: ObjectParams): GridRow[] {
  if (rows.length === 0) return [];
  return [
    ['Помещения'],
    ['Помещение', 'Назначение', 'Д × Ш × В, м', 'Площадь, м²', 'Объём, м³', 't, °C', 'φ, %'],
    ...rows.map(({ name, purpose, dims, area, vol, t, rh }) => [name, purpose, dims, area, vol, t, rh]),
    [],
  ];
}

// ---------------------------------------------------------------- price

/** Column D. */
const SUM_COLUMN = 3;

/** The rows of the price. `above` rows stand over these: formulas name the rows of the sheet. */
function priceRows({ model, blocks, view, cost }: KpParts, kp: KpState, above: number): GridRow[] {
  const { vatPct } = cost?.settings ?? DEFAULT_COST_SETTINGS;
  const shownVat = shownVatPct(cost);
  const factor = vatFactorOf(cost);
  const rows: GridRow[] = [
    [`Цена по системам, ${vatWords(shownVat)}`],
    ['Система и состав', 'Примечание', 'Количество', shownVat > 0 ? 'Сумма с НДС' : 'Сумма без НДС'],
  ];
  const sums: string[] = [];
  const nextRow = () => above + rows.length + 1;
  /** A heading whose sum is that of the rows under it. */
  const addBlock = (title: string, note: string, sum: number, own: readonly GridRow[]) => {
    const row = nextRow();
    sums.push(`D${row}`);
    const formula = { f: `SUM(D${row + 1}:D${row + own.length})`, v: sum };
    rows.push([title, note, '', own.length > 0 ? formula : sum], ...own);
  };

  const lastSystem = blocks.findLast(({ kind, aux }) => kind === 'cold' && !aux);
  for (const block of blocks.filter(({ kind }) => kind !== 'extra')) {
    addBlock(blockHeading(block), block.note ?? '', block.sum, blockRows(block));
    if (block === lastSystem && sectionOn(kp, 'priceNotes')) {
      const each = model.cold.length > 1 ? 'на камеру' : '';
      for (const option of model.onRequest) rows.push(optionRow(lowerFirst(option.title), each, ON_REQUEST));
    }
  }

  const extra = (kp.extra ?? []).filter(({ title }) => title.trim() !== '');
  const sumOfExtra = (line: KpExtraLine) => extraLineSum(line, factor) || 0; // may be half-typed
  const qtyOfExtra = ({ qty, unit }: KpExtraLine) => `${num(qty, 3)} ${unit}`;
  if (extra.length > 0) {
    const own = extra.filter(({ option }) => !option);
    const sum = sumOf(own.map(sumOfExtra));
    const lines = own.map((line) => [line.title, '', qtyOfExtra(line), sumOfExtra(line)]);
    addBlock('Дополнительно', '', sum, lines);
    for (const line of extra.filter(({ option }) => option)) {
      rows.push(optionRow(line.title, qtyOfExtra(line), sumOfExtra(line)));
    }
  }

  const totals = totalRows(view.res, vatPct, shownVat === 0);
  const row = nextRow();
  const allBlocks = sums.join('+') || '0';
  const formulas: Record<TotalRow['id'], string> = {
    net: allBlocks,
    vat: `D${row}*${vatPct}/100`,
    total: totals[0]!.id === 'net' ? `D${row}+D${row + 1}` : allBlocks,
    included: `D${row}*${vatPct}/(100+${vatPct})`,
  };
  return [...rows, ...totals.map(({ id, title, sum }) => [title, '', '', { f: formulas[id], v: sum }])];
}

const ON_REQUEST = 'по запросу';

function blockRows({ rows }: PrintedBlock): GridRow[] {
  return rows.map(({ title, note = '', qty = '', sum, noPrice }) => [
    title,
    note,
    qty,
    noPrice ? ON_REQUEST : sum,
  ]);
}

/** Something that the customer may take besides. */
function optionRow(title: string, qty: string, sum: string | number): GridRow {
  return [`Опция: ${title}`, 'в итог не входит', qty, sum];
}

// ---------------------------------------------------------------- terms

function termRows(kp: KpState, until: string, { scope }: KpModel): GridRow[] {
  const { leadTime, service = DEFAULT_SERVICE } = kp;
  const warranty = kpWarranty(kp, scope);
  return [
    ['Сроки, оплата, гарантия и сервис'],
    ...(leadTime ? [['Срок', leadTime]] : []),
    ...kpStages(kp, scope).map(({ pct, text }) => [`Оплата ${decimalText(pct)} %`, text]),
    ...(warranty ? [['Гарантия', warranty]] : []),
    ...(service ? [['Сервис', service]] : []),
    ['Предложение действует до', until],
    [],
    ['Входит в цену'],
    ...itemRows(kpIncluded(kp, scope)),
    [],
    [`Не входит${unlessSold(kp)}`],
    ...itemRows(kpExcluded(kp, scope)),
  ];
}

function itemRows(items: readonly string[]): GridRow[] {
  return items.filter((item) => item.trim() !== '').map((item) => ['', item]);
}
