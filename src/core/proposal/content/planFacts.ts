// The lines under the equipment plan: where coolers and units stand, how far the air and the pipes go.
import { unitOffset } from '../../placement/unitSpots.ts';
import { doorsOf } from '../../room/doorTypes.ts';
import { OPPOSITE, WALL_LETTERS } from '../../room/surfaces.ts';
import { num, numFixed, roundTo } from '../../text/numbers.ts';
import { joinAnd, roomInText } from '../../text/words.ts';
import type { KpContext, KpFact } from './context.ts';
import { groupChambers, isOneValue } from './groups.ts';
import type { KpColdChamber } from './rooms.ts';

export function planFacts({ cold }: Pick<KpContext, 'cold'>): KpFact[] {
  const many = cold.length > 1;
  const routes = spanText(cold.map(({ eqIn }) => eqIn.pipeLength));
  return [
    { k: 'Воздухоохладители', v: coolersText(cold) },
    { k: 'Продув', v: throwsText(cold) },
    { k: many ? 'Агрегаты' : 'Агрегат', v: unitsText(cold) },
    { k: many ? 'Трассы' : 'Трасса', v: `${routes} м до дальнего воздухоохладителя` },
  ];
}

/** "12,0", or "от 12,0 до 15,0" where the values differ. */
function spanText(values: readonly number[], format = (value: number) => numFixed(value, 1)): string {
  const most = format(Math.max(...values));
  return isOneValue(values) ? most : `от ${format(Math.min(...values))} до ${most}`;
}

// ---------------------------------------------------------------- coolers

function coolersText(cold: readonly KpColdChamber[]): string {
  const groups = groupChambers(cold, (room) => [room.cd.count, coolerPlace(room)]);
  if (groups.length > 1) {
    return groups
      .map(({ label, top }) => `${roomInText(label)}: ${top.cd.count} шт ${coolerPlace(top)}`)
      .join('; ');
  }
  const [first] = cold;
  const { count } = first!.cd;
  return `${cold.length > 1 ? `по ${count} на камеру` : `${count} шт`}, ${coolerPlace(first!)}`;
}

function coolerPlace({ plan, c }: KpColdChamber): string {
  if (plan.coolers.some(({ mount }) => mount === 'ceiling')) return 'под потолком';
  const [wall, ...others] = new Set(plan.coolers.map((cooler) => cooler.wall));
  const doors = doorsOf(c.input).map((door) => door.wall ?? 'wallA');
  const isOpposite = doors.length > 0 && doors.every((door) => OPPOSITE[door] === wall);
  if (others.length > 0) return `на стенах ${joinAnd([wall!, ...others].map((one) => WALL_LETTERS[one]))}`;
  return isOpposite
    ? `на стене напротив ${doors.length > 1 ? 'дверей' : 'двери'}`
    : `на стене ${WALL_LETTERS[wall!]}`;
}

function throwsText(cold: readonly KpColdChamber[]): string {
  const groups = groupChambers(cold, ({ cd }) => [
    roundTo(cd.throwM, 0.01),
    cd.model?.m.throwM,
    cd.r.type.mount,
  ]);
  const metres = (value: number) => num(value, 1);
  if (groups.length === 1) {
    const { throwM, r, model } = cold[0]!.cd;
    const sides = r.type.mount === 'ceiling' ? ' в каждую сторону' : '';
    const basis = model?.m.estimated ? 'оценке' : 'каталогу';
    const reach = model?.m.throwM ? ` при дальности струи по ${basis} ${metres(model.m.throwM)} м` : '';
    return `${metres(throwM)} м${sides}${reach}`;
  }
  const throws = cold.map(({ cd }) => cd.throwM);
  const span = `${spanText(throws, metres)} м${isOneValue(throws) ? '' : ' по камерам'}`;
  const isReached = cold.every(({ cd }) => (cd.model?.m.throwM ?? 0) >= cd.throwM - 0.01);
  return `${span}${isReached ? '; в пределах дальности струи' : ''}`;
}

// ---------------------------------------------------------------- units

function unitsText(cold: readonly KpColdChamber[]): string {
  const machines = cold.flatMap(({ plan }) => plan.machine ?? []);
  if (machines.length > 0) {
    const outside = cold.length - machines.length;
    const where = outside > 0 ? `${machines.length} в агрегатной, ${outside} снаружи` : 'в агрегатной';
    const route = spanText(machines.map(({ routeM }) => routeM));
    return machines.length > 1
      ? `${where}; конденсаторы выносные, трасса до них ${route} м`
      : `${where}; конденсатор выносной, трасса до него ${route} м`;
  }
  const onRoof = cold.filter(({ plan }) => plan.outdoor.kind === 'roof').length;
  if (onRoof === cold.length) return 'на кровле';
  if (onRoof > 0) return `${cold.length - onRoof} снаружи у стен, ${onRoof} на кровле`;
  return `снаружи${offsetText(cold)}`;
}

/** ", в 1 м от стены", where all units stand so far from theirs; empty where one was put elsewhere. */
export function offsetText(cold: readonly KpColdChamber[]): string {
  const [offset, ...others] = new Set(cold.map(({ eqIn }) => unitOffset(eqIn)));
  const spots = cold.map(({ plan }) => plan.machine?.condenser ?? plan.outdoor);
  const isBesideWalls = spots.every(({ kind }) => kind === 'wall');
  return isBesideWalls && others.length === 0 ? `, в ${num(offset, 1)} м от стены` : '';
}
