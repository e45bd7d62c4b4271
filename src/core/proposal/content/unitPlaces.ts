// Why the condensing units stand where they do, each at its own room.
import { planWarehouse, type UnitTrials, unitTrials } from '../../placement/units.ts';
import { alongRun } from '../../placement/wallRuns.ts';
import { LONG_ROUTE_M } from '../../refrigeration/systemOptions.ts';
import { numFixed, TOLERANCE } from '../../text/numbers.ts';
import { plural } from '../../text/words.ts';
import type { KpContext } from './context.ts';
import { optionOn } from './facts.ts';
import { type DecisionCard, isOneValue, largestBy } from './groups.ts';
import type { KpColdChamber } from './rooms.ts';
import { unitsText } from './vocabulary.ts';

const SOURCE = 'расчёт трассы по плану расстановки';
/** Units side by side on one site, m. */
const UNIT_SPACING_M = 1.8;
/** What the first and the last of them keep from the ends of the wall, m. */
const WALL_END_M = 0.7;
/** Where along a wall the middle of the site is tried. */
const SITE_POSITIONS = [0.5, 0.25, 0.75];

export function unitsCard(context: KpContext): DecisionCard[] {
  const card = context.cold.length > 1 ? severalUnits(context) : oneUnit(context);
  return card ? [card] : [];
}

// ---------------------------------------------------------------- one room

function oneUnit({ chambers, top }: KpContext): DecisionCard | undefined {
  const now = lengthOf(top);
  if (!standsAtOwnWall(top) || !top.plan.auto.outdoor || isTyped(top)) return undefined;
  const { anchor } = top.plan.outdoor;
  const trials = unitTrials(chambers);
  const others = trials.walls
    .filter(({ chamberId, wall }) => chamberId === top.c.id && wall !== anchor?.wall)
    .map(({ chamberId, wall }) => trials.routeM(top.c, { chamberId, wall, pos: 0.5 }));
  const other = Math.min(...others);
  if (others.length === 0 || other < now + 0.5 - TOLERANCE) return undefined;
  return {
    id: 'units',
    title: 'Агрегат у ближайшей к воздухоохладителям стены',
    val: `трасса ${metres(now)}`,
    why: `${placeText([top])}: ${routeText([top])}. Из наружных стен выбрана та, от которой трасса короче.`,
    src: SOURCE,
    alt: `У другой наружной стены трасса была бы ${metres(other)}: больше меди, хладагента и потерь давления.`,
  };
}

// ---------------------------------------------------------------- several rooms

function severalUnits(context: KpContext): DecisionCard {
  const { cold } = context;
  const n = cold.length;
  // The customer may have the units of some rooms himself.
  const isPair = context.rooms.filter(({ cooled }) => cooled).length === 2;
  const lengths = cold.map(lengthOf);
  const routes = isOneValue(lengths)
    ? `трасса ${metres(lengths[0]!)}`
    : `трассы от ${numFixed(Math.min(...lengths), 1)} до ${metres(Math.max(...lengths))}`;
  const systems = plural(n, 'независимая система', 'независимые системы', 'независимых систем');
  const atOwnWall = cold.every((room) => standsAtOwnWall(room) && room.plan.auto.outdoor)
    ? ', у её наружной стены'
    : '';
  const common = commonSite(context);
  return {
    id: 'units',
    title: `Отдельный агрегат на каждую камеру${atOwnWall}`,
    val: routes,
    why: `${n} ${systems}: остановка одного агрегата не затрагивает ${isPair ? 'вторую камеру' : 'остальные камеры'}. ${placeText(cold)}: ${routeText(cold)}.`,
    src: SOURCE,
    alt: common.alt,
    brief: {
      title: `У каждой камеры свой агрегат${atOwnWall}`,
      why: `Камеры независимы: остановка одного агрегата не затрагивает ${isPair ? 'вторую камеру' : 'остальные'}. Т${routes.slice(1)}.`,
      alt: common.brief,
    },
  };
}

/** What one site for all units would mean, else one machine for all rooms: in full, and for the first sheet. */
function commonSite(context: KpContext): { alt: string; brief: string } {
  const { cold } = context;
  const grouped = groupedUnitRoutes(context);
  const longer = cold.flatMap((room, i) => {
    const [now, then] = [lengthOf(room), grouped?.[i] ?? 0];
    return then >= now + 2 - TOLERANCE ? [{ room, now, then }] : [];
  });
  const farthest = largestBy(longer, ({ then }) => then);
  if (!farthest) {
    const alt = 'Общая машина на несколько камер: при её остановке без холода остались бы все камеры сразу.';
    return { alt, brief: alt };
  }
  const to = rangeText(longer.map(({ then }) => then));
  const from = rangeText(longer.map(({ now }) => now));
  const routes = longer.length > 1 ? 'трассы' : 'трассу';
  const site = `Общая площадка для всех агрегатов даже в лучшем месте удлиняет ${routes} ${whose(longer.length, cold.length)} до ${to} вместо ${from}`;
  const needsOil = farthest.then > LONG_ROUTE_M + TOLERANCE && !optionOn(farthest.room, 'oilSeparator');
  return needsOil
    ? {
        alt: `${site}. Камере с трассой длиннее ${LONG_ROUTE_M} м понадобились бы маслоотделитель и увеличенный ресивер.`,
        brief: `${site}: дальней камере нужны маслоотделитель и увеличенный ресивер.`,
      }
    : { alt: `${site}. Это больше меди, хладагента и потерь давления.`, brief: `${site}.` };
}

