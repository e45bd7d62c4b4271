// Prints the refrigeration systems of sample rooms to be read as a buyer and an installer read them:
// specification, options with their reasons, unit, control panel and notes, without and with chosen models.
//   npx node tools/printSystem.ts            all sample rooms
//   npx node tools/printSystem.ts шок        those whose name holds the word
import { designCoolers } from '../src/core/coolers/design.ts';
import { calculate } from '../src/core/loads/calculate.ts';
import type { ChamberInput, CoolerSettings } from '../src/core/records.ts';
import { autoCoolerCount, coolerThrow } from '../src/core/refrigeration/coolerLayouts.ts';
import { dailyEnergy } from '../src/core/refrigeration/dailyEnergy.ts';
import {
  cableList,
  type ElectricalScheme,
  panelScheme,
  schemeInput,
} from '../src/core/refrigeration/electrical.ts';
import { equipmentOf, type PlannedEquipment } from '../src/core/refrigeration/equipment.ts';
import { compressorMarketPrice } from '../src/core/refrigeration/marketPrices.ts';
import { PropsSI } from '../src/core/refrigeration/properties.ts';
import { designWithCycle, type SystemDesign } from '../src/core/refrigeration/systemDesign.ts';
import { centralAdvice, monoblockAdvice } from '../src/core/refrigeration/unitAdvice.ts';
import { outdoorInput, productLoad } from '../src/core/room/defaultInput.ts';
import { num, sumOf } from '../src/core/text/numbers.ts';

/**
 * `equipment` holds only what was chosen; an empty object stands for a room with nothing chosen
 * yet.
 */
interface Sample {
  name: string;
  input: ChamberInput;
  equipment: PlannedEquipment;
}

const word = process.argv[2] ?? '';
// The match is a plain, case-sensitive part of the name: `шок` finds both blast rooms, while
// `выбраны` also finds the names with `не выбраны`.
for (const sample of samples()) if (sample.name.includes(word)) print(sample);

/**
 * Samples of one room share a single input object, `meat` even three times, so their printouts
 * differ by equipment alone. Whatever handles a sample must therefore leave its input unchanged.
 */
function samples(): Sample[] {
  const meat = room({ length: 14, width: 9, height: 5, tRoom: 2, rhRoom: 85 }, 'storage');
  const frozen = room({ length: 20, width: 12, height: 6, tRoom: -20, rhRoom: 90 }, 'storage');
  const blast = room({ length: 8, width: 6, height: 4, tRoom: -30, rhRoom: 90 }, 'freezing');
  // Leaves a key out instead of setting it to undefined: `cooler('frozen')` gives an object with
  // `purpose` only.
  const cooler = (purpose: CoolerSettings['purpose'], catalogModel?: string): CoolerSettings => ({
    ...(purpose && { purpose }),
    ...(catalogModel && { catalogModel }),
  });
  // Rooms mostly come first without models and then with them, so the two printouts can be
  // compared. In the second sample the pipe lengths agree with each other: 34 + 7 = 41 m.
  return [
    { name: '+2 °C, модели не выбраны', input: meat, equipment: {} },
    {
      name: '+2 °C, модели выбраны',
      input: meat,
      equipment: {
        cooler: cooler('chilled', 'SBE-62-140'),
        compressor: { brand: 'Copeland', model: 'ZB45KQE', count: 2 },
        options: { inverter: true, leakDetector: true, remoteMonitoring: true },
        pipeLength: 34,
        pipeTotalM: 41,
        pipeBranchM: 7,
      },
    },
    { name: '−20 °C, модели не выбраны', input: frozen, equipment: { cooler: cooler('frozen') } },
    {
      name: '−20 °C, модели выбраны, агрегат в агрегатной',
      input: frozen,
      equipment: {
        refrigerant: 'R449A',
        cooler: cooler('frozen', 'SBE-66-250L'),
        compressor: { brand: 'Bitzer', model: '6HE-28Y', count: 1 },
        unitPlace: 'machineRoom',
        condenserLineM: 12,
        options: { heatRecovery: true },
      },
    },
    { name: 'шок −30 °C, модели не выбраны', input: blast, equipment: { cooler: cooler('blastFreeze') } },
    {
      name: 'шок −30 °C, модели выбраны',
      input: blast,
      equipment: {
        cooler: cooler('blastFreeze'),
        compressor: { brand: 'Dorin', model: 'H3000CC', count: 3 },
        options: { leakDetector: true },
      },
    },
    {
      name: '+2 °C, герметичный без данных для пропана',
      input: meat,
      equipment: {
        refrigerant: 'R290',
        compressor: { brand: 'Danfoss', model: 'MTZ144', count: 1 },
        options: { inverter: true },
      },
    },
  ];
}

function room(size: ChamberInput['room'], mode: ChamberInput['mode']): ChamberInput {
  const input = outdoorInput();
  const area = size.length * size.width;
  // Goods grow with the floor area. The blast room has 8 × 6 = 48 m², so 4800 is both stored and
  // brought in, cooled from 8 to −18 °C whatever the room temperature. The +2 °C room has 14 × 9 =
  // 126 m²: 63000 stored, 6300 brought in, arriving at 6 °C and leaving at 2 °C.
  const goods =
    mode === 'freezing'
      ? { storedMass: area * 100, mass: area * 100, tIn: 8, tOut: -18, processHours: 14 }
      : { storedMass: area * 500, mass: area * 50, tIn: size.tRoom + 4, tOut: size.tRoom };
  // Later keys win: size, mode and the single product replace those of the outdoor input, and the
  // rest of it stays.
  return { ...input, room: size, mode, products: [productLoad('tbal:Говядина постная', goods)] };
}

