// Prints the panels of made-up objects as a buyer gets them: the purchase list with its areas, the kit of the pitched
// roof, every remark, and per room what it builds of its walls and ceiling.
//   npx node tools/look/printPanels.ts            all objects
//   npx node tools/look/printPanels.ts Мясо       those whose name holds the word
import { panelRemarks } from '../../src/core/construction/panels/panelChecks.ts';
import { mergePanelSpec } from '../../src/core/construction/panels/panelSpec.ts';
import type { ChamberPanels } from '../../src/core/construction/panels/panels.ts';
import { roofKit } from '../../src/core/construction/panels/roofKit.ts';
import { panelsOf, shownBuildOf } from '../../src/core/project/derived.ts';
import type { BuildSettings } from '../../src/core/records.ts';
import { hasPanelRoof } from '../../src/core/room/roof.ts';
import { num, sumOf } from '../../src/core/text/numbers.ts';
import { objectsNamed } from '../objects/namedObjects.ts';

for (const [name, project] of objectsNamed(process.argv[2])) {
  console.log(`\n################ ${name}`);
  printList(panelsOf(project), shownBuildOf(project));
}

function printList(entries: readonly ChamberPanels[], build: BuildSettings): void {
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
  const [bought, cut, net] = [
    sumOf(spec.map(({ areaM2 }) => areaM2)),
    sumOf(spec.map(({ cutAreaM2 }) => cutAreaM2)),
    sumOf(entries.map(({ layout }) => layout.netAreaM2)),
  ];
  console.log(
    `Закупка ${num(bought, 1)} м², после распила ${num(cut, 1)} м², за вычетом проёмов ${num(net, 1)} м²`,
  );
  console.table(roofKit(entries, build));
  for (const entry of entries) {
    print(entry);
    for (const { text } of panelRemarks(entry, build)) console.log(`  ! ${text}`);
  }
}

function print({ chamber, skipped, ceilingBy, layout }: ChamberPanels): void {
  const { length, width, height } = chamber.input.room;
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
}
