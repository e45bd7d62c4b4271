import { kpCompanyName } from '../../../core/proposal/company.ts';
import type { KpModel } from '../../../core/proposal/content/kpModel.ts';
import { typographyRu } from '../../../core/text/typography.ts';
import { Wheel } from '../../kit/Wheel.tsx';
import { ObjectImage } from '../../scene/lit/ObjectImage.tsx';
import { COVER_PICTURE } from '../coverPicture.ts';
import { patchKp, patchPitch } from '../editing.ts';
import { type ProposalInHand, useProposal } from '../proposalInHand.ts';
import { Contents } from './Contents.tsx';
import { CoverPrice } from './CoverPrice.tsx';
import { KpArea, KpInput } from './fields.tsx';
import type { SheetProps } from './sheetDoc.ts';
import { KpLogo, KpSectionHead, KpSheet } from './sheetParts.tsx';

/** The first sheet: what is offered, to whom, for how much and until when. */
export function CoverSheet(props: SheetProps) {
  const { doc, m, on, hide } = props;
  const proposal = useProposal();
  const { project, kp, brand, date, until, edit } = proposal;
  return (
    <KpSheet doc={doc} id="cover" cover>
      <header className="kpd-head">
        <KpLogo brand={brand} size="lg" />
        <p className="kpd-doc">
          <b>
            Коммерческое предложение <ProposalNumber />
          </b>
          <span>{typographyRu(`от ${date} · действует до ${until}`)}</span>
        </p>
      </header>
      <div className="kpd-hero">
        <h1>
          {unbroken(typographyRu(m.cover.title))}
          <small>{typographyRu(m.cover.subtitle)}</small>
        </h1>
        <Lead auto={m.cover.lead} />
      </div>
      <KpSectionHead doc={doc} sec="customer" />
      <dl className="kpd-kv kpd-kv2">
        {customerRows(m, proposal).map(
          ([title, value]) =>
            (value || doc.editing) && (
              <div key={title}>
                <dt>{title}</dt>
                <dd>{value ? typographyRu(value) : <i>задаётся в реквизитах объекта</i>}</dd>
              </div>
            ),
        )}
      </dl>
      <CoverPrice m={m} />
      {on('model3d') && (
        <figure className="kpd-view">
          {edit?.turnPicture && (
            <button type="button" className="kpd-x kpd-turn" data-tip={TURN_TIP} onClick={edit.turnPicture}>
              ↻ Ракурс{kp.view3d && ' · задан'}
            </button>
          )}
          <div className="kpd-picture">
            <ObjectImage
              chambers={m.chambers}
              build={project.build}
              view3d={kp.view3d}
              alt="Общий вид склада"
              {...COVER_PICTURE}
            />
          </div>
          {edit && (
            <span className="kpd-drawing">
              <Wheel />
            </span>
          )}
          <PictureLegend m={m} />
          {hide('model3d')}
        </figure>
      )}
      <Contents {...props} />
    </KpSheet>
  );
}

function ProposalNumber() {
  const { kp, edit } = useProposal();
  if (!edit) return kp.number && `№\u00a0${kp.number}`;
  return (
    <>
      №{' '}
      <KpInput
        label="Номер предложения"
        placeholder="номер"
        value={kp.number}
        onChange={(number) => edit.change(patchKp({ number }))}
      />
    </>
  );
}

/** The subtitle of the first sheet, written for this object by the engineer or the assistant, else by the program. */
function Lead({ auto }: { auto: string }) {
  const { kp, edit } = useProposal();
  const own = kp.pitch?.lead;
  if (edit && own !== undefined) {
    return (
      <KpArea
        label="Подзаголовок первого листа"
        rows={3}
        value={own}
        onChange={(lead) => edit.change(patchPitch((pitch) => ({ ...pitch, lead })))}
      />
    );
  }
  const text = own ?? auto;
  return text && <p>{typographyRu(text)}</p>;
}

const UNNAMED = 'Новый расчёт';

function customerRows(m: KpModel, { project, kp, brand }: ProposalInHand): [title: string, value: string][] {
  const { customer, contact, phone, name, address, engineer } = project.meta;
  const listed = (...texts: (string | undefined)[]) => texts.filter((text) => text?.trim()).join(', ');
  const object = name.trim().replace(/\.$/, '');
  return [
    ['Заказчик', customer],
    ['Контактное лицо', listed(contact, phone && unbroken(phone.replaceAll(' ', '\u00a0')))],
    ['Объект', object && object !== UNNAMED ? object : m.cover.title],
    ['Адрес объекта', address?.trim() || m.object.city],
    ['Исполнитель', listed(kpCompanyName(kp, brand), engineer && `инженер ${engineer}`)],
  ];
}

/** A text in which no line ends at a hyphen. */
function unbroken(text: string): string {
  return text.replaceAll('-', '\u2060-\u2060');
}

// ---------------------------------------------------------------- the picture

const TURN_TIP = 'Повернуть, приблизить, подвинуть или скрыть подписи — для всех оформлений КП';

function PictureLegend({ m: { cold, existing } }: Pick<SheetProps, 'm'>) {
  const isAny = (test: (t: number) => boolean) => cold.some(({ c }) => test(c.input.room.tRoom));
  const rows = [
    isAny((t) => t < 0) && ['frozen', 'камеры с минусовой температурой'],
    isAny((t) => t >= 0) && ['chilled', 'с плюсовой'],
    cold.length > 0 && ['units', 'агрегаты'],
    cold.length > 0 && ['routes', 'трассы'],
    existing.length > 0 && ['existing', 'существующие помещения'],
  ].filter((row) => row !== false);
  return (
    <figcaption className="kpd-legend">
      {rows.map(([kind, title]) => (
        <span key={kind} data-kind={kind}>
          {title}
        </span>
      ))}
    </figcaption>
  );
}
