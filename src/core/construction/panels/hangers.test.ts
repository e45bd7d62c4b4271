import { describe, expect, it } from 'vitest';
import { room } from '../../../../tools/objects/testRooms.ts';
import { DEFAULT_SITE_BUILDING } from '../../plan/building.ts';
import { syncLinks } from '../../plan/links.ts';
import { applySite } from '../../plan/site.ts';
import type { ChamberInput } from '../../records.ts';
import { DEFAULT_BUILD } from '../buildSettings.ts';
import { designCanopy } from '../canopy/canopy.ts';
import { hallHangerItems, hallHangerRemarks, hallHangers } from './hallHangers.ts';

const inHall = { existingBuilding: true as const };

describe('in an existing building', () => {
  it.each([
    { size: [12, 6], lines: 0, hangers: 0 },
    { size: [12, 8], lines: 1, hangers: 9 },
    { size: [12, 12], lines: 1, hangers: 9 },
    { size: [13, 14], lines: 2, hangers: 22 },
  ])('a ceiling of $size m hangs on $lines lines', ({ size: [length, width], lines, hangers }) => {
    const rooms = applySite(syncLinks([room('К', [0, 0], [length!, width!, 4], inHall)]));
    const [ceiling = { lines: 0, hangers: 0 }] = hallHangers(rooms).ceilings;
    expect([ceiling.lines, ceiling.hangers]).toEqual([lines, hangers]);
    expect(hallHangerItems(rooms)).toHaveLength(lines === 0 ? 0 : 2);
    expect(hallHangerRemarks(rooms)).toHaveLength(lines === 0 ? 0 : 1);
  });

  it('hangers reach up to the trusses where the height is known', () => {
    const rooms = applySite(syncLinks([room('К1', [1, 1], [15, 13, 4]), room('К2', [20, 1], [9, 7, 6])]), {
      kind: 'reconstruction',
      building: DEFAULT_SITE_BUILDING,
    });
    const [first, second] = hallHangers(rooms).ceilings;
    expect(first).toMatchObject({ hangers: 22, hangerLenM: 2 });
    expect(second).toMatchObject({ hangers: 7, hangerLenM: 1 });
    expect(second!.note).toBe(
      '1 лин. × 7 подвесов 2∟63×5 длиной 1,00 м (по месту: высота здания не задана); усилие 1,9 кН; балка под панели [100×50×3',
    );
    expect(hallHangerItems(rooms).map(({ qty, spec }) => `${qty} ${spec}`)).toEqual(
      Array(2).fill('0.736 К1: пролёт 13 м, 22 подвесов; К2: пролёт 7 м, 7 подвесов'),
    );
  });

  it.each<Partial<ChamberInput>>([
    { ...inHall, existingRoom: true },
    { ...inHall, panelsOff: ['ceiling'] },
    { ...inHall, roof: { kind: 'shed', highM: 5, lowWall: 'wallB', eaveM: 0.2, vergeM: 0.1 } },
    {},
  ])('but not for %o', (changes) => {
    expect(hallHangers(applySite(syncLinks([room('К', [0, 0], [12, 8, 4], changes)]))).kg).toBe(0);
  });
});

describe('under the canopy', () => {
  const build = { ...DEFAULT_BUILD, enabled: true, stepM: 4.1 };
  const design = (rooms: ReturnType<typeof room>[], common = false) =>
    designCanopy(applySite(syncLinks(rooms)), { ...build, ...(common && { ceiling: 'contour' as const }) });

  it('a line across the trusses has a hanger at each, one along them needs beams between', () => {
    // The long corridor makes the canopy run along x; of its trusses, 4.05 m apart, three pass over the first room.
    const corridor = room('Коридор', [0, 20], [30.2, 3, 4]);
    const { ceilings } = design([
      corridor,
      room('Вдоль', [0, 0], [13, 8, 4]),
      room('Поперёк', [20, 0], [8, 12, 4]),
    ]);
    expect(ceilings.map(({ lines, hangers }) => [lines, hangers])).toEqual([
      [0, 0],
      [1, 3],
      [1, 9],
    ]);
    const extraBeams = ceilings.map(({ note = '' }) => note.includes('к дополнительным балкам'));
    expect(extraBeams).toEqual([false, false, true]);
  });

  it('a ceiling that was taken out has none, but the trusses carry it', () => {
    const [sold, taken] = [{}, { panelsOff: ['ceiling' as const] }].map((changes) =>
      design([room('К', [0, 0], [13, 8, 4], changes)]),
    );
    expect([taken!.hangersKg, taken!.ceilings, taken!.steelKg]).toEqual([0, [], sold!.steelKg]);
    const install = taken!.items.find(({ key }) => key === 'build|steelInst')!;
    expect(install.qty).toBeCloseTo(taken!.steelKg / 1000, 2);
  });

  it('a common ceiling has one line under each truss, broken where no room stands', () => {
    const touching = [room('А', [0, 0], [12, 6, 4]), room('Б', [0, 6], [12, 6, 4])];
    const one = design(touching, true);
    // 14.2 m of canopy in 4 steps: three trusses pass over the rooms, the outer two beside them.
    expect(one.ceilings).toHaveLength(1);
    expect(one.ceilings[0]).toMatchObject({ contour: true, lines: 3, spanM: 3.55 });
    expect(one.design.hangers).toHaveLength(3);
    expect(one.hangersKg).toBe(one.ceilings[0]!.kg);

    // The same two at the ends of a third room, which stands back from the truss between them.
    const apart = design(
      [room('А', [0, 0], [12, 4, 4]), room('Б', [0, 6], [12, 4, 4]), room('В', [12, 0], [2, 10, 4])],
      true,
    );
    const perTruss = Map.groupBy(apart.design.hangers, ({ x1 }) => x1);
    expect(Math.max(...[...perTruss.values()].map((lines) => lines.length))).toBe(2);
  });
});
