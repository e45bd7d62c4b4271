// One line of what is wrong with the project, as the list at the foot of the editor shows it.
import { REMARK_SCREENS, type Remark, type RemarkCode } from '../../remark.ts';
import { SCREEN_TITLES, type ScreenId } from '../../screens.ts';

export interface CheckItem {
  /** The place as the user reads it. */
  where: string;
  text: string;
  /** The screen where it is mended, and the room to open there. */
  screen: ScreenId;
  chamberId?: string;
  /** What it adds to the badges. */
  count: number;
  code?: RemarkCode;
}

/** A remark as the list shows it; without a room it is about the whole object. */
export function listed(one: Remark, room?: { id: string; name: string }): CheckItem {
  const screen = REMARK_SCREENS[one.code];
  const item = room ? ofRoom(room, screen, one.text, one.count) : ofObject(screen, one.text);
  return { ...item, code: one.code };
}

export function ofObject(screen: ScreenId, text: string): CheckItem {
  return { where: SCREEN_TITLES[screen], text, screen, count: 1 };
}

export function ofRoom(
  { id, name }: { id: string; name: string },
  screen: ScreenId,
  text: string,
  count = 1,
): CheckItem {
  const place = screen === 'rooms' ? 'Планировка' : SCREEN_TITLES[screen];
  return { where: `${name} · ${place}`, text, screen, chamberId: id, count };
}
