// What is wrong with the condensing unit of a room, and what its buyer has to know.
import type { Compressor } from '../../data/compressors/catalog.ts';
import { type Remark, remark } from '../../remark.ts';
import { rounded, TOLERANCE } from '../../text/numbers.ts';
import type { CompressorCapacity } from './capacity.ts';
import { BRANDS, familyOf, isLowTemp, refrigerantAllowed, T_DISCHARGE_GENERIC } from './compressors.ts';
import { coversDuty, dutyFit, fallsShort, ratedCompressors, smallestLarger } from './selection.ts';
import type { Modulation, ResolvedCompressor, UnitRequest } from './unitChoice.ts';
import { compressorsWord, unitT } from './unitWords.ts';

/** Discharge temperature from which a compressor may need cooling, °C. */
const DISCHARGE_WARN_C = 120;
const GENERIC_DISCHARGE = { ...T_DISCHARGE_GENERIC, dischargeSource: 'типичный предел производителей' };
/** Copeland's scroll compressors without vapour injection, °C. */
const SCROLL_MIN_T0 = -25;
/** Most compressors that the count advice tries. */
const MAX_COMPRESSORS = 6;
/** Most that the compressors may give without one of them, which may be a spare, as a multiple of the need. */
const MOST_CAPACITY = 2;

export function checkUnit(
  request: UnitRequest,
  choice: ResolvedCompressor,
  capacity: CompressorCapacity | undefined,
  modulation: Modulation,
): Remark[] {
  const { model } = choice;
  return [
    ...(model ? modelRemarks(request, { ...choice, model }, capacity) : choiceRemarks(request, choice)),
    modulationRemark(request, choice, modulation),
    dischargeRemark(request, model),
  ].filter((one) => one !== undefined);
}

type MaybeRemark = Remark | undefined;

function modelRemarks(
  request: UnitRequest,
  choice: ResolvedCompressor & { model: Compressor },
  capacity: CompressorCapacity | undefined,
): MaybeRemark[] {
  const { refrigerant, t0, tk } = request;
  const { model } = choice;
  const name = `${model.brand} ${model.model}`;
  const family = familyOf(model);
  const series = dutyFit(model, t0);
  const tail =
    refrigerant === 'R290'
      ? ' (горючий хладагент: нужен компрессор в исполнении для пропана)'
      : `: допущены ${family.refrigerants?.join(', ')}`;
  return [
    refrigerantAllowed(model, refrigerant)
      ? undefined
      : remark(
          'unitRefrigerant',
          `${family.name} не допущен производителем к ${refrigerant}${tail}`,
          'error',
        ),
    capacity
      ? undefined
      : remark(
          'unitWithoutData',
          `${name}: для кипения ${unitT(t0)}, конденсации ${unitT(tk)} и ${refrigerant} данных производителя нет — модель подберите в программе производителя`,
          'error',
        ),
    series && remark('unitSeries', series.text, series.isForbidden ? 'error' : 'warn'),
    capacity && sizeRemark(request, choice, capacity.w),
  ];
}

/** Compressors that give too little, or were chosen for a far larger load. `eachW`: what one gives. */
function sizeRemark(
  { refrigerant, t0, tk, qCompKw }: UnitRequest,
  { type, brand, model, count }: ResolvedCompressor & { model: Compressor },
  eachW: number,
): MaybeRemark {
  const needW = qCompKw * 1000;
  const times = (n: number) => (n > 1 ? `${n} × ` : '');
  const text = `${times(count)}${brand} ${model.model} ${count > 1 ? 'дают' : 'даёт'} ${rounded((eachW * count) / 1000)} кВт при нужных ${rounded(qCompKw)} кВт`;
  if (fallsShort(eachW * count, needW)) return remark('unitTooSmall', text, 'error');
  if (!(needW > 0) || eachW * Math.max(1, count - 1) <= MOST_CAPACITY * needW) return undefined;
  for (let n = 1; n <= count; n++) {
    const [fit] = smallestLarger({ type, brand, refrigerant, t0, tc: tk, qEachW: needW / n });
    if (!fit) continue;
    if (fit.capW * n >= eachW * count) return undefined; // the maker has none so small
    const enough = `${times(n)}${fit.c.model} ${n > 1 ? 'по' : 'на'} ${rounded(fit.capW / 1000)} кВт`;
    return remark('unitTooLarge', `${text}: хватит ${enough}`);
  }
  return undefined;
}

/** What can be said while only the type and the maker are chosen. */
function choiceRemarks(request: UnitRequest, choice: ResolvedCompressor): MaybeRemark[] {
  const { type, unknownModel } = choice;
  return [
    unknownModel
      ? remark('unitUnknown', `${unknownModel} — нет в каталоге: выберите другую модель`)
      : undefined,
    type === 'scroll' ? coldScrollRemark(request.t0) : undefined,
    countRemark(request, choice),
  ];
}

