// Norms, handbooks and catalogues behind the proposal.
import { hasPanelRoof } from '../../room/roof.ts';
import type { KpBuildFlags, KpContext } from './context.ts';
import { cityMatches, ESTIMATED, estimatedNames } from './facts.ts';
import type { KpChamber, KpColdChamber } from './rooms.ts';
import { buildWords } from './vocabulary.ts';

export interface SourceRow {
  name: string;
  what: string;
}

export function kpSources({ rooms, cold, city }: KpContext, flags: KpBuildFlags): SourceRow[] {
  const isUsed = (test: (room: KpColdChamber) => boolean, name: string, what: string): SourceRow[] =>
    cold.some(test) ? [{ name, what }] : [];
  return [
    ...isUsed(
      ({ r }) => r.method === 'modern',
      'ASHRAE Refrigeration 2022',
      'гл. 24: теплопритоки камер, инфильтрация через двери; гл. 14: воздухоохладители',
    ),
    ...isUsed(({ r }) => r.method === 'tbal', 'TBAL 2.05', 'методика сверочного расчёта теплопритоков'),
    ...isUsed(
      ({ c }) => cityMatches(city, c.input),
      'СП 131.13330.2025',
      'климат: табл. 6.1 (тёплый период, 0,98) и табл. 5.1 (холодная пятидневка)',
    ),
    { name: 'СП 109.13330.2012', what: 'холодильники: расчётные параметры наружного воздуха' },
    { name: 'СП 50.13330.2012', what: 'сопротивление теплопередаче ограждений' },
    {
      name: 'EN 328, Eurovent RS 7/C/005',
      what: 'стандартные условия SC1–SC5 для мощности воздухоохладителей',
    },
    ...isUsed(
      ({ c }) => c.input.products.some(({ key }) => key.startsWith('usda:')),
      'USDA Handbook 66',
      'режимы хранения, теплофизика и тепло дыхания продукции',
    ),
    {
      name: 'ГОСТ 34891.1-2022 (EN 378-1:2016)',
      what: 'безопасность холодильных систем: практический предел хладагента на объём помещения',
    },
    {
      name: 'ГОСТ 34891.3-2022 (EN 378-3:2016)',
      what: 'датчики утечки хладагента и сигнализация: где нужны и сколько',
    },
    {
      name: 'ГОСТ Р 50571.5.52-2011 (IEC 60364-5-52), ПУЭ',
      what: 'электросхема щита: допустимые токи кабелей, потеря напряжения, защита групп',
    },
    ...isUsed(({ eq }) => eq.exact === true, 'CoolProp 8.1', 'свойства хладагентов для расчёта цикла'),
    ...catalogues(cold),
    ...buildSources(rooms, flags),
  ];
}

/** Makers by their own figures; models whose rows were worked out are named as what they are. */
function catalogues(cold: readonly KpColdChamber[]): SourceRow[] {
  const models = [...cold.flatMap(({ comp }) => comp ?? []), ...cold.flatMap(({ cd }) => cd.model?.m ?? [])];
  const makers = new Set(models.flatMap(({ brand, estimated }) => (estimated ? [] : brand)));
  const rows = [
    {
      name: makers.size > 0 ? `Каталоги ${[...makers].join(', ')}` : '',
      what: 'производительность компрессоров и воздухоохладителей в режиме камеры',
    },
    { name: estimatedNames(models).join(', '), what: ESTIMATED },
  ];
  return rows.filter(({ name }) => name);
}

/** Sources for walls, roofs and the construction part; all that an object without cold rests on. */
export function buildSources(rooms: readonly KpChamber[], flags: KpBuildFlags): SourceRow[] {
  const steel = {
    name: 'СП 20.13330.2016, СП 16.13330.2017',
    what: `нагрузки (ветер без пульсаций) и стальные конструкции ${buildWords(flags)}`,
  };
  const roof = [
    {
      name: 'СП 362.1325800.2017',
      what: 'ограждения из трёхслойных панелей: наименьший уклон кровли (табл. 7)',
    },
    {
      name: 'Вельмар: кровельные панели',
      what: 'монтаж при уклоне более 7°, несущая способность по пролёту между прогонами, крепёж',
    },
  ];
  return [
    ...(flags.canopy || flags.frame ? [steel] : []),
    ...(rooms.some(({ c }) => hasPanelRoof(c.input)) ? roof : []),
  ];
}
