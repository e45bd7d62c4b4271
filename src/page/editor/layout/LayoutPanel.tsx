import type { EditorProps } from '../editor.ts';
import { BuildingCard } from './BuildingCard.tsx';
import { RoomCard } from './RoomCard.tsx';

/** Beside the plan: the room or the building in hand. */
export function LayoutPanel({ editor }: EditorProps) {
  return editor.focus === 'building' ? <BuildingCard editor={editor} /> : <RoomCard editor={editor} />;
}
