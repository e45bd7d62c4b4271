// What else one orders for a roof of panels: screws, rivets, flashings, seals and tapes. The estimate prices
// them as a share of the panels.
import { memoByRef } from '../../memo.ts';
import type { BuildSettings } from '../../records.ts';
import { hasPanelRoof } from '../../room/roof.ts';
import { roundTo, roundUp, sumOf } from '../../text/numbers.ts';
import { DEFAULT_BUILD } from '../buildSettings.ts';
import { designFrame } from '../frames/frame.ts';
import type { RoofSlope } from './overheadShapes.ts';
import type { PanelSurface } from './panelCut.ts';
import type { ChamberPanels } from './panels.ts';

/**
 * One line of the order. roofKit adds lines up by name alone, so whatever must be ordered apart,
 * such as screws of another length, has to differ in its name. The quantity is a whole number with
 * the reserve already in it.
 */
export interface RoofKitItem {
  name: string;
  qty: number;
  unit: 'шт' | 'м';
  /** May be empty. */
  note: string;
}

/** Screws of a panel on each purlin, one in every crest of the profile. */
const SCREWS_PER_PANEL = 3;
/**
 * Spacing along the lock between two neighbouring panels. The notes in roofFasteners spell out
 * this step and the three screws as plain text, so a change here has to be made there too.
 */
const RIVET_STEP_MM = 300;
/** Length of the screws by the thickness of the panel, mm. */
const SCREW_LENGTHS: readonly (readonly [upToMm: number, screwMm: number])[] = [
  [50, 140],
  [60, 160],
  [80, 190],
  [120, 210],
  [150, 240],
  [170, 285],
  [200, 315],
];

/** The kit of all pitched roofs, lying on the purlins of their frames. */
export const roofKit = memoByRef(
  (entries: readonly ChamberPanels[], build: BuildSettings = DEFAULT_BUILD): RoofKitItem[] => {
    // Keyed by name; a Map keeps insertion order, so the lines stay in the order in which the
    // first roof lists them.
    const kit = new Map<string, RoofKitItem>();
    for (const { chamber, layout } of entries) {
      if (!hasPanelRoof(chamber.input)) continue;
      for (const item of roofFasteners(layout.surfaces, designFrame(chamber, build).purlinAt.length)) {
        const known = kit.get(item.name);
        // This changes the item that an earlier room put in. That works because roofFasteners
        // makes new items on each call. The sums are of quantities already rounded up room by
        // room, so two equal roofs need exactly twice the kit of one.
        if (known) known.qty += item.qty;
        else kit.set(item.name, item);
      }
    }
    return [...kit.values()];
  },
);

