// What the first sheet of the construction set says: notes, documents, volumes, loads and key figures.
import { usableBuild } from '../../../core/construction/buildSettings.ts';
import type { CanopyDesign } from '../../../core/construction/canopy/canopy.ts';
import { constructionItems, listedQuantities } from '../../../core/construction/construction.ts';
import type { FrameDesign } from '../../../core/construction/frames/frame.ts';
import { designFrames } from '../../../core/construction/frames/frames.ts';
import { type Footing, footingConcrete } from '../../../core/construction/ground/footings.ts';
import {
  floorBuildUpMm,
  groundChambers,
  groundText,
  levelText,
  plinthTopText,
} from '../../../core/construction/ground/groundLevels.ts';
import { type SiteLoads, TERRAINS } from '../../../core/construction/siteLoads.ts';
import { type LoadSource, siteSources } from '../../../core/construction/siteSources.ts';
import type { LoadRow } from '../../../core/construction/steel/steelTables.ts';
import type { BuildSettings, WorkingChamber } from '../../../core/records.ts';
import { num, numDisplay, numFixed, numShort, sumOf } from '../../../core/text/numbers.ts';
import { upperFirst } from '../../../core/text/words.ts';
import type { DrawingSheetSpec } from '../sheet/DrawingSheet.tsx';
import { canopyView } from './canopy/canopyView.ts';

export interface GeneralData {
  chambers: readonly WorkingChamber[];
  build: BuildSettings;
  /** The other sheets of the set. */
  sheets: readonly DrawingSheetSpec[];
  canopy?: CanopyDesign;
  frames: readonly FrameDesign[];
}

export const REFERENCED_DOCUMENTS = [
  ['ГОСТ 21.101-2020', 'СПДС. Основные требования к проектной и рабочей документации'],
  ['СП 20.13330.2016', 'Нагрузки и воздействия'],
  ['СП 16.13330.2017', 'Стальные конструкции'],
  ['СП 22.13330.2016', 'Основания зданий и сооружений'],
  ['СП 63.13330.2018', 'Бетонные и железобетонные конструкции'],
  ['СП 28.13330.2017', 'Защита строительных конструкций от коррозии'],
  ['ГОСТ 30245-2003', 'Профили стальные гнутые замкнутые сварные квадратные и прямоугольные'],
  ['ГОСТ 27772-2015', 'Прокат для строительных стальных конструкций'],
] as const;

/** The documents that the sheets refer to. Only a canopy has trusses of the tubes of ГОСТ 30245. */
export function documentsOf({ canopy }: GeneralData): (readonly [string, string])[] {
  return REFERENCED_DOCUMENTS.filter(([name]) => canopy !== undefined || name !== 'ГОСТ 30245-2003');
}

export function volumesOf({ chambers, build }: GeneralData): string[][] {
  const items = constructionItems(chambers, build);
  const quantities = listedQuantities(items);
  return items.map(({ title }, i) => [title, quantities[i]!]);
}

/** Loads of the canopy, else of the first building: snow and wind are the same for all. */
export function loadsOf({ canopy, frames }: GeneralData): LoadRow[] {
  return canopy?.loads ?? frames[0]?.loads ?? [];
}

/** Floors and ground works of the canopy's rooms and of the buildings. */
function worksOf({ chambers, build, canopy, frames }: GeneralData) {
  const works = [
    ...(canopy ? [canopy] : []),
    ...(frames.length > 0 ? [designFrames(chambers, build).floor] : []),
  ];
  const sum = (figure: (one: (typeof works)[number]) => number) => sumOf(works.map(figure));
  return {
    ground: works[0]!.ground,
    floorM2: sum(({ floor }) => floor.area),
    heatedM2: sum(({ floor }) => floor.heatedArea),
    blindingM3: sum(({ base }) => base.m3),
    plinthM: sum(({ plinth }) => plinth?.run ?? 0),
    plinthM3: sum(({ plinth }) => plinth?.concreteM3 ?? 0),
    stripM3: sum(({ earth }) => earth.stripM3),
    cutM3: sum(({ earth }) => earth.cutM3),
    fillM3: sum(({ earth }) => earth.fillM3),
  };
}

function footingsOf({ canopy, frames }: GeneralData): Footing[] {
  return [...(canopy?.foundations ?? []), ...frames.flatMap(({ foundations }) => foundations)];
}

