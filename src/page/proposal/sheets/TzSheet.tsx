import { memo } from 'react';
import { initials } from '../../../core/proposal/company.ts';
import { typographyRu } from '../../../core/text/typography.ts';
import { useProposal } from '../proposalInHand.ts';
import type { SheetProps } from './sheetDoc.ts';
import { KpBlockTitle, KpSheet, KpSheetTitle } from './sheetParts.tsx';

/** The terms of reference, to be signed by the customer. */
export const TzSheet = memo(function TzSheet({ doc, m, hide, note }: SheetProps) {
  return (
    <KpSheet doc={doc} id="tz">
      <KpSheetTitle doc={doc} id="tz" sec="tz" />
      {doc.editing && <KpBlockTitle tools={hide('basis')}>Исходные данные</KpBlockTitle>}
      <table className="kpd-tbl kpd-inp">
        {m.inputs
          .filter(({ rows }) => rows.length > 0)
          .map(({ k: kind, title, rows }) => (
            <tbody key={kind}>
              <tr className="kpd-r-grp kpd-r-ig">
                <td colSpan={2}>
                  <span className={`kpd-srct kpd-srct-${kind}`}>{title}</span>
                </td>
              </tr>
              {rows.map(({ k, v, scope }, i) => (
                <tr key={i} className={rows[i + 1]?.k === '' ? 'kpd-r-more' : undefined}>
                  <td>{k}</td>
                  <td>
                    {scope && <span className="kpd-scope">{typographyRu(`${scope}: `)}</span>}
                    {typographyRu(v)}
                  </td>
                </tr>
              ))}
            </tbody>
          ))}
      </table>
      {note('basis')}
      <Signatures />
    </KpSheet>
  );
});

function Signatures() {
  const { project } = useProposal();
  return (
    <div className="kpd-sign kpd-sign-tz">
      <span>ТЗ согласовано. Заказчик {'_'.repeat(20)}</span>
      <span>
        Исполнитель {'_'.repeat(20)} {initials(project.meta.engineer)}
      </span>
      <span>«___» ____________ 20___ г.</span>
    </div>
  );
}
