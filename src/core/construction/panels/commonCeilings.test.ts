import { describe, expect, it } from 'vitest';
import { randomFrom, randomPlan } from '../../../../tools/objects/randomPlans.ts';
import { room } from '../../../../tools/objects/testRooms.ts';
import { brief } from '../../../../tools/testing/remarks.ts';
import { syncLinks } from '../../plan/links.ts';
import { applySite } from '../../plan/site.ts';
import type { BuildSettings, Chamber, PlanPoint, WorkingChamber } from '../../records.ts';
import { surfaceOf } from '../../room/surfaces.ts';
import { DEFAULT_BUILD } from '../buildSettings.ts';
import {
  type CeilingGroup,
  contourCeilingGroups,
  contourCeilingLayout,
  contourCeilingOf,
  contourCeilingRows,
} from './commonCeilings.ts';
import type { CeilingRect } from './overheadShapes.ts';
import { panelRemarks } from './panelChecks.ts';

const build: BuildSettings = { ...DEFAULT_BUILD, enabled: true, ceiling: 'contour' };

function groupsOf(rooms: Chamber[]): CeilingGroup[] {
  return contourCeilingGroups(applySite(syncLinks(rooms)));
}

/** What is said of the common ceiling. */
function remarks(rooms: WorkingChamber[], settings: BuildSettings): string[] {
  const [group] = contourCeilingGroups(rooms);
  const surfaces = contourCeilingLayout(group!, rooms, settings, 1150);
  return panelRemarks({ layout: { surfaces }, contour: group! }, settings).map(brief);
}

describe('rooms under a canopy', () => {
  const beside = (offset: number, height: number, changes: Parameters<typeof room>[3] = {}) => [
    room('1', [0, 0], [6, 6, 3.5]),
    room('2', [6, offset], [6, 6, height], changes),
  ];

  it.each([
    { what: 'of one height', rooms: beside(0, 3.5), names: [['1', '2']] },
    { what: 'a centimetre apart', rooms: beside(0, 3.51), names: [['1', '2']] },
    { what: 'two centimetres apart', rooms: beside(0, 3.52), names: [] },
    { what: 'that touch along 0.3 m', rooms: beside(5.7, 3.5), names: [['1', '2']] },
    { what: 'that touch along 0.25 m', rooms: beside(5.75, 3.5), names: [] },
    { what: 'one without a ceiling', rooms: beside(0, 3.5, { panelsOff: ['ceiling'] }), names: [] },
    { what: 'one of which exists', rooms: beside(0, 3.5, { existingRoom: true }), names: [] },
    {
      what: 'in a row, the last one first in the list',
      rooms: [room('3', [12, 0], [4, 6, 3.5]), ...beside(0, 3.5), room('4', [30, 0], [4, 6, 3.5])],
      names: [['3', '1', '2']],
    },
  ])('$what: $names', ({ rooms, names }) => {
    expect(groupsOf(rooms).map((group) => group.names)).toEqual(names);
  });

  it('have a common ceiling only when the construction part asks for it', () => {
    const rooms = applySite(syncLinks(beside(0, 3.5)));
    const { ceiling: _, ...own } = build;
    expect(
      [build, { ...build, enabled: false }, own, undefined].map((b) => contourCeilingOf(rooms, b).length),
    ).toEqual([1, 0, 0, 0]);
  });

  it('share the thickest ceiling', () => {
    const rooms = [0, 6, 12].map((x, i) => room(`${i + 1}`, [x, 0], [6, 6, 3.5]));
    const [layer] = surfaceOf(rooms[1]!.input, 'ceiling')!.layers;
    Object.assign(layer!, { material: 'Сэндвич-панель минвата', thicknessMm: 120 });
    const working = applySite(syncLinks(rooms));
    const [group] = contourCeilingGroups(working);
    expect(group).toMatchObject({ thicknessMm: 120, filler: 'Минвата', thinner: ['1', '3'] });
    // The ceilings of 1 and 3 are thinner.
    expect(remarks(working, build)).toEqual(['commonCeilingThicker 120 1 3 120']);
  });

  // 0.2 m of walls and 2 m of offsets, cut into three bays.
  it.each([
    { length: 15.95, said: ['commonCeilingSpan 6,03 6'] },
    { length: 15.89, said: [] },
  ])('$length m long get panels from truss to truss', ({ length, said }) => {
    const rooms = [room('1', [0, 0], [length, 6, 4]), room('2', [0, 6], [length, 5, 4])];
    expect(remarks(applySite(syncLinks(rooms)), { ...build, stepM: 6.1 })).toEqual(said);
  });
});

describe('a common ceiling is cut into rectangles', () => {
  const rect = (x: number, y: number, l: number, w: number): CeilingRect => ({ x, y, l, w });
  const trusses = [0, 6, 12];

  it.each([
    {
      what: 'a rectangle',
      rects: [rect(0, 0, 12, 6), rect(0, 6, 12, 6)],
      rows: [
        { ...rect(0, 0, 6, 12), bay: 1 },
        { ...rect(6, 0, 6, 12), bay: 2 },
      ],
    },
    {
      what: 'an L',
      rects: [rect(0, 0, 12, 6), rect(0, 6, 4, 6)],
      rows: [
        { ...rect(0, 0, 6, 6), bay: 1 },
        { ...rect(0, 6, 4, 6), bay: 1 },
        { ...rect(6, 0, 6, 6), bay: 2 },
      ],
    },
    {
      what: 'a ceiling that ends 0.05 m behind a truss',
      rects: [rect(-0.05, 0, 6.1, 6)],
      rows: [{ ...rect(-0.05, 0, 6.1, 6), bay: 1 }],
    },
    {
      what: 'rooms whose panels end at half a millimetre',
      rects: [rect(0, 0.0625, 6, 5.875), rect(0, 5.9375, 6, 3)],
      rows: [{ ...rect(0, 0.063, 6, 8.875), bay: 1 }],
    },
  ])('$what', ({ rects, rows }) => {
    expect(contourCeilingRows(rects, true, trusses)).toEqual(rows);
    const turned = ({ x, y, l, w, ...rest }: CeilingRect) => ({ x: y, y: x, l: w, w: l, ...rest });
    expect(contourCeilingRows(rects.map(turned), false, trusses)).toEqual(rows.map(turned));
  });
});

/** Shares of a side that no joint of panels falls on. */
const WITHIN = [0.1013, 0.3017, 0.5019, 0.7011, 0.9007];

it('covers every point of its rooms once', () => {
  for (let seed = 1; seed <= 40; seed++) {
    const rooms = randomPlan(randomFrom(seed));
    const working = applySite(syncLinks(rooms));
    for (const group of contourCeilingGroups(working)) {
      const rows = contourCeilingLayout(group, working, build, 1150).map(({ contour }) => contour!);
      const missed = group.rects.flatMap(({ x, y, l, w }) =>
        WITHIN.flatMap((part) =>
          WITHIN.map((other) => ({ x: x + part * l, y: y + other * w })).filter(
            (p) => rows.filter((row) => holds(row, p)).length !== 1,
          ),
        ),
      );
      expect(missed, `plan ${seed}`).toEqual([]);
    }
  }
});

function holds({ x, y, l, w }: CeilingRect, p: PlanPoint): boolean {
  return p.x > x && p.x <= x + l && p.y > y && p.y <= y + w;
}
