/*
 * Lays whole sets of rooms with `warehousePanels`, after their links are synced and the site is
 * applied, and checks the surfaces, purchase rows and remarks that come out. The first cases take
 * one room alone, the next ones walls and ceilings that neighbours share, where the order of the
 * rooms decides who builds what. The last one draws random plans and checks rules that hold for
 * any layout, such as pieces that fill their run exactly. Expected numbers are mostly millimetres
 * counted from the inner left corner of a wall, so a negative start means that the wall covers the
 * end of its neighbour.
 */
import { describe, expect, it } from 'vitest';
import { choiceBy, type Random, randomFrom, randomPlan } from '../../../../tools/objects/randomPlans.ts';
import { named, room } from '../../../../tools/objects/testRooms.ts';
import { brief } from '../../../../tools/testing/remarks.ts';
import { syncLinks } from '../../plan/links.ts';
import { applySite } from '../../plan/site.ts';
import { setPartitionOff } from '../../plan/wallOwnership.ts';
import type { BuildSettings, Chamber, ChamberInput, RoofInput, SurfaceId, WallId } from '../../records.ts';
import { surfaceOf } from '../../room/surfaces.ts';
import { DEFAULT_BUILD } from '../buildSettings.ts';
import { panelRemarks } from './panelChecks.ts';
import type { PanelSurface } from './panelCut.ts';
import { mergePanelSpec } from './panelSpec.ts';
import { warehousePanels } from './panels.ts';
import { roofKit } from './roofKit.ts';

const noDoors = { noDoors: true as const };
const commonCeiling: BuildSettings = { ...DEFAULT_BUILD, enabled: true, ceiling: 'contour' };

/**
 * All the rooms are laid together and one is picked afterwards, since its panels depend on its
 * neighbours. The chamber's fields are spread into the entry so that `named` can find it by name.
 */
function panelsOf(rooms: Chamber[], name: string, build?: BuildSettings) {
  return named(
    warehousePanels(applySite(syncLinks(rooms)), build).map((entry) => ({ ...entry.chamber, ...entry })),
    name,
  );
}

function surfacesOf(rooms: Chamber[], name: string, id: SurfaceId, build?: BuildSettings): PanelSurface[] {
  return panelsOf(rooms, name, build).layout.surfaces.filter((surface) => surface.id === id);
}

/** Widths of the panels, with the length of those that have their own: "1150 250×3000". */
function cut({ pieces }: PanelSurface): string {
  // The mark "!" stands for a cut-out for a door. A piece without a length of its own has that of
  // the surface.
  return pieces
    .map(
      ({ widthMm, lengthMm, opening }) => `${widthMm}${lengthMm ? `×${lengthMm}` : ''}${opening ? '!' : ''}`,
    )
    .join(' ');
}

