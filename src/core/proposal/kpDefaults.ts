// What a commercial proposal says before anybody changed it, and what other projects take over from one.
import type { FloorsBuilt } from '../construction/construction.ts';
import type { CompanyFact, KpState, Stage } from '../records.ts';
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
  included: readonly string[];
  /** What the customer prepares: `customerDuties` finds it by these words. */
  excluded: readonly string[];
  /** What else is excluded, by how many floors the construction part has in its price. */
  floors: Readonly<Partial<Record<FloorsBuilt, string>>>;
  stages: readonly Readonly<Stage>[];
  warranty: string;
}

const COLD_TERMS: UsualTerms = {
  included: [
    'Расчёт теплопритоков и подбор оборудования',
    'Схема расстановки оборудования и раскрой панелей',
    'Поставка панелей, дверей и холодильного оборудования',
    'Монтаж, заправка хладагентом, пусконаладка',
    'Вывод камер на режим и инструктаж персонала',
  ],
  excluded: [
    'Подвод электропитания к щитам и агрегатам',
    'Основание и площадка под агрегаты',
    'Отвод конденсата до канализации',
  ],
  floors: { none: 'Полы камер и их утепление', some: 'Полы и утепление полов в остальных камерах' },
  stages: [
    { pct: 50, text: 'предоплата' },
    { pct: 40, text: 'перед отгрузкой оборудования' },
    { pct: 10, text: 'после пусконаладки' },
  ],
  warranty: DEFAULT_KP.warranty,
};

/** The terms where nothing is cooled. */
const DRY_TERMS: UsualTerms = {
  included: ['Раскрой панелей', 'Поставка панелей и дверей', 'Монтаж панелей и дверей'],
  excluded: ['Электроснабжение и освещение'],
  floors: { none: 'Полы помещений и их утепление', some: 'Полы остальных помещений и их утепление' },
  stages: [
    { pct: 50, text: 'предоплата' },
    { pct: 40, text: 'перед отгрузкой панелей' },
    { pct: 10, text: 'после монтажа' },
  ],
  warranty: '24 месяца на панели, двери и монтажные работы',
};

export const DEFAULT_SERVICE = '24/7, выезд от 1 до 48 часов';

/** One list for all who have none, so that it compares as unchanged. */
export const NO_COMPANY_FACTS: readonly CompanyFact[] = [];

/** What a project that nobody has looked at yet sells. */
const USUAL_SCOPE: SoldScope = { cold: true, floors: 'none' };

// An empty list is a decision of the engineer; only a missing one is replaced.

export function kpIncluded({ included }: KpState, scope: SoldScope = USUAL_SCOPE): readonly string[] {
  const { construction } = scope;
  return included ?? [...usualTerms(scope).included, ...(construction ? [construction] : [])];
}

export function kpExcluded({ excluded }: KpState, scope: SoldScope = USUAL_SCOPE): readonly string[] {
  if (excluded) return excluded;
  const usual = usualTerms(scope);
  const items = [
    usual.floors[scope.floors],
    'Стеллажи и оборудование заказчика',
    scope.gasTight ? 'Оборудование регулируемой газовой среды (РГС)' : undefined,
    scope.byOthers,
  ];
  return [...usual.excluded, ...items.filter((item) => item !== undefined)];
}

/** Every new project has the usual words, which are no engineer's own: they follow the object. */
export function kpWarranty({ warranty }: KpState, scope: SoldScope): string {
  return warranty === DEFAULT_KP.warranty ? usualTerms(scope).warranty : warranty;
}

export function kpStages({ stages }: KpState, scope: SoldScope = USUAL_SCOPE): readonly Readonly<Stage>[] {
  return stages ?? usualTerms(scope).stages;
}

function usualTerms({ cold }: SoldScope): UsualTerms {
  return cold ? COLD_TERMS : DRY_TERMS;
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
  return { ...terms, number: '' };
}
