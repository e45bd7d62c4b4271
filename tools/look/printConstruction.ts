// Prints the construction part of made-up objects, to be read line by line: what is priced, the steel and the footings
// of canopies and frames, hangers, panels and remarks.
//   npx node tools/look/printConstruction.ts            all objects that are built
//   npx node tools/look/printConstruction.ts Мясо       those whose name holds the word
import { buildRemarks } from '../../src/core/construction/buildChecks.ts';
import { buildPrice, DEFAULT_BUILD_PRICES } from '../../src/core/construction/buildItems.ts';
import { constructionItems } from '../../src/core/construction/construction.ts';
import type { Footing } from '../../src/core/construction/ground/footings.ts';
import { hallHangerItems, hallHangers } from '../../src/core/construction/panels/hallHangers.ts';
import type { MemberRow } from '../../src/core/construction/steel/steelTables.ts';
import { buildDesignsOf, panelsOf, shownBuildOf } from '../../src/core/project/derived.ts';
import { workingRooms } from '../../src/core/project/workingRooms.ts';
import type { ProjectState } from '../../src/core/records.ts';
import { isWall } from '../../src/core/room/surfaces.ts';
import { num, sumOf } from '../../src/core/text/numbers.ts';
import { objectsNamed } from '../objects/namedObjects.ts';

for (const [name, project] of objectsNamed(process.argv[2])) {
  if (!project.build?.enabled) continue;
  console.log(`\n################ ${name}`);
  print(project);
}

function print(project: ProjectState): void {
  const rooms = workingRooms(project);
  const build = shownBuildOf(project);
  console.log('Строки сметы');
  for (const { title, spec, qty, unit, price } of [
    ...constructionItems(rooms, build),
    ...hallHangerItems(rooms, build),
  ]) {
    const cost = buildPrice(DEFAULT_BUILD_PRICES, price);
    console.log(`  ${num(qty, 2)} ${unit} × ${num(cost)} = ${num(qty * cost)}   ${title}\n      ${spec}`);
  }

  const { r: canopy, pb } = buildDesignsOf(project);
  if (canopy) {
    console.log(`\nНавес ${canopy.L} × ${canopy.B} м`);
    printSteel(canopy.members, canopy.foundations, canopy.L * canopy.B);
  }
  for (const { name, geo, members, foundations } of pb?.frames ?? []) {
    console.log(`\nКаркас: ${name}`);
    printSteel(members, foundations, geo.L * geo.W);
  }

  console.log('\nПодвесы');
  for (const { name, note = 'не нужны' } of [
    ...(canopy?.ceilings ?? []),
    ...hallHangers(rooms, build).ceilings,
  ]) {
    console.log(`  ${name}: ${note}`);
  }

  console.log('\nПанели, м²: купить, с проёмами, стены по внутреннему контуру');
  for (const { chamber, layout } of panelsOf(project)) {
    const { length, width, height } = chamber.input.room;
    const walls = sumOf(layout.surfaces.filter(({ id }) => isWall(id)).map((one) => one.grossAreaM2));
    console.log(
      `  ${chamber.name}: ${num(layout.totalAreaM2)}, стены ${num(walls)} при ${num(2 * (length + width) * height)}`,
    );
  }

  console.log('\nЗамечания');
  for (const { text } of buildRemarks(rooms, build)) console.log(`  ! ${text}`);
}

function printSteel(members: readonly MemberRow[], foundations: readonly Footing[], area: number): void {
  for (const { role, section, length, qty, massKg, force = '', use } of members) {
    const used = use === undefined ? '' : ` · ${num(use * 100)} %`;
    console.log(`  ${num(massKg)} кг   ${role}: ${section}, ${qty} × ${num(length, 2)} м   ${force}${used}`);
  }
  const steelKg = sumOf(members.map(({ massKg }) => massKg));
  console.log(`  всего ${num(steelKg)} кг, ${num(steelKg / area, 1)} кг/м²`);
  for (const { mark, qty, B, depth, concreteM3, rebarKg, pressure, uplift = '' } of foundations) {
    console.log(
      `  ${mark}: ${qty} × ${B} м, на ${depth} м, ${concreteM3} м³, ${rebarKg} кг   ${pressure}; ${uplift}`,
    );
  }
}
