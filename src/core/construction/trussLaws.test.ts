// Trusses under random roofs. Their forces are worked out here from joint to joint, not as the design does it.
import { expect, it } from 'vitest';
import { choiceBy, randomFrom } from '../../../tools/objects/randomPlans.ts';
import { room } from '../../../tools/objects/testRooms.ts';
import { syncLinks } from '../plan/links.ts';
import { applySite } from '../plan/site.ts';
import type { BuildSettings } from '../records.ts';
import type { Remark } from '../remark.ts';
import { sumOf } from '../text/numbers.ts';
import { DEFAULT_BUILD } from './buildSettings.ts';
import { type CanopyDesign, designCanopy } from './canopy/canopy.ts';
import { canopyAxes, canopyHangerLines, canopyPlanRects, canopyPurlins } from './canopy/canopyGeometry.ts';
import { trussBars } from './canopy/trussBars.ts';
import { designFrame } from './frames/frame.ts';
import { frameGeometry } from './frames/frameGeometry.ts';
import type { HangerLine } from './panels/hangers.ts';
import { continuousBeam } from './steel/continuousBeam.ts';
import { CHANNELS, compressionLimit, G, R, slendernessOf, TUBES } from './steel/sections.ts';
import type { TrussBar } from './steel/trussLattice.ts';

/** A truss with its purlins, its inner columns and what hangs from it, metres from its left end. */
interface RoofTruss {
  bars: readonly TrussBar[];
  span: number;
  purlins: readonly number[];
  columns?: readonly number[];
  hung?: readonly PointLoad[];
}

interface PointLoad {
  at: number;
  kN: number;
}

/** What a roof lays on its trusses: kN/m along them, and kN by each purlin itself. */
interface RoofLoad {
  roofing: number;
  purlin: number;
}

interface RandomRoof {
  trusses: RoofTruss[];
  load: RoofLoad;
  remarks: Remark[];
}

const SNOW = [0.5, 1, 1.5, 2, 2.5, 3, 3.5, 4];

function randomFrame(seed: number): RandomRoof {
  const random = randomFrom(seed);
  const oneOf = choiceBy(random);
  const [kind, width] = [oneOf(['gable', 'shed'] as const), 12.5 + random(480) / 10];
  const run = kind === 'gable' ? width / 2 : width;
  const highM = 5 + run * oneOf([0.05, 0.1, 0.125, 0.15, 0.2, 0.3]);
  const roof = { kind, highM, lowWall: oneOf(['wallB', 'wallD'] as const), eaveM: 0.25, vergeM: 0.1 };
  const build: BuildSettings = {
    ...DEFAULT_BUILD,
    sgKPa: oneOf(SNOW),
    stepM: oneOf([3, 4, 5, 6]),
    maxSpanM: oneOf([18, 24, 30]),
  };
  const [store] = applySite(syncLinks([room('Склад', [0, 0], [30, width, 5], { roof })]));
  const design = designFrame(store!, build);
  const panels = (design.panel.kgM2 * G) / design.geo.cos;
  return {
    trusses: frameGeometry(design, store!).trusses.map(({ bars, from, to }) => {
      return { bars, span: to - from, purlins: design.purlinAt.map((at) => at - from) };
    }),
    load: loadOf({ roofing: panels, snow: build.sgKPa!, step: design.step }, design.purlin.name),
    remarks: design.remarks,
  };
}

