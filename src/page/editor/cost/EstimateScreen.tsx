import { useRef } from 'react';
import { estimateTableOf } from '../../../core/project/derived.ts';
import { restoreLine } from '../../../core/project/edits/costEdits.ts';
import { ask } from '../../kit/ask.tsx';
import { Button } from '../../kit/Button.tsx';
import { FieldSection } from '../../kit/fields/Field.tsx';
import { Note } from '../../kit/Note.tsx';
import { downloadEstimate } from '../downloadEstimate.ts';
import type { EditorProps } from '../editor.ts';
import { TableScreen } from '../TableScreen.tsx';
import { CostSettings } from './CostSettings.tsx';
import { costTab } from './costTab.ts';
import { EstimateCards } from './EstimateCards.tsx';
import { EstimateRows } from './EstimateRows.tsx';
import styles from './EstimateScreen.module.css';
import { HiddenLines } from './HiddenLines.tsx';
import { PriceLists } from './PriceLists.tsx';
import { PriceDeskContext, usePriceDesk } from './priceDesk.ts';
import { printEstimate } from './printEstimate.tsx';

/** The estimate line by line: what everything costs, where that comes from, and what the firm adds to it. */
export function EstimateScreen({ editor }: EditorProps) {
  const { project, prices } = editor;
  const table = estimateTableOf(project, prices);
  const screen = useRef<HTMLDivElement>(null);
  const showMissing = () => {
    const price = screen.current?.querySelector<HTMLElement>('[data-missing] button');
    price?.scrollIntoView({ block: 'center' });
    price?.focus({ focusVisible: true });
  };
  return (
    <TableScreen ref={screen}>
      <FieldSection
        title="Стоимость склада"
        extra={
          <span className={styles.actions}>
            <Button look="main" onClick={() => goToProposal(table.missing?.count ?? 0)}>
              КП для заказчика / PDF
            </Button>
            <Button
              icon="doc"
              title="Эта вкладка как на экране, все цены с НДС: в окне печати выберите «Сохранить как PDF»"
              onClick={() => printEstimate(editor)}
            >
              Смета в PDF
            </Button>
            <Button icon="file" onClick={() => downloadEstimate(editor)}>
              Смета для Excel (CSV)
            </Button>
          </span>
        }
      >
        <EstimateCards table={table} onMissing={showMissing} />
      </FieldSection>
      <PriceLists editor={editor} />
      <FieldSection title={`Состав и цены, с НДС ${table.vat}`}>
        <PriceDeskContext value={usePriceDesk(editor)}>
          <EstimateRows table={table} />
        </PriceDeskContext>
        <HiddenLines
          hidden={table.hidden}
          onRestore={(key) => editor.edit((now) => restoreLine(now, key), 'push')}
        />
        <Note>
          Правая кнопка по строке — удалить её из сметы и КП (вернуть — здесь же или Ctrl+Z). Цены, которые не
          выбраны из прайса, берутся из свежих счетов поставщиков (если есть счёт на такую же позицию за
          последние 12 месяцев), иначе из архива ТКП из архива 2022–2026: «из архива» — медиана таких же
          позиций, «оценка» — пересчёт по мощности или размеру по тем же данным. Компрессоров (кроме Dorin) и
          частотных преобразователей в архиве нет: они — по ценам интернет-магазинов, компрессоры приведены к
          закупке по архиву закупок 2025–2026 г. У каждой строки написано основание (его расчёт — без НДС).
          Все цены и суммы в таблице — с НДС {table.vat}; цена закупки — за единицу, с учётом скидки
          поставщика и курса; цену вручную вводите тоже с НДС. «Входит в агрегат» — для узлов, которые уже
          есть в составе компрессорно-конденсаторного агрегата.
        </Note>
      </FieldSection>
      <CostSettings editor={editor} />
    </TableScreen>
  );
}

/** The short proposal on its sheets; one whose price is too low is asked about. */
async function goToProposal(missing: number): Promise<void> {
  const question = `Нет цены у ${missing} поз. — сумма в КП будет занижена. Всё равно сформировать КП?`;
  if (missing === 0 || (await ask(question, { ok: 'Сформировать КП' }))) costTab.set('short');
}
