// What is in order with the coolers of a room and what is not. The proposal prints these sentences as they are.
import type { CoolerTypeId, ProductMode } from '../records.ts';
import { type Remark, remark } from '../remark.ts';
import { type RoofGeometry, roofGeom } from '../room/roof.ts';
import { decimalText, num, roundTo, TOLERANCE } from '../text/numbers.ts';
import { round100 } from './air.ts';
import { catalogKind, KIND_TITLES } from './coolerCatalog.ts';
import { dtByHumidity } from './coolerDefaults.ts';
import type { CooledRoom, CoolerFigures } from './designedCoolers.ts';
import { inPurposeRange } from './purposes.ts';
import { modelName, throwText } from './requirement.ts';
import { spokenReserve } from './reserve.ts';

/**
 * Undefined means that a check does not apply or has nothing to report; checkCoolers drops it.
 */
type MaybeRemark = Remark | undefined;

/**
 * Runs every check over one finished design. The remarks keep the order of the array, so moving a
 * check moves its sentence in the proposal. The checks don't depend on one another, and several
 * may speak about the same cooler. The list is never empty, since throwCheck has an answer for
 * each design. Hot gas counts as available unless the option is explicitly false: missing
 * equipment or options do not switch it off.
 */
export function checkCoolers(design: CoolerFigures, input: CooledRoom): Remark[] {
  const { tRoom, rhRoom } = input.room;
  const roof = roofGeom(input.room, input.roof);
  return [
    unknownModelCheck(design),
    capacityCheck(design),
    kindCheck(design),
    lowestTemperatureCheck(design, tRoom),
    modelThrowCheck(design),
    purposeCheck(design, tRoom),
    finCheck(design, tRoom),
    humidityCheck(design, rhRoom),
    circulationCheck(design, roof.volume),
    zoneSpeedCheck(design),
    productSpeedCheck(design),
    throwCheck(design),
    ...defrostChecks(design, tRoom, input.equipment?.options?.hotGasDefrost !== false),
    shockInStorageCheck(design, input.mode),
    lowProfileCheck(design, roof),
  ].filter((one) => one !== undefined);
}

function unknownModelCheck({ unknownModel }: CoolerFigures): MaybeRemark {
  return unknownModel
    ? remark('coolerUnknown', `${unknownModel} — нет в каталоге: выберите другую модель.`)
    : undefined;
}

/**
 * The type of the room and the chosen model are stored apart, so they can disagree. catalogKind
 * translates the type into the catalogue's kind before the two are compared.
 */
function kindCheck(design: CoolerFigures): MaybeRemark {
  const { model, r } = design;
  if (!model || model.m.kind === catalogKind(r.type.id)) return undefined;
  return remark(
    'coolerOfOtherType',
    `${modelName(design)} — ${KIND_TITLES[model.m.kind]}, а выбран тип «${r.type.title}»: выберите модель этого типа или верните прежний тип.`,
  );
}

/**
 * Compares one cooler with its own share of the load: capW is in watts and qEach in kilowatts,
 * hence the division by 1000.
 */
function capacityCheck(design: CoolerFigures): MaybeRemark {
  const { model, qEach } = design;
  if (!model) return undefined;
  const capacity = num(model.capW / 1000, 2);
  const need = num(qEach, 2);
  const reserve = spokenReserve(model.reservePct);
  // The verdict goes by the same figure that the good remark prints, so the two cannot contradict
  // each other. A reserve of exactly 0 is enough.
  if (reserve < 0) {
    return remark(
      'coolerCapacity',
      `${modelName(design)} не хватает мощности: ${capacity} кВт против ${need} кВт. Выберите модель крупнее или больше ВО.`,
    );
  }
  // The order matters: a model that is both estimated and calculated must be called an estimate,
  // the weaker of the two claims.
  const basis = model.m.estimated
    ? 'оценка по ряду, не данные производителя'
    : model.calculated
      ? 'пересчёт по точкам каталога'
      : 'по каталогу';
  // Without a load there is no reserve to speak of.
  const reserveText = qEach > 0 ? `, запас ${num(reserve)} %` : '';
  return remark(
    'coolerCapacity',
    `${modelName(design)}: ${capacity} кВт в режиме камеры против нужных ${need} кВт${reserveText} (${basis}).`,
    'ok',
  );
}

function lowestTemperatureCheck(design: CoolerFigures, t: number): MaybeRemark {
  // Null stands both for no chosen model and for a model without a stated limit. A room exactly at
  // the limit passes.
  const lowest = design.model?.m.tcMinC ?? null;
  if (lowest === null || t >= lowest) return undefined;
  return remark(
    'coolerLowestT',
    `${modelName(design)} по каталогу — для камер выше ${decimalText(lowest)} °C.`,
  );
}

/**
 * Speaks up when the chosen model falls short and is silent otherwise; the good news about the
 * throw comes from throwCheck. One centimetre is forgiven: a model of 15 m passes for 15.005 m but
 * not for 15.02 m.
 */
