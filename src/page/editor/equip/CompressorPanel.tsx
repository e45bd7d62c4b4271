import type { Compressor } from '../../../core/data/compressors/catalog.ts';
import type { CompressorChoice, CompressorType, Refrigerant } from '../../../core/records.ts';
import { capacityAt } from '../../../core/refrigeration/capacity.ts';
import { BRANDS, COMPRESSOR_TYPE_TITLES, DEFAULT_BRAND } from '../../../core/refrigeration/compressors.ts';
import type { Equipment } from '../../../core/refrigeration/equipment.ts';
import { motorFit, selectCompressors } from '../../../core/refrigeration/selection.ts';
import type { UnitAdvice } from '../../../core/refrigeration/unitAdvice.ts';
import type { UnitConfig } from '../../../core/refrigeration/unitConfig.ts';
import { numFixed } from '../../../core/text/numbers.ts';
import { LinkButton } from '../../kit/Button.tsx';
import { FieldSection, FieldStack } from '../../kit/Field.tsx';
import { Note } from '../../kit/Note.tsx';
import { NumberField } from '../../kit/NumberField.tsx';
import { SelectField } from '../../kit/SelectField.tsx';
import { Remark } from '../Remark.tsx';
import { CompressorTable } from './CompressorTable.tsx';
import { chosenCapacityText, sentence, unitRemarks } from './compressorTexts.ts';
import { estimatedText } from './coolerTexts.ts';
import { type EquipEdits, wholeWithin } from './equipEdits.ts';
import styles from './Specification.module.css';

export interface CompressorPanelProps {
  /** The stored record, read over the defaults. */
  eqUser: Equipment;
  /** Evaporation and condensation, °C. */
  t0: number;
  tk: number;
  /** Of the whole unit, kW. */
  qComp: number;
  refrigerant: Refrigerant;
  set: EquipEdits['setEq'];
  unit: UnitConfig;
  advice: readonly UnitAdvice[];
}

const MOST_COMPRESSORS = 6;

/** Which compressors the condensing unit has, how it is controlled, and what speaks against the choice. */
export function CompressorPanel(props: CompressorPanelProps) {
  const { eqUser, t0, tk, qComp, refrigerant, set, unit, advice } = props;
  const { type, brand: maker, count, model: chosen } = unit;
  const makerRow = BRANDS[type].find(({ name }) => name === maker) ?? BRANDS[type][0]!;
  const qEachW = (qComp * 1000) / count;
  /** Another type, maker or number asks for another model. */
  const setChoice = (change: CompressorChoice) => {
    const { model: _, ...kept } = eqUser.compressor ?? {};
    set({ compressor: { ...kept, ...change } });
  };
  const remarks = unitRemarks(unit.issues, chosen !== undefined);
  const candidates = makerRow.available
    ? selectCompressors({ type, brand: maker, qEachW, t0, tc: tk, refrigerant })
    : [];

  return (
    <FieldSection title="Компрессор">
      <FieldStack className={styles.choices}>
        <SelectField<CompressorType>
          label="Тип"
          value={type}
          options={COMPRESSOR_TYPE_TITLES.map(({ id, title }) => ({ value: id, title }))}
          onChange={(id) => setChoice({ type: id, brand: DEFAULT_BRAND[id] })}
        />
        <SelectField
          label="Производитель"
          value={makerRow.name}
          options={BRANDS[type].map(({ name, available }) => ({
            value: name,
            title: available ? name : `${name} — нет таблиц`,
          }))}
          onChange={(brand) => setChoice({ brand })}
        />
        <NumberField
          label="Компрессоров в агрегате"
          unit="шт"
          value={count}
          onChange={(typed) => setChoice({ count: wholeWithin(typed, MOST_COMPRESSORS) })}
        />
      </FieldStack>
      <Note>
        Нужно {count > 1 && `на каждый из ${count}: `}
        {numFixed(qEachW / 1000, 1)} кВт при t0 {numFixed(t0, 1)} °C / tк {numFixed(tk, 1)} °C, {refrigerant}.
        Источник: {maker}, {makerRow.note}.
      </Note>
      <Note>
        <b>Регулирование:</b> {unit.controlText}.{remarks.infos.map(({ text }) => ` ${sentence(text)}`)}
      </Note>
      {remarks.warnings.map(({ level, text }) => (
        <Remark key={text} kind={level === 'error' ? 'error' : 'warn'}>
          {sentence(text)}
        </Remark>
      ))}
      {advice.length > 0 && <Note>{advice.map(({ text }) => sentence(text)).join(' ')}</Note>}
      {chosen && (
        <ChosenCompressor
          {...{ chosen, count, qEachW, t0, tk, refrigerant, unit }}
          onRemove={() => setChoice({})}
        />
      )}
      {!makerRow.available ? (
        <Remark kind="warn">
          {maker}: {makerRow.note}. Модель подберите вручную в программе производителя; в спецификации
          останется требование к компрессору.
        </Remark>
      ) : candidates.length > 0 ? (
        <CompressorTable
          candidates={candidates}
          chosen={chosen}
          onChoose={({ brand, model }) => setChoice({ brand, model })}
        />
      ) : (
        <Remark kind="warn">
          {remarks.count
            ? sentence(remarks.count.text)
            : `Подходящей модели ${maker} на ${numFixed(qEachW / 1000, 1)} кВт при этом режиме и ${refrigerant} нет (или режим вне таблиц каталога). Измените число компрессоров или тип.`}
        </Remark>
      )}
      <CompressorNotes />
    </FieldSection>
  );
}

interface ChosenCompressorProps extends Pick<CompressorPanelProps, 't0' | 'tk' | 'refrigerant' | 'unit'> {
  chosen: Compressor;
  count: number;
  /** What each has to give. */
  qEachW: number;
  onRemove: () => void;
}

function ChosenCompressor(props: ChosenCompressorProps) {
  const { chosen, count, qEachW, t0, tk, refrigerant, unit, onRemove } = props;
  const capacity = capacityAt(chosen, t0, tk, refrigerant);
  const { warn } = motorFit(chosen, t0);
  const { digital, brand } = unit;
  return (
    <>
      <p className={styles.chosen}>
        Выбран:{' '}
        <b>
          {count > 1 && `${count} × `}
          {chosen.brand} {chosen.model}
        </b>
        {!capacity && estimatedText(chosen)}
        {chosenCapacityText(chosen, capacity, qEachW, count)}.
        {digital &&
          ` ${count > 1 ? 'Ведущий — цифровой' : 'Ставится цифровое исполнение'} ${brand} ${digital.model} вместо ${digital.instead}.`}{' '}
        <LinkButton onClick={onRemove}>убрать</LinkButton>
      </p>
      {warn && <Remark kind="warn">{sentence(warn)}</Remark>}
    </>
  );
}

/** How the models are found and what can be controlled smoothly: the same for every choice. */
function CompressorNotes() {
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
