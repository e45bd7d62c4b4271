/*
 * Lists the compressor candidates with their capacity, reserve and data source, and reports a pick
 * to the parent. The rows keep the order in which the candidates arrive, so any ranking has to be
 * done beforehand. The table holds no choice of its own: the mark moves when a new `chosen` comes
 * in.
 */
import { useRef } from 'react';
import type { Compressor } from '../../../../core/data/compressors/catalog.ts';
import type { CompressorCandidate } from '../../../../core/refrigeration/unit/selection.ts';
import { numFixed } from '../../../../core/text/numbers.ts';
import { LinkButton } from '../../../kit/Button.tsx';
import { classes } from '../../../kit/classes.ts';
import { Estimated } from '../../../kit/Estimated.tsx';
import table from '../../../kit/table.module.css';
import { useFocusHeir } from '../../../kit/useFocusHeir.ts';
import styles from '../Specification.module.css';
import { candidateText } from './compressorTexts.ts';

export interface CompressorTableProps {
  candidates: readonly CompressorCandidate[];
  /**
   * Undefined while nothing is chosen; every row then has a button.
   */
  chosen: Compressor | undefined;
  /**
   * Receives the whole catalogue entry, from which CompressorModels stores just the brand and the
   * model.
   */
  onChoose: (model: Compressor) => void;
}

/** The catalogue models that carry the load, the best one first. */
export function CompressorTable({ candidates, chosen, onChoose }: CompressorTableProps) {
  const frame = useRef<HTMLDivElement>(null);
  // Choosing a row replaces its button with a check mark, so the element that had the focus
  // disappears. The hook is given the frame and the selector of the remaining buttons to deal with
  // this.
  useFocusHeir(frame, 'button');
  return (
    <div ref={frame} className={styles.frame}>
      <table className={classes(table.table, styles.rows, styles.models)}>
        <thead>
          <tr>
            <th>Модель</th>
            <th className={table.number}>Q в режиме, кВт</th>
            <th className={table.number}>Запас</th>
            <th className={table.number}>Номинал, л.с.</th>
            <th className={table.number}>Объём, м³/ч</th>
            <th>Данные</th>
            <th aria-label="Выбор" />
          </tr>
        </thead>
        <tbody>
          {candidates.map((candidate) => {
            // Capacity comes in watts and is shown in kilowatts. The rated horsepower gets a
            // decimal only when it has one: 3 is shown whole, 2.5 with one decimal.
            const { c, capW, reservePct } = candidate;
            // Compares object identity, not names. The chosen model must therefore be the same
            // object as the one in the candidate; a copy with equal fields would leave the row
            // unmarked and still offer its button.
            const isChosen = c === chosen;
            return (
              <tr key={c.model} aria-selected={isChosen}>
                <td>
                  {c.brand} {c.model} {c.estimated && <Estimated />}
                </td>
                <td className={table.number} data-unit="кВт">
                  {numFixed(capW / 1000)}
                </td>
                <td className={table.number}>+{numFixed(reservePct, 0)} %</td>
                <td className={table.number} data-unit="л.с.">
                  {numFixed(c.hp, Number.isInteger(c.hp) ? 0 : 1)}
                </td>
                <td className={table.number} data-unit="м³/ч">
                  {numFixed(c.dispM3h, 1)}
                </td>
                <td className={styles.long}>{candidateText(candidate)}</td>
                <td>
                  {isChosen ? (
                    '✓'
                  ) : (
                    <LinkButton aria-label={`Выбрать ${c.model}`} onClick={() => onChoose(c)}>
                      выбрать
                    </LinkButton>
                  )}
                </td>
              </tr>
            );
          })}
        </tbody>
      </table>
    </div>
  );
}
