// What the price includes and what it does not, as the proposal lists it. The program's lines follow the object, also
// in a list that the engineer has changed: what he wrote stays, and what he took out stays out.
import type { FloorsBuilt } from '../construction/construction.ts';
import type { KpState } from '../records.ts';
import { joinAnd } from '../text/words.ts';
import { buildTitle } from './content/vocabulary.ts';
import type { Goods, Missing, SoldScope } from './soldScope.ts';

export type ScopeList = 'included' | 'excluded';

/** The program's lines by their subjects. A line about one object alone stands under its own text. */
type UsualLines = ReadonlyMap<string, string>;

/** What a project that nobody has looked at yet sells. */
const USUAL_SCOPE: SoldScope = {
  goods: ['panels', 'doors', 'units', 'coolers', 'fittings', 'materials'],
  cold: true,
  floors: 'none',
};

export function kpIncluded(kp: KpState, scope: SoldScope = USUAL_SCOPE): readonly string[] {
  return shownList(kp, 'included', scope);
}

export function kpExcluded(kp: KpState, scope: SoldScope = USUAL_SCOPE): readonly string[] {
  return shownList(kp, 'excluded', scope);
}

/** The proposal with a list as the engineer wrote it over the one that was shown for this object. */
export function withOwnList(
  kp: KpState,
  list: ScopeList,
  items: readonly string[],
  scope: SoldScope = USUAL_SCOPE,
): KpState {
  const now = USUAL_LINES[list](scope);
  const own = kp[list];
  const takenOut = own
    ? [...seenLines(kp, list, own, now)].filter(
        ([subject, line]) => subject !== line && ![...own, ...items].includes(line),
      )
    : [];
  const usual = { ...kp.usual, [list]: Object.fromEntries([...takenOut, ...now]) };
  return { ...kp, [list]: [...items], usual };
}

/** An amount of goods belongs to one object: "Стеллажи, 12 шт", but not "Гарантия 24 месяца" or "Трасса до 30 м". */
const AMOUNT = /(?<!(до|более) [\d,]*)\d\s*(шт|компл|м²|м³|м2|м3|пог|кг|т|м)(?!\p{L})/iu;

/**
 * The lists as other projects take them over: as for a usual object, without the rooms of this one and the amounts that
 * it promises. Amounts that are not included are limits: "Трассы длиннее 15 м".
 */
export function withListsForOthers(kp: KpState): KpState {
  const lists = (['included', 'excluded'] as const).filter((list) => kp[list]);
  return lists.reduce((all, list) => {
    const lines = shownList(all, list, USUAL_SCOPE);
    return withOwnList(all, list, list === 'included' ? lines.filter((line) => !AMOUNT.test(line)) : lines);
  }, kp);
}

function shownList(kp: KpState, list: ScopeList, scope: SoldScope): readonly string[] {
  const now = USUAL_LINES[list](scope);
  const own = kp[list];
  if (!own) return [...now.values()];
  if (own.every((line) => line.trim() === '')) return own; // a decision of the engineer
  const seen = seenLines(kp, list, own, now);
  const subjects = new Map([...seen].map(([subject, line]) => [line, subject]));
  const lines = own.flatMap((line) => {
    const subject = subjects.get(line);
    return subject === undefined ? line : (now.get(subject) ?? []);
  });
  const order = [...now.values()];
  for (const [subject, line] of now) {
    if (seen.has(subject) || lines.includes(line)) continue;
    const before = order.slice(0, order.indexOf(line));
    lines.splice(lines.findLastIndex((other) => before.includes(other)) + 1, 0, line);
  }
  return lines;
}

/** The program's lines that the engineer had before him when he wrote the list. */
function seenLines({ usual }: KpState, list: ScopeList, own: readonly string[], now: UsualLines): UsualLines {
  const stored = usual?.[list];
  return stored ? new Map(Object.entries(stored)) : seenInOlder(own, list, now);
}

// ---------------------------------------------------------------- the program's lines

