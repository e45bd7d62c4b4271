// Proposals as an engineer would have written them over made-up objects, for looking at their sheets.
import { newProjectCost } from '../../src/core/project/file/projectFile.ts';
import type { CompanyBrand } from '../../src/core/proposal/company.ts';
import { DEFAULT_KP } from '../../src/core/proposal/kpDefaults.ts';
import type { KpState, ProjectMeta, ProjectState } from '../../src/core/records.ts';
import { objectsNamed } from './namedObjects.ts';
import { project } from './proposalObjects.ts';
import { SAMPLE_BUILD } from './sampleObject.ts';
import { SAMPLE_SIZES, sampleRooms } from './sampleProjects.ts';

/**
 * `writtenProposal` doesn't put this into the project it returns, so a caller has to take it
 * separately.
 */
export const COMPANY: CompanyBrand = {
  name: 'Полюс Инжиниринг',
  legal: 'ООО «Полюс Инжиниринг»',
  inn: '2312345678',
  kpp: '231201001',
  ogrn: '1122312001234',
  address: '350000, Краснодар, ул. Северная, 326, оф. 12',
  bank: 'р/с 40702810900000001234 в ПАО «Банк Юг», БИК 040349602',
  director: 'Марченко Сергей Павлович',
  directorPost: 'Генеральный директор',
  phone: '+7 861 200-10-20',
  email: 'kp@polus.example',
  site: 'polus.example',
  person: { name: 'Климова Анна Сергеевна', position: 'Инженер' },
  facts: [
    { big: '140', title: 'холодильных складов', text: 'построили с 2009 года, от 50 до 12 000 м².' },
    { big: '24/7', title: 'дежурная служба', text: 'удалённо видит каждый агрегат и выезжает сама.' },
    { big: 'Свой монтаж', title: 'без посредников', text: 'четыре бригады панелей и три холодильные.' },
  ],
};

/**
 * One paragraph without line breaks, used by both long sections: numbered and repeated 22 times
 * with blank lines between, or 40 times in a row as a single block.
 */
const LONG =
  'Работы идут по захваткам: сначала монтируем панели дальней камеры, затем вводим в неё холод, и только после этого освобождаем следующую. Предприятие отгружает товар без перерыва, проезд погрузчиков остаётся свободным.';

/**
 * The defaults come first, so whatever isn't written here keeps its default value. The stages add
 * up to 100 %: 40 + 30 + 20 + 10; keep that sum when changing one. Of the two extra rows one is an
 * ordinary item, 2 × 48 000 = 96 000, and the other is marked as an option, so both kinds appear.
 * The object is shared by every call that returns the written proposal, so change a copy and not
 * this.
 */
const KP: KpState = {
  ...DEFAULT_KP,
  number: '2026-114',
  leadTime: '45 рабочих дней с момента предоплаты',
  stages: [
    { pct: 40, text: 'предоплата' },
    { pct: 30, text: 'перед отгрузкой панелей' },
    { pct: 20, text: 'перед отгрузкой оборудования' },
    { pct: 10, text: 'после пусконаладки' },
  ],
  pitch: {
    lead: 'Склад держит режим каждой камеры отдельно: остановка одного агрегата не затрагивает соседние продукты.',
    keyTitle: 'Три решения, которые берегут ваш товар',
    key: [
      {
        title: 'Отдельный агрегат на камеру',
        why: 'Авария одного агрегата оставляет без холода одну камеру из восьми, а не весь склад.',
        alt: 'Общая централь дешевле на 6 %, но её остановка останавливает всё.',
      },
      {
        title: 'Газоохладители с запасом',
        why: 'Выбраны на жару +38 °C, а не на среднюю температуру июля.',
        alt: 'При меньших вентиляторы шумят ночью, а расход энергии растёт на десятую часть.',
      },
      {
        title: 'Панели с замком',
        why: 'Стыки не расходятся, иней в швах не копится.',
        alt: 'Панели без замка требуют герметизации каждые два года.',
      },
    ],
    benefits: [
      { title: 'Опыт с фруктами.', text: 'Девять хранилищ яблок в крае, последнее сдано в августе.' },
      { title: 'Склад запчастей рядом.', text: 'Компрессоры и вентиляторы лежат в Краснодаре.' },
    ],
    by: 'engineer',
    at: '2026-01-14T10:00:00.000Z',
  },
  texts: { summary: 'Агрегаты стоят на северной стороне: там тень до обеда и нет окон соседей.' },
  extra: [
    { id: 'x1', title: 'Доставка до объекта', qty: 2, unit: 'рейс', price: 48_000 },
    {
      id: 'x2',
      title: 'Резервный дизель-генератор 250 кВА',
      qty: 1,
      unit: 'шт',
      price: 2_450_000,
      option: true,
    },
  ],
  sections: [
    {
      id: 's1',
      title: 'Как мы ведём монтаж на работающем предприятии',
      version: 'both',
      text: Array.from({ length: 22 }, (_, i) => `${i + 1}. ${LONG}`).join('\n\n'),
    },
  ],
};

