// What a commercial proposal says before anybody changed it, and what other projects take over from one.
import type { CompanyFact, KpState, Stage } from '../records.ts';
import { joinAnd } from '../text/words.ts';
import { withListsForOthers } from './kpLists.ts';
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

/** What a proposal says of its terms as long as the engineer writes nothing else. */
interface UsualTerms {
  stages: readonly Readonly<Stage>[];
  warranty: string;
}

const COLD_TERMS: UsualTerms = {
  stages: [
    { pct: 50, text: 'предоплата' },
    { pct: 40, text: 'перед отгрузкой оборудования' },
    { pct: 10, text: 'после пусконаладки' },
  ],
  warranty: DEFAULT_KP.warranty,
};

/** The terms where no refrigeration is sold. The customer may have panels or doors himself, too. */
function dryTerms({ goods }: SoldScope): UsualTerms {
  const [panels, doors] = [goods.includes('panels'), goods.includes('doors')];
  const delivery = panels ? 'панелей' : doors ? 'дверей' : 'материалов';
  const guaranteed = [...(panels ? ['панели'] : []), ...(doors ? ['двери'] : []), 'монтажные работы'];
  return {
    stages: [
      { pct: 50, text: 'предоплата' },
      { pct: 40, text: `перед отгрузкой ${delivery}` },
      { pct: 10, text: 'после монтажа' },
    ],
    warranty: `24 месяца на ${joinAnd(guaranteed)}`,
  };
}

export const DEFAULT_SERVICE = '24/7, выезд от 1 до 48 часов';

/** One list for all who have none, so that it compares as unchanged. */
export const NO_COMPANY_FACTS: readonly CompanyFact[] = [];

/** Every new project has the usual words, which are no engineer's own: they follow the object. */
export function kpWarranty({ warranty }: KpState, scope: SoldScope): string {
  return warranty === DEFAULT_KP.warranty ? usualTerms(scope).warranty : warranty;
}

export function kpStages({ stages }: KpState, scope?: SoldScope): readonly Readonly<Stage>[] {
  const usual = usualTerms(scope).stages;
  return stages ? reworded(stages, COLD_TERMS.stages, usual) : usual;
}

/**
 * The proposal with other stages of payment. Where the engineer left the usual words they are stored as a cold store
 * has them, and every object shows its own.
 */
export function withStages(kp: KpState, stages: readonly Readonly<Stage>[], scope?: SoldScope): KpState {
  return { ...kp, stages: reworded(stages, usualTerms(scope).stages, COLD_TERMS.stages) };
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

function usualTerms(scope?: SoldScope): UsualTerms {
  return !scope || scope.cold ? COLD_TERMS : dryTerms(scope);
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
