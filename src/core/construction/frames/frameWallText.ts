import type { WallId } from '../../records.ts';
import { plural } from '../../text/words.ts';
import type { FrameDesign } from './frame.ts';

/** How the frame stands at a wall: on its own columns, or on brackets of an existing building. */
export function frameWallText({ frames, rows, purlinAt }: FrameDesign, wall: WallId): string {
  const kept = frames.filter((frame) => frame.kept).length;
  const row = rows.find((one) => one.wall === wall);
  if (row?.onWall) return `ригели на опорных столиках ОС1 — ${kept} шт; колонн и фундаментов нет`;
  if (row) return `ряд колонн — ${kept} шт на фундаментах ФК1`;
  const gable = frames.find((frame) => frame.wall === wall);
  if (!gable?.kept) return `торцевой рамы нет: прогоны на опорных столиках ОС2 — ${purlinAt.length} шт`;
  const columns = rows.filter(({ onWall }) => !onWall).length;
  if (columns === 0) return 'торцевая рама на опорах по стенам здания';
  return `торцевая рама: ${columns} ${plural(columns, 'колонна', 'колонны', 'колонн')}`;
}