function modelThrowCheck(design: CoolerFigures): MaybeRemark {
  const { model, throwM } = design;
  const modelThrow = model?.m.throwM ?? null;
  if (modelThrow === null || modelThrow >= throwM - 0.01) return undefined;
  const basis = model?.m.estimated ? 'по оценке' : 'по каталогу';
  return remark(
    'coolerThrow',
    `Продув ${modelName(design)} ${basis} ${num(modelThrow, 1)} м, а нужен ${num(throwM, 1)} м.`,
  );
}

/**
 * A purpose without a temperature range gets no remark. With a range there is a remark either way,
 * under the same id.
 */
function purposeCheck({ r: { purpose } }: CoolerFigures, t: number): MaybeRemark {
  if (!purpose.t) return undefined;
  const range = `${purpose.t[0]}…${purpose.t[1]} °C`;
  return inPurposeRange(purpose, t)
    ? remark('purposeRange', `Температура ${num(t, 1)} °C в диапазоне назначения ${range}.`, 'ok')
    : remark(
        'purposeRange',
        `Температура ${num(t, 1)} °C вне диапазона «${purpose.title}» (${range}): проверьте назначение.`,
      );
}

/** The fin pitch that a cooler in a room of this temperature needs at least, mm. */
export function leastFinMm(type: CoolerTypeId, t: number): number {
  // A shock freezer needs its wide pitch at any temperature, so this comes before the temperature
  // steps.
  if (type === 'shock') return 8;
  // Both limits belong to the warmer step: −5 °C gives 5 mm and −5.1 °C gives 7 mm, while 2 °C
  // gives 4 mm.
  return t < -5 ? 7 : t < 2 ? 5 : 4;
}

function finCheck({ r: { type, finMm } }: CoolerFigures, t: number): MaybeRemark {
  const least = leastFinMm(type.id, t);
  if (finMm >= least) return undefined;
  return remark(
    'finPitch',
    `Шаг ламелей ${decimalText(finMm)} мм мал для ${num(t, 1)} °C: иней быстро перекроет проход воздуху, оттайки станут частыми. Нужно не меньше ${least} мм.`,
  );
}

/**
 * Allows 2 K above the difference that suits the humidity: where dtByHumidity gives 7 K, 9 K
 * passes and 9.5 K is reported. A difference that is smaller than needed is not reported here, and
 * shock freezers are left out.
 */
function humidityCheck({ r: { type, dt } }: CoolerFigures, rh: number): MaybeRemark {
  const dtRh = dtByHumidity(rh);
  if (type.id === 'shock' || dt <= dtRh + 2) return undefined;
  return remark(
    'dtForHumidity',
    `ΔT ${decimalText(dt)} К велик для влажности ${decimalText(rh)} % (нужно около ${decimalText(dtRh)} К): ВО будет осушать воздух и сушить продукт.`,
  );
}

function circulationCheck({ r, circ, airByHeat, count }: CoolerFigures, volume: number): MaybeRemark {
  if (!r.circ) return undefined;
  const [low, high] = r.circ;
  if (circ < low - TOLERANCE) {
    // The least flow of the whole room, shared among the coolers and rounded up so that the
    // printed figure still suffices: 20 changes an hour in 250 m³ with 3 coolers is 1666.7,
    // printed as 1700 m³/h.
    const airMin = num(round100((low * volume) / count));
    return remark(
      'circulation',
      `Кратность ${num(circ)} в час ниже ${decimalText(low)}: по теплу хватает меньшего расхода, но для равномерного обдува нужен ВО с расходом не меньше ${airMin} м³/ч каждый.`,
    );
  }
  if (circ > high + TOLERANCE) {
    return remark(
      'circulation',
      `Кратность ${num(circ)} в час выше ${decimalText(high)}: сквозняки и усушка. Нужен больший ΔT воздуха на ВО или ВО с меньшим расходом при той же мощности (больше поверхность).`,
    );
  }
  // The upper limit may be infinite. The branch above then never applies, and an ellipsis is
  // printed in place of the number.
  const norm = `${decimalText(low)}–${high === Number.POSITIVE_INFINITY ? '…' : high}`;
  // Both sides are flows of the whole room. With 20 changes in 250 m³ the lower limit is 5000
  // m³/h; if the heat alone asks for 4200, the reader is told why the flow is larger.
  const raised = airByHeat < low * volume ? ' Расход увеличен до нижней границы кратности.' : '';
  return remark('circulation', `Кратность циркуляции ${num(circ)} в час, норма ${norm}.${raised}`, 'ok');
}