describe('a chamber that stands alone', () => {
  // The door goes to wall B, so wall A shows a plain row of panels.
  const chamber = (changes: Partial<ChamberInput> = {}) => {
    const alone = room('К', [0, 0], [12, 6, 4], changes);
    alone.input.door = { ...alone.input.door, wall: 'wallB' };
    return alone;
  };

  it('is cut into panels, each bought whole', () => {
    const { layout } = panelsOf([chamber()], 'К');
    const [wallA, wallB] = layout.surfaces;
    expect(cut(wallA!)).toBe('1150 1150 1150 1150 1150 250');
    // The wall covers both corners: 12 000 + 2 × 100 mm is ten panels of 1150 and a rest of 700.
    // The door takes 5100 to 7100 and so touches three panels, which begin at 4600, 5750 and 6900.
    expect(cut(wallB!)).toBe('1150 1150 1150 1150 1150! 1150! 1150! 1150 1150 1150 700');
    expect(wallB).toMatchObject({
      startMm: -100,
      runMm: 12_200,
      lengthMm: 4000,
      doors: [{ offsetMm: 5100, widthMm: 2000, heightMm: 2500 }],
    });
    // Areas are rounded to three decimals so that sums of fractions can be compared exactly.
    const rows = layout.spec.map((row) => [
      ...[row.kind, row.lengthMm, row.widthMm, row.qty, row.note],
      ...[row.areaM2, row.cutAreaM2].map((area) => Number(area.toFixed(3))),
    ]);
    const sawn = 'доборная, распил по ширине';
    // A sawn panel is paid in full width: 1.15 × 6.18 = 7.107 m² bought for 0.7 × 6.18 = 4.326
    // mounted. The 27 whole wall panels are five each from walls A and C, seven from wall B beside
    // its door and ten from wall D.
    expect(rows).toEqual([
      ['Потолочная', 6180, 1150, 10, '', 71.07, 71.07],
      ['Потолочная', 6180, 700, 1, sawn, 7.107, 4.326],
      ['Стеновая', 4000, 1150, 27, '', 124.2, 124.2],
      ['Стеновая', 4000, 1150, 3, 'с вырезом под проём', 13.8, 13.8],
      ['Стеновая', 4000, 700, 2, sawn, 9.2, 5.6],
      ['Стеновая', 4000, 250, 2, sawn, 9.2, 2],
    ]);
    expect(layout.totalAreaM2).toBeCloseTo(234.577, 9);
    // Walls of 97.6 and 48 m² and a ceiling of 75.396, less 5 m² for the door.
    expect(layout.netAreaM2).toBeCloseTo(215.996, 9);
    expect(panelRemarks({ layout }).map(brief)).toEqual(['ceilingSpan 6,2 6']);
  });

  // Changes wall A of a fresh chamber, so the cases of the table share no input.
  const withWallA = (changes: { noPanels?: true; thicknessMm?: number }) => {
    const changed = chamber();
    const wallA = surfaceOf(changed.input, 'wallA')!;
    if (changes.noPanels) wallA.noPanels = true;
    if (changes.thicknessMm) wallA.layers[0]!.thicknessMm = changes.thicknessMm;
    return changed;
  };

  // A wall listed in `panelsOff` loses its panels but keeps its place, so walls and ceiling still
  // reach 100 mm over it. With `noPanels` they stop at the inner corner, at 0.
  it.each([
    { what: 'a wall taken out', of: chamber({ panelsOff: ['wallA'] }), wallA: 0, wallB: -100, ceiling: -100 },
    { what: 'a wall of the building', of: withWallA({ noPanels: true }), wallA: 0, wallB: 0, ceiling: 0 },
    { what: 'a thicker wall', of: withWallA({ thicknessMm: 150 }), wallA: 1, wallB: -150, ceiling: -150 },
  ])('with $what starts its long walls and its ceiling there', ({ of, wallA, wallB, ceiling }) => {
    const { surfaces } = panelsOf([of], 'К').layout;
    const startOf = (id: SurfaceId) => surfaces.find((surface) => surface.id === id)!.startMm;
    expect(surfaces.filter(({ id }) => id === 'wallA')).toHaveLength(wallA);
    expect([startOf('wallB'), startOf('ceiling')]).toEqual([wallB, ceiling]);
  });

  it('stands on its floor panels, or on the floor of the construction part', () => {
    const onPanels = chamber({ panels: { widthMm: 1200, floorPanels: true } });
    const [floor] = surfacesOf([onPanels], 'К', 'floor');
    // The floor lies between the walls, so it starts at 0 and has the inner size of the room.
    expect(floor).toMatchObject({ runMm: 12_000, lengthMm: 6000, startMm: 0 });
    // The walls grow by the 100 mm of the floor panels they stand beside.
    expect(surfacesOf([onPanels], 'К', 'wallA')[0]!.lengthMm).toBe(4100);
    // 3 mm of topping, a slab of 180, a film of 1 and 100 of insulation.
    expect(surfacesOf([chamber()], 'К', 'wallA', commonCeiling)[0]!.lengthMm).toBe(4284);
  });

  // A width of 0 must be replaced before the run is cut: the loop in `splitPanels` steps by the
  // width and would never end.
  it.each([0, 1149])('counts a stored panel width of %d as the usual one', (widthMm) => {
    expect(cut(surfacesOf([chamber({ panels: { widthMm, floorPanels: false } })], 'К', 'wallC')[0]!)).toBe(
      '1150 1150 1150 1150 1150 250',
    );
  });
});

