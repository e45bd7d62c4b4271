// Which outdoor air the object is designed for.
import { sunAllowance } from '../../loads/solar.ts';
import { isUnderHotRoof, ROOF_EXTRA_K } from '../../room/outdoorAir.ts';
import { fmtPct, fmtSignedTemp, num } from '../../text/numbers.ts';
import { chamberGenitive } from '../../text/words.ts';
import type { KpContext } from './context.ts';
import { cityMatches } from './facts.ts';
import type { DecisionCard } from './groups.ts';
import { kwText } from './vocabulary.ts';
import { outdoorAt, q0With } from './whatIf.ts';

/** The card on the outdoor air: only where it is that of the building code, and a milder one could have been taken. */
export function climateCard({ cold, top, city }: KpContext): DecisionCard[] {
  // The outdoor air of the top room stands for the whole object.
  const { climate } = top.c.input;
  if (!cityMatches(city, top.c.input) || city.tSummer95 === undefined) return [];
  // The milder air must be strictly colder than the design air, otherwise there is no saving to
  // speak of and no card.
  if (city.tSummer95 >= climate.tOutside) return [];
  const surfaces = cold.flatMap(({ c: { input } }) => input.surfaces.map((surface) => ({ surface, input })));
  const hasHotRoof = surfaces.some(({ surface }) => isUnderHotRoof(surface, climate));
  const hasSun = surfaces.some(({ surface, input }) => sunAllowance(surface, input.sun) > 0);
  // Q0 of the top room is worked out again with the milder air, and the difference is the saving.
  // With 20 kW now and 19.4 kW then, it is 0.6 kW, or 3 %.
  const saved = top.r.q0 - q0With(top, outdoorAt(city.tSummer95));
  const share = saved / top.r.q0;
  const power = cold.length > 1 ? `мощность ${chamberGenitive(top.c.name)}` : 'мощность';
  // Below 0.05 kW no figure is given. Above that, a small share is put in words: 0.1 of 20 kW is
  // 0.5 %, written as "менее 1 %".
  const less =
    saved < 0.05
      ? `${power} почти не меняется`
      : `${power} меньше на ${kwText(saved)} (${share < 0.01 ? 'менее 1 %' : fmtPct(share * 100)})`;
  // The sentences on roof and sun are `false` where they do not apply, and the filter drops them
  // before joining.
  return [
    {
      id: 'climate',
      title: 'Расчётный наружный воздух',
      val: `${fmtSignedTemp(climate.tOutside)}, влажность ${num(climate.rhOutside)} %`,
      why: [
        `${climate.region}, тёплый период обеспеченностью 0,98: параметры Б, как требует СП 109 для холодильников.`,
        hasHotRoof && `Над кровлей принято на ${ROOF_EXTRA_K} К больше.`,
        hasSun && 'Нагрев наружных ограждений солнцем учтён поправкой ASHRAE.',
      ]
        .filter(Boolean)
        .join(' '),
      src: 'СП 131.13330.2025, табл. 6.1 · СП 109.13330.2012',
      alt: `При ${fmtSignedTemp(city.tSummer95)} (обеспеченность 0,95) ${less}, а расчёт перестаёт покрывать самые жаркие дни.`,
    },
  ];
}
