/*
 * Lists the system's nodes in a table, one row for each entry of design.nodes, and reports the
 * picked node number to the parent. The selection is not kept here: it comes in as a prop shared
 * with the scheme, and a click in a row goes out through onSelect and returns as a new prop. An
 * effect then brings the marked row into view.
 */
import { useEffect, useRef } from 'react';
import { findModel } from '../../../../core/coolers/coolerCatalog.ts';
import { NODE } from '../../../../core/refrigeration/nodeNumbers.ts';
import type { SystemDesign } from '../../../../core/refrigeration/systemDesign.ts';
import type { SystemNode } from '../../../../core/refrigeration/systemNodes.ts';
import { classes } from '../../../kit/classes.ts';
import { FieldSection } from '../../../kit/fields/Field.tsx';
import { Note } from '../../../kit/Note.tsx';
import table from '../../../kit/table.module.css';
import { orderNote } from '../coolerTexts.ts';
import styles from '../Specification.module.css';

export interface SystemSpecificationProps {
  design: SystemDesign;
  /** The node that is marked, here and on the scheme. */
  selected: number | undefined;
  /**
   * Runs from the click handler of the row. The button inside has no handler, so its clicks, by
   * mouse or keyboard, arrive here by bubbling.
   */
  onSelect: (n: number) => void;
}

/** Every part of the system with what it has to do. */
export function SystemSpecification({ design, selected, onSelect }: SystemSpecificationProps) {
  // Held by the selected row alone, and already moved to the new row when the effect runs.
  const marked = useRef<HTMLTableRowElement>(null);
  // A number picked on the scheme is looked for here.
  useEffect(() => {
    // With 'nearest' a row that is fully visible does not move, so clicking in the table causes no
    // jump.
    if (selected !== undefined) marked.current?.scrollIntoView({ block: 'nearest' });
  }, [selected]);
  return (
    <FieldSection title="Спецификация системы">
      <div className={styles.frame}>
        <table className={classes(table.table, styles.rows, styles.parts, styles.numbered)}>
          <thead>
            <tr>
              <th className={table.number}>№</th>
              <th>Узел</th>
              <th className={styles.long}>Требования для подбора</th>
              <th className={table.number}>Кол-во</th>
            </tr>
          </thead>
          <tbody>
            {design.nodes.map((node) => {
              const { n, title, spec, qty } = node;
              const estimated = estimatedModel(node, design);
              return (
                <tr
                  key={n}
                  ref={n === selected ? marked : null}
                  aria-selected={n === selected}
                  onClick={() => onSelect(n)}
                >
                  <td className={table.number}>{n}</td>
                  <td>
                    <button type="button" aria-pressed={n === selected}>
                      {title}
                    </button>
                  </td>
                  <td className={styles.long}>
                    {spec}
                    {estimated && <small>{orderNote(estimated)}</small>}
                  </td>
                  <td className={table.number}>{qty}</td>
                </tr>
              );
            })}
          </tbody>
        </table>
      </div>
      <Note>
        Спецификация без брендов: требования к каждому узлу. Артикулы подставятся из каталога, когда он будет
        подключён.
      </Note>
    </FieldSection>
  );
}

/** The compressor or the cooler that the node is chosen by, when no maker vouches for its figures. */
function estimatedModel({ n, cooler }: SystemNode, { unit }: SystemDesign): string | undefined {
  // The unit's own node is judged by its compressor, the others by the cooler they name, looked up
  // in the catalogue.
  const model = n === NODE.unit ? unit.model : findModel(cooler?.model);
  // A model that is absent or not flagged as estimated gives a falsy value, and the row then shows
  // no note.
  return model?.estimated && model.model;
}
