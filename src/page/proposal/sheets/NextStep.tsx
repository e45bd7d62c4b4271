import { contactsLine, engineerContacts, kpContactsLine } from '../../../core/proposal/company.ts';
import { typographyRu } from '../../../core/text/typography.ts';
import { patchKp } from '../editing.ts';
import { useProposal } from '../proposalInHand.ts';
import { KpInput } from './fields.tsx';
import type { SheetProps } from './sheetDoc.ts';

/** What the customer does now, and whom he calls. */
export function NextStep({ doc, m }: SheetProps) {
  const { project, kp, brand, until, edit } = useProposal();
  const { engineer } = project.meta;
  const contacts = kpContactsLine(kp, brand);
  const tz = doc.sec('tz');
  const text = tz
    ? `Техническое задание — раздел ${tz} на листе ${doc.no('tz')}. Подпишите его, затем согласуем расстановку и фиксируем цену договором до ${until}.`
    : `Фиксируем цену договором до ${until}.`;
  const step = tz
    ? 'согласуйте техническое задание'
    : `согласуем ${m.cuts.length > 0 ? 'раскрой и сроки' : 'сроки'}`;
  return (
    <div className="kpd-end kpd-cta">
      <div>
        <h3>Следующий шаг: {step}</h3>
        <p>{typographyRu(text)}</p>
      </div>
      <div>
        {engineer && (
          <p>
            Инженер: <b>{engineer}</b>
          </p>
        )}
        {engineerContacts(project.meta, brand, contacts).map((own) => (
          <p key={own}>{own}</p>
        ))}
        {edit ? (
          <KpInput
            label="Контакты"
            placeholder={contactsLine(brand) || 'контакты компании'}
            value={kp.contacts}
            onChange={(contacts) => edit.change(patchKp({ contacts }))}
          />
        ) : (
          contacts.split(/\s[·|]\s/).map((part) => <p key={part}>{part}</p>)
        )}
      </div>
    </div>
  );
}
