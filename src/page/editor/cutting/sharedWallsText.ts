import type { ChamberPanels } from '../../../core/construction/panels/panels.ts';
import { WALL_LETTERS, WALLS } from '../../../core/room/surfaces.ts';
import { numFixed, sumOf } from '../../../core/text/numbers.ts';

/** Who builds the walls that a room shares with others, and for whom its own are higher. */
export function sharedWallsText({ raise, shares, skipped }: ChamberPanels): string {
  const raised = WALLS.flatMap((wall) => {
    const spans = raise[wall];
    if (!spans) return [];
    const highest = numFixed(Math.max(...spans.map(({ hM }) => hM)), 1);
    return `${WALL_LETTERS[wall]}: панели до ${highest} м — по высоте ${quoted(spans)}`;
  });
  const shared = WALLS.flatMap((wall) => {
    const share = shares[wall];
    if (!share) return [];
    const built = share.taken.filter(({ off }) => !off);
    const own = sumOf(share.own.map(([from, to]) => to - from));
    const parts = [
      built.length > 0 && `у ${quoted(built)}`,
      built.length < share.taken.length && 'перегородка убрана',
      !skipped.includes(wall) && `свои панели — ${numFixed(own, 1)} м`,
    ];
    return `${WALL_LETTERS[wall]}: ${parts.filter((part) => part !== false).join(', ')}`;
  });
  return [...raised, ...shared].join('; ') || '—';
}

function quoted(spans: readonly { name: string }[]): string {
  return [...new Set(spans.map(({ name }) => `«${name}»`))].join(', ');
}
