// What the prices and the proposal of a project from a file may hold.
import { DEFAULT_COST_SETTINGS } from '../../estimate/cost.ts';
import { DEFAULT_KP } from '../../proposal/kpDefaults.ts';
import type {
  ChosenFor,
  CostSettings,
  KpExtraLine,
  KpPitch,
  KpState,
  KpView3d,
  LabelOverride,
  PriceChoice,
  ProjectCost,
  RememberedPrice,
  Stage,
  ViewCamera,
} from '../../records.ts';
import { each, like, list, must, number, record, table, text, yesNo } from './mending.ts';

const any = number();
/** A record of texts, of which an empty one stands in for any that is missing. */
export const texts = (...keys: string[]) =>
  record(each(text, ...keys), () => Object.fromEntries(keys.map((key) => [key, ''])));

export const storedSettings = record<CostSettings>({
  ...like(DEFAULT_COST_SETTINGS),
  installPanels: list(record(each(any, 'thicknessMm', 'perM2'), must('thicknessMm', 'perM2'))),
  rates: table(any),
  ...each(any, 'roofInstallFactor', 'gasTightInstallPct'),
});

const extraLine = record<KpExtraLine>(
  { ...each(text, 'id', 'title', 'unit'), ...each(any, 'qty', 'price'), option: yesNo },
  ({ title = '' }) => ({ id: title, title: '', qty: 1, unit: 'шт', price: 0 }),
);

/** Longest term, days: no calendar goes further than that. */
const MOST_DAYS = 36_500;

export const storedKp = record<KpState>({
  ...like(DEFAULT_KP),
  validDays: number(1, MOST_DAYS),
  ...each(text, 'service', 'priceView', 'look', 'requisites'),
  ...each(yesNo, 'vatIncl', 'photos'),
  ...each(list(text), 'included', 'excluded', 'off', 'hidden'),
  usual: record(each(table(text), 'included', 'excluded')),
  stages: list(record<Stage>({ pct: any, text }, must('pct', 'text'))),
  texts: table(text),
  sections: list(texts('id', 'title', 'text', 'version')),
  extra: list(extraLine),
  pitch: record<KpPitch>({
    ...each(text, 'lead', 'keyTitle', 'by', 'at', 'basis'),
    key: list(texts('title', 'why', 'alt')),
    benefits: list(texts('title', 'text')),
  }),
  view3d: record<KpView3d>({
    cam: record<ViewCamera>(
      { ...each(any, 'az', 'el', 'zoom', 'panX', 'panY'), near: yesNo },
      must('az', 'el'),
    ),
    canopy: yesNo,
    by: text,
    labels: table(record<LabelOverride>({ hide: yesNo, off: list(any) })),
  }),
  company: list(texts('big', 'title', 'text')),
});

const rememberedPrice = { ...each(text, 'supplier', 'sku', 'size'), included: yesNo };
/** Remembered articles of the firm by match key. */
export const storedMemory = table(record({ ...rememberedPrice, before: record(rememberedPrice) }));

export const storedCost = record<ProjectCost>({
  settings: storedSettings,
  choices: table(
    record<PriceChoice>({
      ...each(text, 'supplier', 'sku'),
      manualPrice: any,
      included: yesNo,
      chosenFor: record<ChosenFor>(
        { ...each(text, 'title', 'spec', 'model'), cost: any },
        must('title', 'spec'),
      ),
    }),
  ),
  remembered: table(record<RememberedPrice>(rememberedPrice)),
  amounts: table(table(any)),
  kp: storedKp,
});