describe('a wall between two rooms', () => {
  // The other room covers 3 m of the 8 m wall, which leaves 5. The middle of the door is 0.25 × 8
  // = 2 m along the run, so its left edge is at 2000 − 600 = 1400 mm.
  it('is built by the later room where the earlier one ends', () => {
    const chamber = room('К', [4, 0], [10, 8, 4]);
    chamber.input.door = { ...chamber.input.door, width: 1.2, position: 0.25 };
    const rooms = [room('Тамбур', [0, 0], [4, 3, 4], noDoors), chamber];
    expect(surfacesOf(rooms, 'К', 'wallA')).toMatchObject([
      {
        title: 'Стена А, участок 5 м',
        key: 'wallA:0',
        shared: '3 м стены — панели «Тамбур»',
        startMm: 0,
        runMm: 5000,
        doors: [{ offsetMm: 1400, widthMm: 1200 }],
      },
    ]);
  });

  it('reaches the height of the higher room, whose panels stop there', () => {
    // The higher room stands against the wall from 1 to 5 m. The fifth panel, from 4600 to 5750
    // mm, still touches it and is 4030 long; the last begins at 5750 and keeps 3000.
    const rooms = [room('1', [0, 0], [10, 6, 3], noDoors), room('2', [10, 1], [8, 4, 4.03], noDoors)];
    const [wallC] = surfacesOf(rooms, '1', 'wallC');
    expect(cut(wallC!)).toBe('1150×4030 1150×4030 1150×4030 1150×4030 1150×4030 250×3000');
    expect(wallC!.grossAreaM2).toBeCloseTo(5.75 * 4.03 + 0.25 * 3, 9);
    // The ceiling covers the 100 mm of wall A but stops at the inner face of wall C, which rises
    // past it.
    expect(surfacesOf(rooms, '1', 'ceiling')[0]!.runMm).toBe(10_100);
    expect(surfacesOf(rooms, '2', 'wallA')).toEqual([]);
  });

  describe('is as thick as the thicker room needs it', () => {
    // Sets the last layer of every surface to 150 mm, against the usual 100 of the other rooms.
    const freezer = (name: string, x: number, length: number) => {
      const cold = room(name, [x, 0], [length, 6, 4], noDoors);
      for (const { layers } of cold.input.surfaces) layers.at(-1)!.thicknessMm = 150;
      return cold;
    };
    const corridor = (length: number) => room('Коридор', [0, 6], [length, 3, 4], noDoors);
    const thickness = ({ thicknessMm, startMm, runMm }: PanelSurface) => [thicknessMm, startMm, runMm];

    it('whichever of the two comes first', () => {
      const rooms = [corridor(8), freezer('М1', 0, 8)];
      const [wallB] = surfacesOf(rooms, 'Коридор', 'wallB');
      expect(wallB).toMatchObject({ title: 'Стена Б', shared: 'толщина — как у «М1»' });
      // Both ends cover corners of the corridor's own 100 mm walls. Laid by the freezer in the
      // reversed order, the same wall covers corners of 150 and is 8300 long.
      expect(thickness(wallB!)).toEqual([150, -100, 8200]);
      expect(thickness(surfacesOf(rooms.toReversed(), 'М1', 'wallD')[0]!)).toEqual([150, -150, 8300]);
      // The corridor's own ceiling lies on that wall and on the one opposite.
      expect(surfacesOf(rooms, 'Коридор', 'ceiling')[0]!.lengthMm).toBe(3000 + 150 + 100 - 20);
    });

    it('and only there', () => {
      const rooms = [
        corridor(20),
        freezer('М1', 0, 5),
        freezer('М2', 5, 4),
        room('С', [9, 0], [6, 6, 4], noDoors),
      ];
      const walls = surfacesOf(rooms, 'Коридор', 'wallB');
      // The two freezers take 9 m together and count as one stretch, with 100 mm more at the
      // corner. Room «С» needs no thicker wall, so its part joins the rest: 11 000 + 100 mm.
      expect(walls.map(thickness)).toEqual([
        [150, -100, 9100],
        [100, 9000, 11_100],
      ]);
      expect(walls.map(({ title, key, shared }) => [title, key, shared])).toEqual([
        ['Стена Б, участок 9,1 м', 'wallB:0', 'толщина — как у «М1», «М2»'],
        ['Стена Б, участок 11,1 м', 'wallB:1', undefined],
      ]);
      // Half a metre more of the corridor is no reason to change the panels.
      expect(surfacesOf([corridor(5.5), freezer('М1', 0, 5)], 'Коридор', 'wallB').map(thickness)).toEqual([
        [150, -100, 5700],
      ]);
    });

    it('and the walls over its end are as much longer', () => {
      const rooms = [room('С', [0, 0], [10, 6, 4], noDoors), freezer('М1', 10, 5)];
      // One corner is 100 mm and the other, at the freezer, 150: 100 + 10 000 + 150.
      expect(thickness(surfacesOf(rooms, 'С', 'wallB')[0]!)).toEqual([100, -100, 10_250]);
    });
  });

  it('is left out with its partition, and the rest of it runs over the corners', () => {
    const rooms = syncLinks([
      room('К1', [0, 0], [12, 6, 4], noDoors),
      room('К2', [3, 6], [6, 5, 4], noDoors),
    ]);
    const shared = '6 м — перегородка с «К2» убрана';
    // The removed partition takes the middle 6 of 12 m. Each rest is 3000 mm plus 100 at its outer
    // corner, with nothing added on the side of the gap.
    expect(surfacesOf(setPartitionOff(rooms, 'К1', 'К2', true), 'К1', 'wallD')).toMatchObject([
      { runMm: 3100, startMm: -100, key: 'wallD:0', shared },
      { runMm: 3100, startMm: 9000, key: 'wallD:1', shared },
    ]);
  });

  it('has one opening for a door that both rooms have', () => {
    const door = { ...room('', [0, 0], [1, 1, 1]).input.door, width: 1 };
    // Seen from room 1, the doors of room 2 are mirrored. Its door at 0.4 has its middle at 3600
    // mm and overlaps the one at 3000, so the two become one opening. Its door at 0.1 has its
    // middle at 5400, which puts the left edge at 4900.
    const rooms = [
      room('1', [0, 0], [10, 6, 4], { door: { ...door, wall: 'wallC', position: 0.5 } }),
      room('2', [10, 0], [8, 6, 4], {
        door: { ...door, wall: 'wallA', position: 0.4 },
        moreDoors: [{ ...door, wall: 'wallA', position: 0.1 }],
      }),
    ];
    const [wallC] = surfacesOf(rooms, '1', 'wallC');
    expect(wallC!.doors!.map(({ offsetMm }) => offsetMm)).toEqual([2500, 4900]);
  });
});

