// Prints the construction part of a made-up reconstruction, to be read line by line: two chambers with a common
// ceiling under a canopy, a store with its own roof against the old building, and a wide chamber in the hall.
// `npx node tools/printConstruction.ts`
import { buildPrice, DEFAULT_BUILD_PRICES } from '../src/core/construction/buildItems.ts';
import { DEFAULT_BUILD } from '../src/core/construction/buildSettings.ts';
import { designCanopy } from '../src/core/construction/canopy.ts';
import { constructionItems } from '../src/core/construction/construction.ts';
import type { Footing } from '../src/core/construction/footings.ts';
import { designFrames } from '../src/core/construction/frames.ts';
import { hallHangerItems, hallHangers } from '../src/core/construction/hangers.ts';
import { warehousePanels } from '../src/core/construction/panels.ts';
import type { MemberRow } from '../src/core/construction/steelTables.ts';
import { DEFAULT_SITE_BUILDING } from '../src/core/plan/building.ts';
import { syncLinks } from '../src/core/plan/links.ts';
import { applySite } from '../src/core/plan/site.ts';
import { applyCity } from '../src/core/room/buildCity.ts';
import { isWall } from '../src/core/room/surfaces.ts';
import { num, sumOf } from '../src/core/text/numbers.ts';
import { room } from './testRooms.ts';

const building = { ...DEFAULT_SITE_BUILDING, length: 30, width: 18 };
/**
 * The corner at y = 18 matches the building's width of 18 m, and the low side of the roof is wall
 * B, the one on that line.
 */
const store = room('Склад', [0, 18], [24, 12, 5], {
  roof: { kind: 'gable', highM: 6, lowWall: 'wallB', eaveM: 0.25, vergeM: 0.1 },
});
// Has to come before the rooms are linked and placed on the site, so that those steps see the wall
// without panels.
for (const surface of store.input.surfaces) if (surface.id === 'wallB') surface.noPanels = true;
/**
 * Камера 1 ends at y = 9, where Камера 2 begins, and both are 12 m long from x = 40, so they share
 * a full wall. The links are worked out before the site is applied to them.
 */
const rooms = applySite(
  syncLinks([
    room('Камера 1', [40, 0], [12, 9, 5]),
    room('Камера 2', [40, 9], [12, 6, 5], { tRoom: -20 }),
    store,
    room('Камера в цехе', [1, 1], [15, 13, 4]),
  ]),
  { kind: 'reconstruction', building },
);
/**
 * The last two settings stand after the spread, so they win over the defaults and over anything
 * the city brings.
 */
const build = { ...applyCity(DEFAULT_BUILD, 'Пенза'), enabled: true, ceiling: 'contour' } as const;

console.log('Строки сметы');
// Construction rows and the hangers in the hall come from separate calls; without the second, the
// estimate would lack those hangers.
for (const { title, spec, qty, unit, price } of [
  ...constructionItems(rooms, build),
  ...hallHangerItems(rooms, build),
]) {
  const cost = buildPrice(DEFAULT_BUILD_PRICES, price);
  // The total comes from the unrounded quantity and cost, so it may differ a little from the
  // product of the printed numbers.
  console.log(`  ${num(qty, 2)} ${unit} × ${num(cost)} = ${num(qty * cost)}   ${title}\n      ${spec}`);
}

const canopy = designCanopy(rooms, build);
const { frames, warnings } = designFrames(rooms, build);
console.log(`\nНавес ${canopy.L} × ${canopy.B} м`);
// The area is passed in because canopy and frames name their sides differently: `L` and `B` here,
// `L` and `W` for a frame.
printSteel(canopy.members, canopy.foundations, canopy.L * canopy.B);
for (const { name, geo, members, foundations } of frames) {
  console.log(`\nКаркас: ${name}`);
  printSteel(members, foundations, geo.L * geo.W);
}

console.log('\nПодвесы');
// A ceiling without a note prints as needing no hangers.
for (const { name, note = 'не нужны' } of [...canopy.ceilings, ...hallHangers(rooms, build).ceilings]) {
  console.log(`  ${name}: ${note}`);
}

console.log('\nПанели, м²: купить, с проёмами, стены по внутреннему контуру');
for (const { chamber, layout } of warehousePanels(rooms, build)) {
  const { length, width, height } = chamber.input.room;
  const walls = sumOf(layout.surfaces.filter(({ id }) => isWall(id)).map((one) => one.grossAreaM2));
  // The second number is the inner perimeter times the height, to compare the walls with: Камера 2
  // gives 2 × (12 + 6) × 5 = 180. The store has one wall without panels, but its full perimeter is
  // counted here.
  console.log(
    `  ${chamber.name}: ${num(layout.totalAreaM2)}, стены ${num(walls)} при ${num(2 * (length + width) * height)}`,
  );
}

console.log('\nЗамечания');
for (const text of [...canopy.warnings, ...warnings]) console.log(`  ! ${text}`);

function printSteel(members: readonly MemberRow[], foundations: readonly Footing[], area: number): void {
  // `use` is a share of one: 0.85 prints as 85 %. A missing share prints nothing, while zero still
  // prints as 0 %.
  for (const { role, section, length, qty, massKg, force = '', use } of members) {
    const used = use === undefined ? '' : ` · ${num(use * 100)} %`;
    console.log(`  ${num(massKg)} кг   ${role}: ${section}, ${qty} × ${num(length, 2)} м   ${force}${used}`);
  }
  // `massKg` is added up as it stands, without `qty`, so it has to be the mass of the whole row
  // and not of one piece.
  const steelKg = sumOf(members.map(({ massKg }) => massKg));
  // The area must be above zero. 5000 kg over 20 × 10 m prints as 25 kg/m².
  console.log(`  всего ${num(steelKg)} кг, ${num(steelKg / area, 1)} кг/м²`);
  for (const { mark, qty, B, depth, concreteM3, rebarKg, pressure, uplift = '' } of foundations) {
    console.log(
      `  ${mark}: ${qty} × ${B} м, на ${depth} м, ${concreteM3} м³, ${rebarKg} кг   ${pressure}; ${uplift}`,
    );
  }
}
