// Prints the heat balance of rooms of the sample project by both methods, with every step, note and warning,
// to be read and checked by hand. Without names: a vegetable store, the freezer beside it and a blast freezer.
// `npx node tools/look/printBalance.ts "Камера 1" Коридор`
import { type CalcResult, calculate } from '../../src/core/loads/calculate.ts';
import { checkBalance } from '../../src/core/loads/checks.ts';
import { type CalcStep, CREDIT_NOTE } from '../../src/core/loads/items.ts';
import { syncLinks } from '../../src/core/plan/links.ts';
import { sampleRooms } from '../objects/sampleProjects.ts';
import { named } from '../objects/testRooms.ts';

const rooms = syncLinks(sampleRooms(10));
const wanted = process.argv.slice(2);
for (const name of wanted.length > 0 ? wanted : ['Камера 6', 'Камера 7', 'Камера 3']) {
  const { input } = named(rooms, name);
  for (const method of ['modern', 'tbal'] as const) {
    console.log(`\n======== ${name}, ${input.room.tRoom} °C, ${method}`);
    const asked = { ...input, method };
    const result = calculate(asked);
    print(result);
    for (const { code, text } of checkBalance(asked, result)) console.log(`   ! ${code}: ${text}`);
  }
}

function print({ loads, steps }: CalcResult): void {
  for (const { title, kw, peakKw = kw, steps, notes = [], enabled } of loads) {
    console.log(`\n${title}: ${kw.toFixed(4)} кВт, пик ${peakKw.toFixed(4)}${enabled ? '' : ' (выключено)'}`);
    steps.forEach(printStep);
    for (const note of notes) console.log(`   * ${note === CREDIT_NOTE ? 'Отрицательная статья: …' : note}`);
  }
  console.log('\nИтог');
  steps.forEach(printStep);
}

function printStep({ label, formula = '', value, unit }: CalcStep): void {
  console.log(`   ${label} = ${Number(value.toPrecision(6))} ${unit}   ${formula}`);
}
