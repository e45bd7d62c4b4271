// What is wrong with the condensing unit of a room, and what its buyer has to know.
import type { Compressor } from '../../data/compressors/catalog.ts';
import { rounded, TOLERANCE } from '../../text/numbers.ts';
import type { CompressorCapacity } from './capacity.ts';
import { BRANDS, familyOf, isLowTemp, refrigerantAllowed, T_DISCHARGE_GENERIC } from './compressors.ts';
import { coversDuty, dutyFit, fallsShort, ratedCompressors, smallestLarger } from './selection.ts';
import type { Modulation, ResolvedCompressor, UnitRequest } from './unitChoice.ts';
import { compressorsWord, unitT } from './unitWords.ts';

export interface UnitIssue {
  level: 'error' | 'warn' | 'info';
  code:
    | 'unknown'
    | 'refrigerant'
    | 'no-data'
    | 'duty'
    | 'undersized'
    | 'oversized'
    | 'count'
    | 'vfd-request'
    | 'digital'
    | 'no-modulation'
    | 'discharge'
    | 'lt-scroll'
    | 'coolers'
    | 'pipes'
    | 'hot-gas'
    | 'leak';
  /** The text begins with a small letter and has no full stop. */
  text: string;
}

/** Discharge temperature from which a compressor may need cooling, °C. */
const DISCHARGE_WARN_C = 120;
const GENERIC_DISCHARGE = { ...T_DISCHARGE_GENERIC, dischargeSource: 'типичный предел производителей' };
/** Copeland's scroll compressors without vapour injection, °C. */
const SCROLL_MIN_T0 = -25;
/** Most compressors that the count advice tries. */
const MAX_COMPRESSORS = 6;
/** Most that the compressors may give without one of them, which may be a spare, as a multiple of the need. */
const MOST_CAPACITY = 2;

export function unitIssues(
  request: UnitRequest,
  choice: ResolvedCompressor,
  capacity: CompressorCapacity | undefined,
  modulation: Modulation,
): UnitIssue[] {
  const { model } = choice;
  const issues = [
    ...(model ? modelIssues(request, { ...choice, model }, capacity) : choiceIssues(request, choice)),
    modulationIssue(request, choice, modulation),
    dischargeIssue(request, model),
  ].filter((issue) => issue !== undefined);
  const isWarned = issues.some(({ code }) => code === 'duty');
  if (choice.type === 'scroll' && isLowTemp(request.t0) && !isWarned) {
    issues.push({
      level: 'warn',
      code: 'lt-scroll',
      text: `кипение ${unitT(request.t0)}: спиральный ZB у нижнего предела; для низких температур Copeland выпускает ZF/ZFI с впрыском пара (EVI)`,
    });
  }
  return issues;
}

type MaybeIssue = UnitIssue | undefined;

function modelIssues(
  request: UnitRequest,
  choice: ResolvedCompressor & { model: Compressor },
  capacity: CompressorCapacity | undefined,
): MaybeIssue[] {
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
      : {
          level: 'error',
          code: 'refrigerant',
          text: `${family.name} не допущен производителем к ${refrigerant}${tail}`,
        },
    capacity
      ? undefined
      : {
          level: 'error',
          code: 'no-data',
          text: `${name}: для кипения ${unitT(t0)}, конденсации ${unitT(tk)} и ${refrigerant} данных производителя нет — модель подберите в программе производителя`,
        },
    series && { level: series.isForbidden ? 'error' : 'warn', code: 'duty', text: series.text },
    capacity && sizeIssue(request, choice, capacity.w),
  ];
}

