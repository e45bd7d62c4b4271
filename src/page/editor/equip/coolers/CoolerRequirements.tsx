/*
 * Shows what a finished cooler design asks of the coolers as figure cards, a list of remarks and a
 * one-row order table. The component calculates no cooler data itself: it reads a ready design
 * next to the chamber input, so both have to belong to the same room. requirementFigures turns
 * that pair into card texts, while the remarks and the order line come straight from the design.
 * Nothing is edited or stored here.
 */
import type { CoolerDesign } from '../../../../core/coolers/design.ts';
import { fanMotor } from '../../../../core/coolers/designedCoolers.ts';
import type { ChamberInput } from '../../../../core/records.ts';
import { isFault } from '../../../../core/remark.ts';
import { decimalText, numFixed } from '../../../../core/text/numbers.ts';
import { lowerFirst } from '../../../../core/text/words.ts';
import { classes } from '../../../kit/classes.ts';
import { FieldSection } from '../../../kit/fields/Field.tsx';
import { Note } from '../../../kit/Note.tsx';
import table from '../../../kit/table.module.css';
import { type Figure, FigureCards } from '../../FigureCards.tsx';
import { Remark } from '../../Remark.tsx';
import { orderNote } from '../coolerTexts.ts';
import styles from '../Specification.module.css';

/** What the coolers of the room have to deliver, whether that is in order, and how it is ordered. */
export function CoolerRequirements({ input, dsg }: { input: ChamberInput; dsg: CoolerDesign }) {
  // The design carries results such as the count and the order text, while r inside it holds the
  // settled choices they rest on, such as purpose, type and ΔT.
  const { r, remarks, spec, count, dtAir, model } = dsg;
  // Both equipment and cooler may be absent, and the empty object keeps the destructuring from
  // throwing. These are the stored choices, so undefined here means that nobody has set one, even
  // though r still has a type and a defrost.
  const { type, defrost } = input.equipment?.cooler ?? {};
  // Counted with the same isFault that picks the warning style below, so the number in the note
  // equals the number of remarks marked "Внимание".
  const faults = remarks.filter(isFault).length;
  // True only while the purpose is 'auto' and neither a type nor a defrost is stored. Setting one
  // of the three is enough to drop the extra words from the note.
  const isOldLine = r.purpose.id === 'auto' && !type && !defrost;
  return (
    <FieldSection title="Требования к воздухоохладителям">
      <FigureCards figures={requirementFigures(input, dsg)} />
      {remarks.map((one) => (
        <Remark key={one.text} kind={isFault(one) ? 'warn' : 'ok'}>
          <b>{isFault(one) ? 'Внимание.' : 'В норме.'}</b> {one.text}
        </Remark>
      ))}
      <div className={styles.frame}>
        <table className={classes(table.table, styles.rows, styles.parts)}>
          <thead>
            <tr>
              <th>Узел</th>
              <th className={styles.long}>Требования для подбора</th>
              <th className={table.number}>Кол-во</th>
            </tr>
          </thead>
          <tbody>
            <tr>
              <td>Воздухоохладитель</td>
              <td className={styles.long}>
                {spec}
                {model?.m.estimated && <small>{orderNote(model.m.model)}</small>}
              </td>
              <td className={table.number}>{count}</td>
            </tr>
          </tbody>
        </table>
      </div>
      <Note>
        Расход — по теплу (охлаждение воздуха на ВО ≈ {numFixed(dtAir, 1)} К) и не меньше нижней границы
        кратности. Скорость в рабочей зоне (1,5 м от пола) — оценка по затуханию струи до стены и её
        опусканию; для цеха её стоит подтвердить по каталогу выбранной модели. Требования попадают в
        спецификацию на шаге «Агрегат и трасса»
        {isOldLine && ' после выбора назначения или типа (сейчас там прежняя строка)'}.
        {faults > 0 && ` Замечаний: ${faults}.`}
      </Note>
    </FieldSection>
  );
}

/**
 * The order of the array is the order of the cards. The card for the air speed in the working zone
 * is spread in as an empty list when the design has no such speed, so no blank card appears.
 */
function requirementFigures({ room }: ChamberInput, dsg: CoolerDesign): Figure[] {
  const { r, count, vZone, defrostKwTotal } = dsg;
  // Mind the two values called circ: this one, from r, is the norm as a pair of bounds, while
  // dsg.circ is the rate the design reaches. The upper bound may be infinite: [20, Infinity] reads
  // "норма 20–…", and without a norm the note says so.
  const { type, dt, circ, vZoneMax, defrost } = r;
  const whole = (value: number) => numFixed(value, 0);
  return [
    { title: 'Количество и тип', value: `${count} шт`, note: lowerFirst(type.title) },
    {
      title: 'Холод каждого',
      value: `${numFixed(dsg.qEach, 1)} кВт`,
      note: `при ${decimalText(room.tRoom)} °C, ΔT ${decimalText(dt)} К`,
    },
    {
      title: 'Площадь теплообмена каждого',
      value: `${whole(dsg.areaEach)} м²`,
      note: `всего ${whole(dsg.areaTotal)} м²; k ${numFixed(r.k, 1)} Вт/(м²·К) на ΔT ${decimalText(dt)} К`,
    },
    {
      title: 'Шаг ламелей',
      value: `${r.fin} мм`,
      note: r.manual.has('finMm') ? 'задан вручную' : 'по режиму',
    },
    {
      title: 'Расход воздуха каждого',
      value: `${whole(dsg.airEach)} м³/ч`,
      note: `всего ${whole(dsg.airTotal)} м³/ч; воздух охлаждается на ${numFixed(dsg.dtAir, 1)} К`,
    },
    {
      title: 'Кратность циркуляции',
      value: `${whole(dsg.circ)} 1/ч`,
      note: circ
        ? `норма ${decimalText(circ[0])}–${Number.isFinite(circ[1]) ? decimalText(circ[1]) : '…'}`
        : 'без нормы для назначения',
    },
    {
      title: 'Продув',
      value: `${numFixed(dsg.throwM, 1)} м`,
      note: type.mount === 'ceiling' ? 'в каждую сторону' : 'до противоположной стены',
    },
    ...(vZone === undefined
      ? []
      : [
          {
            title: 'Скорость в рабочей зоне',
            value: `≈ ${numFixed(vZone)} м/с`,
            note: `${vZoneMax === undefined ? '' : `предел ${numFixed(vZoneMax)} м/с, `}оценка`,
          },
        ]),
    {
      title: 'Вентиляторы',
      value: `${numFixed(dsg.fanKwTotal)} кВт`,
      note: `${numFixed(dsg.fanKwEach)} кВт на ВО, ${fanMotor(dsg)}`,
    },
    {
      title: 'Оттайка',
      value: defrostKwTotal > 0 ? `${numFixed(defrostKwTotal, 1)} кВт` : '—',
      note: lowerFirst(defrost.title),
    },
    {
      title: 'Электрика ВО',
      value: `${numFixed(dsg.elecKwTotal, 1)} кВт`,
      note: `вентиляторы${defrost.id === 'electric' ? ' + ТЭНы' : ''}, в щит`,
    },
  ];
}
