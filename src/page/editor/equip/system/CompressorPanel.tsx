/*
 * Sums up the compressor part of the system: the chosen model, the required capacity at the design
 * temperatures, the control method and any advice. It reads these from the design and passes the
 * editing callback on to ChosenCompressor, the one place here where the choice can be changed.
 */
import type { ReactNode } from 'react';
import type { Remark } from '../../../../core/remark.ts';
import { numFixed } from '../../../../core/text/numbers.ts';
import { sentence } from '../../../../core/text/words.ts';
import { FieldSection } from '../../../kit/fields/Field.tsx';
import { Note } from '../../../kit/Note.tsx';
import { ChosenCompressor } from './ChosenCompressor.tsx';
import { dutyEachW, makerOf } from './compressorDuty.ts';
import { unitRemarks } from './compressorTexts.ts';
import type { SystemPartProps } from './systemPartProps.ts';

export interface CompressorPanelProps extends Pick<SystemPartProps, 'stored' | 'system' | 'set'> {
  /**
   * Joined into a single note in the given order; an empty list leaves the note out.
   */
  advice: readonly Remark[];
  /** Says where the models stand while they are not in sight. */
  children: ReactNode;
}

/** The chosen compressors, what speaks against the condensing unit, and how it is controlled. */
export function CompressorPanel({ stored, system, set, advice, children }: CompressorPanelProps) {
  const { unit, t0, tk } = system.design;
  const { count, model } = unit;
  // Only the `infos` are used here and added to the control text. ChosenCompressor takes the
  // warnings from the same remarks, so showing them here too would repeat them.
  const { infos } = unitRemarks(unit.remarks, model !== undefined);

  return (
    <FieldSection title="Компрессор">
      <ChosenCompressor stored={stored} system={system} set={set} />
      {children}
      <Note>
        Нужно {count > 1 && `на каждый из ${count}: `}
        {numFixed(dutyEachW(system.design) / 1000, 1)} кВт при t0 {numFixed(t0, 1)} °C / tк {numFixed(tk, 1)}{' '}
        °C, {system.equipment.refrigerant}. Источник: {unit.brand}, {makerOf(unit).note}.
      </Note>
      <Note>
        <b>Регулирование:</b> {unit.controlText}.{infos.map(({ text }) => ` ${sentence(text)}`)}
      </Note>
      {advice.length > 0 && <Note>{advice.map(({ text }) => sentence(text)).join(' ')}</Note>}
    </FieldSection>
  );
}
