// The equipment on the plan picture, one colour a room: coolers with their throw, the condensing unit, the
// remote condenser and the pipes. And in words, what the coolers do to the balance of each room.
import { calculate } from '../src/core/loads/calculate.ts';
import type { CoolerSpot } from '../src/core/placement/coolerSpots.ts';
import type { Path } from '../src/core/placement/routes.ts';
import type { UnitSpot } from '../src/core/placement/unitSpots.ts';
import { planWarehouse, type UnitPlan } from '../src/core/placement/units.ts';
import type { PlanPoint, WorkingChamber } from '../src/core/records.ts';
import { isAlongX, OUT } from '../src/core/room/surfaces.ts';
import { num, numFixed } from '../src/core/text/numbers.ts';

/** Drawn over the rooms, y upwards, in the plan's metres. */
export function equipmentPicture(rooms: readonly WorkingChamber[]): string {
  const { x, y } = rooms[0]?.at ?? { x: 0, y: 0 };
  const { plans } = planWarehouse(rooms);
  const pictures = plans.map((plan, i) => roomEquipment(plan, `hsl(${(i * 137) % 360} 80% 35%)`));
  return `<g transform="translate(${x} ${-y})">\n${pictures.join('\n')}\n</g>`;
}

function roomEquipment({ coolers, throwM, outdoor, route, machine }: UnitPlan, colour: string): string {
  return [
    ...coolers.map((cooler) => coolerPicture(cooler, throwM, colour)),
    ...route.map((path) => line(path, `stroke="${colour}" stroke-width="0.1"`)),
    ...(machine
      ? [line(machine.route, `stroke="${colour}" stroke-width="0.06" stroke-dasharray="0.2 0.1"`)]
      : []),
    unitPicture(outdoor, outdoor.kind === 'roof' ? 'АК' : 'А', colour),
    ...(machine
      ? [unitPicture(machine.condenser, machine.condenser.kind === 'roof' ? 'КК' : 'К', colour)]
      : []),
  ].join('\n');
}

/** Q0 of every cooled room with its coolers, before and after the balance took over what they bring. */
export function coolerLines(before: readonly WorkingChamber[], after: readonly WorkingChamber[]): string[] {
  return planWarehouse(after).plans.flatMap(({ chamberId, coolers, notes }) => {
    const loads = [before, after].map((rooms) => {
      const { input } = rooms.find(({ id }) => id === chamberId)!;
      const { fans, defrost } = input;
      const heaters = defrost.enabled ? `${num(defrost.heaterKw, 1)} кВт ТЭН` : 'без оттайки';
      const fan = `${fans.count} × ${num(fans.powerKwEach, 3)} кВт вент.`;
      return `Q0 ${numFixed(calculate(input).q0)} кВт (${fan}, ${heaters})`;
    });
    const { name, input } = after.find(({ id }) => id === chamberId)!;
    const purpose = `${name}, ${num(input.room.tRoom, 1)} °C, ВО ${coolers.length}`;
    return [`  ${purpose}: ${loads.join(' → ')}`, ...notes.map((note) => `    ! ${note}`)];
  });
}

/** The cooler and how far it has to blow. */
function coolerPicture({ x, y, wall, mount }: CoolerSpot, throwM: number, colour: string): string {
  const [length, width] = isAlongX(wall) ? [1.6, 0.6] : [0.6, 1.6];
  const out = OUT[wall];
  const sides = mount === 'ceiling' ? [1, -1] : [-1];
  const jets = sides.map((side) => {
    const end = { x: x + side * out.x * throwM, y: y + side * out.y * throwM };
    return line([{ x, y }, end], `stroke="${colour}" stroke-width="0.05" stroke-dasharray="0.1 0.3"`);
  });
  const body = `<rect x="${x - length / 2}" y="${-y - width / 2}" width="${length}" height="${width}" fill="${colour}"/>`;
  return [...jets, body].join('\n');
}

function unitPicture({ x, y }: UnitSpot, letter: string, colour: string): string {
  const box = `<rect x="${x - 0.5}" y="${-y - 0.4}" width="1" height="0.8" fill="#fff" stroke="${colour}" stroke-width="0.1"/>`;
  return `${box}<text x="${x}" y="${-y + 0.17}" text-anchor="middle" font-size="0.5" fill="${colour}">${letter}</text>`;
}

function line(path: Path | readonly PlanPoint[], how: string): string {
  return `<polyline points="${path.map(({ x, y }) => `${x},${-y}`).join(' ')}" fill="none" ${how}/>`;
}
