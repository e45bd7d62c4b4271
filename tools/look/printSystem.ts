// Prints the refrigeration systems of made-up objects to be read as a buyer and an installer read them: specification,
// options with their reasons, unit, control panel and notes.
//   npx node tools/look/printSystem.ts            all objects
//   npx node tools/look/printSystem.ts шок        those whose name holds the word
import type { RoomSystem } from '../../src/core/placement/roomSystems.ts';
import { systemsOf } from '../../src/core/project/derived.ts';
import { workingRooms } from '../../src/core/project/workingRooms.ts';
import type { WorkingChamber } from '../../src/core/records.ts';
import { dailyEnergy } from '../../src/core/refrigeration/electrical/dailyEnergy.ts';
import { cableList, type ElectricalScheme } from '../../src/core/refrigeration/electrical/electrical.ts';
import { compressorMarketPrice } from '../../src/core/refrigeration/marketPrices.ts';
import type { SystemDesign } from '../../src/core/refrigeration/systemDesign.ts';
import { centralAdvice, monoblockAdvice } from '../../src/core/refrigeration/unit/unitAdvice.ts';
import { num, sumOf } from '../../src/core/text/numbers.ts';
import { objectsNamed } from '../objects/namedObjects.ts';

for (const [name, project] of objectsNamed(process.argv[2])) {
  const systems = systemsOf(project);
  for (const room of workingRooms(project)) {
    const system = systems.get(room.id);
    if (system) print(`${name}: ${room.name}`, room, system);
  }
}

function print(title: string, { input }: WorkingChamber, { load, design, coolers, panel }: RoomSystem): void {
  console.log(`\n================ ${title}, ${num(input.room.tRoom, 1)} °C`);
  console.log(
    `Q0 ${num(load.q0, 1)} кВт; кипение ${num(design.t0, 1)}, конденсация ${num(design.tk, 1)} °C; COP ${num(design.cop, 2)}`,
  );
  printDesign(design);
  printPanel(panel);
  const { runHours, internal } = input;
  const energy = dailyEnergy(panel, {
    runHours,
    compressorKw: design.power,
    lightingHours: internal.lightingHours,
    defrost: coolers.r.defrost,
  });
  const parts = energy.parts.map(({ what, kwh }) => `${what} ${num(kwh, 1)}`).join(', ');
  console.log(`В сутки ${num(energy.total)} кВт·ч: ${parts}`);
}

function printDesign({ nodes, options, notes, unit, charge, t0, q0 }: SystemDesign): void {
  console.log(`\n${nodes[0]!.unitTitle}`);
  for (const node of nodes) {
    const chosen = node.cooler
      ? ` [${node.cooler.brand} ${node.cooler.model}, ${num(node.cooler.capKw, 1)} кВт]`
      : '';
    console.log(`${String(node.n).padStart(2)}. ${node.title}${chosen}, ${node.qty} шт.\n      ${node.spec}`);
  }
  console.log('\nОпции');
  for (const { on, recommended, title, why } of options) {
    console.log(`[${on ? '×' : ' '}] ${title}${recommended ? ' (рекомендуется)' : ''}\n      ${why}`);
  }
  console.log(`\nРегулирование: ${unit.controlText}`);
  for (const { level, text } of unit.remarks) console.log(`${level}: ${text}`);
  for (const note of notes) console.log(`Примечание: ${note}`);
  const peers = ['1', '2', '3'].map((id) => ({
    id,
    name: `Камера ${id}`,
    t0,
    q0Kw: q0,
    refrigerant: 'R507A' as const,
  }));
  for (const advice of [monoblockAdvice(q0, t0), centralAdvice(peers, '1')]) {
    if (advice) console.log(`Совет: ${advice.text}`);
  }
  const parts = charge.parts.map(({ what, kg }) => `${what} ${num(kg, 1)}`).join('; ');
  console.log(`Заправка ${num(charge.kg, 1)} кг: ${parts}`);
  const price = compressorMarketPrice(unit.model);
  if (price) console.log(`Цена: ${price.note}`);
}

function printPanel(scheme: ElectricalScheme): void {
  const { feeders, control, input, notes } = scheme;
  console.log(
    `\nЩит: ${num(input.ib, 1)} А, автомат ${input.breakerText}, охлаждение ${num(input.kwCool, 1)} кВт, оттайка ${num(input.kwDefrost, 1)} кВт`,
  );
  for (const { tag, title, load, kw, phase, device, contactor, drive, cable, note } of feeders) {
    console.log(
      `${tag} ${title} ${load}, ${num(kw, 2)} кВт${phase ? `, ${phase}` : ''}: ${device.text}` +
        `${contactor ? `, ${contactor.tag} ${contactor.ac3} А` : ''}${drive ? `, ${drive.tag} ${drive.text}` : ''}` +
        `; ${cable.mark} ${cable.cores}×${num(cable.mm2, 1)}, ${cable.count} × ${num(cable.lengthM)} м, ΔU ${num(cable.duPct, 2)} %\n      ${note}`,
    );
  }
  for (const { tag, to, purpose, count } of control) console.log(`${tag} ${to} × ${count}: ${purpose}`);
  for (const note of notes) console.log(`Примечание: ${note}`);
  const metres = sumOf(cableList(scheme).map(({ m }) => m));
  console.log(`Кабелей ${num(metres)} м`);
}
