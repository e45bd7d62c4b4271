// What a door changes in its wall: a leaf in place of a piece of wall, and heaters that keep it from freezing.
import type { ChamberInput } from '../records.ts';
import { type ExchangeDoor, exchangeDoors } from '../room/doorSides.ts';
import { alwaysOpen, type DoorSpec, resolveDoor } from '../room/doorTypes.ts';
import { surfaceOf } from '../room/surfaces.ts';
import { fixed, sumOf } from '../text/numbers.ts';
import { uValue } from './envelope.ts';
import type { CalcContext, CalcStep, LoadItem } from './items.ts';

export function doorLoads(input: ChamberInput, ctx: CalcContext): LoadItem {
  const { tRoom } = input.room;
  const steps: CalcStep[] = [];
  const notes: string[] = [];
  const count = (label: string, formula: string, watts: number) =>
    steps.push({ label, formula, value: watts / 1000, unit: 'кВт' });

  for (const door of exchangeDoors(input, ctx.method).doors) {
    const { d, air, label } = door;
    const spec = resolveDoor(d, Math.min(tRoom, air.t));
    const area = d.width * d.height;
    const deltaT = air.t - tRoom;
    const uWall = wallU(input, door, ctx);
    if (spec.kind === 'ПР') {
      if (alwaysOpen(d)) {
        const u = uWall ?? 0;
        const formula = `−A·Uст·Δt = −${fixed(area, 2)}·${fixed(u, 3)}·${fixed(deltaT, 0)}`;
        count(`${label} (проём без двери): стены нет`, formula, 0 - area * u * deltaT);
      } else {
        notes.push(
          `${label}: проём под дверь не из поставки — закрытый считается как стена, обогрев и полотно двери не учтены.`,
        );
      }
      continue;
    }
    const tag = `${label} (${specText(spec)})`;
    const { totalW, sealW } = spec.heaters;
    if (totalW > 0 && countsHeaters(door, tRoom)) {
      const seal = sealW === 0 ? '' : ' + уплотнитель 20·2(H+B)';
      count(`${tag}: обогрев`, `рама 40·(2H+B) + порог 40·B${seal}`, totalW);
    } else if (totalW > 0) {
      notes.push(`${label}: обогрев проёма учтён в более холодной камере «${air.chamber}».`);
    }
    const u = uWall ?? spec.uLeaf;
    const [part, index] = spec.gate ? ['ворота в сборе', 'ворот'] : ['полотно', 'дв'];
    const numbers = `${fixed(area, 2)}·(${fixed(spec.uLeaf, 3)} − ${fixed(u, 3)})·${fixed(deltaT, 0)}`;
    count(`${tag}: ${part}`, `A·(U${index} − Uст)·Δt = ${numbers}`, area * (spec.uLeaf - u) * deltaT);
  }
  notes.push(
    'Обогрев проёма НТ-дверей по каталогу Вельмар (ПЭН 40 Вт/м рамы и порога, 20 Вт/м уплотнителя ниже −25 °C), принят целиком в камеру — с запасом.',
  );
  const kw = Math.max(0, sumOf(steps.map(({ value }) => value)));
  return { id: 'doors', title: 'Двери: обогрев проёма и полотно', kw, enabled: true, steps, notes };
}

/** The heaters of a door between two rooms count in the colder one, between equal ones in its owner. */
function countsHeaters({ air, shared }: ExchangeDoor, tRoom: number): boolean {
  return shared ? tRoom < air.t : air.chamber === undefined || tRoom <= air.t;
}

function specText({ gate, kind, temp, thicknessMm }: DoorSpec): string {
  return gate ? `ворота ${gate.spec.title}, ${thicknessMm} мм` : `${kind} ${temp} ${thicknessMm} мм`;
}

/** U-value of the wall that the door takes the place of, W/(m²·K). */
function wallU(input: ChamberInput, { d }: ExchangeDoor, ctx: CalcContext): number | undefined {
  const wall = surfaceOf(input, d.wall ?? 'wallA');
  return wall && uValue({ ...wall, layers: wall.existingLayers ?? wall.layers }, ctx.method);
}
