// The first sheet of the construction set.
import { numFixed } from '../../../core/text/numbers.ts';
import { decimalComma } from '../../../core/text/typography.ts';
import { DrawingSheet, type DrawingSheetSpec } from '../sheet/DrawingSheet.tsx';
import { NotesBlock } from '../sheet/NotesBlock.tsx';
import { TEXT_SIZES } from '../sheet/paper.ts';
import { SheetTable } from '../sheet/SheetTable.tsx';
import { SheetText } from '../sheet/SheetText.tsx';
import { SheetTitle } from '../sheet/SheetTitle.tsx';
import { NOTE, wrapNote } from '../sheet/texts.ts';
import { documentsOf, figuresOf, type GeneralData, generalNotes, loadsOf, volumesOf } from './generalData.ts';
import { type ListTable, placeTables } from './listTables.ts';
import { type SheetMeta, stampOf } from './sheetMeta.ts';

export const GENERAL_SHEET_ID = 'kr-general';

export function generalSheet(data: GeneralData, meta: SheetMeta): DrawingSheetSpec {
  const title = 'Общие данные';
  const stamp = stampOf(meta, GENERAL_SHEET_ID, {
    object: data.canopy ? 'Навес над холодильными камерами' : 'Здания из сэндвич-панелей со скатной кровлей',
    ...{ sheetTitle: title, sheet: 1, sheets: 1 + data.sheets.length },
  });
  return {
    ...{ id: GENERAL_SHEET_ID, title },
    svg: (
      <DrawingSheet id={GENERAL_SHEET_ID} stamp={stamp}>
        <GeneralTexts data={data} title={title} />
      </DrawingSheet>
    ),
  };
}

const TOP = 30;
/** The right column ends at the title block. */
const LEFT = { x: 26, bottom: 287 };
const RIGHT = { x: 222, w: 188, bottom: 233 };

function GeneralTexts({ data, title }: { data: GeneralData; title: string }) {
  const notes = generalNotes(data);
  const lines = notes.flatMap((note) => wrapNote(note, RIGHT.w)).length;
  const afterNotes = TOP + 6 + lines * NOTE.pitch + 5;
  return (
    <>
      <SheetTitle x={215} y={18} t={title} />
      <Tables x={LEFT.x} from={TOP} to={LEFT.bottom} tables={leftTables(data, title)} />
      <Heading x={RIGHT.x} y={TOP} text="Общие указания" />
      <NotesBlock x={RIGHT.x} y={TOP + 6} w={RIGHT.w} lines={notes} />
      <Tables x={RIGHT.x} from={afterNotes} to={RIGHT.bottom} tables={rightTables(data)} />
    </>
  );
}

function Tables({
  x,
  from,
  to,
  tables,
}: {
  x: number;
  from: number;
  to: number;
  tables: readonly ListTable[];
}) {
  return placeTables(tables, from, to).map(({ title, y, ...table }) => (
    <g key={title}>
      <Heading x={x} y={y} text={title} />
      <SheetTable {...table} x={x} y={y + 2} />
    </g>
  ));
}

function Heading({ x, y, text }: { x: number; y: number; text: string }) {
  return (
    <SheetText {...{ x, y }} size={TEXT_SIZES.m} bold>
      {text}
    </SheetText>
  );
}

function leftTables(data: GeneralData, title: string): ListTable[] {
  return [
    {
      title: 'Ведомость листов комплекта КР',
      cols: [14, 124, 50],
      align: 'cll',
      head: ['Лист', 'Наименование', 'Примечание'],
      rows: [[1, title, ''], ...data.sheets.map((sheet, i) => [i + 2, sheet.title, sheet.note ?? ''])],
      rest: (count: number) => ['…', `ещё листов: ${count}`, ''],
    },
    {
      title: 'Ведомость ссылочных документов',
      cols: [44, 144],
      align: 'll',
      head: ['Обозначение', 'Наименование'],
      rows: documentsOf(data),
    },
    {
      title: 'Ведомость основных объёмов',
      cols: [158, 30],
      align: 'lc',
      head: ['Работа, материал', 'Кол.'],
      rows: volumesOf(data),
      rest: () => ['… полностью — в разделе «Строительная часть»', ''],
    },
  ].filter(({ rows }) => rows.length > 0);
}

function rightTables(data: GeneralData): ListTable[] {
  const figures = figuresOf(data);
  const loads = loadsOf(data).map(({ name, normative, design, note }) => [
    ...[name, numFixed(normative), numFixed(design), decimalComma(note)],
  ]);
  return [
    {
      title: 'Нагрузки на покрытие',
      cols: [60, 26, 26, 76],
      align: 'lccl',
      head: ['Нагрузка', 'Нормат., кПа', 'Расчётн., кПа', 'Примечание'],
      rows: loads,
    },
    figures.length <= MANY_FIGURES
      ? {
          title: 'Основные показатели',
          cols: [120, 68],
          align: 'lc',
          head: ['Показатель', 'Значение'],
          rows: figures,
        }
      : sideBySide(figures),
  ].filter(({ rows }) => rows.length > 0);
}

/** More key figures than this stand in two columns. */
const MANY_FIGURES = 16;

function sideBySide(figures: readonly string[][]): ListTable {
  const half = Math.ceil(figures.length / 2);
  return {
    title: 'Основные показатели',
    cols: [58, 36, 58, 36],
    align: 'lclc',
    head: ['Показатель', 'Значение', 'Показатель', 'Значение'],
    rows: figures.slice(0, half).map((row, i) => [...row, ...(figures[half + i] ?? ['', ''])]),
    rest: (count) => [`… ещё показателей: ${2 * count}`, '', '', ''],
  };
}