function zoneSpeedCheck({ r: { vZoneMax }, vZone }: CoolerFigures): MaybeRemark {
  // Compared with undefined on purpose: a speed of 0 is still a figure to report.
  if (vZone === undefined || vZoneMax === undefined) return undefined;
  const speed = `Скорость в рабочей зоне ≈ ${num(vZone, 2)} м/с`;
  const limit = `${num(vZoneMax, 2)} м/с`;
  return vZone <= vZoneMax + TOLERANCE
    ? remark('zoneSpeed', `${speed}, предел ${limit} (оценка по затуханию струи).`, 'ok')
    : remark(
        'zoneSpeed',
        `${speed} выше ${limit}: увеличьте число ВО (меньше расход на каждый), выберите двухпоточный тип или текстильный воздуховод.`,
      );
}

/**
 * States the figures without judging them, so it is 'ok' whenever it appears. A missing or zero
 * product speed gives no remark.
 */
function productSpeedCheck({ r: { type, vProduct, freeShare }, airTotal }: CoolerFigures): MaybeRemark {
  if (type.id !== 'shock' || !vProduct) return undefined;
  // Rounding also removes the tail of binary fractions: 0.07 · 100 is 7.000000000000001.
  const share = roundTo(freeShare * 100, 1);
  return remark(
    'productSpeed',
    `Скорость у продукта ${num(vProduct, 1)} м/с через ${decimalText(share)} % сечения камеры: расход ${num(airTotal)} м³/ч.`,
    'ok',
  );
}

/** The type stands for its usual coolers. A chosen model may reach farther. */
function throwCheck(design: CoolerFigures): Remark {
  const { type } = design.r;
  // The larger reach counts, so a weak model does not lower the limit of its type. With 15 m for
  // the type and 20 m for the model, a throw of 18 m passes and the model is named. With a model
  // of 12 m the limit stays 15 m, and modelThrowCheck reports the model itself. A model without a
  // stated throw counts as 0.
  const reachM = Math.max(type.throwMax, design.model?.m.throwM ?? 0);
  const whose = reachM > type.throwMax ? modelName(design) : `типа «${type.title}»`;
  const limit = `${decimalText(reachM)} м для ${whose}`;
  return design.throwM <= reachM + TOLERANCE
    ? remark('typeThrow', `Продув ${throwText(design)} — в пределах ${limit}.`, 'ok')
    : remark(
        'typeThrow',
        `Продув ${throwText(design)} длиннее ${limit}: добавьте ряд ВО или встречную установку.`,
      );
}

function defrostChecks(
  { r: { type, defrost } }: CoolerFigures,
  t: number,
  hasHotGas: boolean,
): MaybeRemark[] {
  // For air defrost the cooler type's own limit goes before the general one of the method; other
  // methods use tMin. With neither, no temperature is too cold. The ?? keeps a limit of 0 °C,
  // which || would discard.
  const leastT = (defrost.id === 'air' ? type.airDefrostFromC : undefined) ?? defrost.tMin;
  return [
    leastT !== undefined && t < leastT
      ? remark(
          'defrostTooCold',
          `${defrost.title} не годится при ${num(t, 1)} °C: ВО обмерзнет. Нужна электрическая оттайка или горячим газом.`,
        )
      : undefined,
    defrost.id === 'water' && type.id !== 'shock'
      ? remark(
          'waterDefrost',
          'Водяную оттайку обычно применяют на крупных шок-фростерах и туннелях; нужен подвод воды и обогреваемый слив.',
        )
      : undefined,
    defrost.id === 'hotGas' ? hotGasCheck(hasHotGas) : undefined,
  ];
}

/**
 * Choosing hot gas for the cooler does not switch on the option of the unit, so the two settings
 * are compared here.
 */
function hotGasCheck(hasHotGas: boolean): Remark {
  return hasHotGas
    ? remark('hotGasDefrost', 'Оттайка горячим газом: в схему агрегата добавлен узел горячего газа.', 'ok')
    : remark(
        'hotGasDefrost',
        'Оттайка горячим газом, а опция агрегата «Оттайка горячим газом» выключена: включите её на шаге «Агрегат и трасса» или выберите другую оттайку.',
      );
}

/**
 * Both settings are valid alone; it is the pair that contradicts itself.
 */
function shockInStorageCheck({ r: { type } }: CoolerFigures, mode: ProductMode): MaybeRemark {
  if (type.id !== 'shock' || mode !== 'storage') return undefined;
  return remark(
    'shockInStore',
    'Шок-фростер выбран для камеры хранения: режим продукта — «хранение». Для шоковых камер задайте охлаждение или заморозку партий на вкладке «Продукт».',
  );
}

/**
 * The mean height decides, not the highest point, so part of a sloping ceiling may lie above the
 * limit. For such roofs the text says which height it quotes.
 */
function lowProfileCheck({ r: { type } }: CoolerFigures, { meanH, kind }: RoofGeometry): MaybeRemark {
  if (type.id !== 'lowProfile' || meanH <= 3.5 + TOLERANCE) return undefined;
  const slope = kind === 'flat' ? '' : ' (средняя высота под скатом)';
  return remark(
    'lowProfile',
    `Низкопрофильные ВО — для камер с потолком до 3 м, а здесь ${num(meanH, 1)} м${slope}.`,
  );
}