export function figuresOf(data: GeneralData): string[][] {
  const { canopy, frames } = data;
  const works = worksOf(data);
  const { ground } = works;
  const footings = footingsOf(data);
  const lowest = Math.min(ground.bottom, ...footings.map(({ depth }) => ground.z - depth));
  const concrete = footingConcrete(footings);
  const unsized = footings.some(({ concreteM3 }) => concreteM3 === 0) ? ' без подошв больше 4 м' : '';
  const rebarKg = sumOf(footings.map(({ qty, rebarKg: kg }) => qty * kg));
  const steelKg =
    (canopy ? canopy.steelKg + canopy.hangersKg : 0) + sumOf(frames.map((frame) => frame.steelKg));
  const one = (value: number) => numFixed(value, 1);
  const dug = works.cutM3 > 0 ? 'Срезка растительного слоя и выемка, м³' : 'Срезка растительного слоя, м³';
  const rows: (string[] | false)[] = [
    ...(canopy
      ? [
          ['Навес: размеры в осях, м', `${one(canopy.L)} × ${one(canopy.B)}`],
          ['Навес: площадь под кровлей, м²', one(canopy.coveredArea)],
          [
            'Навес: высота до низа ферм / в коньке, м',
            `${numFixed(canopy.H)} / ${numFixed(canopyView(canopy, data.build).topM)}`,
          ],
          ['Навес: колонны / фермы, шт', `${canopy.columns} / ${canopy.trusses}`],
          ['Навес: кровля по скату, м²', one(canopy.roofArea)],
        ]
      : []),
    ...frames.map(({ name, geo }) => [
      `${name}: габарит, м`,
      `${one(geo.L)} × ${one(geo.W)}, ${geo.kind === 'gable' ? 'двускатная' : 'односкатная'}, ${one(geo.pct)} %`,
    ]),
    ['Металлоконструкции, т', numFixed(steelKg / 1000)],
    ['Пол над землёй / подошва, м', `${numFixed(ground.rise)} / ${levelText(lowest)}`],
    concrete > 0 && ['Бетон фундаментов, м³', one(concrete) + unsized],
    concrete > 0 && ['Арматура фундаментов, т', numFixed(rebarKg / 1000)],
    works.plinthM > 0 && ['Цоколь: длина, м / бетон, м³', `${one(works.plinthM)} / ${one(works.plinthM3)}`],
    works.stripM3 + works.cutM3 > 0 && [dug, one(works.stripM3 + works.cutM3)],
    works.fillM3 > 0 && ['Отсыпка ПГС с уплотнением, м³', one(works.fillM3)],
    ['Пол камер, м²', one(works.floorM2)],
    ['Подбетонка, м³', one(works.blindingM3)],
  ];
  return rows.filter((row) => row !== false);
}

/** Snow and wind as the notes of a plan give them. */
export function siteLoadsText({ snowKPa, windKPa }: SiteLoads): string {
  return `снег Sg = ${numFixed(snowKPa)} кПа, ветер w = ${numFixed(windKPa)} кПа (СП 20.13330.2016, без пульсаций: их добавляет рабочий проект)`;
}

/** What the sizes of footings leave out. */
export const FOOTING_NOTE =
  'Фундаменты — предварительно: колонны считаны от чистого пола, момент взят на его уровне, ветер — без пульсаций.';

/** "снеговой район II", or where the locality has none, what stands in for it. */
function districtText(load: 'снег' | 'ветр', district: string, source: LoadSource): string {
  if (source === 'typed') return `${load === 'снег' ? 'снег' : 'ветер'} по заданию`;
  return `${load}овой район ${source === 'district' ? district : `принят условно (${district})`}`;
}

export function generalNotes(data: GeneralData): string[] {
  const { frames } = data;
  const build = usableBuild(data.build);
  const { ground, heatedM2 } = worksOf(data);
  const floors = groundChambers(data.chambers).map((chamber) => floorBuildUpMm(build, chamber));
  const site = (data.canopy ?? frames[0])?.site;
  const load = (sign: string, kPa?: number) => (kPa === undefined ? '' : `, ${sign} = ${numFixed(kPa)} кПа`);
  const sources = siteSources(build);
  const terrain = TERRAINS[build.terrain].label.split(' — ')[0];
  const heating =
    heatedM2 > 0 ? `; обогрев основания под камерами ниже ${numShort(build.heatBelowC)} °C` : '';
  const topsoil = build.topsoilMm > 0 ? ` (${num(build.topsoilMm)} мм)` : '';
  const pits = ground.heaving ? '; пазухи фундаментов и цоколя — ПГС (непучинистый грунт)' : '';
  const notes = [
    'Комплект КР выполнен на стадии ТКП как приложение к коммерческому предложению: предварительные решения для оценки объёмов и стоимости. Не является рабочей документацией, не для производства работ.',
    'Сечения подобраны предварительно по СП 16.13330 и СП 20.13330; ветер — средняя составляющая, пульсации добавляет рабочий проект. Рабочие чертежи КМ, КМД и КЖ выполняются после инженерно-геологических изысканий и согласования технического задания.',
    `Район строительства: ${build.city || 'по заданию'}. ${upperFirst(districtText('снег', build.snow, sources.snow))}${load('Sg', site?.snowKPa)}; ${districtText('ветр', build.wind, sources.wind)}${load('w', site?.windKPa)}; тип местности ${terrain}.`,
    `Основание принято условно: R = ${num(build.soilKPa)} кПа. ${groundText(ground, build, footingsOf(data))}`,
    'Металлоконструкции — сталь С255 по ГОСТ 27772; монтажные соединения — болты класса 5.8, сварка электродами Э42А. Окраска: грунт ГФ-021 и эмаль ПФ-115 в 2 слоя.',
    'Фундаменты — монолитные стаканного типа, бетон B20 F150 W4, арматура A500С; подготовка B7,5 — 100 мм.',
    `Пол камер: песок ${num(build.sandMm)} мм, подбетонка ${num(build.prepMm)} мм, гидроизоляция, XPS по толщине пола камеры, плёнка, армированная плита ${num(build.slabMm)} мм с топпингом${heating}.`,
    `Отметка ±0,000 — уровень чистого пола камер; планировочная отметка земли ${levelText(ground.z)}: пол поднят на ${numDisplay(ground.rise)} м (не меньше 0,3 м — защита от воды), низ стеновых панелей — на цоколе ${plinthTopText(floors)}. Под полом — обратная отсыпка ПГС слоями 0,2–0,3 м с уплотнением до Kупл ≥ 0,95 по снятому растительному слою${topsoil}${pits}.`,
    ...(frames.some(({ supports }) => supports.rafter + supports.purlin > 0)
      ? [
          'Опорные столики на стену существующего здания — на химических анкерах; несущую способность стены подтвердить обследованием.',
        ]
      : []),
  ];
  return notes.map((note, i) => `${i + 1}. ${note}`);
}
