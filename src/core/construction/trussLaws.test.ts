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
import { designCanopy } from './canopy/canopy.ts';
import { canopyPurlins } from './canopy/canopyGeometry.ts';
import { trussBars } from './canopy/trussBars.ts';
import { designFrame } from './frames/frame.ts';
import { frameGeometry } from './frames/frameGeometry.ts';
import { continuousBeam } from './steel/continuousBeam.ts';
import { CHANNELS, compressionLimit, G, R, slendernessOf, TUBES } from './steel/sections.ts';
import type { TrussBar } from './steel/trussLattice.ts';

/** A truss with its purlins and inner columns, metres from its left end. */
interface RoofTruss {
  bars: readonly TrussBar[];
  span: number;
  purlins: readonly number[];
  columns?: readonly number[];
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
  const [low, corridor, high] = [5 + random(11), 2 + random(4), 5 + random(11)];
  const rooms = [
    room('Юг', [0, 0], [30, low, 5]),
    room('Коридор', [0, low], [30, corridor, 5]),
    room('Север', [0, low + corridor], [30, high, 5]),
  ];
  const build: BuildSettings = {
    ...DEFAULT_BUILD,
    roof: oneOf(['gable', 'gable', 'shed']),
    slopePct: oneOf([5, 10, 14, 20, 30]),
    sgKPa: oneOf(SNOW),
    stepM: oneOf([3, 4, 5, 6]),
    maxSpanM: oneOf([12, 24, 30]),
    ceilingKPa: 0,
    ...(random(2) && { colRoom: 'Коридор' }),
  };
  const design = designCanopy(applySite(syncLinks(rooms)), build);
  const { bars, span } = trussBars(design, build);
  const purlins = canopyPurlins(design, build);
  const roofing = build.roofingKPa * Math.hypot(1, build.slopePct / 100);
  return {
    trusses: Array.from({ length: design.spans }, (_, i) => {
      return { bars, span, purlins: purlins.map((at) => at - i * span), columns: design.rows ?? [] };
    }),
    load: loadOf({ roofing, snow: build.sgKPa!, step: design.step }, design.design.purlin.name),
    remarks: design.remarks,
  };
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
        if (!atLimit) expect(use, bar).toBeLessThan(1.01); // a design rounds its lengths
      }
    }
  }
});

/** The bars with the share of their strength that is used, and how far aside of their ends purlins lie on them. */
function barsUnder(truss: RoofTruss, load: RoofLoad): (TrussBar & { use: number; aside: number })[] {
  const { bars, span, columns = [] } = truss;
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