function coldScrollRemark(t0: number): MaybeRemark {
  if (t0 < SCROLL_MIN_T0 - TOLERANCE) {
    return remark(
      'unitSeries',
      `спиральные Copeland ZB — до кипения −25 °C, здесь ${unitT(t0)}: низкотемпературные ZF/ZFI с впрыском пара (EVI) подбираются в Copeland Select или берите поршневой`,
      'error',
    );
  }
  if (!isLowTemp(t0)) return undefined;
  return remark(
    'unitSeries',
    `кипение ${unitT(t0)}: спиральный ZB у нижнего предела; для низких температур Copeland выпускает ZF/ZFI с впрыском пара (EVI)`,
  );
}

/** Whether the maker has tables, by which a number of compressors can be judged. */
function hasTables({ type, brand }: ResolvedCompressor): boolean {
  return BRANDS[type].some(({ name, available }) => name === brand && available);
}

/**
 * How many compressors of the chosen maker carry the load: the chosen number where it does, else the least. Nothing
 * where no number does, or the maker has no tables.
 */
export function carryingCount(
  { refrigerant, t0, tk, qCompKw }: UnitRequest,
  choice: ResolvedCompressor,
): number | undefined {
  if (!hasTables(choice) || !(qCompKw > 0)) return undefined;
  const { type, brand, count } = choice;
  const range = ratedCompressors({ type, brand, refrigerant, t0, tc: tk });
  const counts = [count, ...Array.from({ length: MAX_COMPRESSORS }, (_, i) => i + 1)];
  return counts.find((n) => range.some(({ w }) => coversDuty(w, (qCompKw * 1000) / n)));
}

/** How many compressors of the maker would carry the load, when the chosen number does not. */
function countRemark(request: UnitRequest, choice: ResolvedCompressor): MaybeRemark {
  const { refrigerant, t0, tk, qCompKw } = request;
  const { type, brand, count } = choice;
  if (!hasTables(choice) || !(qCompKw > 0)) return undefined;
  const better = carryingCount(request, choice);
  if (better === count) return undefined;
  const warning = (text: string) => remark('unitCount', text);
  const none = `модели ${brand} на ${rounded(qCompKw / count)} кВт в этом режиме нет`;
  if (better === undefined) {
    const duty = { type, brand, refrigerant, t0, tc: tk };
    const [smallest] = smallestLarger({ ...duty, qEachW: qCompKw * 1000 });
    if (smallest) {
      const one = count > 1 ? 'хватит одного компрессора ' : '';
      const { c, capW, reservePct } = smallest;
      return warning(
        `${none}, самая малая больше: ${one}${c.model} — ${rounded(capW / 1000)} кВт, запас ${rounded(reservePct, 0)} %`,
      );
    }
    return warning(
      `в каталоге ${brand} нет модели для этого режима и ${refrigerant}: подберите в программе производителя или смените тип`,
    );
  }
  const share = `${compressorsWord(better)} по ${rounded(qCompKw / better)} кВт`;
  if (better > count) return warning(`${none}: нужно ${share}`);
  const advice =
    better === 1 ? `нагрузку ${rounded(qCompKw)} кВт закрывает один компрессор` : `возьмите ${share}`;
  return warning(`${none}, самая малая больше: ${advice}`);
}

function modulationRemark(
  { modulation: isAsked, modulationByUser }: UnitRequest,
  { type, count, model }: ResolvedCompressor,
  { method, rule, twin, why }: Modulation,
): MaybeRemark {
  if (!isAsked) return undefined;
  if (method === 'vfd') {
    return rule.status === 'request'
      ? remark('unitInverter', `ЧП на ведущем компрессоре: ${rule.text}`, 'info')
      : undefined;
  }
  if (method === 'digital') {
    const who = count > 1 ? 'ведущий' : 'компрессор';
    const exchange = twin && model ? `; ${who} — ${twin.model} вместо ${model.model}` : '';
    return remark('unitDigital', `${rule.text}${exchange}`, 'info');
  }
  const how = count > 1 ? `ступенями из ${count} компрессоров` : 'пуском и остановом';
  const others =
    type === 'hermetic' ? '. Плавно — полугерметичный поршневой с ЧП или спиральный с цифровым ведущим' : '';
  return remark(
    'unitNotModulated',
    `плавное регулирование не заложено: ${why}; регулирование — ${how}${others}`,
    modulationByUser ? 'warn' : 'info',
  );
}

function dischargeRemark({ t2 }: UnitRequest, model: Compressor | undefined): MaybeRemark {
  if (t2 === undefined || !Number.isFinite(t2)) return undefined;
  const { maxDischargeC, dischargeSource } = model ? familyOf(model) : GENERIC_DISCHARGE;
  const text = `температура нагнетания по расчёту цикла ≈ ${rounded(t2, 0)} °C`;
  if (t2 > maxDischargeC + TOLERANCE) {
    return remark(
      'unitDischarge',
      `${text} выше предела ${maxDischargeC} °C (${dischargeSource}): нужен впрыск жидкости или пара (EVI), двухступенчатое сжатие или ниже конденсация`,
      'error',
    );
  }
  if (t2 <= DISCHARGE_WARN_C + TOLERANCE) return undefined;
  return remark(
    'unitDischarge',
    `${text}: при подборе проверьте в программе производителя, нужен ли вентилятор охлаждения головок или впрыск жидкости`,
  );
}
