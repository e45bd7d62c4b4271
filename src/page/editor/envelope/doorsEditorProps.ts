import type { WallId } from '../../../core/records.ts';
import type { RoomInputProps } from '../roomInput.ts';

export interface DoorsEditorProps extends RoomInputProps {
  /** Called with a wall that the user has just named. */
  onWall: (wall: WallId) => void;
}
