// How much heat a condenser has to reject: what the compressors give, not what the room asks for.
import { num } from '../text/numbers.ts';
import type { CondenserDuty } from './systemFacts.ts';
import type { UnitConfig } from './unit/unitConfig.ts';

/** What the condenser's duty rests on. */
export type CondenserBasis =
  | { by: 'compressor'; capKw: number; powerKw: number; label: string }
  | { by: 'required'; capKw: number; powerKw: number; why: string };

/** What the room asks for: cold, power of the compressors, and the heat of both, kW. */
interface RequiredDuty {
  qComp: number;
  power: number;
  qkNeed: number;
}

/** The heat that a condenser is chosen by. `marginPct` comes on top. */
export function condenserDuty(
  unit: UnitConfig,
  required: RequiredDuty,
  marginPct: number,
): CondenserDuty & { basis: CondenserBasis } {
  const basis = condenserBasis(unit, required);
  const qk = basis.by === 'compressor' ? basis.capKw + basis.powerKw : required.qkNeed;
  return { basis, qk, qkSel: qk * (1 + marginPct / 100), marginPct, why: condenserReason(basis, qk) };
}

function condenserBasis(
  { model, count, digital, capTotalW, kwEach }: UnitConfig,
  { qComp, power }: RequiredDuty,
): CondenserBasis {
  if (model && capTotalW !== undefined && capTotalW > 0) {
    const capKw = capTotalW / 1000;
    const name = digital && count === 1 ? digital.model : model.model;
    const label = `${count > 1 ? `${count} × ` : ''}${model.brand} ${name}`;
    return { by: 'compressor', capKw, powerKw: kwEach * count, label };
  }
  const why = model ? 'у выбранного компрессора нет данных в этом режиме' : 'модель компрессора не выбрана';
  return { by: 'required', capKw: qComp, powerKw: power, why };
}

function condenserReason(basis: CondenserBasis, qk: number): string {
  if (basis.by === 'required') {
    return `по требуемой производительности ${num(qk, 1)} кВт: ${basis.why}`;
  }
  const { label, capKw, powerKw } = basis;
  return `по компрессору ${label}: ${num(capKw, 1)} кВт холода + ${num(powerKw, 1)} кВт мощности = ${num(qk, 1)} кВт`;
}
