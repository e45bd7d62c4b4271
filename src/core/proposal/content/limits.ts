// How exact the figures of the proposal are.
import { cycleParams } from '../../refrigeration/cycle.ts';
import { numFixed } from '../../text/numbers.ts';
import { joinAnd } from '../../text/words.ts';
import type { KpBuildFlags, KpContext } from './context.ts';
import { type CatalogueRow, ESTIMATED, estimatedNames } from './facts.ts';
import { isOneValue } from './groups.ts';
import type { KpColdChamber } from './rooms.ts';
import { buildWords } from './vocabulary.ts';

export function accuracyLimits(
  { cold, top }: Pick<KpContext, 'cold' | 'top'>,
  flags: KpBuildFlags,
): string[] {
  const { vZone } = top.cd;
  return [
    powerLimit(cold),
    ...compressorLimits(cold),
    ...coolerLimits(cold),
    'Диаметры труб и заправка хладагента определяются в рабочем проекте.',
    ...(vZone === undefined
      ? []
      : [`Скорость воздуха в рабочей зоне, около ${numFixed(vZone, 2)} м/с: оценка по затуханию струи.`]),
    ...buildLimits(flags),
  ];
}

/** Limits of the construction part. */
export function buildLimits(flags: KpBuildFlags): string[] {
  const { canopy, frame, wall } = flags;
  return [
    ...(canopy || frame
      ? [`Сечения ${buildWords(flags)}: предварительный подбор; рабочий проект КМ и КЖ выполняется отдельно.`]
      : []),
    ...(wall
      ? [
          'Опора каркаса на стену существующего здания: несущую способность стены и анкеровку подтверждает обследование здания.',
        ]
      : []),
  ];
}

function powerLimit(cold: readonly KpColdChamber[]): string {
  const cops = cold.map(({ eq }) => eq.cop);
  const [least, most] = [Math.min(...cops), Math.max(...cops)].map((cop) => numFixed(cop, 1));
  const cop = isOneValue(cops) ? most : `${least}–${most}`;
  const efficiencies = new Set(cold.map(({ eq, eqIn }) => cycleParams(eq, eqIn.refrigerant).etaIs));
  const shares = [...efficiencies].sort((a, b) => a - b).map((share) => numFixed(share, 2));
  const basis = cold.every(({ eq }) => eq.exact)
    ? `расчёт цикла по свойствам хладагента (CoolProp) при изоэнтропном КПД компрессора ${shares.join(' и ')}`
    : 'оценка по доле цикла Карно';
  return `Потребляемая мощность и холодильный коэффициент (COP ${cop}): ${basis}. Точные значения даёт программа подбора производителя компрессора.`;
}

function compressorLimits(cold: readonly KpColdChamber[]): string[] {
  const compressors = cold.flatMap(({ comp }) => comp ?? []);
  const recalculated = compressors
    .filter(({ estimated, calculated }) => calculated && !estimated)
    .map(({ brand, analogOf }) =>
      analogOf
        ? `Мощность компрессора ${brand} взята по ${analogOf} той же геометрии и пересчитана на режим.`
        : `Мощность компрессора ${brand} пересчитана на режим по точкам каталога.`,
    );
  return [...new Set(recalculated), ...estimatedLimit('Компрессор', 'Компрессоры', compressors)];
}

function coolerLimits(cold: readonly KpColdChamber[]): string[] {
  const models = cold.flatMap(({ cd }) => cd.model ?? []);
  const recalculated = models
    .filter(({ m, calculated }) => calculated && !m.estimated)
    .map(({ m }) => `Мощность воздухоохладителя ${m.brand} пересчитана на режим камеры по точкам каталога.`);
  const coolers = models.map(({ m }) => m);
  return [...new Set(recalculated), ...estimatedLimit('Воздухоохладитель', 'Воздухоохладители', coolers)];
}

function estimatedLimit(one: string, many: string, models: readonly CatalogueRow[]): string[] {
  const names = estimatedNames(models);
  return names.length > 0 ? [`${names.length > 1 ? many : one} ${joinAnd(names)}: ${ESTIMATED}.`] : [];
}