const USUAL_LINES: Readonly<Record<ScopeList, (scope: SoldScope) => UsualLines>> = {
  included({ goods, cold, ownRefrigerant, construction }) {
    const has = (...some: Goods[]) => some.some((one) => goods.includes(one));
    const hasPanels = has('panels');
    const envelope = [...(hasPanels ? ['панелей'] : []), ...(has('doors') ? ['дверей'] : [])];
    const supply = [...envelope, ...refrigerationWords(goods)];
    const startUp = has('units', 'coolers', 'fittings');
    return linesOf({
      calculation: cold && 'Расчёт теплопритоков и подбор оборудования',
      drawings: cold
        ? `Схема расстановки оборудования${hasPanels ? ' и раскрой панелей' : ''}`
        : hasPanels && 'Раскрой панелей',
      supply: supply.length > 0 && `Поставка ${joinAnd(supply)}`,
      installation: startUp
        ? `Монтаж, заправка${ownRefrigerant ? '' : ' хладагентом'}, пусконаладка`
        : envelope.length > 0 && `Монтаж ${joinAnd(envelope)}`,
      training: startUp && 'Вывод камер на режим и инструктаж персонала',
      construction,
    });
  },
  excluded({ cold, floors, floorPanels, missing = [], removed, byOthers }) {
    const floorsText = (cold ? COLD_FLOORS : DRY_FLOORS)[floors];
    return linesOf({
      power: cold ? 'Подвод электропитания к щитам и агрегатам' : 'Электроснабжение и освещение',
      site: cold && 'Основание и площадка под агрегаты',
      drain: cold && 'Отвод конденсата до канализации',
      floors: floorsText && `${floorsText}${floorPanels ? ', кроме напольных панелей' : ''}`,
      racks: 'Стеллажи и оборудование заказчика',
      ...Object.fromEntries(missing.map((one) => [one, MISSING[one]])),
      ...(removed && { [removed]: removed }),
      ...(byOthers && { [byOthers]: byOthers }),
    });
  },
};

const MISSING: Readonly<Record<Missing, string>> = {
  gas: 'Оборудование регулируемой газовой среды (РГС)',
  air: 'Активная вентиляция насыпи',
  light: 'Освещение помещений без холода',
  doors: 'Двери заказчика',
  curtains: 'Завесы дверных проёмов',
  frame: 'Каркас и фундаменты здания',
  canopy: 'Навес над помещениями',
  girts: 'Ригели фахверка под стеновые панели',
  design: 'Рабочий проект КМ и КЖ, изыскания',
};

/** Floors that are not in the price, by how many the construction part has in it. */
const COLD_FLOORS: Partial<Record<FloorsBuilt, string>> = {
  none: 'Полы камер и их утепление',
  some: 'Полы и утепление полов в остальных камерах',
};
const DRY_FLOORS: Partial<Record<FloorsBuilt, string>> = {
  none: 'Полы помещений и их утепление',
  some: 'Полы остальных помещений и их утепление',
};

function linesOf(lines: Readonly<Record<string, string | false | undefined>>): UsualLines {
  return new Map(Object.entries(lines).flatMap(([subject, line]) => (line ? [[subject, line]] : [])));
}

/** What is delivered for the refrigeration, in the genitive. */
function refrigerationWords(goods: SoldScope['goods']): string[] {
  if (goods.includes('units') && goods.includes('coolers')) return ['холодильного оборудования'];
  if (goods.includes('units')) return ['холодильных агрегатов'];
  if (goods.includes('coolers')) return ['воздухоохладителей'];
  if (goods.includes('fittings')) return ['холодильной автоматики'];
  return goods.includes('materials') ? ['материалов для холодильных систем'] : [];
}

// ---------------------------------------------------------------- lists of earlier versions

/** What a dry store sells. */
const DRY_SCOPE: SoldScope = { goods: ['panels', 'doors'], cold: false, floors: 'none' };
const BY_OTHERS = /^Помещени[ея] «.*: считаем построенн/;

/**
 * Lists of earlier versions do not say which lines are the program's: its words tell. What every object has and the
 * list has not was taken out of it; what only some have may not have been there.
 */
function seenInOlder(own: readonly string[], list: ScopeList, now: UsualLines): UsualLines {
  const writtenFor = (kind: SoldScope) => olderLines(list, kind).filter(([, line]) => own.includes(line));
  const isDry = writtenFor(DRY_SCOPE).length > writtenFor(USUAL_SCOPE).length;
  const kind = isDry ? DRY_SCOPE : USUAL_SCOPE;
  const ofRooms = own.filter((line) => BY_OTHERS.test(line)).map((line) => [line, line] as const);
  const written = [...writtenFor(kind), ...ofRooms];
  if (written.length === 0) return now; // all his own
  return new Map([...USUAL_LINES[list]({ ...kind, floors: 'all' }), ...written]);
}

/** The lines that earlier versions had for cold or for dry objects, some of them several times. */
function olderLines(list: ScopeList, kind: SoldScope): (readonly [subject: string, line: string])[] {
  const scopes: SoldScope[] = [
    { ...kind, missing: ['gas'] },
    { ...kind, floors: 'some' },
    ...[
      { canopy: true, frame: true },
      { canopy: true, frame: false },
      { canopy: false, frame: true },
    ].map((parts) => ({ ...kind, construction: buildTitle(parts) })),
  ];
  return scopes.flatMap((scope) => [...USUAL_LINES[list](scope)]);
}
