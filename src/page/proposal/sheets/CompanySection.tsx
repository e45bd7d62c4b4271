/*
 * Draws the part of the terms about the firm: the reasons to choose it, then its requisites with a
 * line for the signature. Both blocks read the proposal in hand, so they follow typing at once.
 * The record's edit hooks separate two modes: with them, empty blocks stay visible so that they
 * can be filled in, and without them a block with nothing to say disappears. Changes go back
 * through edit.change as patches of the kp record.
 */
import { kpRequisitesText, signatory } from '../../../core/proposal/company.ts';
import { typographyRu } from '../../../core/text/typography.ts';
import { useBrand } from '../../company/brandContext.ts';
import { LinkButton } from '../../kit/Button.tsx';
import { CheckBox } from '../../kit/fields/Switches.tsx';
import { openSettings } from '../../settings/openSettings.ts';
import { patchKp } from '../editing.ts';
import { useProposal } from '../proposalInHand.ts';
import { companyTold } from './companyTold.ts';
import { KpArea } from './fields.tsx';
import { columns, KpBlockTitle, KpLines } from './sheetParts.tsx';
import type { TermsSectionProps } from './termsParts.tsx';

/** Who makes it, and why it is worth a call. */
export function CompanySection(props: TermsSectionProps) {
  return (
    <>
      {props.heading}
      <WhyUs {...props} />
      <Requisites {...props} />
    </>
  );
}

/**
 * Limits the facts alone: five facts stand in three columns, two facts in two. Photos get one
 * column each.
 */
const MOST_COLUMNS = 3;

/** First what was written for this object, then what holds for the firm everywhere. */
function WhyUs({ on, hide }: TermsSectionProps) {
  // Read before the early return, as hooks must run in the same order on each drawing. Further
  // down, a fact whose big text has a Cyrillic letter is marked with data-word; for other facts
  // the value is undefined, because React would write false out as the text "false".
  const proposal = useProposal();
  const { edit } = proposal;
  const { benefits, facts, photos, hasReasons } = companyTold(proposal);
  // The switch wins in both modes. While editing, a block without reasons still appears, since it
  // carries the hint on where to enter them.
  if (!on('why') || (!edit && !hasReasons)) return null;
  return (
    <div className="kpd-block">
      <KpBlockTitle tools={hide('why')}>Почему мы</KpBlockTitle>
      {benefits.length > 0 && (
        <ul className="kpd-list kpd-benefits">
          {benefits.map(({ title, text }) => (
            <li key={title}>
              <b>{typographyRu(title)}</b> {typographyRu(text)}
            </li>
          ))}
        </ul>
      )}
      {facts.length > 0 && (
        <div className="kpd-co" style={columns(Math.min(MOST_COLUMNS, facts.length))}>
          {facts.map(({ big, title, text }) => (
            <div key={title}>
              <strong data-word={/[а-яё]/i.test(big) || undefined}>{typographyRu(big)}</strong>
              <p>
                <b>{typographyRu(title)}</b> {typographyRu(text)}
              </p>
            </div>
          ))}
        </div>
      )}
      {edit && <CompanyHint />}
      {photos.length > 0 && (
        <div className="kpd-photos" style={columns(photos.length)}>
          {photos.map(({ src, caption }) => (
            <figure key={src}>
              <img src={src} alt={caption || 'Фото компании'} />
              {caption && <figcaption>{typographyRu(caption)}</figcaption>}
            </figure>
          ))}
        </div>
      )}
    </div>
  );
}

function CompanyHint() {
  // The tick box depends on the photos of the brand, not on those shown in this proposal, so it
  // stays in place after it is unticked. An unset kp.photos counts as ticked; just an explicit
  // false turns it off.
  const { kp, brand, edit } = useProposal();
  // Without the right to edit the brand, the path to the settings is plain text instead of a link.
  const canEdit = useBrand().edit !== undefined;
  return (
    <p className="kpd-hint">
      {(brand.photos ?? []).length > 0 && (
        <CheckBox
          label="фото компании"
          checked={kp.photos !== false}
          onChange={(photos) => edit?.change(patchKp({ photos }))}
        />
      )}
      Факты, фото, логотип и реквизиты — одни на все КП:{' '}
      {canEdit ? (
        <LinkButton onClick={() => openSettings('kp')}>Настройки → КП</LinkButton>
      ) : (
        'Настройки → КП'
      )}
    </p>
  );
}

/**
 * The last resort for the placeholder, when the brand yields no requisites of its own.
 */
const NO_REQUISITES = 'ООО «…», ИНН …, КПП …, р/с … в банке …, БИК … (или заполните «Настройки → Компания»)';

function Requisites({ on, hide }: TermsSectionProps) {
  const proposal = useProposal();
  const { kp, brand, edit } = proposal;
  // The text to be read, used when the sheet is not edited. The field shows kp.requisites instead,
  // and its placeholder shows what the brand gives for an empty record, so the firm's text is not
  // mistaken for one typed here.
  const { requisites: text } = companyTold(proposal);
  if (!on('requisites') || (!edit && text === '')) return null;
  // The signature comes from the brand, even when the requisites above were typed by hand.
  const { post, name } = signatory(brand);
  return (
    <div className="kpd-block">
      <KpBlockTitle tools={hide('requisites')}>Реквизиты</KpBlockTitle>
      {edit ? (
        <KpArea
          label="Реквизиты"
          rows={4}
          placeholder={kpRequisitesText({}, brand) || NO_REQUISITES}
          value={kp.requisites ?? ''}
          onChange={(requisites) => edit.change(patchKp({ requisites }))}
        />
      ) : (
        <KpLines className="kpd-req" text={text} />
      )}
      <div className="kpd-sign">
        <span>
          {post} {'_'.repeat(20)} {name}
        </span>
        <span>М. П.</span>
      </div>
    </div>
  );
}