it('goes on over a lower room whose partition is left out', () => {
  // Room 2 is 2.5 m higher, so with the partition gone its wall remains as a stretch that begins
  // at 4 m, on top of room 1.
  const rooms = [room('1', [0, 0], [12, 6, 4]), room('2', [12, 0], [6, 6, 6.5])];
  const joined = syncLinks(setPartitionOff(rooms, '1', '2', true));
  expect(surfacesOf(joined, '1', 'wallC')).toEqual([]);
  expect(surfacesOf(joined, '2', 'wallA')).toMatchObject([
    { title: 'Стена А над «1», участок 6 м', footM: 4, runMm: 6000, lengthMm: 2500, grossAreaM2: 15 },
  ]);
});

it('cuts the door of a room inside into the wall that both have', () => {
  // The doors, 2 m wide, lie in the middle of walls A; the run of the hall's wall begins at y = 10 m.
  const hall = [room('Зал', [0, 0], [12, 10, 6], { noDoors: true }), room('Бокс', [0, 1], [4, 4, 3])];
  // The middle of the inner room's door is at y = 3 m, which is 7 m along the run; less half its
  // width, that gives 6000. The hall has no doors itself.
  expect(surfacesOf(syncLinks(hall), 'Зал', 'wallA')[0]!.doors).toEqual([
    { offsetMm: 6000, widthMm: 2000, heightMm: 2500 },
  ]);
});

it('lays a common ceiling once, with the first room', () => {
  // Rooms 1 and 2 form an L under one ceiling, so one bay is laid in two stretches. Room 3 touches
  // room 1 but is 20 mm higher and keeps a ceiling of its own.
  const rooms = [
    room('1', [0, 0], [15, 7, 4], noDoors),
    room('2', [0, 7], [9, 5, 4], noDoors),
    room('3', [15, 0], [5, 7, 4.02], noDoors),
  ];
  const [first, second, third] = ['1', '2', '3'].map((name) => panelsOf(rooms, name, commonCeiling));
  const ceilings = first!.layout.surfaces.filter(({ id }) => id === 'ceiling');
  expect(ceilings.map(({ title }) => title)).toEqual([
    'Общий потолок, пролёт 1',
    'Общий потолок, пролёт 2, участок 1',
    'Общий потолок, пролёт 2, участок 2',
    'Общий потолок, пролёт 3',
  ]);
  expect(first!.contour!.names).toEqual(['1', '2']);
  // The second room only refers to the one that carries the ceiling. It has no `contour`, so
  // remarks on the common ceiling are not repeated for it.
  expect(second).toMatchObject({ ceilingBy: '1' });
  expect(panelRemarks(second!)).toEqual([]);
  expect(second!.layout.surfaces.map(({ id }) => id)).toEqual(['wallA', 'wallC', 'wallD']);
  expect(third!.layout.surfaces.at(-1)).toMatchObject({ id: 'ceiling', title: 'Потолок' });
});

