/*
 * Shows the chosen compressor as a sentence, followed by the warnings about the unit. The design
 * supplies the model and the remarks, while the link that removes the choice writes through `set`.
 * Warnings appear even when no model is chosen, because only the sentence depends on `unit.model`.
 */
import type { Compressor } from '../../../../core/data/compressors/catalog.ts';
import { capacityAt } from '../../../../core/refrigeration/unit/capacity.ts';
import { motorFit } from '../../../../core/refrigeration/unit/selection.ts';
import { sentence } from '../../../../core/text/words.ts';
import { LinkButton } from '../../../kit/Button.tsx';
import { Remark } from '../../Remark.tsx';
import { estimatedText } from '../coolerTexts.ts';
import { compressorChoice } from '../equipEdits.ts';
import styles from '../Specification.module.css';
import { dutyEachW } from './compressorDuty.ts';
import { chosenCapacityText, unitRemarks } from './compressorTexts.ts';
import type { SystemPartProps } from './systemPartProps.ts';

/** The chosen model with what it gives, and what speaks against the unit. */
export function ChosenCompressor(props: Pick<SystemPartProps, 'stored' | 'system' | 'set'>) {
  const { unit } = props.system.design;
  // The second argument tells `unitRemarks` whether a model is chosen. CompressorPanel makes the
  // same call and shows the `infos`, so both must pass the same condition.
  const { warnings } = unitRemarks(unit.remarks, unit.model !== undefined);
  return (
    <>
      {unit.model && <Model {...props} chosen={unit.model} />}
      {warnings.map(({ level, text }) => (
        <Remark key={text} kind={level === 'error' ? 'error' : 'warn'}>
          {sentence(text)}
        </Remark>
      ))}
    </>
  );
}

function Model({
  chosen,
  stored,
  system,
  set,
}: Pick<SystemPartProps, 'stored' | 'system' | 'set'> & { chosen: Compressor }) {
  const { design, equipment } = system;
  const { t0, tk, unit } = design;
  // With a count of 2 the name starts with "2 × " and a digital model is described as the leading
  // one; with 1 there is no prefix and the digital version replaces the model.
  const { count, digital, brand } = unit;
  // A falsy result is allowed: `estimatedText` is then added before the capacity text.
  const capacity = capacityAt(chosen, t0, tk, equipment.refrigerant);
  const { warn } = motorFit(chosen, t0);
  return (
    <>
      <p className={styles.chosen}>
        Выбран:{' '}
        <b>
          {count > 1 && `${count} × `}
          {chosen.brand} {chosen.model}
        </b>
        {!capacity && estimatedText(chosen)}
        {chosenCapacityText(chosen, capacity, dutyEachW(design), count)}.
        {digital &&
          ` ${count > 1 ? 'Ведущий — цифровой' : 'Ставится цифровое исполнение'} ${brand} ${digital.model} вместо ${digital.instead}.`}{' '}
        <LinkButton onClick={() => set(compressorChoice(stored, {}))}>убрать</LinkButton>
      </p>
      {warn && <Remark kind="warn">{sentence(warn)}</Remark>}
    </>
  );
}
