// The looks of a proposal: what it is laid out like, its colours and its fonts. Apart from the page's tokens, these
// palettes are the only place that names colours.
import type { KpState } from '../../core/records.ts';

/**
 * `mix`: sales sheets, in the long proposal followed by appendices; `std`: sales sheets alone; `eng`: framed sheets.
 */
export type KpLookBase = 'mix' | 'std' | 'eng';

export interface KpLook {
  /** Id as projects store it. */
  id: string;
  title: string;
  base: KpLookBase;
  hint: string;
  /** Style variables of the sheets' root. */
  vars: Readonly<Record<string, string>>;
  /** Fill and border of its sample in the menu. */
  swatch: readonly [fill: string, border: string];
}

const OTHER_SCRIPTS = '"Noto Sans Armenian", "Noto Sans Georgian"';
const FONTS = {
  text: `"Onest", ${OTHER_SCRIPTS}, system-ui, -apple-system, "Segoe UI", Roboto, sans-serif`,
  figures: `"Barlow Condensed", "Onest", ${OTHER_SCRIPTS}, system-ui, sans-serif`,
};
const SERIF = `Georgia, "PT Serif", "Times New Roman", "Noto Serif", ${OTHER_SCRIPTS}, serif`;
const ARIAL = `Arial, "Liberation Sans", "Helvetica Neue", Helvetica, ${OTHER_SCRIPTS}, "Onest", sans-serif`;

/** Style variables in the order of a palette. */
const COLOURS = [
  '--k-hero1',
  '--k-hero2',
  '--k-hero3',
  '--k-ink',
  '--k-blue',
  '--k-sky',
  '--k-orange',
  '--k-orange-d',
  '--k-tint',
  '--k-hero-hl',
  '--k-hero-sub',
];
const DEFAULT_PALETTE =
  '#0B2E45 #0E4A6E #006AA2 #0B2E45 #006AA2 #2E9BDA #ED6A1E #C2500A #F3F7FA #8FD3FF #DCEBF5';
const GREEN = '#1E9E78';

/** The first one is that of a proposal that names none. */
export const KP_LOOKS: readonly KpLook[] = [
  look(
    'mix',
    'Комбинированный',
    'Продающие листы с ценой и решениями; в развёрнутом — расчёты, схемы и чертежи приложениями в инженерном формате.',
    DEFAULT_PALETTE,
  ),
  look(
    'ice',
    'Лёд',
    'Комбинированный в холодных голубых тонах, акцент бирюзой',
    '#0A3A55 #0F6E8F #22A6C8 #0A3A55 #0F7FA6 #4CC3E0 #14A3A0 #0B7B78 #EEF8FB #B8F0F5 #DDF3F8',
  ),
  look(
    'navy',
    'Строгий',
    'Тёмно-синий без ярких акцентов: для госзаказчиков и крупных сетей',
    '#101E36 #1B3157 #2A4A7F #101E36 #1B3A6B #5677A8 #2A4A7F #1B3157 #F1F4F9 #C9D8F0 #DCE4F1',
  ),
  look(
    'graphite',
    'Графит',
    'Тёмно-серый с жёлтым акцентом, как техника и спецодежда',
    '#1F2327 #33393F #4A525A #1F2327 #3A4249 #8A949E #E8A600 #A87800 #F4F5F6 #FFD25C #E2E5E8',
  ),
  look(
    'agro',
    'Агро',
    'Зелёный: овощехранилища, фрукты, фермерские хозяйства',
    '#123A24 #1E5E37 #2E8B4E #123A24 #1E6B3D #58B36F #E08A1E #A9620C #F1F8F2 #C3F0C9 #DDEFE1',
  ),
  look(
    'wine',
    'Бордо',
    'Глубокий красный: мясо, рыба, премиальная подача',
    '#3A0E19 #6B1A2C #94273F #3A0E19 #7A1F33 #C2566C #B88A3E #8A6425 #FAF2F3 #F5C9D2 #F0DDE1',
  ),
  look(
    'sand',
    'Тёплый',
    'Коричневый и песочный: спокойная подача для частных заказчиков',
    '#3B2A1C #5E432B #8A6440 #3B2A1C #6E4F31 #B08D63 #C8662B #99481A #FAF5EE #F2D7B3 #EFE3D3',
  ),
  look(
    'indigo',
    'Индиго',
    'Фиолетово-синий с коралловым акцентом: современно и заметно',
    '#1C1650 #352A8A #5146C2 #1C1650 #3F35A8 #7C73E0 #F0644B #C2432D #F3F2FC #D2CCFF #E1DEF7',
  ),
  look(
    'mono',
    'Монохром',
    'Чёрный и серый: экономно для чёрно-белой печати и факса',
    '#1A1A1A #333333 #4D4D4D #111111 #333333 #808080 #555555 #222222 #F4F4F4 #DDDDDD #E6E6E6',
  ),
  look(
    'serif',
    'Деловой',
    'Шрифт с засечками и сдержанный синий, как в договорах и письмах',
    '#14253A #22405F #335A82 #14253A #22405F #6C8AAB #8C6A2F #6B4F1E #F5F6F8 #E6D3A8 #DFE5EC',
    SERIF,
  ),
  look(
    'gost',
    'Строгий шрифт',
    'Комбинированный шрифтом Arial без ярких плашек: как техническая документация',
    '#2B3A47 #2B3A47 #2B3A47 #1A242D #1F4E79 #5B87B0 #1F4E79 #163A5A #F3F5F7 #BFD6EC #DCE3EA',
    ARIAL,
  ),
  {
    ...look(
      'std',
      'Классический',
      'Прежнее обычное КП: таблицы, плитки, общий вид, фото; в развёрнутом расчёт и схемы — листами КП, без приложений',
      DEFAULT_PALETTE,
    ),
    base: 'std',
    swatch: ['#0B2E45', '#D9E1E9'],
  },
  {
    ...look(
      'eng',
      'Инженерный ГОСТ',
      'Все листы в рамке со штампом по ГОСТ 2.104, расчёт по формулам. Только просмотр: тексты правятся в другом стиле',
      DEFAULT_PALETTE,
    ),
    base: 'eng',
    swatch: ['#FFFFFF', '#000000'],
  },
];

/** The look with this id; an unknown id counts as none. */
export function kpLook(id: KpState['look']): KpLook {
  return KP_LOOKS.find((one) => one.id === id) ?? KP_LOOKS[0]!;
}

function look(id: string, title: string, hint: string, palette: string, font?: string): KpLook {
  const colours = palette.split(' ');
  const [, middle = '', , , , , accent = ''] = colours;
  return {
    id,
    title,
    hint,
    base: 'mix',
    vars: {
      ...Object.fromEntries(COLOURS.map((name, i) => [name, colours[i]!])),
      '--k-green': GREEN,
      '--k-f': font ?? FONTS.text,
      '--k-fn': font ?? FONTS.figures,
    },
    swatch: [middle, accent],
  };
}