/**
 * The environment variable PLANS sets the number of plans for a longer or shorter run.
 */
const PLANS = Number(process.env.PLANS ?? 30);

it(`cuts the panels of ${PLANS} random warehouses without a gap`, () => {
  // The seed decides the plan and is part of the messages below, so a failing plan can be laid
  // again.
  for (let seed = 1; seed <= PLANS; seed++) {
    const random = randomFrom(seed);
    const pick = choiceBy(random);
    const chambers = randomPlan(random);
    for (const { input } of chambers) {
      // The width 0 is drawn on purpose, to go through the fallback to the usual width.
      input.panels = { widthMm: pick([0, 1000, 1150, 1200]), floorPanels: random(2) === 0 };
      if (random(4) === 0) input.panelsOff = [pick<SurfaceId>(['wallA', 'wallD', 'ceiling', 'floor'])];
      if (random(3) === 0) input.roof = randomRoof(input.room.height, random);
    }
    // Zeros are among the steps and spans too, so settings that cannot be used as they stand are
    // tried as well.
    const build = { ...commonCeiling, stepM: pick([0, 3, 6]), maxCeilingSpanM: pick([0, 4, 6]) };
    const entries = warehousePanels(applySite(syncLinks(chambers)), build);
    for (const { chamber, layout } of entries) {
      for (const { title, runMm, pieces } of layout.surfaces) {
        // Each piece has to begin exactly where the one before it ends, and the last has to end at
        // the run. Exact comparison works because offsets and widths are whole millimetres.
        let end = 0;
        for (const { offsetMm, widthMm } of pieces) {
          expect(offsetMm, `${seed} ${chamber.name} ${title}`).toBe(end);
          end += widthMm;
        }
        expect(end, `${seed} ${chamber.name} ${title}`).toBe(runMm);
      }
    }
    // Written as a negation so that a quantity of NaN is caught along with zero and negative ones.
    expect(roofKit(entries, build).filter(({ qty }) => !(qty > 0))).toEqual([]);
    const spec = mergePanelSpec(entries.map(({ layout }) => layout.spec));
    // Slopes are left out because their rows overlap: two rows of 10 530 mm cover a slope of 20
    // 753, so their areas add up to more than the slope.
    const surfaces = entries.flatMap(({ layout }) => layout.surfaces).filter(({ roof }) => !roof);
    const mounted = spec.filter(({ kind }) => kind !== 'Кровельная');
    // Gross areas are the right match, as `cutArea` does not take out the doors. Equal sums show
    // that merging the lists of all rooms loses no panel and counts none twice.
    expect(sum(mounted.map(({ cutAreaM2 }) => cutAreaM2))).toBeCloseTo(
      sum(surfaces.map(({ grossAreaM2 }) => grossAreaM2)),
      6,
    );
    for (const row of spec) {
      // Nothing mounted may exceed what is bought; the small allowance is for rounding in sums of
      // fractions.
      expect(row.areaM2, `${seed}`).toBeGreaterThan(row.cutAreaM2 - 1e-9);
      // Lengths and widths are part of the key by which equal panels are merged, so a fraction
      // would split a row in two.
      expect([row.lengthMm, row.widthMm].every(Number.isInteger), `${seed} ${row.lengthMm}`).toBe(true);
    }
  }
});

/**
 * A draw of 0 puts `highM` half a metre below the height of the room, so roofs whose upper edge is
 * too low are tried too.
 */
function randomRoof(height: number, random: Random): RoofInput {
  const pick = choiceBy(random);
  return {
    kind: pick(['shed', 'gable', 'flat']),
    highM: height + random(5) / 2 - 0.5,
    lowWall: pick<WallId>(['wallA', 'wallB', 'wallC', 'wallD']),
    eaveM: random(4) / 10,
    vergeM: random(7) / 10,
  };
}

function sum(values: readonly number[]): number {
  return values.reduce((total, value) => total + value, 0);
}