/** "10" rooms of the samples, the "written" one, a "wordy" one, or a made-up object by a word of its name. */
export function writtenProposal(wanted: string): ProjectState {
  // Compared as text, so only "1", "10", "30" and "60" match. Another number, such as "20", goes
  // on to the names below.
  const size = SAMPLE_SIZES.find((one) => String(one) === wanted);
  // No size is zero, so a falsy value here can only mean that nothing matched.
  if (size) return project('Распределительный центр «Кубань»', sampleRooms(size));
  // Named objects come before "wordy", so an object found by that word would win over it. When
  // several are found, the first is taken.
  const [found] = objectsNamed(wanted);
  if (found) return found[1];
  if (wanted === 'wordy') return wordyProposal();
  // "written" has no check of its own. Any word that matched nothing above ends here too, so a
  // misspelt name gives this proposal and no error.
  const cost = { ...newProjectCost(), kp: KP };
  // `meta` stands after the spread and replaces the one made from the empty name.
  return { ...project('', sampleRooms(10), { build: SAMPLE_BUILD, cost }), meta: META };
}

/** A proposal with official names, and a section of two pages whose text has no line breaks. */
function wordyProposal(): ProjectState {
  // Calls back into the function that called it. That ends after one step, since "written" isn't
  // "wordy" and falls through to the last return. `cost` is taken out to be put back with other
  // sections.
  const { cost, ...object } = writtenProposal('written');
  // These replace the numbered section instead of joining it, so the id `s1` doesn't occur twice.
  const sections = [
    { id: 's1', title: 'Как мы работаем', version: 'both', text: `${LONG} `.repeat(40) },
  ] as const;
  // Only the customer, contact and address grow long; name, phone, engineer and comment stay as in
  // `META`.
  const meta = {
    ...META,
    customer:
      'Федеральное государственное бюджетное научное учреждение «Всероссийский научно-исследовательский институт холодильной промышленности и хранения сельскохозяйственной продукции» (филиал в Краснодарском крае)',
    contact:
      'Константинопольский Александр Владимирович, заместитель директора по капитальному строительству и эксплуатации зданий',
    address:
      '350000, Краснодарский край, Тимашевский район, станица Новокорсунская, улица Красноармейская, промышленная зона «Северная», участок 114/7, строение 3, корпус Б',
  };
  // Copies are made of `cost` and `kp`, because `kp` is the shared `KP` constant and writing into
  // it would change later written proposals. The inner spread turns the readonly tuple of `as
  // const` into an ordinary array. The `!` holds because the written proposal is given a cost.
  return { ...object, meta, cost: { ...cost!, kp: { ...cost!.kp, sections: [...sections] } } };
}

/**
 * Declared below the functions that read it, which works because they read it when called, after
 * the module has loaded. Calling `writtenProposal` higher up at the top level would throw.
 */
const META: ProjectMeta = {
  name: 'Распределительный центр «Кубань».',
  customer: 'АО «Южная продовольственная компания»',
  contact: 'Руденко Павел Ильич',
  phone: '+7 918 000-00-00',
  address: 'Краснодарский край, Динской район, ст-ца Новотитаровская, ул. Крайняя, 2Д',
  engineer: 'Климова Анна Сергеевна',
  comment: '',
};
