import { expect, it } from 'vitest';
import { room } from '../../../../tools/objects/testRooms.ts';
import { applySite } from '../../plan/site.ts';
import type { WallId } from '../../records.ts';
import { surfaceOf, WALLS } from '../../room/surfaces.ts';
import { DEFAULT_BUILD } from '../buildSettings.ts';
import { designFrame } from './frame.ts';
import { frameWallText } from './frameWallText.ts';

/** Texts on a room of 30 × 10 × 5 m under a gable, with walls of an old building. */
function textsWith(...old: WallId[]): string[] {
  const roof = { kind: 'gable', highM: 6, lowWall: 'wallB', eaveM: 0.25, vergeM: 0.1 } as const;
  const hall = room('С', [0, 0], [30, 10, 5], { roof });
  for (const wall of old) surfaceOf(hall.input, wall)!.noPanels = true;
  const [chamber] = applySite([hall]);
  const frame = designFrame(chamber!, { ...DEFAULT_BUILD, enabled: true });
  return WALLS.map((wall) => frameWallText(frame, wall));
}

it('says at each wall what the frame stands on', () => {
  expect(textsWith('wallC', 'wallD')).toEqual([
    'торцевая рама: 1 колонна',
    'ряд колонн — 5 шт на фундаментах ФК1',
    'торцевой рамы нет: прогоны на опорных столиках ОС2 — 6 шт',
    'ригели на опорных столиках ОС1 — 5 шт; колонн и фундаментов нет',
  ]);
  expect(textsWith()[0]).toBe('торцевая рама: 2 колонны');
  expect(textsWith('wallB', 'wallD')[0]).toBe('торцевая рама на опорах по стенам здания');
});
