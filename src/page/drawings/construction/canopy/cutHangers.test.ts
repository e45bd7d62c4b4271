import { expect, it } from 'vitest';
import { drawnObject } from '../../../../../tools/objects/drawnObjects.ts';
import { room } from '../../../../../tools/objects/testRooms.ts';
import { DEFAULT_BUILD } from '../../../../core/construction/buildSettings.ts';
import { designCanopy } from '../../../../core/construction/canopy/canopy.ts';
import { syncLinks } from '../../../../core/plan/links.ts';
import { applySite } from '../../../../core/plan/site.ts';
import { canopyView } from './canopyView.ts';
import { cutHangers } from './cutHangers.ts';
import { crossCutAt, longCutAt, roomCuts } from './cutRooms.ts';

function hangersOf(
  object: string | Pick<ReturnType<typeof drawnObject>, 'chambers' | 'build'>,
  section: '1-1' | '2-2',
) {
  const { chambers, build } = typeof object === 'string' ? drawnObject(object) : object;
  const view = canopyView(designCanopy(chambers, build), build);
  const across = section === '1-1';
  const cutAt = across ? crossCutAt(view) : longCutAt(view);
  return cutHangers(view, roomCuts(view, across, cutAt), across, cutAt).map(({ at, ...rest }) => ({
    at: Math.round(at * 100) / 100,
    ...rest,
  }));
}

it.each([
  {
    what: 'a common ceiling, under each truss over its rooms',
    object: 'everything',
    section: '2-2',
    hangers: [5.8, 11.6, 17.4].map((at) => ({ at, ceiling: 5.1, isCut: true, isOnTruss: true })),
  },
  {
    what: 'wide rooms, at the trusses and not at their walls',
    object: 'lowAndHigh', // trusses each 5.53 m; ceilings of 150, 150 and 100 mm at 4, 3.9 and 4 m
    section: '2-2',
    hangers: [
      { at: 5.53, ceiling: 4.15 },
      { at: 11.06, ceiling: 4.15 },
      { at: 22.13, ceiling: 4.05 },
      { at: 27.66, ceiling: 4.05 },
      { at: 33.19, ceiling: 4.1 },
      { at: 38.72, ceiling: 4.1 },
    ].map((one) => ({ ...one, isCut: false, isOnTruss: true })),
  },
  {
    what: 'rooms along the trusses, on beams between them',
    object: 'leftOut', // two rooms 9 m long whose lines run across
    section: '2-2',
    hangers: [5.58, 14.6].map((at) => ({ at, ceiling: 5.1, isCut: true, isOnTruss: false })),
  },
] as const)('section $section shows the hangers of $what', ({ object, section, hangers }) => {
  expect(hangersOf(object, section)).toEqual(hangers);
});

it('shows in section 1-1 what the section meets and what hangs beside it', () => {
  const hangers = hangersOf('leftOut', '1-1');
  expect(hangers.filter(({ isCut }) => isCut)).toMatchObject([{ at: 17.08, ceiling: 6.6, isOnTruss: true }]);
  // 12 m long: nine hangers each 1.5 m, from wall to wall.
  const beside = hangers.filter(({ isCut }) => !isCut);
  expect(beside.map(({ at }) => at)).toEqual([1.1, 2.52, 4.04, 5.56, 7.08, 8.59, 10.11, 11.63, 13.05]);
});

it('shows none over a low neighbour of the room that hangs', () => {
  const chambers = syncLinks([room('Низкая', [0, 0], [30, 5, 3]), room('Высокая', [10, 5], [8, 12, 5])]);
  const hangers = hangersOf({ chambers: applySite(chambers), build: DEFAULT_BUILD }, '1-1');
  expect(hangers.map(({ ceiling }) => ceiling)).toEqual(Array(9).fill(5.1));
});
