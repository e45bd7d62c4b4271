/*
 * Presents the electrical design of the control panel: the main input figures on cards, then the
 * single-line scheme beside the control cables and notes. The same `panel` object feeds the cards
 * and both drawings, so they describe one calculation. Nothing here can be edited.
 */
import type { ElectricalScheme } from '../../../../core/refrigeration/electrical/electrical.ts';
import { decimalText, numFixed } from '../../../../core/text/numbers.ts';
import { ControlCableTable } from '../../../drawings/schemes/ControlCableTable.tsx';
import { ElectricScheme } from '../../../drawings/schemes/ElectricScheme.tsx';
import { Note } from '../../../kit/Note.tsx';
import { FigureCards } from '../../FigureCards.tsx';
import styles from './SystemDock.module.css';

/** The control panel of the unit: its supply, every feeder and the control cables. */
export function PanelScheme({ panel }: { panel: ElectricalScheme }) {
  // The notes are keyed by their own text, so two equal notes would share a key.
  const { input, notes } = panel;
  // The defrost card is spread in only for a power above zero: with `kwDefrost` at 0 there are
  // four cards, otherwise five. `breakerText` is shown as it comes, while the cable is put
  // together from its cores and cross-section, so 5 cores of 2.5 give a text like "5×2.5 мм²" with
  // the decimal sign of `decimalText`.
  const { kwCool, kwDefrost, ib, breakerText, cable } = input;
  return (
    <>
      <div className={styles.figures}>
        <FigureCards
          figures={[
            { title: 'Охлаждение', value: `${numFixed(kwCool, 1)} кВт` },
            ...(kwDefrost > 0 ? [{ title: 'Оттайка ТЭНами', value: `${numFixed(kwDefrost, 1)} кВт` }] : []),
            { title: 'Ток ввода', value: `${numFixed(ib, 1)} А` },
            { title: 'Вводной автомат', value: breakerText },
            { title: 'Кабель ввода', value: `${cable.cores}×${decimalText(cable.mm2)} мм²` },
          ]}
        />
      </div>
      <div className={styles.panel}>
        <div className={styles.scheme}>
          <ElectricScheme scheme={panel} />
        </div>
        <div className={styles.cables}>
          <ControlCableTable scheme={panel} />
          <ul className={styles.notes}>
            {notes.map((note) => (
              <li key={note}>{note}</li>
            ))}
          </ul>
        </div>
      </div>
      <Note>
        Однолинейная расчётная схема: токи групп, аппараты защиты и сечения кабелей по ГОСТ Р 50571.5.52
        (медь, ПВХ, способ C, поправки на жару для кабелей на улице и на совместную прокладку), потеря
        напряжения на группу до 3 %. Длины кабелей — оценка по плану: до агрегата — трасса + 5 м, до
        воздухоохладителей — длина камеры + высота + 3 м. Ток компрессора и мощность вентиляторов конденсатора
        — оценка, уточняется по паспортам.
      </Note>
    </>
  );
}