function randomCanopy(seed: number): RandomRoof {
  const random = randomFrom(seed);
  const oneOf = choiceBy(random);
  const [length, low, corridor, high] = [oneOf([8, 30]), 5 + random(11), 2 + random(4), 5 + random(11)];
  const rooms = [
    room('Юг', [0, 0], [length, low, 5]),
    room('Коридор', [0, low], [length, corridor, 5]),
    room('Север', [0, low + corridor], [length, high, 5]),
  ];
  const build: BuildSettings = {
    ...DEFAULT_BUILD,
    roof: oneOf(['gable', 'gable', 'shed']),
    slopePct: oneOf([5, 10, 14, 20, 30]),
    sgKPa: oneOf(SNOW),
    stepM: oneOf([3, 4, 5, 6]),
    maxSpanM: oneOf([12, 24, 30]),
    ...(random(2) && { colRoom: 'Коридор' }),
    ...(random(3) === 0 && { enabled: true, ceiling: 'contour' as const }),
  };
  const design = designCanopy(applySite(syncLinks(rooms)), build);
  const { bars, span } = trussBars(design, build);
  const purlins = canopyPurlins(design, build);
  const hung = hungFrom(design, oneOf(canopyAxes(design).x).at);
  const roofing = build.roofingKPa * Math.hypot(1, build.slopePct / 100);
  return {
    trusses: Array.from({ length: design.spans }, (_, i) => {
      return {
        bars,
        span,
        purlins: purlins.map((at) => at - i * span),
        columns: design.rows ?? [],
        hung: hung.map(({ at, kN }) => ({ at: at - i * span, kN })),
      };
    }),
    load: loadOf({ roofing, snow: build.sgKPa!, step: design.step }, design.design.purlin.name),
    remarks: design.remarks,
  };
}

/** What the ceilings under a truss hang on it: 0.3 kPa with a factor of 1.2, on each line or hanger its share. */
function hungFrom(canopy: CanopyDesign, truss: number): PointLoad[] {
  const lines = canopyHangerLines(canopy);
  const hang = (places: readonly number[], widthM: number) =>
    places.map((at) => ({ at, kN: 0.3 * 1.2 * canopy.step * widthM }));
  const along = ({ y1, y2, at }: HangerLine) =>
    hang(
      at.map((share) => y1 + share * (y2 - y1)),
      Math.abs(y2 - y1) / (at.length - 1),
    );
  const common = lines.filter(({ contour, x1 }) => contour && Math.abs(x1 - truss) < 0.01);
  const rooms = canopyPlanRects(canopy).filter(({ x, l }) => truss > x + 0.1 && truss < x + l - 0.1);
  const own = rooms.flatMap(({ name, w }) => {
    const ofRoom = lines.filter(({ chamber }) => chamber === name);
    const crossing = ofRoom.filter(({ y1, y2 }) => y1 === y2).map(({ y1 }) => y1);
    if (crossing.length > 0) return hang(crossing, w / (crossing.length + 1));
    return ofRoom.slice(0, 1).flatMap(along); // the beams that carry the lines reach from truss to truss
  });
  return [...common.flatMap(along), ...own];
}

/** `roofing` and `snow`: kPa on the plan; `step`: from truss to truss. */
function loadOf({ roofing, snow, step }: Record<'roofing' | 'snow' | 'step', number>, purlin: string) {
  const { mass } = CHANNELS.find(({ name }) => name === purlin)!;
  return { roofing: (1.1 * roofing + 1.4 * snow) * step, purlin: 1.1 * mass * G * step };
}

it.each([
  { what: 'frames', randomRoof: randomFrame },
  { what: 'canopies', randomRoof: randomCanopy },
])('$what lay their purlins on the nodes of trusses that carry them', ({ randomRoof }) => {
  for (let seed = 1; seed <= 400; seed++) {
    const { trusses, load, remarks } = randomRoof(seed);
    const atLimit = remarks.some(({ code }) => code === 'steelAtLimit');
    for (const truss of trusses) {
      for (const { mark, u1, section, use, aside } of barsUnder(truss, load)) {
        const bar = `seed ${seed}: ${mark} ${section.name} at ${u1.toFixed(1)} of ${truss.span.toFixed(1)} m`;
        expect(aside, bar).toBeLessThan(0.11); // two lie beside a ridge
        if (!atLimit) expect(use, bar).toBeLessThan(1.02); // a design rounds its lengths
      }
    }
  }
});

