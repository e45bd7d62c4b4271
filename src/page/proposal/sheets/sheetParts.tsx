// What all sales sheets are made of. `sheets.css` draws them, and the paginator reads their classes: `kpd-sheet` with
// `data-sheet`, its `kpd-body`, the titles with `data-sec`, the page number `kpd-pg`, and those in the contents, `kpd-at`.
import { type CSSProperties, Fragment, type ReactNode } from 'react';
import { type CompanyBrand, kpContactsLine } from '../../../core/proposal/company.ts';
import type { DecisionCard } from '../../../core/proposal/content/groups.ts';
import {
  KP_SECTION_TITLES,
  type KpNumberedSection,
  type KpSheetId,
} from '../../../core/proposal/kpSheets.ts';
import { money } from '../../../core/text/numbers.ts';
import { typographyRu } from '../../../core/text/typography.ts';
import { classes } from '../../kit/classes.ts';
import { useProposal } from '../proposalInHand.ts';
import type { SheetDoc, SheetProps } from './sheetDoc.ts';

export interface KpSheetProps {
  doc: SheetDoc;
  id: KpSheetId;
  /** The first sheet, which has no running header. */
  cover?: boolean;
  children: ReactNode;
}

/** One sheet. What does not fit on its page goes on over further ones when it is printed. */
export function KpSheet({ doc, id, cover = false, children }: KpSheetProps) {
  const { kp, brand } = useProposal();
  const pages = doc.pages?.[id] ?? 1;
  return (
    <section
      className={classes('kpd-sheet', cover && 'kpd-cover')}
      data-sheet={id}
      style={pages > 1 ? { containIntrinsicHeight: `auto ${pages * 297}mm` } : undefined}
    >
      {pages > 1 && (
        <p className="kpd-pages" role="note" data-tip={PAGES_TIP}>
          При печати этот лист займёт {pages} {pages < 5 ? 'страницы' : 'страниц'}
        </p>
      )}
      {!cover && <RunningHeader />}
      <div className="kpd-body">{children}</div>
      <footer className="kpd-rf">
        <span>{kpContactsLine(kp, brand)}</span>
        <span className="kpd-pg">{`${doc.no(id)} / ${doc.total}`}</span>
      </footer>
    </section>
  );
}

const PAGES_TIP =
  'Лист не уместился на одну страницу даже ужатым: при печати он делится на страницы со своими колонтитулами, таблицы — с повтором шапки. Число страниц посчитано по печатному виду (поля ввода и кнопки не печатаются). Чтобы уместился, сократите тексты или скройте блок.';

function RunningHeader() {
  const { kp, brand, date, project } = useProposal();
  const { number } = kp;
  const { customer } = project.meta;
  return (
    <header className="kpd-rh">
      <KpLogo brand={brand} size="sm" />
      <span className="kpd-rh-r">
        <b>КП{number && ` № ${number}`}</b>
        {` · ${date}`}
        {customer && ` · ${customer}`}
      </span>
    </header>
  );
}

/** The company's logo, or its name while it has none. */
export function KpLogo({ brand, size }: { brand: CompanyBrand; size: 'sm' | 'lg' }) {
  const name = brand.name?.trim() ?? '';
  const look = `kpd-logo kpd-logo-${size}`;
  if (brand.logo) {
    return (
      <span className={look}>
        <img src={brand.logo} alt={name || 'Логотип'} />
      </span>
    );
  }
  return name ? <span className={classes(look, 'kpd-logo-text')}>{name}</span> : null;
}

// ---------------------------------------------------------------- headings

export interface KpSheetTitleProps {
  doc: SheetDoc;
  id: KpSheetId;
  sec?: KpNumberedSection;
  title?: string | undefined;
  lead?: string | undefined;
  kicker?: string;
  /** The section began on an earlier sheet. */
  cont?: boolean;
}

/** The title at the top of a sheet. */
export function KpSheetTitle({ doc, id, sec, title, lead, kicker, cont = false }: KpSheetTitleProps) {
  const number = sec && doc.sec(sec);
  const continued = cont && number ? `раздел ${number}, продолжение` : undefined;
  const line = [`Лист ${doc.no(id)}`, continued ?? kicker].filter(Boolean).join(' · ');
  return (
    <div className="kpd-title" data-sec={cont ? undefined : sec}>
      <p className="kpd-kicker">{typographyRu(line)}</p>
      <Heading number={cont ? undefined : number} sec={sec} title={title} />
      {lead && <p className="kpd-lead">{typographyRu(lead)}</p>}
    </div>
  );
}

