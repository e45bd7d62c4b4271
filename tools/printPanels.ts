// Prints the panels of a made-up warehouse as a buyer gets them: the purchase list with its areas, the kit of
// the pitched roof, every warning, and per room what it builds of its walls and ceiling.
import { DEFAULT_BUILD } from '../src/core/construction/buildSettings.ts';
import { mergePanelSpec } from '../src/core/construction/panelSpec.ts';
import { type ChamberPanels, warehousePanels } from '../src/core/construction/panels.ts';
import { roofKit } from '../src/core/construction/roofKit.ts';
import { syncLinks } from '../src/core/plan/links.ts';
import { applySite } from '../src/core/plan/site.ts';
import type { Chamber, ChamberInput } from '../src/core/records.ts';
import { hasPanelRoof } from '../src/core/room/roof.ts';
import { num, sumOf } from '../src/core/text/numbers.ts';
import { room } from './testRooms.ts';

/**
 * The same settings go to `warehousePanels` and later to `roofKit`, so the purchase list and the
 * roof kit describe one and the same build.
 */
const build = { ...DEFAULT_BUILD, enabled: true, ceiling: 'contour' } as const;
const entries = warehousePanels(applySite(syncLinks(rooms())), build);
/**
 * Lines of all chambers are merged before printing, so the table is the list for the whole
 * warehouse and not for one room.
 */
const spec = mergePanelSpec(entries.map(({ layout }) => layout.spec));
console.table(
  spec.map(({ kind, filler, thicknessMm, lengthMm, widthMm, qty, areaM2, note }) => ({
    Панель: kind,
    Наполнитель: filler,
    'Толщина, мм': thicknessMm,
    'Длина, мм': lengthMm,
    'Ширина, мм': widthMm,
    Штук: qty,
    'Площадь, м²': num(areaM2, 2),
    Примечание: note,
  })),
);
/**
 * The first two sums come from the merged list; the net area comes from the separate layouts.
 */
const [bought, cut, net] = [
  sumOf(spec.map(({ areaM2 }) => areaM2)),
  sumOf(spec.map(({ cutAreaM2 }) => cutAreaM2)),
  sumOf(entries.map(({ layout }) => layout.netAreaM2)),
];
console.log(
  `Закупка ${num(bought, 1)} м², после распила ${num(cut, 1)} м², за вычетом проёмов ${num(net, 1)} м²`,
);
console.table(roofKit(entries, build));
entries.forEach(print);

/** A corridor with two chambers and a freezer under a canopy, and a store with a roof of its own. */
function rooms(): Chamber[] {
  const roof = { kind: 'gable', highM: 7.5, lowWall: 'wallB', eaveM: 0.25, vergeM: 0.1 } as const;
  // Borrows the door of a throwaway room of 1 × 1 × 1 m, so that a caller names only the wall and,
  // if not the middle, the position.
  const door = (wall: 'wallB' | 'wallD', position = 0.5): Partial<ChamberInput> => ({
    door: { ...room('', [0, 0], [1, 1, 1]).input.door, wall, position },
  });
  // The rooms must touch for walls to be shared: the corridor runs from 9 to 9 + 4 = 13, the two
  // chambers end at 9 and the freezer begins at 13. The last room starts at 45, well past the
  // corridor's end at 30, and so stands alone.
  const list = [
    room('Коридор', [0, 9], [30, 4, 5], { tRoom: 8, noDoors: true }),
    room('Камера 1', [0, 0], [12, 9, 5], door('wallD')),
    room('Камера 2', [12, 0], [18, 9, 5], door('wallD', 0.2)),
    room('Морозильная', [0, 13], [15, 8, 6], { tRoom: -20, ...door('wallB') }),
    room('Овощехранилище', [45, 0], [30, 16, 6], { ...door('wallB'), roof }),
  ];
  // Index 3 is the freezer, so a room put in before it would get the thicker layer instead. Only
  // the first layer of each surface changes, and the floor keeps its own.
  for (const { id, layers } of list[3]!.input.surfaces) {
    if (id !== 'floor') layers[0]!.thicknessMm = 150;
  }
  return list;
}

function print({ chamber, skipped, ceilingBy, layout }: ChamberPanels): void {
  const { length, width, height } = chamber.input.room;
  // What does not apply spreads as an empty array, so `join` leaves no stray separator.
  const parts = [
    `${num(layout.totalAreaM2, 1)} м²`,
    ...(hasPanelRoof(chamber.input) ? ['скатная кровля'] : []),
    ...(skipped.length > 0 ? [`стены соседей: ${skipped.join(', ')}`] : []),
    ...(ceilingBy ? [`потолок — у «${ceilingBy}»`] : []),
  ];
  console.log(`\n${chamber.name}, ${length} × ${width} × ${height} м: ${parts.join('; ')}`);
  for (const { title, shared, runMm, lengthMm, grossAreaM2, doors = [] } of layout.surfaces) {
    const more = [...(doors.length > 0 ? [`проёмов ${doors.length}`] : []), ...(shared ? [shared] : [])];
    console.log(
      `  ${title}: ${runMm} × ${lengthMm} мм, ${num(grossAreaM2, 1)} м²${more.map((text) => `; ${text}`).join('')}`,
    );
  }
  for (const warning of layout.warnings) console.log(`  ! ${warning}`);
}
