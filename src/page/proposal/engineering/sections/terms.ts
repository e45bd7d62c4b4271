import {
  engineerContacts,
  kpContactsLine,
  kpRequisitesText,
  signatory,
} from '../../../../core/proposal/company.ts';
import {
  DEFAULT_SERVICE,
  kpCompanyFacts,
  kpStages,
  kpWarranty,
} from '../../../../core/proposal/kpDefaults.ts';
import { kpExcluded, kpIncluded } from '../../../../core/proposal/kpLists.ts';
import { unlessSold } from '../../../../core/proposal/ownLines.ts';
import { num } from '../../../../core/text/numbers.ts';
import { upperFirst } from '../../../../core/text/words.ts';
import { customSections } from '../../sheets/sheetSet.ts';
import type { TkpContext } from '../context.ts';
import { numbered, pairs, paragraphs, subheading, type TablePart, type TkpPart, table } from '../parts.ts';

/** What the engineer wrote in sections of his own. */
export function customSection({ kp, kind }: TkpContext, no: string): TkpPart[] {
  const sections = customSections(kp, kind);
  return sections.flatMap(({ title, text }, i) => [
    ...(sections.length > 1 && title.trim() ? [subheading(`${no}.${i + 1}`, title)] : []),
    ...text
      .split(/\n{2,}/)
      .filter((part) => part.trim())
      .flatMap(paragraphs),
  ]);
}

/** What is done for the price, what is not, and what the customer has ready. */
export function scopeSection({ on, kp, m }: TkpContext): TkpPart[] {
  const works = (title: string, texts: readonly string[]) =>
    table(
      title,
      [
        ['№', 7, 'c'],
        ['Работа, поставка', 93],
      ],
      numbered(texts.filter((text) => text.trim() !== '').map((text) => [text])),
    );
  return [
    ...(on('scope')
      ? [
          works('Входит в стоимость', kpIncluded(kp, m.scope)),
          works(`Не входит в стоимость${unlessSold(kp)}`, kpExcluded(kp, m.scope)),
        ]
      : []),
    ...(on('need')
      ? [
          table(
            `Обеспечивает заказчик к началу монтажа${unlessSold(kp)}`,
            [
              ['Что', 28],
              ['Требование', 72],
            ],
            m.needs.map(({ title, text }) => [title, text]),
          ),
        ]
      : []),
  ];
}

export function termsSection({ kp, until, m }: TkpContext): TkpPart[] {
  return [
    table(
      'Порядок оплаты',
      [
        ['№', 7, 'c'],
        ['Этап', 75],
        ['Доля, %', 18, 'r'],
      ],
      numbered(kpStages(kp, m.scope).map(({ pct, text }) => [upperFirst(text), num(pct, 2)])),
    ),
    pairs('Сроки, гарантия и сервис', [
      ['Срок выполнения', kp.leadTime],
      ['Гарантия', kpWarranty(kp, m.scope)],
      ['Сервис', kp.service ?? DEFAULT_SERVICE],
      ['Предложение действительно', `до ${until}`],
    ]),
  ];
}

/** Who makes the offer, and signs it. */
export function companySection(c: TkpContext): TkpPart[] {
  const { on, kp, brand, project, company } = c;
  const contacts = kpContactsLine(kp, brand);
  const people = [
    ['Исполнитель', company],
    ['Инженер', [project.meta.engineer, ...engineerContacts(project.meta, brand, contacts)].join(', ')],
    ['Контакты', withoutName(contacts, company !== '')],
  ] as const;
  const requisites = on('requisites') ? requisitesLines(kpRequisitesText(kp, brand), contacts) : [];
  return [
    ...(on('why') ? reasons(c) : []),
    pairs('Контакты', people),
    ...(requisites.length > 0
      ? [{ part: 'flow', key: 'req', node: { draw: 'requisites', lines: requisites } } as const]
      : []),
    { part: 'flow', key: 'sign', node: { draw: 'signature', ...signatory(brand) } },
  ];
}

function reasons({ kp, brand }: TkpContext): TablePart[] {
  const facts = kpCompanyFacts(kp, brand).filter(({ title, text }) => title || text);
  return [
    table(
      'Сведения о компании',
      [
        ['Показатель', 34],
        ['Значение', 66],
      ],
      facts.map(({ big, title, text }) => [
        upperFirst(title),
        [big, text]
          .map((part) => part.trim())
          .filter(Boolean)
          .join(' — '),
      ]),
    ),
    table(
      'Почему это решение для вас',
      [
        ['№', 6, 'c'],
        ['Довод', 30],
        ['Пояснение', 64],
      ],
      numbered((kp.pitch?.benefits ?? []).map(({ title, text }) => [title, text])),
    ),
  ];
}

/** The contacts without the company's name, with which they begin: it stands above them already. */
function withoutName(contacts: string, isNamed: boolean): string {
  const parts = contacts
    .split(/ [·|] /)
    .map((part) => part.trim())
    .filter(Boolean);
  return parts.slice(isNamed ? 1 : 0).join(', ');
}

/** The lines of the requisites, without those that only repeat the contacts. */
function requisitesLines(text: string, contacts: string): string[] {
  return text
    .split('\n')
    .map((line) => line.trim())
    .filter((line) => line && !line.split(/,\s*/).every((part) => contacts.includes(part)));
}
