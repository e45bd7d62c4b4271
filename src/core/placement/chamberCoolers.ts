// The coolers of a room as its plan, its balance and its condensing unit ask for them.
import { balanceFromCoolers, type CoolerDesign, designCoolers } from '../coolers/design.ts';
import { modelName } from '../coolers/requirement.ts';
import { ENOUGH } from '../coolers/reserve.ts';
import type { CalcResult } from '../loads/calculate.ts';
import type { ChamberInput } from '../records.ts';
import { unitCapacityW } from '../refrigeration/unit/unitConfig.ts';
import { isFault, type Remark, remark } from '../remark.ts';
import { num, numFixed, TOLERANCE } from '../text/numbers.ts';
import { rankModels } from './modelRanking.ts';
import type { ModelRating } from './modelRating.ts';
import type { ResolvedEquipment } from './resolvedEquipment.ts';

export function chamberCoolerDesign(
  input: ChamberInput,
  result: Pick<CalcResult, 'q0'>,
  equipment: ResolvedEquipment,
): CoolerDesign {
  const sized = designFor(input, result.q0, equipment);
  const design = { ...sized, remarks: [...sized.remarks, ...sizeCheck(input, sized, equipment)] };
  const { model, count, r } = design;
  const unitW = unitCapacityW(input);
  if (!model || unitW === undefined) return design;
  const coolersW = model.capW * count;
  const coolersKw = numFixed(coolersW / 1000);
  const unitKw = numFixed(unitW / 1000);
  const t0 = numFixed(input.room.tRoom - r.dt, 1);
  const isEnough = coolersW >= ENOUGH * unitW - TOLERANCE;
  const text = isEnough
    ? `ВО ${coolersKw} кВт не меньше агрегата ${unitKw} кВт при кипении ${t0} °C.`
    : `ВО слабее агрегата: ${count} × ${model.m.model} = ${coolersKw} кВт, агрегат даёт ${unitKw} кВт — кипение опустится ниже ${t0} °C. Нужны ВО мощнее или больше штук (могут быть мощнее агрегата, но не слабее).`;
  const held = remark('coolersWeakerThanUnit', text, isEnough ? 'ok' : 'warn');
  return { ...design, remarks: [...design.remarks, held] };
}

/** Most that a cooler may give, as a multiple of its need. */
const MOST_CAPACITY = 2;

/** Names a model of the maker that is enough, where the chosen one is left over from a far larger load. */
function sizeCheck(input: ChamberInput, design: CoolerDesign, equipment: ResolvedEquipment): Remark[] {
  const { model, qEach, count } = design;
  const mostW = MOST_CAPACITY * qEach * 1000;
  if (!model || !(mostW > 0) || model.capW <= mostW) return [];
  const isInOrder = ({ m, needW }: ModelRating) => {
    const cooler = { ...equipment.cooler, catalogBrand: m.brand, catalogModel: m.model };
    // With weaker fans the room needs less.
    const other = designFor(input, (needW * count) / 1000, { ...equipment, cooler });
    return !other.remarks.some(isFault);
  };
  const { fit = [], nearest } = rankModels(input, design).groups ?? {};
  const smaller = [...fit, ...(nearest ? [nearest] : [])].find((one) => one.capW <= mostW && isInOrder(one));
  if (!smaller) return [];
  const [given, enough, need] = [model.capW, smaller.capW, smaller.needW].map((w) => num(w / 1000, 2));
  const text = `${modelName(design)} даёт ${given} кВт при нужных ${num(qEach, 2)} кВт: хватит ${smaller.m.model}, ${enough} кВт при нужных с ним ${need} кВт.`;
  return [remark('coolerTooLarge', text)];
}

function designFor(
  input: ChamberInput,
  q0: number,
  { cooler, evaporators, planThrowM, dtEvap }: ResolvedEquipment,
): CoolerDesign {
  return designCoolers(input, { q0 }, cooler, evaporators, planThrowM, dtEvap);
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
