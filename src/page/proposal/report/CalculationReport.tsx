/*
 * Lays out a finished heat calculation as a document for print: input data, surfaces, heat loads,
 * result and, where the report has them, panels and warnings. The figures arrive as text, so
 * nothing is calculated or rounded here. Four of the sections are tables of the same build: text
 * cells first, then figures set by Numbers under the titles given to Head. The two lists are
 * matched by position alone, so a column added to one has to be added to the other at the same
 * place.
 */
import type { ReactNode } from 'react';
import type { CalculationReport as Report } from '../../../core/proposal/report/calculationReport.ts';
import { typographyRu } from '../../../core/text/typography.ts';
import { AppLogo } from '../../kit/AppLogo.tsx';
import { classes } from '../../kit/classes.ts';
import paper from '../../kit/print/textDocument.module.css';
import table from '../../kit/table.module.css';
import styles from './CalculationReport.module.css';

const FOOT =
  'Расчёт в программе Кельвора. Справочные данные: USDA Agriculture Handbook 66 (2016), UC Davis Postharvest Technology Center, база TBAL 2.05. Расчёт носит предварительный характер и уточняется при проектировании.';

/** The heat balance of one room on paper. */
export function CalculationReport({ report }: { report: Report }) {
  // The loads, their sums and the credit note are not picked out here, because Loads takes the
  // whole report by spread.
  const { heading, about, capacity, basis, comment, inputs, surfaces, results, panels, warnings } = report;
  return (
    <article className={classes(paper.document, styles.report)}>
      <AppLogo height={36} tone="light" />
      <h1>{typographyRu(heading)}</h1>
      <p className={paper.about}>{typographyRu(about)}</p>
      <section className={styles.total}>
        <p>
          Требуемая холодопроизводительность
          <b>{typographyRu(capacity)}</b>
        </p>
        <div>
          {basis.map((line) => (
            <p key={line}>{typographyRu(line)}</p>
          ))}
        </div>
      </section>
      {comment && <p className={styles.comment}>{comment}</p>}

      <h2>1. Исходные данные</h2>
      <table className={classes(table.table, styles.pairs)}>
        <tbody>
          {inputs.map(({ title, text }, i) => (
            <tr key={i}>
              <td>{typographyRu(title)}</td>
              <td>{typographyRu(text)}</td>
            </tr>
          ))}
        </tbody>
      </table>

      <h2>2. Ограждения</h2>
      <Surfaces surfaces={surfaces} />

      <h2>3. Теплопритоки</h2>
      <Loads {...report} />

      <h2>4. Итог</h2>
      <table className={classes(table.table, styles.results)}>
        <tbody>
          {results.map(({ title, formula, value }) => (
            <tr key={title}>
              <td>{typographyRu(title)}</td>
              <td>
                {formula && `${typographyRu(formula)} = `}
                <b>{typographyRu(value)}</b>
              </td>
            </tr>
          ))}
        </tbody>
      </table>

      {panels && (
        <>
          <h2>5. {panels.title}</h2>
          <Panels {...panels} />
        </>
      )}

      {warnings.length > 0 && (
        <>
          <h2>Замечания</h2>
          <ul>
            {warnings.map((text) => (
              <li key={text}>{typographyRu(text)}</li>
            ))}
          </ul>
        </>
      )}
      <p className={styles.foot}>{FOOT}</p>
    </article>
  );
}

/**
 * The order k, area, t in the row follows the order of the number headings. Titles serve as row
 * keys, so two surfaces need different titles.
 */
function Surfaces({ surfaces }: Pick<Report, 'surfaces'>) {
  return (
    <table className={table.table}>
      <Head
        titles={['Поверхность', 'За ней', 'Конструкция']}
        numbers={['k, Вт/(м²·К)', 'F, м²', 't за ней, °C']}
      />
      <tbody>
        {surfaces.map(({ title, beyond, layers, k, area, t }) => (
          <tr key={title}>
            <td>{typographyRu(title)}</td>
            <td>{typographyRu(beyond)}</td>
            <td>{typographyRu(layers)}</td>
            <Numbers>{[k, area, t]}</Numbers>
          </tr>
        ))}
      </tbody>
    </table>
  );
}