/** Compressors that give too little, or were chosen for a far larger load. `eachW`: what one gives. */
function sizeIssue(
  { refrigerant, t0, tk, qCompKw }: UnitRequest,
  { type, brand, model, count }: ResolvedCompressor & { model: Compressor },
  eachW: number,
): MaybeIssue {
  const needW = qCompKw * 1000;
  const times = (n: number) => (n > 1 ? `${n} × ` : '');
  const text = `${times(count)}${brand} ${model.model} ${count > 1 ? 'дают' : 'даёт'} ${rounded((eachW * count) / 1000)} кВт при нужных ${rounded(qCompKw)} кВт`;
  if (fallsShort(eachW * count, needW)) return { level: 'error', code: 'undersized', text };
  if (!(needW > 0) || eachW * Math.max(1, count - 1) <= MOST_CAPACITY * needW) return undefined;
  for (let n = 1; n <= count; n++) {
    const [fit] = smallestLarger({ type, brand, refrigerant, t0, tc: tk, qEachW: needW / n });
    if (!fit) continue;
    if (fit.capW * n >= eachW * count) return undefined; // the maker has none so small
    const enough = `${times(n)}${fit.c.model} ${n > 1 ? 'по' : 'на'} ${rounded(fit.capW / 1000)} кВт`;
    return { level: 'warn', code: 'oversized', text: `${text}: хватит ${enough}` };
  }
  return undefined;
}

/** Issues while only the type and the maker are chosen. */
function choiceIssues(request: UnitRequest, choice: ResolvedCompressor): MaybeIssue[] {
  const { unknownModel } = choice;
  const isTooCold = choice.type === 'scroll' && request.t0 < SCROLL_MIN_T0 - TOLERANCE;
  return [
    unknownModel
      ? {
          level: 'warn',
          code: 'unknown',
          text: `${unknownModel} — нет в каталоге: выберите другую модель`,
        }
      : undefined,
    isTooCold
      ? {
          level: 'error',
          code: 'duty',
          text: `спиральные Copeland ZB — до кипения −25 °C, здесь ${unitT(request.t0)}: низкотемпературные ZF/ZFI с впрыском пара (EVI) подбираются в Copeland Select или берите поршневой`,
        }
      : undefined,
    countIssue(request, choice),
  ];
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
function countIssue(request: UnitRequest, choice: ResolvedCompressor): MaybeIssue {
  const { refrigerant, t0, tk, qCompKw } = request;
  const { type, brand, count } = choice;
  if (!hasTables(choice) || !(qCompKw > 0)) return undefined;
  const better = carryingCount(request, choice);
  if (better === count) return undefined;
  const warning = (text: string): UnitIssue => ({ level: 'warn', code: 'count', text });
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

function modulationIssue(
  { modulation: isAsked, modulationByUser }: UnitRequest,
  { type, count, model }: ResolvedCompressor,
  { method, rule, twin, why }: Modulation,
): MaybeIssue {
  if (!isAsked) return undefined;
  if (method === 'vfd') {
    return rule.status === 'request'
      ? { level: 'info', code: 'vfd-request', text: `ЧП на ведущем компрессоре: ${rule.text}` }
      : undefined;
  }
  if (method === 'digital') {
    const who = count > 1 ? 'ведущий' : 'компрессор';
    const exchange = twin && model ? `; ${who} — ${twin.model} вместо ${model.model}` : '';
    return { level: 'info', code: 'digital', text: `${rule.text}${exchange}` };
  }
  const how = count > 1 ? `ступенями из ${count} компрессоров` : 'пуском и остановом';
  const others =
    type === 'hermetic' ? '. Плавно — полугерметичный поршневой с ЧП или спиральный с цифровым ведущим' : '';
  return {
    level: modulationByUser ? 'warn' : 'info',
    code: 'no-modulation',
    text: `плавное регулирование не заложено: ${why}; регулирование — ${how}${others}`,
  };
}

function dischargeIssue({ t2 }: UnitRequest, model: Compressor | undefined): MaybeIssue {
  if (t2 === undefined || !Number.isFinite(t2)) return undefined;
  const { maxDischargeC, dischargeSource } = model ? familyOf(model) : GENERIC_DISCHARGE;
  const text = `температура нагнетания по расчёту цикла ≈ ${rounded(t2, 0)} °C`;
  if (t2 > maxDischargeC + TOLERANCE) {
    return {
      level: 'error',
      code: 'discharge',
      text: `${text} выше предела ${maxDischargeC} °C (${dischargeSource}): нужен впрыск жидкости или пара (EVI), двухступенчатое сжатие или ниже конденсация`,
    };
  }
  if (t2 <= DISCHARGE_WARN_C + TOLERANCE) return undefined;
  return {
    level: 'warn',
    code: 'discharge',
    text: `${text}: при подборе проверьте в программе производителя, нужен ли вентилятор охлаждения головок или впрыск жидкости`,
  };
}
