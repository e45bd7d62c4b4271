// The sheets of the sales proposal in their order, and its numbered sections with their headings.

/** A hidden sheet is left out; the order stays. */
export const KP_SHEETS = [
  'cover',
  'object',
  'tz',
  'loads',
  'equipment',
  'passports',
  'layout',
  'storage',
  'scheme',
  'envelope',
  'electric',
  'canopy',
  'price',
  'custom',
  'terms',
  'appendix',
] as const;
export type KpSheetId = (typeof KP_SHEETS)[number];

/** Sections that are shown count from 1 in this order. A sheet may give one another heading. */
export const KP_SECTION_TITLES = {
  customer: 'Заказчик и объект',
  params: 'Общие параметры объекта',
  tz: 'Техническое задание, согласованное с заказчиком',
  calc: 'Расчёт холодопроизводительности',
  equip: 'Холодильное оборудование',
  layout: 'Расстановка и схема холодильной системы',
  envelope: 'Ограждающие конструкции',
  electric: 'Электроснабжение и автоматика',
  build: 'Строительная часть',
  price: 'Стоимость',
  custom: 'Дополнительно',
  scope: 'Состав работ',
  terms: 'Сроки, оплата, гарантия и сервис',
  company: 'О компании и контакты',
} as const;
export type KpNumberedSection = keyof typeof KP_SECTION_TITLES;

/** What the section of the layout is called: where no refrigeration is sold, it tells of the goods alone. */
export function layoutSectionTitle({ schemes }: { schemes: readonly unknown[] }): string {
  return schemes.length > 0 ? KP_SECTION_TITLES.layout : 'Складирование продукта';
}

export const KP_NUMBERED_SECTIONS = Object.keys(KP_SECTION_TITLES) as readonly KpNumberedSection[];
