import { typographyRu } from '../../../core/text/typography.ts';
import { patchPitchCard } from '../editing.ts';
import { useProposal } from '../proposalInHand.ts';
import { KpArea, KpInput } from './fields.tsx';
import { type SheetProps, sheetRef } from './sheetDoc.ts';
import { columns, KpBlockTitle } from './sheetParts.tsx';

/** What decides the project: as the engineer or the assistant wrote it, else the first of the decisions. */
export function KeyDecisions({ doc, m, on, hide }: SheetProps) {
  const { kp, edit } = useProposal();
  const { key: own = [], keyTitle } = kp.pitch ?? {};
  const isOwn = own.length > 0;
  const cards = isOwn ? own : m.key;
  if (!on('key') || cards.length === 0) return null;
  const title =
    (isOwn && keyTitle) ||
    (cards.length === 3 ? 'Три решения, которые определяют проект' : 'Решения, которые определяют проект');
  const { equip } = doc.appx;
  const where = equip ? `в приложении ${equip}` : sheetRef(doc, 'equipment');
  return (
    <div className="kpd-block">
      <KpBlockTitle note={on('summary') ? `все решения ${where}` : undefined} tools={hide('key')}>
        {typographyRu(title)}
      </KpBlockTitle>
      <div className="kpd-dec" style={columns(cards.length)}>
        {cards.map((card, i) => (
          <div key={i}>
            <span>{String(i + 1).padStart(2, '0')}</span>
            {isOwn && edit ? (
              <>
                <KpInput
                  className="kpd-dec-title"
                  label="Заголовок карточки"
                  value={card.title}
                  onChange={(text) => edit.change(patchPitchCard(i, { title: text }))}
                />
                <KpArea
                  label="Почему"
                  rows={4}
                  value={card.why}
                  onChange={(why) => edit.change(patchPitchCard(i, { why }))}
                />
                <KpArea
                  label="Иначе"
                  rows={3}
                  value={card.alt}
                  onChange={(alt) => edit.change(patchPitchCard(i, { alt }))}
                />
              </>
            ) : (
              <>
                <h4>{typographyRu(card.title)}</h4>
                <p>
                  {isOwn && <b>Почему </b>}
                  {typographyRu(card.why)}
                </p>
                {isOwn && card.alt && (
                  <p>
                    <b>Иначе </b>
                    {typographyRu(card.alt)}
                  </p>
                )}
              </>
            )}
          </div>
        ))}
      </div>
    </div>
  );
}