/** The bars with the share of their strength that is used, and how far aside of their ends purlins lie on them. */
function barsUnder(truss: RoofTruss, load: RoofLoad): (TrussBar & { use: number; aside: number })[] {
  const { bars, span, columns = [], hung = [] } = truss;
  const joints = new Map<string, number>(); // what presses on them, kN
  const press = (joint: string, kN: number) => joints.set(joint, (joints.get(joint) ?? 0) + kN);
  const own = sumOf(bars.map((bar) => 1.05 * 1.12 * G * bar.section.mass * lengthOf(bar)));
  const chord = bars.filter(({ mark }) => mark === 'В1');
  for (const bar of chord) {
    for (const joint of endsOf(bar)) press(joint, (own * (bar.u2 - bar.u1)) / span / 2);
  }

  const bent = new Map<TrussBar, { moment: number; aside: number }>();
  const purlins = truss.purlins.filter((at) => at > -0.01 && at < span + 0.01);
  for (const [i, at] of purlins.entries()) {
    const from = i === 0 ? 0 : (purlins[i - 1]! + at) / 2;
    const to = i === purlins.length - 1 ? span : (at + purlins[i + 1]!) / 2;
    const kN = load.roofing * (to - from) + load.purlin;
    const bar = chord.find(({ u2 }) => at < u2 + 0.01) ?? chord.at(-1)!;
    const [left, right] = [Math.max(0, at - bar.u1), Math.max(0, bar.u2 - at)];
    const [start, end] = endsOf(bar);
    press(start, (kN * right) / (left + right));
    press(end, (kN * left) / (left + right));
    const aside = Math.min(left, right);
    if (aside > 0.01) bent.set(bar, { moment: (kN * left * right) / (left + right), aside });
  }

  const bottom = bars.filter(({ mark }) => mark === 'Н1');
  const moments = momentsIn(bottom, hung);
  for (const [i, bar] of bottom.entries()) {
    bent.set(bar, { moment: moments[i]!, aside: 0 });
    const [start, end] = endsOf(bar);
    for (const { at, kN } of hung.filter((one) => one.at >= bar.u1 && one.at < bar.u2)) {
      const share = (at - bar.u1) / (bar.u2 - bar.u1);
      press(start, kN * (1 - share));
      press(end, kN * share);
    }
  }

  const whole = sumOf([...joints.values()]);
  const { reactions } = continuousBeam(span, columns);
  const feet = bars.filter(({ mark }) => mark === 'С1');
  for (const [i, column] of columns.entries()) {
    const foot = feet.find(({ u1 }) => Math.abs(u1 - column) < 0.01)!;
    press(endsOf(foot)[0], (-whole / span) * reactions[i + 1]!);
  }
  return barForces(bars, joints).map((force, i) => {
    const bar = bars[i]!;
    const { moment, aside } = bent.get(bar) ?? { moment: 0, aside: 0 };
    return { ...bar, aside, use: useOf(bar, span, force, moment) };
  });
}

