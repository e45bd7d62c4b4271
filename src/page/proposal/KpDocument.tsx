import {
  memo,
  type ReactNode,
  startTransition,
  useCallback,
  useDeferredValue,
  useEffect,
  useMemo,
  useState,
} from 'react';
import { createPortal } from 'react-dom';
import type { Prices } from '../../core/estimate/warehouseEstimate.ts';
import { workingRooms } from '../../core/project/workingRooms.ts';
import { withEngineer } from '../../core/proposal/company.ts';
import { DEFAULT_KP } from '../../core/proposal/kpDefaults.ts';
import type { KpKind } from '../../core/proposal/kpPdfName.ts';
import { sectionOn } from '../../core/proposal/kpSections.ts';
import type { KpState, ProjectState } from '../../core/records.ts';
import { daysLater, proposalDate } from '../../core/text/dates.ts';
import { useBrand } from '../company/brandContext.ts';
import { classes } from '../kit/classes.ts';
import { pageState } from '../kit/pageState.ts';
import { BesideWindow } from '../kit/print/PrintArea.tsx';
import { appendicesOf } from './engineering/context.ts';
import { TkpDocument } from './engineering/TkpDocument.tsx';
import './fonts.css';
import { type KpLook, kpLook } from './looks.ts';
import { PitchBanner } from './PitchBanner.tsx';
import { lastCounts, standingPages } from './pages/lastPages.ts';
import { PrintedSheets } from './pages/PrintedSheets.tsx';
import type { KpPageCounts } from './pages/pageKeeper.ts';
import { StandingPages } from './pages/StandingPages.tsx';
import { isSameContent, type ProposalContent } from './proposalContent.ts';
import {
  type KpEditHooks,
  ProposalContext,
  type ProposalInHand,
  useWrittenProposal,
} from './proposalInHand.ts';
import { ConstructionDrawings } from './sheets/ConstructionDrawings.tsx';
import { KpSheets } from './sheets/KpSheets.tsx';
import './sheets/sheets.css';
import type { AppendixEntry } from './sheets/sheetSet.ts';

export interface KpDocumentProps {
  project: ProjectState;
  prices: Prices;
  kind: KpKind;
  /** How the sheets are written on; absent on paper. */
  edit?: KpEditHooks | undefined;
}

const NO_APPENDICES: readonly AppendixEntry[] = [];

/** The proposal: on paper, or as sheets that the engineer writes on. */
export function KpDocument({ project, prices, kind, edit }: KpDocumentProps) {
  const { brand } = useBrand();
  const content = useMemo(
    () => ({ project: withEngineer(project, brand), prices, kind, brand }),
    [project, prices, kind, brand],
  );
  if (lookOf(content).base === 'eng') {
    return edit ? <ShownEngineering content={content} /> : <TkpDocument {...content} mode="doc" />;
  }
  if (edit) return <EditedDocument newest={content} edit={edit} />;
  return (
    <>
      <PrintedDocument content={content} />
      <Appendices content={content} />
      <Drawings content={content} />
    </>
  );
}

/** The sheets on paper; where they were made already, their pages at once. */
function PrintedDocument({ content }: { content: ProposalContent }) {
  const [standing] = useState(() => standingPages(content));
  if (!standing) return <CountedDocument content={content} />;
  return (
    <Sheets look={lookOf(content)}>
      <StandingPages pages={standing} />
    </Sheets>
  );
}

function CountedDocument({
  content,
  onPages,
}: {
  content: ProposalContent;
  onPages?: (pages: KpPageCounts) => void;
}) {
  const look = lookOf(content);
  const appendices = appendicesIn(content);
  const proposal = useMemo(() => pageState(inHand(content)), [content]);
  const draw = useCallback(
    (pages: KpPageCounts) => (
      <ProposalContext value={proposal}>
        <KpSheets kind={content.kind} look={look} pages={pages} appendices={appendices} />
      </ProposalContext>
    ),
    [proposal, content.kind, look, appendices],
  );
  return (
    <Sheets look={look}>
      <PrintedSheets key={look.id} look={look.id} content={content} draw={draw} onPages={onPages} />
    </Sheets>
  );
}

/**
 * The sheets with their fields and buttons. These do not print: a copy beside the window tells on which pages
 * everything will stand.
 */
