// How exact the figures of the proposal are.
import { cycleParams } from '../../refrigeration/cycle.ts';
import { numFixed } from '../../text/numbers.ts';
import type { KpBuildFlags, KpContext } from './context.ts';
import { ESTIMATED } from './facts.ts';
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
    ...new Set(cold.flatMap(compressorLimit)),
    ...new Set(cold.flatMap(coolerLimit)),
    'Диаметры труб и заправка хладагента определяются в рабочем проекте.',
    ...(vZone === undefined
      ? []
      : [`Скорость воздуха в рабочей зоне, около ${numFixed(vZone, 2)} м/с: оценка по затуханию струи.`]),
    ...buildLimits(flags),
  ];
}

/** Of the construction part. */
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

function compressorLimit({ comp }: KpColdChamber): string[] {
  if (!comp) return [];
  const { brand, model, estimated, calculated, analogOf } = comp;
  if (estimated) return [`Компрессор ${brand} ${model}: ${ESTIMATED}.`];
  if (!calculated) return [];
  return analogOf
    ? [`Мощность компрессора ${brand} взята по ${analogOf} той же геометрии и пересчитана на режим.`]
    : [`Мощность компрессора ${brand} пересчитана на режим по точкам каталога.`];
}

function coolerLimit({ cd: { model } }: KpColdChamber): string[] {
  if (!model) return [];
  const { m, calculated } = model;
  if (m.estimated) return [`Воздухоохладитель ${m.brand} ${m.model}: ${ESTIMATED}.`];
  return calculated
    ? [`Мощность воздухоохладителя ${m.brand} пересчитана на режим камеры по точкам каталога.`]
    : [];
}
