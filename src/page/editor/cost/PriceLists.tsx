import { useState } from 'react';
import {
  CURRENCIES,
  type PriceBook,
  type PriceCurrency,
  type Supplier,
} from '../../../core/estimate/priceBook.ts';
import { savePriceBook } from '../../company/prices.ts';
import { ask } from '../../kit/ask.tsx';
import { Button, LinkButton } from '../../kit/Button.tsx';
import { FieldSection } from '../../kit/fields/Field.tsx';
import { NumberInput } from '../../kit/fields/NumberField.tsx';
import { SelectField } from '../../kit/fields/SelectField.tsx';
import { CheckBox } from '../../kit/fields/Switches.tsx';
import { TextField } from '../../kit/fields/TextField.tsx';
import { Note } from '../../kit/Note.tsx';
import { pageState } from '../../kit/pageState.ts';
import { pickFile } from '../../kit/pickFile.ts';
import table from '../../kit/table.module.css';
import type { EditorProps } from '../editor.ts';
import { CostFields } from './CostSettings.tsx';
import { rateFields } from './costFields.ts';
import { type LoadReport, loadPriceList } from './loadPriceList.ts';
import styles from './PriceLists.module.css';

/** Until the user has decided, a firm without price lists sees how to load one. */
const openState = pageState<boolean | undefined>(undefined);

/** The suppliers' price lists, which every project of the firm uses. They change a few times a year. */
export function PriceLists({ editor }: EditorProps) {
  const { suppliers } = editor.prices.book;
  const isOpen = openState.use() ?? suppliers.length === 0;
  return (
    <FieldSection
      title="Прайс-листы поставщиков"
      extra={
        <span className={styles.fold}>
          {!isOpen && suppliers.map(({ name }) => name).join(', ')}
          <LinkButton aria-expanded={isOpen} onClick={() => openState.set(!isOpen)}>
            {isOpen ? 'свернуть' : 'прайсы и курсы валют'}
          </LinkButton>
        </span>
      }
    >
      {isOpen && <OpenLists editor={editor} />}
    </FieldSection>
  );
}

function OpenLists({ editor }: EditorProps) {
  const { book } = editor.prices;
  const [name, setName] = useState('');
  const [currency, setCurrency] = useState<PriceCurrency>('RUB');
  const [report, setReport] = useState<LoadReport>();
  const save = (next: PriceBook) => {
    const trouble = savePriceBook(next);
    setReport(trouble ? { kind: 'warn', text: trouble } : undefined);
  };
  const load = async () => {
    const file = await pickFile('.csv,.txt,.xls,.xlsx');
    if (!file) return;
    openState.set(true); // its report stands here
    const loaded = await loadPriceList(file, name, currency);
    setReport(loaded);
    if (loaded.kind !== 'error') setName('');
  };
  return (
    <>
      {book.suppliers.length > 0 ? (
        <Suppliers book={book} onBook={save} />
      ) : (
        <Note>Прайсов пока нет. Загрузите прайс поставщика или укажите цены вручную в таблице ниже.</Note>
      )}
      <div className={styles.load}>
        <TextField label="Поставщик" value={name} onChange={setName} placeholder="например, Север-Холод" />
        <SelectField
          label="Валюта, если в прайсе нет столбца"
          value={currency}
          onChange={setCurrency}
          options={CURRENCIES.map((value) => ({ value, title: value }))}
        />
        <Button icon="file" onClick={load}>
          Файл прайса (CSV)…
        </Button>
      </div>
      {report && <Note kind={report.kind}>{report.text}</Note>}
      <CostFields editor={editor} fieldsOf={rateFields} look={styles.rates} />
      <Note>
        Прайс из Excel: «Файл → Сохранить как → CSV UTF-8». Нужны столбцы с наименованием и ценой; артикул,
        единица и валюта — по возможности. Прайсы хранятся в файле фирмы, в папке проектов, и подходят ко всем
        проектам; выбранные позиции запоминаются и подставляются в следующих расчётах.
      </Note>
    </>
  );
}

const LOADED = new Intl.DateTimeFormat('ru-RU');

function Suppliers({ book, onBook }: { book: PriceBook; onBook: (book: PriceBook) => void }) {
  const change = (name: string, patch: Partial<Supplier>) =>
    onBook({
      ...book,
      suppliers: book.suppliers.map((one) => (one.name === name ? { ...one, ...patch } : one)),
    });
  const remove = async (name: string) => {
    if (!(await ask(`Удалить прайс «${name}»?`, { ok: 'Удалить', danger: true }))) return;
    onBook({
      suppliers: book.suppliers.filter((one) => one.name !== name),
      items: book.items.filter((item) => item.supplier !== name),
    });
  };
  return (
    <table className={table.table}>
      <thead>
        <tr>
          <th>Поставщик</th>
          <th className={table.number}>Позиций</th>
          <th className={table.number}>Загружен</th>
          <th className={table.number}>Скидка, %</th>
          <th>Цены с НДС</th>
          <th />
        </tr>
      </thead>
      <tbody>
        {book.suppliers.map(({ name, items, loadedAt, discountPct, pricesWithVat }) => (
          <tr key={name}>
            <td>{name}</td>
            <td className={table.number}>{items}</td>
            <td className={table.number}>{LOADED.format(new Date(loadedAt))}</td>
            <td className={styles.discount}>
              <NumberInput
                aria-label={`Скидка, %: ${name}`}
                labelUnit="%"
                value={discountPct}
                range={[0, 100]}
                onChange={(value) => change(name, { discountPct: value })}
              />
            </td>
            <td>
              <CheckBox
                label=""
                aria-label={`Цены с НДС: ${name}`}
                checked={pricesWithVat}
                onChange={(value) => change(name, { pricesWithVat: value })}
              />
            </td>
            <td className={table.number}>
              <LinkButton aria-label={`удалить «${name}»`} onClick={() => remove(name)}>
                удалить
              </LinkButton>
            </td>
          </tr>
        ))}
      </tbody>
    </table>
  );
}
