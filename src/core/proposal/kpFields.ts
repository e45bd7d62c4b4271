// The settings of the commercial proposal that are edited by name, each with the limits that its place on
// the sheets allows.
import * as z from 'zod';
import type { KpPitch, KpState, ViewCamera } from '../records.ts';
import { decimalText, sumOf } from '../text/numbers.ts';
import { DEFAULT_SERVICE, kpStages, withStages } from './kpDefaults.ts';
import { kpExcluded, kpIncluded, type ScopeList, withOwnList } from './kpLists.ts';
import type { SoldScope } from './soldScope.ts';
import { camText, normCam } from './view3d.ts';

/** What still fits on the sheets: characters of a text, items of a list. */
export const KP_LIMITS = {
  lead: 200,
  keyTitle: 50,
  cardTitle: 55,
  cardWhy: 150,
  cardAlt: 120,
  cards: 3,
  pointTitle: 55,
  pointText: 170,
  points: 3,
  listItem: 120,
  listItems: 9,
  term: 160,
};

export interface KpField {
  title: string;
  /** What the field takes, for the assistant. */
  help: string;
  /** What the list of changes shows. `scope`: what the object sells. */
  read: (kp: KpState, scope?: () => SoldScope) => unknown;
  /** Refuses a value that does not fit with the reason. */
  write: (kp: KpState, value: unknown, scope?: () => SoldScope) => KpState;
}

/** A text that must say something and fit its place. */
function txt(max: number): z.ZodType<string> {
  return z.string().trim().min(1, 'пустой текст').max(max, `длиннее ${max} знаков: на листе не поместится`);
}

const {
  lead,
  keyTitle,
  cardTitle,
  cardWhy,
  cardAlt,
  cards,
  pointTitle,
  pointText,
  points,
  listItem,
  listItems,
  term,
} = KP_LIMITS;

const CARD = z.object({ title: txt(cardTitle), why: txt(cardWhy), alt: txt(cardAlt) });
const POINT = z.object({ title: txt(pointTitle), text: txt(pointText) });
const STAGES = z
  .array(z.object({ pct: z.number().min(0).max(100), text: txt(80) }))
  .min(1)
  .max(5)
  .refine(
    (stages) => Math.round(sumOf(stages.map(({ pct }) => pct))) === 100,
    'сумма долей этапов должна быть 100 %',
  );
const LINES = z.array(txt(listItem)).min(1).max(listItems);
const LINES_HELP = `массив строк (до ${listItems})`;
const CAMERA = z.object({
  az: z.number().min(-360).max(720),
  el: z.number().min(3).max(89),
  zoom: z.number().min(0.5).max(4).exactOptional(),
  panX: z.number().min(-1).max(1).exactOptional(),
  panY: z.number().min(-1).max(1).exactOptional(),
});

/** Fields in the order in which they are listed to the user. */
export const KP_FIELDS: Readonly<Record<string, KpField>> = {
  'pitch.lead': pitchField(
    'lead',
    'КП: подзаголовок первого листа',
    txt(lead),
    `текст до ${lead} знаков: суть предложения для этого заказчика`,
  ),
  'pitch.keyTitle': pitchField(
    'keyTitle',
    'КП: заголовок карточек первого листа',
    txt(keyTitle),
    `до ${keyTitle} знаков`,
  ),
  'pitch.key': pitchField(
    'key',
    'КП: карточки первого листа',
    z.array(CARD).min(1).max(cards),
    `массив 1–${cards} карточек {title ≤${cardTitle}, why ≤${cardWhy}, alt ≤${cardAlt}}: решение, почему так для этого объекта, что было бы иначе`,
  ),
  'pitch.benefits': pitchField(
    'benefits',
    'КП: почему это решение для вас',
    z.array(POINT).min(1).max(points),
    `массив 1–${points} пунктов {title ≤${pointTitle}, text ≤${pointText}}: блок «Почему мы» на листе условий`,
  ),
  'pitch.reset': field(
    'КП: вернуть автотексты',
    z.enum(['lead', 'key', 'benefits', 'all']),
    'lead | key | benefits | all',
    () => undefined,
    resetPitch,
  ),
  number: ownField('number', 'КП: номер', z.string().trim().max(30), 'текст'),
  validDays: ownField('validDays', 'КП: срок действия, дней', z.int().min(1).max(365), 'целое 1…365'),
  leadTime: ownField('leadTime', 'КП: срок', txt(term), 'например «6–8 недель с момента предоплаты»'),
  warranty: ownField('warranty', 'КП: гарантия', txt(term), 'текст'),
  service: ownField('service', 'КП: сервис', txt(term), 'текст', (kp) => kp.service ?? DEFAULT_SERVICE),
  contacts: ownField('contacts', 'КП: контакты', txt(term), 'текст'),
  stages: field(
    'КП: этапы оплаты',
    STAGES,
    'массив {pct, text}, сумма 100',
    (kp, scope) => kpStages(kp, scope?.()).map(({ pct, text }) => `${decimalText(pct)} % ${text}`),
    (kp, stages, scope) => withStages(kp, stages, scope?.()),
  ),
  included: listField('included', 'КП: входит в цену', kpIncluded),
  excluded: listField('excluded', 'КП: не входит в цену', kpExcluded),
  vatIncl: ownField('vatIncl', 'КП: цены с НДС', z.boolean(), 'да/нет', (kp) => kp.vatIncl !== false),
  priceView: ownField(
    'priceView',
    'КП: таблица цены',
    z.enum(['systems', 'spec']),
    'systems (по системам) | spec (полная спецификация)',
    (kp) => kp.priceView ?? 'systems',
  ),
  view3d: field(
    'КП: ракурс общего вида (3D на первом листе)',
    z.union([z.literal('auto'), CAMERA]),
    '"auto" — автоматический (со стороны агрегатов); или {az, el, zoom?, panX?, panY?}: az — откуда смотрим, угол в плане от оси X сцены против часовой, °; el — высота взгляда над горизонтом 3…89° (обычно 25–45); zoom 0,5…4 (1 — весь склад в кадре); panX, panY — сдвиг картинки в долях кадра. Один ракурс на все оформления КП; подписи помещений не трогает',
    (kp) => camText(kp.view3d?.cam),
    setView,
  ),
  showLinePrices: ownField('showLinePrices', 'КП: цены по строкам', z.boolean(), 'да/нет'),
};

