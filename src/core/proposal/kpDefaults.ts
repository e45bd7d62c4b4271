// What a commercial proposal says before anybody changed it, and what other projects take over from one.
import type { CompanyFact, KpState, Stage } from '../records.ts';
import { joinAnd } from '../text/words.ts';
import { withListsForOthers } from './kpLists.ts';
import { pricedLines } from './ownLines.ts';
import type { SoldScope } from './soldScope.ts';

/** Every project gets a copy of its own. */
export const DEFAULT_KP: Readonly<KpState> = {
  number: '',
  validDays: 14,
  leadTime: '6–8 недель с момента предоплаты',
  payment: '50 % — предоплата, 40 % — перед отгрузкой оборудования, 10 % — после пусконаладки',
  warranty: '24 месяца на оборудование и монтажные работы',
  contacts: '',
  showLinePrices: false,
};

/** When the price is paid, as long as the engineer writes nothing else. */
const COLD_STAGES: readonly Readonly<Stage>[] = [
  { pct: 50, text: 'предоплата' },
  { pct: 40, text: 'перед отгрузкой оборудования' },
  { pct: 10, text: 'после пусконаладки' },
];

/** The same where no refrigeration is sold. The customer may have panels or doors himself, too. */
function dryStages({ goods }: SoldScope): readonly Readonly<Stage>[] {
  const delivery = goods.includes('panels') ? 'панелей' : goods.includes('doors') ? 'дверей' : 'материалов';
  return [
    { pct: 50, text: 'предоплата' },
    { pct: 40, text: `перед отгрузкой ${delivery}` },
    { pct: 10, text: 'после монтажа' },
  ];
}

export const DEFAULT_SERVICE = '24/7, выезд от 1 до 48 часов';

/** One list for all who have none, so that it compares as unchanged. */
const NO_COMPANY_FACTS: readonly CompanyFact[] = [];

/** Every new project has the usual words, which are no engineer's own: they follow the object. */
export function kpWarranty({ warranty, extra }: KpState, { goods, cold }: SoldScope): string {
  if (cold || warranty !== DEFAULT_KP.warranty) return warranty;
  const envelope = [
    ...(goods.includes('panels') ? ['панели'] : []),
    ...(goods.includes('doors') ? ['двери'] : []),
  ];
  const guaranteed = pricedLines(extra).length > 0 ? ['материалы', 'оборудование'] : envelope;
  return `24 месяца на ${joinAnd([...guaranteed, 'монтажные работы'])}`;
}

export function kpStages({ stages }: KpState, scope?: SoldScope): readonly Readonly<Stage>[] {
  const usual = usualStages(scope);
  return stages ? reworded(stages, COLD_STAGES, usual) : usual;
}

/**
 * The proposal with other stages of payment. Where the engineer left the usual words they are stored as a cold store
 * has them, and every object shows its own.
 */
export function withStages(kp: KpState, stages: readonly Readonly<Stage>[], scope?: SoldScope): KpState {
  return { ...kp, stages: reworded(stages, usualStages(scope), COLD_STAGES) };
}

function reworded(
  stages: readonly Readonly<Stage>[],
  from: readonly Readonly<Stage>[],
  to: readonly Readonly<Stage>[],
): Stage[] {
  return stages.map((stage) => {
    const i = from.findIndex(({ text }) => text === stage.text);
    return { ...stage, text: to[i]?.text ?? stage.text };
  });
}

function usualStages(scope?: SoldScope): readonly Readonly<Stage>[] {
  return !scope || scope.cold ? COLD_STAGES : dryStages(scope);
}

/** The facts of the company profile; older projects carry their own. */
export function kpCompanyFacts(
  { company }: KpState,
  profile: { facts?: readonly CompanyFact[] },
): readonly CompanyFact[] {
  return profile.facts ?? company ?? NO_COMPANY_FACTS;
}

/** The terms that a company offers everywhere: without what was written for one project. */
export function companyKp(kp: KpState): KpState {
  const { hidden: _h, extra: _e, sections: _s, texts: _t, pitch: _p, view3d: _v, ...terms } = kp;
  return withListsForOthers({ ...terms, number: '' });
}
