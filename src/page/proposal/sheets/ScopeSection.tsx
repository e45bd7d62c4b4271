import type { NeedItem } from '../../../core/proposal/content/needs.ts';
import { kpExcluded, kpIncluded, withOwnList } from '../../../core/proposal/kpLists.ts';
import { unlessSold } from '../../../core/proposal/ownLines.ts';
import { typographyRu } from '../../../core/text/typography.ts';
import { useProposal } from '../proposalInHand.ts';
import { sheetRef } from './sheetDoc.ts';
import { KpBlockTitle } from './sheetParts.tsx';
import { KpListEditor, type TermsSectionProps } from './termsParts.tsx';

/** What the price includes, what it does not, and what the customer has to prepare. */
export function ScopeSection({ doc, m, on, hide, heading }: TermsSectionProps) {
  const { kp, edit } = useProposal();
  return (
    <>
      {heading}
      {on('scope') && (
        <>
          <div className="kpd-cols2">
            <div>
              <KpBlockTitle tools={hide('scope')}>Входит в цену</KpBlockTitle>
              <KpListEditor
                label="Входит в цену"
                items={kpIncluded(kp, m.scope)}
                editing={doc.editing}
                onChange={(included) =>
                  edit?.change((now) => withOwnList(now, 'included', included, m.scope))
                }
              />
            </div>
            <div>
              <KpBlockTitle>Не входит{unlessSold(kp)}</KpBlockTitle>
              <KpListEditor
                label="Не входит"
                items={kpExcluded(kp, m.scope)}
                editing={doc.editing}
                no
                onChange={(excluded) =>
                  edit?.change((now) => withOwnList(now, 'excluded', excluded, m.scope))
                }
              />
            </div>
          </div>
          {doc.editing && (
            <p className="kpd-hint">
              По одному пункту в строке. Списки сохраняются и переходят в следующие КП, кроме обещанных
              количеств вроде «12 шт». От списка «Не входит» зависит блок «Что нужно от вас».
            </p>
          )}
        </>
      )}
      {on('need') && m.needs.length > 0 && (
        <div className="kpd-block">
          <KpBlockTitle
            note={doc.no('layout') ? `привязки агрегатов ${sheetRef(doc, 'layout')}` : 'цифры из расчёта'}
            tools={hide('need')}
          >
            Что нужно от вас к началу монтажа{unlessSold(kp)}
          </KpBlockTitle>
          <div className="kpd-needs" style={{ gridTemplateColumns: widthsFor(m.needs) }}>
            {m.needs.map(({ title, text }) => (
              <p key={title} className="kpd-box">
                <b>{typographyRu(title)}.</b> {typographyRu(text)}
              </p>
            ))}
          </div>
        </div>
      )}
    </>
  );
}

const MOST_COLUMNS = 3;

/** Widths of the columns. Longer texts get wider ones: in equal ones a long text stands beside much empty paper. */
function widthsFor(needs: readonly NeedItem[]): string {
  return needs
    .slice(0, MOST_COLUMNS)
    .map(({ text }) => `minmax(0, ${Math.sqrt(text.length)}fr)`)
    .join(' ');
}
