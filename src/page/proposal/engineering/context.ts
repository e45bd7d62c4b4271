// What every section of the engineering proposal is written from.
import type { Estimate } from '../../../core/estimate/cost.ts';
import { DEFAULT_COST_SETTINGS } from '../../../core/estimate/cost.ts';
import type { Prices } from '../../../core/estimate/warehouseEstimate.ts';
import { memoByRef } from '../../../core/memo.ts';
import { estimateOf, kpBlocksOf, kpModelOf } from '../../../core/project/derived.ts';
import { type CompanyBrand, kpCompanyName } from '../../../core/proposal/company.ts';
import type { KpModel } from '../../../core/proposal/content/kpModel.ts';
import type { PrintedBlock } from '../../../core/proposal/content/priceRows.ts';
import { DEFAULT_KP } from '../../../core/proposal/kpDefaults.ts';
import type { KpKind } from '../../../core/proposal/kpPdfName.ts';
import { type KpNoteSection, type KpSectionId, kpSectionNote } from '../../../core/proposal/kpSections.ts';
import type { BuildSettings, KpState, ProjectState } from '../../../core/records.ts';
import { daysLater, proposalDate } from '../../../core/text/dates.ts';
import { type Construction, constructionOf } from '../sheets/construction.ts';
import { type AppendixEntry, sectionTest } from '../sheets/sheetSet.ts';
import { appendixList, type BuiltParts, type SectionPlan, type TkpMode, tkpSections } from './tkpSections.ts';

export interface TkpInput {
  project: ProjectState;
  /** The prices, with the day of the proposal. */
  prices: Prices;
  brand: CompanyBrand;
  kind: KpKind;
  mode: TkpMode;
}

export interface TkpContext extends TkpInput {
  kp: KpState;
  m: KpModel;
  estimate: Estimate;
  priceBlocks: readonly PrintedBlock[];
  vatPct: number;
  construction: Construction;
  plan: SectionPlan;
  isDoc: boolean;
  /** Everything that the long proposal has is shown. */
  isFull: boolean;
  /** Whether an item of `KP_SECTIONS` is shown. */
  on: (item: KpSectionId) => boolean;
  /** The engineer's note on an item, or "". */
  note: (item: KpNoteSection) => string;
  object: string;
  company: string;
  date: string;
  until: string;
}

export function tkpContext(input: TkpInput): TkpContext {
  const { project, prices, brand, kind, mode } = input;
  const { cost, build, meta } = project;
  const { settings = DEFAULT_COST_SETTINGS, kp = DEFAULT_KP } = cost ?? {};
  const m = kpModelOf(project, prices);
  const construction = constructionOf(m.chambers, build);
  const isDoc = mode === 'doc';
  const isFull = !isDoc || kind === 'full';
  return {
    ...input,
    kp,
    m,
    estimate: estimateOf(project, prices).res,
    priceBlocks: kpBlocksOf(project, prices),
    vatPct: settings.vatPct,
    construction,
    plan: tkpSections(m, kp, kind, builtParts(construction), mode),
    isDoc,
    isFull,
    on: sectionTest({ variant: isFull ? 'full' : 'short', off: kp.off }),
    note: (item) => kpSectionNote(kp, item),
    object: objectName(meta.name) || m.cover.title,
    company: kpCompanyName(kp, brand),
    date: proposalDate(prices.now),
    until: proposalDate(daysLater(prices.now, kp.validDays)),
  };
}

/** The appendices behind the sales sheets of the long proposal, as its contents name them. */
export function appendicesOf({
  project,
  prices,
}: Pick<TkpInput, 'project' | 'prices'>): readonly AppendixEntry[] {
  return appendicesOnce(kpModelOf(project, prices), project.cost?.kp.off, project.build);
}

/** The list of appendices: typing into the sheets leaves it the same. */
const appendicesOnce = memoByRef(
  (m: KpModel, off: KpState['off'], build: BuildSettings | undefined): readonly AppendixEntry[] =>
    appendixList(m, off ? { off } : {}, builtParts(constructionOf(m.chambers, build))),
);

function builtParts({ canopy, frames }: Construction): BuiltParts {
  return { canopy: canopy !== undefined, frame: frames.length > 0 };
}

const UNNAMED = 'Новый расчёт';

/** What the engineer called the project; nothing while it has the name that every new one has. */
function objectName(name: string): string {
  return name === UNNAMED ? '' : name.trim().replace(/\.$/, '');
}
