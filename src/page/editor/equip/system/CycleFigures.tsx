/*
 * Shows the results of the exact refrigerant cycle: pressures, flows, discharge temperature and a
 * table of pipes. Everything hangs on `exact`: with it the cards, the pipe table and the
 * assumptions appear, without it a single note says that an estimate is shown. The component
 * calculates nothing beyond converting a unit.
 */
import type { Refrigerant } from '../../../../core/records.ts';
import type { PipeLine } from '../../../../core/refrigeration/pipeSizing.ts';
import type { ExactCycle } from '../../../../core/refrigeration/systemFacts.ts';
import { numFixed } from '../../../../core/text/numbers.ts';
import { classes } from '../../../kit/classes.ts';
import { Icon } from '../../../kit/Icon.tsx';
import { Note } from '../../../kit/Note.tsx';
import table from '../../../kit/table.module.css';
import { tip } from '../../../kit/tip.ts';
import { FigureCards } from '../../FigureCards.tsx';
import styles from '../Specification.module.css';

/** What the properties of the refrigerant give: pressures, flows and pipe sizes. */
export function CycleFigures({
  refrigerant,
  exact,
}: {
  /**
   * Used only in the note about the failed calculation; the figures themselves come from `exact`.
   */
  refrigerant: Refrigerant;
  /**
   * May be left out or passed as undefined explicitly, which is how SystemSection hands over
   * `system.exact` when there is no result.
   */
  exact?: ExactCycle | undefined;
}) {
  // Must come before the cycle is unpacked, since `exact.cycle` would throw on undefined. Pipe
  // sizes are part of the same result, so the pipe table is absent as well.
  if (!exact) {
    return <Note>CoolProp не посчитал цикл для {refrigerant} (нефизичный результат) — показана оценка.</Note>;
  }
  // The mass flow is per second and is multiplied by 3600 for display: 0.05 kg/s becomes 180 kg/h.
  // The suction volume is already per hour and is only rounded.
  const { p0Bar, pkBar, massFlowKgS, suctionM3h, t2 } = exact.cycle;
  return (
    <>
      <FigureCards
        figures={[
          { title: 'Давление кипения', value: `${numFixed(p0Bar)} бар` },
          { title: 'Давление конденсации', value: `${numFixed(pkBar, 1)} бар` },
          { title: 'Массовый расход', value: `${numFixed(massFlowKgS * 3600, 0)} кг/ч` },
          {
            title: 'Объём всасывания',
            value: `${numFixed(suctionM3h, 1)} м³/ч`,
            note: 'без коэффициента подачи',
          },
          { title: 't нагнетания', value: `${numFixed(t2, 0)} °C` },
        ]}
      />
      <PipeTable pipes={exact.pipes} />
      <Note>
        Цикл по свойствам хладагента (CoolProp 8): перегрев 10 К (НТ 8 К), переохлаждение 3 К, изоэнтропный
        КПД 0,65 (НТ 0,6). Диаметры — по скорости и по потере давления на длине трассы (Дарси — Вейсбах,
        местные сопротивления +50&nbsp;%): всасывание и нагнетание до 1 К, жидкость до 0,5 К (ASHRAE).
        Нагнетание — по длине только до выносного конденсатора.
      </Note>
    </>
  );
}

/**
 * Each row is keyed by `line`, so a line name may occur only once in the list. A `beyond` pipe
 * gets its size in bold with a warning sign. A `note` is independent of that: it goes to the row's
 * tip and adds the info icon, so a row can have either, both or neither.
 */
function PipeTable({ pipes }: { pipes: readonly PipeLine[] }) {
  return (
    <div className={styles.frame}>
      <table className={classes(table.table, styles.rows, styles.pipes)}>
        <thead>
          <tr>
            <th>Трубопровод</th>
            <th>Диаметр</th>
            <th className={table.number}>Скорость, м/с</th>
            <th className={table.number}>Длина, м</th>
            <th className={table.number}>Потеря, К</th>
            <th>Норма</th>
          </tr>
        </thead>
        <tbody>
          {pipes.map(({ line, size, beyond, note, velocity, lengthM, dtK, limit }) => (
            <tr key={line} {...tip(note)}>
              <td>{line}</td>
              <td>
                {beyond ? <b className={styles.beyond}>⚠ {size}</b> : size}
                {note && <Icon name="info" size={12} />}
              </td>
              <td className={table.number} data-unit="м/с">
                {numFixed(velocity, 1)}
              </td>
              <td className={table.number} data-title="длина" data-unit="м">
                {numFixed(lengthM, 1)}
              </td>
              <td className={table.number} data-title="потеря" data-unit="К">
                {numFixed(dtK)}
              </td>
              <td data-title="норма">{limit}</td>
            </tr>
          ))}
        </tbody>
      </table>
    </div>
  );
}