/** The greatest moment in each piece of a chord that runs on over its nodes, by the angles at which it turns there. */
function momentsIn(pieces: readonly TrussBar[], loads: readonly PointLoad[]): number[] {
  const spans = pieces.map(({ u1, u2 }) => {
    const l = u2 - u1;
    const points = loads.filter(({ at }) => at > u1 && at < u2).map(({ at, kN }) => ({ a: at - u1, kN }));
    const left = -sumOf(points.map(({ a, kN }) => (kN * a * (l - a) ** 2) / l ** 2)); // held fast at both ends
    const right = sumOf(points.map(({ a, kN }) => (kN * a ** 2 * (l - a)) / l ** 2));
    return { l, points, left, right };
  });
  const rows = Array.from({ length: pieces.length + 1 }, () => new Array<number>(pieces.length + 2).fill(0));
  for (const [i, { l, left, right }] of spans.entries()) {
    const [start, end] = [rows[i]!, rows[i + 1]!];
    start[i]! += 4 / l;
    start[i + 1]! += 2 / l;
    end[i]! += 2 / l;
    end[i + 1]! += 4 / l;
    start[pieces.length + 1]! -= left;
    end[pieces.length + 1]! -= right;
  }
  const turns = solved(rows);
  return spans.map(({ l, points, left, right }, i) => {
    const from = left + (4 * turns[i]! + 2 * turns[i + 1]!) / l;
    const to = -right - (2 * turns[i]! + 4 * turns[i + 1]!) / l;
    const under = points.map(({ a: x }) => {
      const alone = points.map(({ a, kN }) => (kN * Math.min(a, x) * (l - Math.max(a, x))) / l);
      return sumOf(alone) + from + ((to - from) * x) / l;
    });
    return Math.max(...[from, to, ...under].map(Math.abs));
  });
}

function useOf(bar: TrussBar, span: number, force: number, moment: number): number {
  const section = TUBES.find(({ name }) => name === bar.section.name)!;
  const length = lengthOf(bar);
  const sideways = Math.min(span / 2, 6); // struts hold the bottom chord, and halve that where it is pressed
  const [free, pressed, slenderness] = {
    В1: [length, length, 120],
    Н1: [sideways, Math.min(sideways, 3), 400],
    Р1: [length, length, 150],
    Р2: [length, length, 150],
    С1: [0.8 * length, 0.8 * length, 150],
  }[bar.mark] as [number, number, number];
  const strength = force > 0 ? section.A * R : compressionLimit(section, pressed);
  return Math.max(
    Math.abs(force) / strength + (moment * 100) / (section.Wx * R),
    slendernessOf(section, free) / slenderness,
  );
}

/** Forces in the bars, kN, pulled ones positive: at every joint they are in balance with what presses on it. */
function barForces(bars: readonly TrussBar[], pressing: ReadonlyMap<string, number>): number[] {
  const joints = [...new Set(bars.flatMap(endsOf))];
  const feet = bars.filter(({ mark }) => mark === 'С1').map((post) => endsOf(post)[0]);
  const rows = joints.flatMap((joint) => {
    const pulls = bars.map((bar) => {
      const side = endsOf(bar).indexOf(joint);
      const sign = side === -1 ? 0 : side === 0 ? 1 : -1;
      return [(sign * (bar.u2 - bar.u1)) / lengthOf(bar), (sign * (bar.z2 - bar.z1)) / lengthOf(bar)];
    });
    const [first, last] = [joint === feet[0] ? 1 : 0, joint === feet.at(-1) ? 1 : 0];
    return [
      [...pulls.map(([x]) => x!), first, 0, 0, 0],
      [...pulls.map(([, z]) => z!), 0, first, last, pressing.get(joint) ?? 0],
    ];
  });
  return solved(rows).slice(0, bars.length);
}

/** Solves linear equations; each ends with its right side. */
function solved(rows: number[][]): number[] {
  for (const [i] of rows.entries()) {
    const rest = rows.slice(i);
    const best = rest.reduce((one, row) => (Math.abs(row[i]!) > Math.abs(one[i]!) ? row : one));
    rows.splice(rows.indexOf(best), 1);
    rows.splice(i, 0, best);
    for (const row of rows) {
      const factor = row === best ? 0 : row[i]! / best[i]!;
      if (factor !== 0) for (let k = i; k < row.length; k++) row[k]! -= factor * best[k]!;
    }
  }
  return rows.map((row, i) => row.at(-1)! / row[i]!);
}

function endsOf({ u1, z1, u2, z2 }: TrussBar): [string, string] {
  return [`${u1} ${z1}`, `${u2} ${z2}`];
}

function lengthOf({ u1, z1, u2, z2 }: TrussBar): number {
  return Math.hypot(u2 - u1, z2 - z1);
}
