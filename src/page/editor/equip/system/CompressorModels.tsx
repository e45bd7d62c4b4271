/*
 * Offers catalogue models for the load of one compressor and explains when there is nothing to
 * offer. The design gives the load and the conditions, the search gives the candidates, and a pick
 * in the table is stored as brand and model through `compressorChoice`. The fields above and the
 * notes below stay in place whatever the search finds.
 */
import { selectCompressors, smallestLarger } from '../../../../core/refrigeration/unit/selection.ts';
import { numFixed } from '../../../../core/text/numbers.ts';
import { sentence } from '../../../../core/text/words.ts';
import { Note } from '../../../kit/Note.tsx';
import { Remark } from '../../Remark.tsx';
import { compressorChoice } from '../equipEdits.ts';
import styles from '../Specification.module.css';
import { CompressorFields } from './CompressorFields.tsx';
import { CompressorTable } from './CompressorTable.tsx';
import { dutyEachW, makerOf } from './compressorDuty.ts';
import { unitRemarks } from './compressorTexts.ts';
import type { SystemPartProps } from './systemPartProps.ts';

/** The models of the chosen maker that carry the load of one compressor, or why there are none. */
export function CompressorModels({
  stored,
  system,
  set,
}: Pick<SystemPartProps, 'stored' | 'system' | 'set'>) {
  const { unit, t0, tk } = system.design;
  const { type, brand, model: chosen } = unit;
  const { refrigerant } = system.equipment;
  const maker = makerOf(unit);
  // The load is in watts per compressor, not for the whole unit; the remark divides it by 1000, so
  // 12500 W is shown as 12.5 kW.
  const qEachW = dutyEachW(system.design);
  // The condensing temperature is called `tk` in the design and `tc` in the query. Both searches
  // get this same object, so the fallback works for the same conditions as the main search.
  const query = { type, brand, qEachW, t0, tc: tk, refrigerant };
  // A maker without tables is not searched and gives an empty list. The markup tests
  // `maker.available` first, so such a maker gets its own remark and neither the table nor the "no
  // suitable model" text.
  const covering = maker.available ? selectCompressors(query) : [];
  // Several that are each too large are no offer: the remark names the number that would do.
  const candidates = covering.length > 0 || unit.count > 1 ? covering : smallestLarger(query);
  // This `count` is a remark about the number of compressors, not the number itself, which is
  // `unit.count`. It matters only while `covering` is empty. For example, one compressor with a
  // larger model found and no such remark gives the table alone; with the remark, both appear;
  // with two compressors and nothing covering, only a warning is left.
  const { count } = unitRemarks(unit.remarks, chosen !== undefined);
  return (
    <>
      <CompressorFields stored={stored} system={system} set={set} />
      {!maker.available ? (
        <Remark kind="warn">
          {brand}: {maker.note}. Модель подберите вручную в программе производителя; в спецификации останется
          требование к компрессору.
        </Remark>
      ) : (
        <>
          {covering.length === 0 && (count || candidates.length === 0) && (
            <Remark kind="warn">
              {count
                ? sentence(count.text)
                : `Подходящей модели ${brand} на ${numFixed(qEachW / 1000, 1)} кВт при этом режиме и ${refrigerant} нет (или режим вне таблиц каталога). Измените число компрессоров или тип.`}
            </Remark>
          )}
          {candidates.length > 0 && (
            <CompressorTable
              candidates={candidates}
              chosen={chosen}
              onChoose={({ brand, model }) => set(compressorChoice(stored, { brand, model }))}
            />
          )}
        </>
      )}
      <CompressorNotes />
    </>
  );
}

/** How the models are found and what can be controlled smoothly: the same for every choice. */
function CompressorNotes() {
  // Takes no props, so the text does not follow the chosen type, maker or refrigerant and has to
  // hold for all of them.
  return (
    <details className={styles.more}>
      <summary>Пояснения к подбору</summary>
      <Note>
        Один блок цилиндров выпускают с двумя двигателями: первым в подборе идёт исполнение под режим камеры
        (у RDL — MP для кипения от −20 °C и LP ниже, у Bitzer — мотор 2 для холода и мотор 1 для кипения выше
        0 °C).
      </Note>
      <Note>
        «Каталог» — значение из таблицы производителя или между её точками; «пересчёт» — за пределами таблицы,
        по двум точкам каталога или с другой конденсации: ln Q линейно по t кипения, −2 % на каждый К
        конденсации (по таблицам Dorin), хладагенты R448A/R449A — ×0,95 от R404A. У герметичных таблицы при
        одной конденсации (Danfoss — 45 °C, Tecumseh — 40 °C). Модели, которые производитель не допускает к
        выбранному хладагенту, в подбор не попадают (Danfoss NTZ — только R404A/R507A); модели не своего
        режима идут в конце списка. Выбранная модель идёт в спецификацию агрегата и в цену по архиву.
      </Note>
      <Note>
        Плавное регулирование — только тем, что допускает производитель: частотный преобразователь у
        полугерметичных Bitzer (2-цилиндровые 30–70 Гц, 4- и 6-цилиндровые 25–70 Гц) и Dorin (исполнение по
        запросу); спиральные Copeland ZB частотой не регулируют (допуск 45–60 Гц) — плавно регулирует ведущий
        цифровой ZBD того же размера, 10–100 %; герметичные поршневые — постоянной скорости. Преобразователь
        один, на ведущем компрессоре; остальные включаются ступенями.
      </Note>
    </details>
  );
}
