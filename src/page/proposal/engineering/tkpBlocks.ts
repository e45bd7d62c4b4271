// The whole engineering proposal as a list of blocks: sections in their order, with all numbers and keys.
import type { KpNumberedSection } from '../../../core/proposal/kpSheets.ts';
import type { TkpContext } from './context.ts';
import type { FigurePart, TablePart, TkpPart } from './parts.ts';
import { buildSection } from './sections/build.ts';
import { calcSection } from './sections/calc.ts';
import { customerSection } from './sections/customer.ts';
import { electricSection } from './sections/electric.ts';
import { envelopeSection } from './sections/envelope.ts';
import { equipSection } from './sections/equip.ts';
import { layoutSection } from './sections/layout.ts';
import { normsAppendix } from './sections/norms.ts';
import { paramsSection } from './sections/params.ts';
import { priceSection } from './sections/price.ts';
import { companySection, customSection, scopeSection, termsSection } from './sections/terms.ts';
import { tzSection } from './sections/tz.ts';
import type { TkpBlock, TkpFigure, TkpFlow, TkpNode, TkpTable } from './tkpBlock.ts';
import { NORMS_TITLE } from './tkpSections.ts';

const SECTIONS: Readonly<Record<KpNumberedSection, (context: TkpContext, no: string) => TkpPart[]>> = {
  customer: customerSection,
  params: paramsSection,
  tz: tzSection,
  calc: calcSection,
  equip: equipSection,
  layout: layoutSection,
  envelope: envelopeSection,
  electric: electricSection,
  build: buildSection,
  price: priceSection,
  custom: customSection,
  scope: scopeSection,
  terms: termsSection,
  company: companySection,
};

/** The heading of the norms, as the contents look for it. */
const NORMS_KEY = 'h-appx';

export function tkpBlocks(context: TkpContext): TkpBlock[] {
  const { plan, isDoc } = context;
  const next = counter();
  const sections = plan.list.flatMap((id, i) => {
    const no = plan.no(id);
    return [heading(id, context, plan.list[i - 1]), ...numberedBlocks(SECTIONS[id](context, no), no, next)];
  });
  const norms = plan.norms
    ? [
        appendixHeading(NORMS_KEY, plan.normsNo, 'справочное', NORMS_TITLE),
        ...numberedBlocks(normsAppendix(context), plan.normsNo, next),
      ]
    : [];
  return withHeadings([...(isDoc ? titlePart(context) : []), ...sections, ...norms]);
}

/** The blocks on whose pages the rows of the contents point to, in their order. */
export function contentsKeys(blocks: readonly TkpBlock[]): string[] {
  return blocks.flatMap((block) =>
    block.key === NORMS_KEY || (block.kind === 'flow' && block.sec) ? [block.key] : [],
  );
}

// ---------------------------------------------------------------- title and headings

function titlePart({ company, kp, object, m, date, until, plan }: TkpContext): TkpBlock[] {
  const rows = plan.list.map((id) => [plan.no(id), plan.title(id)]);
  if (plan.norms) rows.push(['', `Приложение ${plan.normsNo}. ${NORMS_TITLE}`]);
  return [
    flow('title', {
      draw: 'title',
      company,
      number: kp.number,
      object,
      lines: [m.cover.subtitle, kp.pitch?.lead ?? ''].filter(Boolean),
      dates: `от ${date}, действительно до ${until}`,
    }),
    { ...flow('toc-h', { draw: 'contents' }), keepNext: true },
    {
      kind: 'table',
      key: 'toc',
      size: 'a4',
      cls: 'contents',
      noHead: true,
      cols: [
        { h: '', w: 8 },
        { h: '', w: 82 },
        { h: '', w: 10, a: 'r' },
      ],
      rows: rows.map((cells) => ({ c: [...cells, PAGE_PLACE] })),
    },
  ];
}

/** Stands for a page number while nobody knows it. */
const PAGE_PLACE = '00';

function heading(id: KpNumberedSection, { plan, isDoc }: TkpContext, before?: KpNumberedSection): TkpFlow {
  const no = plan.no(id);
  const title = plan.title(id);
  if (!isDoc) return { ...appendixHeading(`h-${id}`, no, 'обязательное', title), sec: id };
  return {
    ...flow(`h-${id}`, { draw: 'section', no, title }),
    keepNext: true,
    sec: id,
    // The terms of reference are signed: they have pages of their own.
    ...((id === 'tz' || before === 'tz') && { breakBefore: true }),
  };
}

function appendixHeading(
  key: string,
  no: string,
  status: 'обязательное' | 'справочное',
  title: string,
): TkpFlow {
  return { ...flow(key, { draw: 'appendix', no, status, title }), keepNext: true, breakBefore: true };
}

/** The blocks, of which a chain of headings starts a new page together. */
function withHeadings(blocks: readonly TkpBlock[]): TkpBlock[] {
  const moved = [...blocks];
  for (let i = moved.length - 2; i >= 0; i--) {
    const [block, next] = [moved[i]!, moved[i + 1]!];
    if (block.kind !== 'flow' || !block.keepNext) continue;
    const breaks = next.kind === 'flow' && next.breakBefore === true;
    moved[i] = { ...block, size: next.size, ...(breaks && { breakBefore: true }) };
    if (breaks) {
      const { breakBefore: _, ...rest } = next;
      moved[i + 1] = rest;
    }
  }
  return moved;
}

// ---------------------------------------------------------------- numbers and keys

type Counter = (prefix: string) => string;

function counter(): Counter {
  let count = 0;
  return (prefix) => `${prefix}-${++count}`;
}

const PREFIXES: Partial<Record<TkpNode['draw'], string>> = { subheading: 'h2', paragraph: 'p', note: 'n' };

/** The parts of a section with their numbers. A table without rows has neither a number nor a place. */
function numberedBlocks(parts: readonly TkpPart[], section: string, next: Counter): TkpBlock[] {
  let tables = 0;
  let figures = 0;
  const tableOf = ({ part: _, ...content }: TablePart): TkpTable => ({
    kind: 'table',
    key: next('t'),
    size: 'a4',
    no: `${section}.${++tables}`,
    ...content,
  });
  const figureOf = ({ title, drawing, note }: FigurePart): TkpFigure => ({
    no: `${section}.${++figures}`,
    title,
    drawing,
    ...(note && { note }),
  });
  return parts.flatMap((part): TkpBlock[] => {
    if (part.part === 'table') return part.rows.length > 0 ? [tableOf(part)] : [];
    if (part.part === 'flow') {
      const { node, keepNext, key = next(PREFIXES[node.draw] ?? 'p') } = part;
      return [{ ...flow(key, node), ...(keepNext && { keepNext }) }];
    }
    const { title, fill, isSheet, tables: own } = part;
    const figure = figureOf(part);
    const node: TkpNode = own
      ? { draw: 'sheet', figure, tables: own.filter(({ rows }) => rows.length > 0).map(tableOf) }
      : { draw: 'figure', figure };
    return [
      {
        ...flow(next(own ? 's' : 'f'), node),
        ...(fill ? { fill } : { scalable: true }),
        ...(isSheet && { sheet: title }),
      },
    ];
  });
}

function flow(key: string, node: TkpNode): TkpFlow {
  return { kind: 'flow', key, size: 'a4', node };
}