function EditedDocument({ newest, edit }: { newest: ProposalContent; edit: KpEditHooks }) {
  const content = useCalmly(newest);
  const [standing] = useState(() => standingPages(newest));
  const [pages, setPages] = useState(() => lastCounts(newest.kind));
  const printed = useLater(content);
  // Once drawn, the copy goes along with every edit.
  const [isCounting, setCounting] = useState(!standing);
  if (!isCounting && printed && !isSameContent(standing!.content, printed)) setCounting(true);
  const look = lookOf(content);
  const appendices = appendicesIn(content);
  const proposal = useWrittenProposal(useMemo(() => inHand(content, edit), [content, edit]));
  return (
    <ProposalContext value={proposal}>
      {edit.askAi && <PitchBanner />}
      <Sheets look={look} editing>
        <KpSheets kind={content.kind} look={look} pages={pages} appendices={appendices} />
      </Sheets>
      {printed && <Appendices content={printed} onScreen />}
      {printed && <Drawings content={printed} />}
      {printed &&
        isCounting &&
        createPortal(
          <BesideWindow>
            <CountedDocument content={printed} onPages={setPages} />
          </BesideWindow>,
          document.body,
        )}
    </ProposalContext>
  );
}

/** The framed sheets. Nothing is written on them, so they may follow an edit a little later. */
function ShownEngineering({ content }: { content: ProposalContent }) {
  const shown = useLater(content);
  return shown && <TkpDocument {...shown} mode="doc" onScreen />;
}

/** The technical part, on framed sheets behind the sales sheets. */
const Appendices = memo(function Appendices(props: { content: ProposalContent; onScreen?: boolean }) {
  const { content, onScreen = false } = props;
  if (appendicesIn(content).length === 0) return null;
  return <TkpDocument {...content} mode="appendix" onScreen={onScreen} />;
});

/** The drawings of the construction part. Where appendices follow, these have the drawings in them. */
const Drawings = memo(function Drawings({ content }: { content: ProposalContent }) {
  const { project, prices, kind } = content;
  const isShown = kind === 'full' && lookOf(content).base === 'std' && sectionOn(kpOf(project), 'drawings');
  return (
    isShown && (
      <ConstructionDrawings
        chambers={workingRooms(project)}
        build={project.build}
        meta={project.meta}
        today={prices.now}
      />
    )
  );
});

function appendicesIn(content: ProposalContent): readonly AppendixEntry[] {
  return content.kind === 'full' && lookOf(content).base === 'mix' ? appendicesOf(content) : NO_APPENDICES;
}

function Sheets({ look, editing, children }: { look: KpLook; editing?: boolean; children: ReactNode }) {
  return (
    <div
      className={classes('paper kpd', editing && 'editing', look.base !== 'std' && 'kpd-mix')}
      data-style={look.id}
      style={look.vars}
    >
      {children}
    </div>
  );
}

function lookOf({ project }: ProposalContent): KpLook {
  return kpLook(project.cost?.kp.look);
}

function kpOf({ cost }: ProjectState): KpState {
  return cost?.kp ?? DEFAULT_KP;
}

function inHand({ project, prices, brand }: ProposalContent, edit?: KpEditHooks): ProposalInHand {
  const kp = kpOf(project);
  return {
    project,
    prices,
    kp,
    brand,
    date: proposalDate(prices.now),
    until: proposalDate(daysLater(prices.now, kp.validDays)),
    edit,
  };
}

/** What is written on the sheets shows on them at once; an edit beside them follows when there is time for it. */
function useCalmly(newest: ProposalContent): ProposalContent {
  const calm = useDeferredValue(newest);
  return calm.project.cost === newest.project.cost ? calm : newest;
}

const LATER_MS = 350;

/** The value once it has not changed for a moment, and only when there is time for it. At first there is none. */
function useLater<Value>(value: Value): Value | undefined {
  const [later, setLater] = useState<Value>();
  const isFirst = later === undefined;
  useEffect(() => {
    const timer = setTimeout(() => startTransition(() => setLater(value)), isFirst ? 0 : LATER_MS);
    return () => clearTimeout(timer);
  }, [value, isFirst]);
  return later;
}
