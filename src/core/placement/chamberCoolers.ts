// The coolers of a room as its plan, its balance and its condensing unit ask for them.
import { balanceFromCoolers, type CoolerDesign, designCoolers } from '../coolers/design.ts';
import { ENOUGH } from '../coolers/reserve.ts';
import type { CalcResult } from '../loads/calculate.ts';
import type { ChamberInput } from '../records.ts';
import { unitCapacityW } from '../refrigeration/unitConfig.ts';
import { numFixed, TOLERANCE } from '../text/numbers.ts';
import type { ResolvedEquipment } from './resolvedEquipment.ts';

export function chamberCoolerDesign(
  input: ChamberInput,
  result: Pick<CalcResult, 'q0'>,
  { cooler, evaporators, planThrowM, dtEvap }: ResolvedEquipment,
): CoolerDesign {
  const design = designCoolers(input, result, cooler, evaporators, planThrowM, dtEvap);
  const { model, count, r } = design;
  const unitW = unitCapacityW(input);
  if (!model || unitW === undefined) return design;
  const coolersW = model.capW * count;
  const coolersKw = numFixed(coolersW / 1000);
  const unitKw = numFixed(unitW / 1000);
  const t0 = numFixed(input.room.tRoom - r.dt, 1);
  const ok = coolersW >= ENOUGH * unitW - TOLERANCE;
  const text = ok
    ? `ВО ${coolersKw} кВт не меньше агрегата ${unitKw} кВт при кипении ${t0} °C.`
    : `ВО слабее агрегата: ${count} × ${model.m.model} = ${coolersKw} кВт, агрегат даёт ${unitKw} кВт — кипение опустится ниже ${t0} °C. Нужны ВО мощнее или больше штук (могут быть мощнее агрегата, но не слабее).`;
  return { ...design, checks: [...design.checks, { ok, text }] };
}

/** Whether the balance counts the fans and the defrost of the designed coolers, within a few per cent. */
export function balanceMatchesCoolers(
  { fans, defrost }: Pick<ChamberInput, 'fans' | 'defrost'>,
  design: CoolerDesign,
): boolean {
  const target = balanceFromCoolers(design);
  const fansMatch =
    fans.method === 'detailed' &&
    fans.count === target.fans.count &&
    isClose(fans.powerKwEach, target.fans.powerKwEach);
  const defrostMatches =
    defrost.enabled === target.defrost.enabled &&
    (!defrost.enabled ||
      (isClose(defrost.heaterKw, target.defrost.heaterKw) &&
        defrost.cyclesPerDay === target.defrost.cyclesPerDay &&
        defrost.minutesPerCycle === target.defrost.minutesPerCycle &&
        isClose(defrost.fractionToRoom, target.defrost.fractionToRoom)));
  return fansMatch && defrostMatches;
}

function isClose(value: number, target: number): boolean {
  return Math.abs(value - target) <= Math.max(0.01, 0.05 * Math.abs(target)) + TOLERANCE;
}