/** The kit of one room's roof, which lies on so many purlins. */
export function roofFasteners(surfaces: readonly PanelSurface[], purlins: number): RoofKitItem[] {
  // Only surfaces with roof data are slopes; walls and flat ceilings drop out. Writing roof back
  // into the copy tells the type checker that it is present from here on.
  const slopes = surfaces.flatMap((surface) => (surface.roof ? [{ ...surface, roof: surface.roof }] : []));
  const [first] = slopes;
  if (!first) return [];
  // The purlins are those of the whole roof, so a gable shares them between its slopes: 6 purlins
  // give 3 a slope. Even a single purlin counts as 2 a slope, as a panel is held at both ends.
  const perSlope = Math.max(2, roundTo(purlins / slopes.length, 1));
  const total = (of: (slope: PanelSurface & { roof: RoofSlope }) => number) => sumOf(slopes.map(of));
  // Pieces are counted across the run, not per row. Each overlap of two rows adds one more line of
  // screws. For a gable of 13 panels a slope on 6 purlins: 2 · 13 · 3 · 3 = 234 before the
  // reserve.
  const screws = total(
    ({ pieces, roof }) => pieces.length * SCREWS_PER_PANEL * (perSlope + roof.rows.length - 1),
  );
  // 13 panels side by side have 12 locks. A lock of 3540 mm takes 3540 / 300 = 11.8, so 12 rivets,
  // which makes 144 a slope. The lower bound of 0 covers a slope without pieces.
  const rivets = total(({ pieces, roof: { rows } }) => {
    const lockMm = sumOf(rows);
    return Math.max(0, pieces.length - 1) * roundUp(lockMm / RIVET_STEP_MM, 1);
  });
  const isGable = first.roof.kind === 'gable';
  // Every outer edge of every slope, with whether it meets a higher wall. A gable has no top edge
  // here: its slopes meet at the ridge, which is counted once, from the run of the first slope.
  const edges = slopes.flatMap(({ runMm, roof: { abut, slopeMm } }) => [
    { edge: 'eave', mm: runMm, abuts: abut.eave },
    { edge: 'verge', mm: slopeMm, abuts: abut.left },
    { edge: 'verge', mm: slopeMm, abuts: abut.right },
    ...(isGable ? [] : [{ edge: 'top', mm: runMm, abuts: abut.top }]),
  ]);
  const free = (which: string) => sumMm(edges.filter(({ edge, abuts }) => edge === which && !abuts));
  const gutter = slopes.some(({ roof }) => roof.abut.eave);
  // Each edge goes either to the flashing of its own kind or, where it meets a wall, to the
  // abutment flashing, never to both. Lengths of 0 are dropped when the list is put together.
  const flashings = [
    metres('Планка коньковая', isGable ? first.runMm : 0, 'с уплотнителем по профилю волны'),
    metres('Планка верхнего края односкатной кровли', free('top')),
    metres('Планка карнизная с капельником', free('eave')),
    metres('Планка торцевая (ветровая)', free('verge'), 'по свесу у фронтонов'),
    metres(
      'Планка примыкания к стене существующего здания',
      sumMm(edges.filter(({ abuts }) => abuts)),
      gutter ? 'у карниза к зданию — с желобом и обогревом' : 'с герметизацией штроба',
    ),
  ];
  // Two strips along the run for each overlap, so a slope with a single row needs none.
  const butyl = metres(
    'Бутиловая лента на поперечный нахлёст панелей',
    total(({ runMm, roof }) => 2 * runMm * (roof.rows.length - 1)),
    'два ряда по нахлёсту',
  );
  return [
    pieces(
      `Саморез для сэндвич-панелей 5,5×${screwMm(first.thicknessMm)} мм с ЭПДМ-шайбой`,
      screws,
      'в каждый горб на каждом прогоне (3 на панель), +5 %; Вельмар: средние ряды через прогон — только при шаге прогонов до 1,5 м',
    ),
    pieces(
      'Заклёпка вытяжная или саморез для фасонных элементов по замку панелей',
      rivets,
      'шаг 300 мм по длине замка',
    ),
    ...flashings.filter(({ qty }) => qty > 0),
    metres(
      'Уплотнитель профильный (под конёк, верхний край и карниз)',
      total(({ runMm }) => 2 * runMm),
    ),
    metres('Лента уплотнительная на прогоны 3–4 × 10 мм', first.runMm * purlins, 'по всем прогонам'),
    ...(butyl.qty > 0 ? [butyl] : []),
  ];
}

function screwMm(panelMm: number): number {
  // The first row that reaches the thickness wins, so the table must stay in ascending order: 100
  // mm falls under 120 and takes 210 mm screws. Panels over 200 mm get the longest ones.
  return (SCREW_LENGTHS.find(([upToMm]) => panelMm <= upToMm) ?? SCREW_LENGTHS.at(-1)!)[1];
}

/** A number of pieces with 5 % in reserve. */
function pieces(name: string, count: number, note: string): RoofKitItem {
  // The reserve comes before the rounding: 234 · 1.05 = 245.7 gives 246.
  return { name, qty: roundUp(count * 1.05, 1), unit: 'шт', note };
}

/** A length with 10 % for laps and offcuts. */
function metres(name: string, mm: number, note = ''): RoofKitItem {
  // For example 13 000 mm are 14.3 m with the reserve, ordered as 15.
  return { name, qty: roundUp((mm / 1000) * 1.1, 1), unit: 'м', note };
}

function sumMm(lengths: readonly { mm: number }[]): number {
  return sumOf(lengths.map(({ mm }) => mm));
}
