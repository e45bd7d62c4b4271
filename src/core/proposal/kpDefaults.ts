// What a commercial proposal says before anybody changed it, and what other projects take over from one.
import type { FloorsBuilt } from '../construction/construction.ts';
import type { CompanyFact, KpState, Stage } from '../records.ts';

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

/** The proposal also asks the customer for these. */
const FLOORS = 'Полы камер и их утепление';
const DEFAULT_EXCLUDED: readonly string[] = [
  'Подвод электропитания к щитам и агрегатам',
  'Основание и площадка под агрегаты',
  'Отвод конденсата до канализации',
  FLOORS,
  'Стеллажи и оборудование заказчика',
];

/** Where the construction part has floors in its price. */
const EXCLUDED: Record<FloorsBuilt, readonly string[]> = {
  none: DEFAULT_EXCLUDED,
  some: DEFAULT_EXCLUDED.map((item) =>
    item === FLOORS ? 'Полы и утепление полов в остальных камерах' : item,
  ),
  all: DEFAULT_EXCLUDED.filter((item) => item !== FLOORS),
};

const DEFAULT_STAGES: readonly Readonly<Stage>[] = [
  { pct: 50, text: 'предоплата' },
  { pct: 40, text: 'перед отгрузкой оборудования' },
  { pct: 10, text: 'после пусконаладки' },
];

export const DEFAULT_SERVICE = '24/7, выезд от 1 до 48 часов';

/** One list for all who have none, so that it compares as unchanged. */
export const NO_COMPANY_FACTS: readonly CompanyFact[] = [];

// An empty list is a decision of the engineer; only a missing one is replaced.

export function kpIncluded({ included }: KpState): readonly string[] {
  return included ?? DEFAULT_INCLUDED;
}

export function kpExcluded({ excluded }: KpState, floors: FloorsBuilt = 'none'): readonly string[] {
  return excluded ?? EXCLUDED[floors];
}

export function kpStages({ stages }: KpState): readonly Readonly<Stage>[] {
  return stages ?? DEFAULT_STAGES;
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