/** The value as the schema stores it; else an error that starts with `title` and says what is wrong where. */
export function checked<Value>(
  schema: z.ZodType<Value>,
  value: unknown,
  title: string,
  whole = 'значение',
): Value {
  const result = schema.safeParse(value, { error: z.locales.ru().localeError });
  if (result.success) return result.data;
  const reasons = result.error.issues.flatMap(insideUnion);
  throw new Error(
    `${title}: ${reasons.map(({ path, message }) => `${path.join('.') || whole} — ${message}`).join('; ')}`,
  );
}

type Issue = Pick<z.core.$ZodIssue, 'path' | 'message'>;

/** Returns the errors inside the form of a union that fits as a whole: they help more than "none fits". */
function insideUnion(issue: z.core.$ZodIssue): readonly Issue[] {
  if (issue.code !== 'invalid_union') return [issue];
  return issue.errors.find((form) => form.every(({ path }) => path.length > 0)) ?? [issue];
}

function field<Value>(
  title: string,
  schema: z.ZodType<Value>,
  help: string,
  read: KpField['read'],
  write: (kp: KpState, value: Value, scope?: () => SoldScope) => KpState,
): KpField {
  return {
    title,
    help,
    read,
    write: (kp, value, scope) => write(kp, checked(schema, value, title), scope),
  };
}

function listField(list: ScopeList, title: string, read: typeof kpIncluded): KpField {
  return field(
    title,
    LINES,
    LINES_HELP,
    (kp, scope) => read(kp, scope?.()),
    (kp, lines, scope) => withOwnList(kp, list, lines, scope?.()),
  );
}

/** A field stored under its own name. */
function ownField<Key extends keyof KpState>(
  key: Key,
  title: string,
  schema: z.ZodType<NonNullable<KpState[Key]>>,
  help: string,
  read: KpField['read'] = (kp) => kp[key],
): KpField {
  return field(title, schema, help, read, (kp, value) => ({ ...kp, [key]: value }));
}

/** A text of the pitch; lists show their titles. */
function pitchField<Key extends 'lead' | 'keyTitle' | 'key' | 'benefits'>(
  key: Key,
  title: string,
  schema: z.ZodType<NonNullable<KpPitch[Key]>>,
  help: string,
): KpField {
  const read = ({ pitch }: KpState) => {
    const value = pitch?.[key];
    return Array.isArray(value) ? value.map((item) => item.title) : value;
  };
  return field(title, schema, help, read, (kp, value) => ({ ...kp, pitch: { ...kp.pitch, [key]: value } }));
}

/** Deletes texts of the engineer: the proposal then writes its own. */
function resetPitch(kp: KpState, part: 'lead' | 'key' | 'benefits' | 'all'): KpState {
  const { pitch, ...rest } = kp;
  if (part === 'all' || !pitch) return rest;
  const kept = { ...pitch };
  delete kept[part];
  if (part === 'key') delete kept.keyTitle;
  return { ...rest, pitch: kept };
}

/** Sets the camera by name. It holds with the canopy and without it; the labels of the rooms stay. */
function setView(kp: KpState, view: 'auto' | ViewCamera): KpState {
  const { view3d, ...rest } = kp;
  const { cam: _cam, by: _by, canopy: _canopy, ...kept } = view3d ?? {};
  if (view !== 'auto')
    return { ...rest, view3d: { ...kept, cam: normCam({ ...view, near: true }), by: 'ai' } };
  return Object.keys(kept).length > 0 ? { ...rest, view3d: kept } : rest;
}
