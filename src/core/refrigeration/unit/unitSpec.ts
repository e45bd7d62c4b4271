// What has to be ordered for the compressors of a unit and for the frequency converter of its lead: the
// buyer reads these texts, and the estimate finds its prices by them.
import type { Refrigerant } from '../../records.ts';
import { decimalText, rounded, roundUp } from '../../text/numbers.ts';
import { compressorMaxA, vfdSize } from '../electrical/currents.ts';
import type { UnitConfig } from './unitConfig.ts';
import { basisWord, compressorsWord } from './unitWords.ts';

export interface SpecDuty {
  refrigerant: Refrigerant;
  /** Capacity of the whole unit. */
  qCompKw: number;
  powerKw: number;
  /** °C. */
  t0: number;
  tk: number;
  /** How the power was found, or more of the cycle; ends the text. */
  exactTail: string;
}

export function compressorSpec(unit: UnitConfig, duty: SpecDuty): string {
  const { count, brand, digital, typeText, controlText } = unit;
  const lead =
    digital && count > 1 ? `ведущий — цифровой ${brand} ${digital.model} вместо ${digital.instead}; ` : '';
  return (
    `${modelText(unit)}${lead}${typeText}, ${duty.refrigerant}; регулирование: ${controlText}; ` +
    `Q0 ≥ ${rounded(duty.qCompKw)} кВт при t0 = ${rounded(duty.t0)} °C / tк = ${rounded(duty.tk)} °C; ` +
    `потребляемая ≈ ${rounded(duty.powerKw)} кВт${duty.exactTail}`
  );
}

function modelText({ model, count, digital, capEachW, calculated }: UnitConfig): string {
  if (!model) return count > 1 ? `${compressorsWord(count)} в параллель; ` : '';
  const capacity =
    capEachW === undefined
      ? ''
      : `, ${rounded(capEachW / 1000)} кВт${count > 1 ? ' каждый' : ''} (${basisWord(model, calculated)})`;
  if (digital && count === 1) {
    return `${model.brand} ${digital.model} (цифровое исполнение ${digital.instead})${capacity}; `;
  }
  const many = count > 1 ? `${count} × ` : '';
  const motor = model.hp ? ` (номинал ${decimalText(model.hp)} л.с.)` : '';
  return `${many}${model.brand} ${model.model}${motor}${capacity}; `;
}

/** The text on the frequency converter; nothing for a unit without one. */
export function vfdSpec({ model, count, kwEach, vfd }: UnitConfig): string | undefined {
  if (!vfd) return undefined;
  const { hz, rule, assumed } = vfd;
  const lead = model ? `${model.brand} ${model.model}` : 'компрессор';
  const requiredA = roundUp(compressorMaxA(kwEach, model?.hp), 1);
  const size = vfdSize(requiredA);
  return [
    `на ведущий ${lead}${count > 1 ? ` (один из ${count})` : ''}: номинальный выходной ток не меньше ${requiredA} А — ` +
      `максимальный рабочий ток компрессора (оценка ${model?.hp ? `по номиналу ${rounded(model.hp)} л.с.` : 'по расчётной мощности'}, уточнить по паспорту), ` +
      `типоразмер ${size.beyond ? 'больше' : '≈'} ${rounded(size.kw, 2)} кВт`,
    `мощность компрессора в расчётном режиме ≈ ${rounded(kwEach)} кВт`,
    `${hz[0]}–${hz[1]} Гц${assumed ? ' — подтвердить у производителя' : ''}`,
    ...(rule.status === 'request' ? [rule.text] : []),
    'экранированный кабель до компрессора',
  ].join('; ');
}