/** For how many of the rooms, in the genitive: "одной камеры из трёх", "всех камер". */
function whose(count: number, all: number): string {
  if (count === all) return all === 2 ? 'обеих камер' : 'всех камер';
  return `${genitiveOf(count)} ${plural(count, 'камеры', 'камер', 'камер')} из ${genitiveOf(all)}`;
}

const GENITIVE_NUMERALS = [
  ...['одной', 'двух', 'трёх', 'четырёх', 'пяти', 'шести', 'семи', 'восьми', 'девяти', 'десяти'],
];

function genitiveOf(n: number): string {
  return GENITIVE_NUMERALS[n - 1] ?? String(n);
}

/**
 * The route of each cooled room if all units stood side by side at the best wall of a room, m. Nothing where they
 * could not, or where the routes are not the plan's.
 */
export function groupedUnitRoutes({
  chambers,
  cold,
}: Pick<KpContext, 'chambers' | 'cold'>): number[] | undefined {
  const isPlanned = cold.every((room) => !isTyped(room) && !inMachineRoom(room));
  // Beside an old building its own walls would be the best ones, and they belong to no room.
  const hasOldBuilding = chambers.some(({ building }) => building);
  if (cold.length < 2 || !isPlanned || hasOldBuilding) return undefined;
  const trials = unitTrials(chambers);
  const middles = new Map(
    planWarehouse(chambers).places.map(({ id, x, y, length, width }) => [
      id,
      { x: x + length / 2, y: y + width / 2 },
    ]),
  );
  const span = (cold.length - 1) * UNIT_SPACING_M;
  let best: number[] | undefined;
  for (const outer of trials.walls) {
    const free = outer.run.len - 2 * WALL_END_M - span;
    if (free < -TOLERANCE) continue;
    const alongWall = ({ c }: KpColdChamber) => alongRun(outer.run, middles.get(c.id)!);
    const inOrder = cold.toSorted((a, b) => alongWall(a) - alongWall(b));
    for (const share of SITE_POSITIONS) {
      const start = Math.min(WALL_END_M + free, Math.max(WALL_END_M, share * outer.run.len - span / 2));
      const tried = sideBySide(trials, outer, inOrder, start, Math.max(...(best ?? [Infinity])));
      if (tried) best = cold.map((room) => tried.get(room)!);
    }
  }
  return best;
}

/** The routes with all units side by side at a wall; nothing once a route is no shorter than `limit`. */
function sideBySide(
  { routeM }: UnitTrials,
  { chamberId, wall, run }: UnitTrials['walls'][number],
  rooms: readonly KpColdChamber[],
  start: number,
  limit: number,
): Map<KpColdChamber, number> | undefined {
  const routes = new Map<KpColdChamber, number>();
  for (const [i, room] of rooms.entries()) {
    const pos = (start + i * UNIT_SPACING_M) / run.len;
    const length = routeM(room.c, { chamberId, wall, pos });
    if (length >= limit - TOLERANCE) return undefined;
    routes.set(room, length);
  }
  return routes;
}

// ---------------------------------------------------------------- words

function placeText(cold: readonly KpColdChamber[]): string {
  const many = cold.length > 1;
  const inside = cold.filter(inMachineRoom).length;
  if (inside === cold.length) {
    return many
      ? 'Агрегаты стоят в агрегатной, конденсаторы выносные — снаружи'
      : 'Агрегат стоит в агрегатной, конденсатор выносной — снаружи';
  }
  if (inside > 0) {
    const condensers = inside > 1 ? 'с выносными конденсаторами' : 'с выносным конденсатором';
    return `${unitsText(inside)} в агрегатной ${condensers}, остальные снаружи`;
  }
  if (cold.every(({ plan }) => plan.outdoor.kind === 'roof')) return 'Агрегаты стоят на кровле';
  if (!cold.every(({ plan }) => plan.auto.outdoor)) return 'Место агрегатов задано инженером на плане';
  if (!cold.every(standsAtOwnWall)) return 'Агрегаты стоят у ближайших наружных стен склада';
  return many ? 'Каждый агрегат стоит снаружи у стены своей камеры' : 'Агрегат стоит снаружи у стены камеры';
}

function routeText(cold: readonly KpColdChamber[]): string {
  const lengths = cold.map(lengthOf);
  const length = isOneValue(lengths)
    ? metres(lengths[0]!)
    : `от ${numFixed(Math.min(...lengths), 1)} до ${metres(Math.max(...lengths))}`;
  return cold.some(isTyped)
    ? `длина трассы задана инженером: ${length}`
    : `до дальнего воздухоохладителя ${length} с учётом подъёма к потолку`;
}

function standsAtOwnWall({ c, plan }: KpColdChamber): boolean {
  return plan.outdoor.kind === 'wall' && plan.outdoor.anchor?.chamberId === c.id;
}

function inMachineRoom({ eqIn }: KpColdChamber): boolean {
  return eqIn.unitPlace === 'machineRoom';
}

/** Whether the engineer has typed the length of the route. */
function isTyped({ eqIn }: KpColdChamber): boolean {
  return eqIn.pipeAuto === false;
}

/** Length of the route to the farthest cooler, m. */
function lengthOf({ eqIn }: KpColdChamber): number {
  return eqIn.pipeLength;
}

/** "13,4–26,7 м", and "12 м" where all are alike. */
function rangeText(lengths: readonly number[]): string {
  const longest = metres(Math.max(...lengths));
  return isOneValue(lengths) ? longest : `${numFixed(Math.min(...lengths), 1)}–${longest}`;
}

function metres(length: number): string {
  return `${numFixed(length, 1)} м`;
}
