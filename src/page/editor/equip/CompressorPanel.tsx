/*
 * Shows the choice of compressors for the condensing unit and the duty that choice has to meet.
 * The fields display the unit as worked out in the system's design, while a change is merged into
 * the stored equipment and saved through `set`. Below the fields stand the chosen model, the
 * passed children, and notes on duty, control and advice.
 */
import type { ReactNode } from 'react';
import type { CompressorChoice, CompressorType } from '../../../core/records.ts';
import { BRANDS, COMPRESSOR_TYPE_TITLES, DEFAULT_BRAND } from '../../../core/refrigeration/compressors.ts';
import { MOST_COMPRESSORS } from '../../../core/refrigeration/equipment.ts';
import type { UnitAdvice } from '../../../core/refrigeration/unitAdvice.ts';
import { numFixed } from '../../../core/text/numbers.ts';
import { FieldSection, FieldStack } from '../../kit/Field.tsx';
import { Note } from '../../kit/Note.tsx';
import { NumberField } from '../../kit/NumberField.tsx';
import { SelectField } from '../../kit/SelectField.tsx';
import { ChosenCompressor } from './ChosenCompressor.tsx';
import { dutyEachW, makerOf } from './compressorDuty.ts';
import { sentence, unitRemarks } from './compressorTexts.ts';
import { compressorChoice, wholeWithin } from './equipEdits.ts';
import styles from './Specification.module.css';
import type { SystemPartProps } from './systemPartProps.ts';

export interface CompressorPanelProps extends Pick<SystemPartProps, 'stored' | 'system' | 'set'> {
  /**
   * May be empty; the note for it is then left out.
   */
  advice: readonly UnitAdvice[];
  /** Says where the models stand while they are not in sight. */
  children: ReactNode;
}

/** Which compressors the condensing unit has, how it is controlled, and what speaks against the choice. */
export function CompressorPanel({ stored, system, set, advice, children }: CompressorPanelProps) {
  const { unit, t0, tk } = system.design;
  const { type, count, model } = unit;
  const { refrigerant } = system.equipment;
  // The maker is looked up from the unit of the design, so the field has a name to show whatever
  // the stored record holds.
  const maker = makerOf(unit);
  // In watts for one compressor; the note divides by 1000, so 12 500 W reads as 12,5 кВт.
  const qEachW = dutyEachW(system.design);
  // Each change starts from the stored record, not from the worked-out one, so calculated values
  // are not saved as the engineer's choices. A new type brings its default brand along, because
  // the list of brands depends on the type and the old brand may not be in it.
  const choose = (change: CompressorChoice) => set(compressorChoice(stored, change));
  // Only the informative remarks are used here; they follow the text on control.
  const { infos } = unitRemarks(unit.issues, model !== undefined);

  return (
    <FieldSection title="Компрессор">
      <FieldStack className={styles.choices}>
        <SelectField<CompressorType>
          label="Тип"
          value={type}
          options={COMPRESSOR_TYPE_TITLES.map(({ id, title }) => ({ value: id, title }))}
          onChange={(id) => choose({ type: id, brand: DEFAULT_BRAND[id] })}
        />
        <SelectField
          label="Производитель"
          value={maker.name}
          options={BRANDS[type].map(({ name, available }) => ({
            value: name,
            title: available ? name : `${name} — нет таблиц`,
          }))}
          onChange={(brand) => choose({ brand })}
        />
        <NumberField
          label="Компрессоров в агрегате"
          unit="шт"
          value={count}
          onChange={(typed) => choose({ count: wholeWithin(typed, MOST_COMPRESSORS) })}
        />
      </FieldStack>
      <ChosenCompressor stored={stored} system={system} set={set} />
      {children}
      <Note>
        Нужно {count > 1 && `на каждый из ${count}: `}
        {numFixed(qEachW / 1000, 1)} кВт при t0 {numFixed(t0, 1)} °C / tк {numFixed(tk, 1)} °C, {refrigerant}.
        Источник: {unit.brand}, {maker.note}.
      </Note>
      <Note>
        <b>Регулирование:</b> {unit.controlText}.{infos.map(({ text }) => ` ${sentence(text)}`)}
      </Note>
      {advice.length > 0 && <Note>{advice.map(({ text }) => sentence(text)).join(' ')}</Note>}
    </FieldSection>
  );
}
