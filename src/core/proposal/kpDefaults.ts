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

const DEFAULT_INCLUDED: readonly string[] = [
  'Расчёт теплопритоков и подбор оборудования',
  'Схема расстановки оборудования и раскрой панелей',
  'Поставка панелей, дверей и холодильного оборудования',
  'Монтаж, заправка хладагентом, пусконаладка',
  'Вывод камер на режим и инструктаж персонала',
];
/** What is included where nothing is cooled. */
const INCLUDED_DRY: readonly string[] = [
  'Раскрой панелей',
  'Поставка панелей и дверей',
  'Монтаж панелей и дверей',
];

/** The proposal also asks the customer for these. */
const FLOORS = 'Полы камер и их утепление';
const CUSTOMERS_GOODS = 'Стеллажи и оборудование заказчика';
const DEFAULT_EXCLUDED: readonly string[] = [
  'Подвод электропитания к щитам и агрегатам',
  'Основание и площадка под агрегаты',
  'Отвод конденсата до канализации',
  FLOORS,
  CUSTOMERS_GOODS,
];
const EXCLUDED_DRY: readonly string[] = ['Электроснабжение и освещение', FLOORS, CUSTOMERS_GOODS];

/** What the lists say of floors, by how many of them the construction part has in its price. */
const FLOORS_EXCLUDED: Readonly<Record<FloorsBuilt, { cold: string; dry: string } | undefined>> = {
  none: { cold: FLOORS, dry: 'Полы помещений и их утепление' },
  some: {
    cold: 'Полы и утепление полов в остальных камерах',
    dry: 'Полы остальных помещений и их утепление',
  },
  all: undefined,
};

const DEFAULT_STAGES: readonly Readonly<Stage>[] = [
  { pct: 50, text: 'предоплата' },
  { pct: 40, text: 'перед отгрузкой оборудования' },
  { pct: 10, text: 'после пусконаладки' },
];

const WARRANTY_DRY = '24 месяца на панели, двери и монтажные работы';
const STAGES_DRY: readonly Readonly<Stage>[] = [
  { pct: 50, text: 'предоплата' },
  { pct: 40, text: 'перед отгрузкой панелей' },
  { pct: 10, text: 'после монтажа' },
];

export const DEFAULT_SERVICE = '24/7, выезд от 1 до 48 часов';

/** One list for all who have none, so that it compares as unchanged. */
export const NO_COMPANY_FACTS: readonly CompanyFact[] = [];

/** What a project that nobody has looked at yet sells. */
const USUAL_SCOPE: SoldScope = { cold: true, floors: 'none' };

// An empty list is a decision of the engineer; only a missing one is replaced.

export function kpIncluded({ included }: KpState, scope: SoldScope = USUAL_SCOPE): readonly string[] {
  if (included) return included;
  const { cold, construction } = scope;
  return [...(cold ? DEFAULT_INCLUDED : INCLUDED_DRY), ...(construction ? [construction] : [])];
}

export function kpExcluded({ excluded }: KpState, scope: SoldScope = USUAL_SCOPE): readonly string[] {
  if (excluded) return excluded;
  const { cold, floors, byOthers } = scope;
  const floorsText = FLOORS_EXCLUDED[floors]?.[cold ? 'cold' : 'dry'];
  const items = (cold ? DEFAULT_EXCLUDED : EXCLUDED_DRY).flatMap((item) =>
    item === FLOORS ? (floorsText ?? []) : item,
  );
  return [...items, ...(byOthers ? [byOthers] : [])];
}

/**
 * Every new project has the usual words, which are no engineer's own: where nothing is cooled they follow the object.
 */
export function kpWarranty({ warranty }: KpState, { cold }: SoldScope): string {
  return cold || warranty !== DEFAULT_KP.warranty ? warranty : WARRANTY_DRY;
}

export function kpStages({ stages }: KpState, { cold }: SoldScope = USUAL_SCOPE): readonly Readonly<Stage>[] {
  return stages ?? (cold ? DEFAULT_STAGES : STAGES_DRY);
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