/**
 * The steps build on one another: the load feeds the design and the coolers, these two feed the
 * panel scheme, and the scheme feeds the daily energy. None of them can move up.
 */
function print({ name, input, equipment }: Sample): void {
  const load = calculate(input);
  const design = designWithCycle(input, load, equipment, PropsSI);
  // This form of the record serves the cooler count, the throw and the cooler design; the system
  // design and the panel input take the equipment as the sample gives it.
  const record = equipmentOf(equipment);
  const coolers = designCoolers(
    input,
    load,
    record.cooler,
    autoCoolerCount(input.room, record),
    coolerThrow(input.room, record),
  );
  console.log(`\n================ ${name}`);
  console.log(
    `Q0 ${num(load.q0, 1)} кВт; кипение ${num(design.t0, 1)}, конденсация ${num(design.tk, 1)} °C; COP ${num(design.cop, 2)}`,
  );
  printDesign(design);
  const scheme = panelScheme(schemeInput(input, equipment, design, coolers));
  printPanel(scheme);
  const { runHours, internal } = input;
  const { id, cycles, minutes } = coolers.r.defrost;
  // The consumers come from the scheme, but the compressor counts with the power of the design and
  // the defrost with the cycles and minutes of the designed coolers.
  const energy = dailyEnergy(scheme, {
    runHours,
    compressorKw: design.power,
    lightingHours: internal.lightingHours,
    defrost: { id, cycles, minutes },
  });
  const parts = energy.parts.map(({ what, kwh }) => `${what} ${num(kwh, 1)}`).join(', ');
  console.log(`В сутки ${num(energy.total)} кВт·ч: ${parts}`);
}

/**
 * Needs at least one node, since the heading is taken from the first; an empty list would throw
 * here.
 */
function printDesign({ nodes, options, notes, unit, charge, t0, q0 }: SystemDesign): void {
  console.log(`\n${nodes[0]!.unitTitle}`);
  for (const node of nodes) {
    const chosen = node.cooler
      ? ` [${node.cooler.brand} ${node.cooler.model}, ${num(node.cooler.capKw, 1)} кВт]`
      : '';
    console.log(`${String(node.n).padStart(2)}. ${node.title}${chosen}, ${node.qty} шт.\n      ${node.spec}`);
  }
  console.log('\nОпции');
  // The cross and the recommendation are independent: an option may be recommended and still be
  // off, or chosen without being recommended.
  for (const { on, recommended, title, why } of options) {
    console.log(`[${on ? '×' : ' '}] ${title}${recommended ? ' (рекомендуется)' : ''}\n      ${why}`);
  }
  console.log(`\nРегулирование: ${unit.controlText}`);
  for (const { level, text } of unit.issues) console.log(`${level}: ${text}`);
  for (const note of notes) console.log(`Примечание: ${note}`);
  // The advice on a central system needs neighbours, so this system is set beside two copies of
  // itself with equal load and boiling temperature. The refrigerant is fixed, so samples with
  // R449A or R290 are also compared as R507A.
  const peers = ['1', '2', '3'].map((id) => ({
    id,
    name: `Камера ${id}`,
    t0,
    q0Kw: q0,
    refrigerant: 'R507A' as const,
  }));
  // Either advice may be absent, and then nothing is printed for it.
  for (const advice of [monoblockAdvice(q0, t0), centralAdvice(peers, '1')]) {
    if (advice) console.log(`Совет: ${advice.text}`);
  }
  const parts = charge.parts.map(({ what, kg }) => `${what} ${num(kg, 1)}`).join('; ');
  console.log(`Заправка ${num(charge.kg, 1)} кг: ${parts}`);
  // A model without a market price simply gets no price line.
  const price = compressorMarketPrice(unit.model);
  if (price) console.log(`Цена: ${price.note}`);
}

function printPanel(scheme: ElectricalScheme): void {
  const { feeders, control, input, notes } = scheme;
  console.log(
    `\nЩит: ${num(input.ib, 1)} А, автомат ${input.breakerText}, охлаждение ${num(input.kwCool, 1)} кВт, оттайка ${num(input.kwDefrost, 1)} кВт`,
  );
  // Phase, contactor and drive are optional, and each brings its own comma, so a feeder without
  // them reads on without gaps. The cable shows two counts: cores within one cable, then the
  // number of cables times the length.
  for (const { tag, title, load, kw, phase, device, contactor, drive, cable, note } of feeders) {
    console.log(
      `${tag} ${title} ${load}, ${num(kw, 2)} кВт${phase ? `, ${phase}` : ''}: ${device.text}` +
        `${contactor ? `, ${contactor.tag} ${contactor.ac3} А` : ''}${drive ? `, ${drive.tag} ${drive.text}` : ''}` +
        `; ${cable.mark} ${cable.cores}×${num(cable.mm2, 1)}, ${cable.count} × ${num(cable.lengthM)} м, ΔU ${num(cable.duPct, 2)} %\n      ${note}`,
    );
  }
  for (const { tag, to, purpose, count } of control) console.log(`${tag} ${to} × ${count}: ${purpose}`);
  for (const note of notes) console.log(`Примечание: ${note}`);
  // The total is summed from the cable list, not from the feeder lines above, where the length is
  // that of one cable.
  const metres = sumOf(cableList(scheme).map(({ m }) => m));
  console.log(`Кабелей ${num(metres)} м`);
}