/**
 * A sum's title spans the two text columns, so its figures land under the same headings as those
 * of the loads above. A load that is off keeps its row and differs in style alone.
 */
function Loads({ loads, sums, creditNote }: Report) {
  // The sums decide whether the table has a second figure column, while each row decides by its
  // own peak how many cells it gets. With a peak in one sum the heading has two figure columns,
  // and a load without a peak fills just the first. A load's peak therefore needs a peak in some
  // sum to have a heading above it.
  const hasPeak = sums.some(({ peak }) => peak !== undefined);
  return (
    <>
      <table className={classes(table.table, styles.loads)}>
        <Head titles={['Статья', 'Расчёт']} numbers={hasPeak ? ['кВт', 'в смену, кВт'] : ['кВт']} />
        <tbody>
          {loads.map(({ title, isOff, steps, kw, peak }) => (
            <tr key={title} className={classes(isOff && styles.off)}>
              <td>{typographyRu(title)}</td>
              <td>
                {steps.map((step) => (
                  <p key={step}>{typographyRu(step)}</p>
                ))}
              </td>
              <Numbers>{peak === undefined ? [kw] : [kw, peak]}</Numbers>
            </tr>
          ))}
          {sums.map(({ title, text, peak }) => (
            <tr key={title} className={styles.sum}>
              <td colSpan={2}>{title}</td>
              <Numbers>{peak === undefined ? [text] : [text, peak]}</Numbers>
            </tr>
          ))}
        </tbody>
      </table>
      {creditNote && <p className={styles.comment}>{typographyRu(creditNote)}</p>}
    </>
  );
}

/**
 * A row is a flat list read by position: kind, filler, five figures, note. Of its eight entries,
 * six remain after the first two; slice(0, -1) gives the five figures and at(-1) the note. In the
 * last row «Итого» spans five columns, up to the width, so the total has to bring exactly two
 * figures, count and area, before the empty note cell. Rows are keyed by index, which lets equal
 * panels stand twice.
 */
function Panels({ rows, total }: NonNullable<Report['panels']>) {
  return (
    <table className={table.table}>
      <Head
        titles={['Панель', 'Наполнитель']}
        numbers={['Толщина, мм', 'Длина, мм', 'Ширина, мм', 'Кол-во', 'м²']}
        last="Примечание"
      />
      <tbody>
        {rows.map(([kind, filler, ...figures], i) => (
          <tr key={i}>
            <td>{kind}</td>
            <td>{filler}</td>
            <Numbers>{figures.slice(0, -1)}</Numbers>
            <td>{typographyRu(figures.at(-1)!)}</td>
          </tr>
        ))}
        <tr className={styles.sum}>
          <td colSpan={5}>Итого</td>
          <Numbers>{total}</Numbers>
          <td />
        </tr>
      </tbody>
    </table>
  );
}

interface HeadProps {
  /**
   * Text columns, which stand first; the titles are also keys and must differ within the list.
   */
  titles: readonly string[];
  /**
   * Figure columns, with the same class as the cells that Numbers makes.
   */
  numbers: readonly string[];
  /**
   * One more text column after the figures; without it no cell is added.
   */
  last?: ReactNode;
}

function Head({ titles, numbers, last }: HeadProps) {
  return (
    <thead>
      <tr>
        {titles.map((title) => (
          <th key={title}>{title}</th>
        ))}
        {numbers.map((title) => (
          <th key={title} className={table.number}>
            {title}
          </th>
        ))}
        {last && <th>{last}</th>}
      </tr>
    </thead>
  );
}

/**
 * Gives bare cells without a wrapper, because they have to be direct children of the table row.
 * The figures come as one array, and the index is their key since two figures in a row may be
 * equal.
 */
function Numbers({ children }: { children: readonly string[] }) {
  return children.map((figure, i) => (
    <td key={i} className={table.number}>
      {figure}
    </td>
  ));
}
