/*
 * Builds the table of contents from the sections that the document really has, then adds the norms
 * and one closing row. That last row names the engineering appendices or, in a shorter proposal
 * without them, says what the full version holds. Numbers and pages are asked of the sheet
 * document, so they follow the current set of sheets.
 */
import {
  KP_NUMBERED_SECTIONS,
  KP_SECTION_TITLES,
  layoutSectionTitle,
} from '../../../core/proposal/kpSheets.ts';
import { typographyRu } from '../../../core/text/typography.ts';
import { joinAnd, upperFirst } from '../../../core/text/words.ts';
import { useProposal } from '../proposalInHand.ts';
import { constructionOf, constructionTitle } from './construction.ts';
import type { SheetDoc, SheetProps } from './sheetDoc.ts';
import { customSections, customTitle } from './sheetSet.ts';

interface ContentsRow {
  /**
   * Left out for the norms and for the pointer to the full version.
   */
  no?: string;
  /**
   * Also the key of the row, so no two rows may share it.
   */
  title: string;
  page?: number | undefined;
}

/** The contents: where everything stands. */
export function Contents({ doc, m, build }: SheetProps) {
  const { kp } = useProposal();
  // The three titles that depend on content come after the spread, because later keys replace the
  // fixed ones.
  const titles: Record<string, string> = {
    ...KP_SECTION_TITLES,
    layout: layoutSectionTitle(m),
    custom: customTitle(customSections(kp, doc.kind)),
    build: constructionTitle(constructionOf(m.chambers, build)),
  };
  const norms = doc.no('appendix');
  // A section for which doc.sec gives no number is dropped, and the rest keep the order of
  // KP_NUMBERED_SECTIONS.
  const rows: ContentsRow[] = [
    ...KP_NUMBERED_SECTIONS.filter(doc.sec).map((id) => ({
      no: `${doc.sec(id)}.`,
      title: titles[id]!,
      page: doc.pageOf(id),
    })),
    ...(norms ? [{ title: 'Приложение: нормы и границы точности', page: norms }] : []),
    ...closingRow(doc, m),
  ];
  return (
    <div className="kpd-toc">
      <h3 className="kpd-h3">Содержание</h3>
      <ol>
        {rows.map(({ no, title, page }) => (
          <li key={title}>
            <span>{no}</span>
            <span>{typographyRu(title)}</span>
            <span className="kpd-at">{page}</span>
          </li>
        ))}
      </ol>
    </div>
  );
}

/** The appendices, or where what is missing here can be found. */
function closingRow({ appendices, variant, kind, isCombined }: SheetDoc, m: SheetProps['m']): ContentsRow[] {
  // Appendices are taken to be in order, as the range is made from the first and the last: numbers
  // 1, 2 and 3 give «1–3», a single one just its own number.
  const [first] = appendices;
  if (first) {
    const last = appendices.at(-1)!;
    const isOne = first === last;
    const names = appendices.map(({ short }) => short).join(', ');
    return [
      {
        no: isOne ? first.no : `${first.no}–${last.no}`,
        title: `${isOne ? 'Приложение' : 'Приложения'} в инженерном формате: ${names}`,
      },
    ];
  }
  // A full proposal has nothing to point to.
  if (variant === 'full' || kind === 'full') return [];
  const where = isCombined ? 'приложениями в' : 'в';
  const isCold = m.cold.length > 0;
  // Lists just what the project has. With a calculation, schemes and cuts it holds «расчёт»,
  // «расстановка», «схемы», «раскрой»; without cold rooms the last becomes «раскрой панелей», as
  // no calculation stands before it.
  const what = [
    ...(isCold ? ['расчёт'] : []),
    ...(m.schemes.length > 0 ? ['расстановка', 'схемы'] : []),
    ...(m.cuts.length > 0 ? [isCold ? 'раскрой' : 'раскрой панелей'] : []),
  ];
  if (what.length === 0) return [];
  return [{ title: `${upperFirst(joinAnd(what))} — ${where} развёрнутой версии КП` }];
}