export interface KpSectionHeadProps {
  doc: SheetDoc;
  sec: KpNumberedSection;
  title?: string | undefined;
  lead?: string | undefined;
  tools?: ReactNode;
}

/** The heading of a numbered section that begins inside a sheet. */
export function KpSectionHead({ doc, sec, title, lead, tools }: KpSectionHeadProps) {
  return (
    <div className="kpd-sec" data-sec={sec}>
      <Heading number={doc.sec(sec)} sec={sec} title={title} tools={tools} />
      {lead && <p className="kpd-lead">{typographyRu(lead)}</p>}
    </div>
  );
}

export interface KpSectionStartProps extends Pick<SheetProps, 'doc'>, Omit<KpSectionHeadProps, 'doc'> {
  id: KpSheetId;
  /** The section opens the sheet. */
  first: boolean;
}

export function KpSectionStart({ id, first, tools, ...section }: KpSectionStartProps) {
  return first ? <KpSheetTitle id={id} {...section} /> : <KpSectionHead tools={tools} {...section} />;
}

function Heading({
  number,
  sec,
  title,
  tools,
}: {
  number: number | undefined;
  sec: KpNumberedSection | undefined;
  title: string | undefined;
  tools?: ReactNode;
}) {
  const text = title ?? (sec ? KP_SECTION_TITLES[sec] : '');
  return (
    <h2>
      {number && `${number}.\u00a0`}
      {typographyRu(text)}
      {tools}
    </h2>
  );
}

/** The heading of a block. */
export function KpBlockTitle({
  children,
  note,
  tools,
}: {
  children: ReactNode;
  note?: string | undefined;
  tools?: ReactNode;
}) {
  return (
    <h3 className="kpd-h3">
      {children}
      {note && <small>{typographyRu(note)}</small>}
      {tools}
    </h3>
  );
}

// ---------------------------------------------------------------- texts and tiles

/** An amount of money in a table; `sign` stands before it. */
export function KpSum({ value, sign = '' }: { value: number; sign?: string }) {
  return (
    <span className="kpd-sum">
      {sign}
      {money(value)}
    </span>
  );
}

/** The style of a block with so many equal columns. */
export function columns(n: number): CSSProperties {
  return { '--n': n } as CSSProperties;
}

const TILES_IN_ROW = 3;

/** Decisions as tiles. A row of them stays whole: many tiles go on over the next page. */
export function KpDecisionTiles({ rows }: { rows: readonly DecisionCard[] }) {
  const lines = Array.from({ length: Math.ceil(rows.length / TILES_IN_ROW) }, (_, i) =>
    rows.slice(i * TILES_IN_ROW, (i + 1) * TILES_IN_ROW),
  );
  return lines.map((line) => (
    <div key={keyOf(line[0]!)} className="kpd-dtiles">
      {line.map((card) => (
        <div key={keyOf(card)} className="kpd-dtile">
          <div className="kpd-dtile-k">
            {typographyRu(card.title)}
            {card.scope && <div>{typographyRu(card.scope)}</div>}
          </div>
          <div className="kpd-dtile-v">{typographyRu(card.val)}</div>
        </div>
      ))}
    </div>
  ));
}

function keyOf({ id, scope }: DecisionCard): string {
  return `${id} ${scope}`;
}

/** A text whose runs between double asterisks are bold. */
export function KpRichText({ text }: { text: string }) {
  const runs = typographyRu(text).split(/\*\*(.+?)\*\*/s);
  return runs.map((run, i) => (i % 2 ? <b key={i}>{run}</b> : <Fragment key={i}>{run}</Fragment>));
}

/** Points to the engineering appendices: pairs of an appendix and what is in it. */
export function KpAppendixRefs({
  a,
  items,
}: {
  a: SheetDoc['appx'];
  items: readonly (readonly [id: KpNumberedSection, topic: string])[];
}) {
  const known = items.filter(([id]) => a[id]);
  if (known.length === 0) return null;
  return (
    <p className="kpd-appref">
      Подробно{' '}
      {known.map(([id, topic]) => (
        <span key={id}>{typographyRu(`${topic} — приложение ${a[id]}`)}</span>
      ))}
    </p>
  );
}

/** Lines of a typed text, each an element of its own, so that a long text may go on over the next page. */
export function KpLines({ text, className }: { text: string; className?: string }) {
  return (
    <div className={className}>
      {text.split('\n').map((line, i) => (
        <p key={i}>{typographyRu(line) || '\u00a0'}</p>
      ))}
    </div>
  );
}
