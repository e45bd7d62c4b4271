// A made-up object with everything that is built: a common ceiling under a canopy, a store with a frame of its own
// against an old building, and a room inside that building.
import { DEFAULT_BUILD } from '../../src/core/construction/buildSettings.ts';
import { DEFAULT_SITE_BUILDING } from '../../src/core/plan/building.ts';
import type { BuildSettings, Chamber, Site } from '../../src/core/records.ts';
import { applyCity } from '../../src/core/room/buildCity.ts';
import { surfaceOf } from '../../src/core/room/surfaces.ts';
import { room, thickWalled } from './testRooms.ts';

export const BUILT_OBJECT: { build: BuildSettings; site: Site } = {
  build: { ...applyCity(DEFAULT_BUILD, 'Пенза'), enabled: true, ceiling: 'contour' },
  site: { kind: 'reconstruction', building: { ...DEFAULT_SITE_BUILDING, length: 30, width: 18 } },
};

export function builtObjectRooms(): Chamber[] {
  const roof = { kind: 'gable', highM: 7, lowWall: 'wallB', eaveM: 0.25, vergeM: 0.1 } as const;
  const store = room('Склад тары', [0, 18], [24, 12, 5], { roof });
  surfaceOf(store.input, 'wallB')!.noPanels = true;
  return [
    thickWalled(room('Морозильная', [40, 0], [12, 9, 5], { tRoom: -18 })),
    room('Охлаждения', [52, 0], [9, 9, 5]),
    room('Коридор', [40, 9], [21, 4, 5], { tRoom: 8 }),
    room('Экспедиция', [61, 0], [8, 13, 4], { tRoom: 8 }),
    store,
    room('Цех в старом здании', [2, 2], [10, 8, 4], { tRoom: 12 }),
  ];
}
