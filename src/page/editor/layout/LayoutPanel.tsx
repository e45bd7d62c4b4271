import type { EditorProps } from '../editor.ts';
import { BuildingCard } from './BuildingCard.tsx';
import { RoomCard } from './RoomCard.tsx';
import { RoomsList } from './RoomsList.tsx';

/** Beside the plan: the room or the building in hand, else all of them. */
export function LayoutPanel({ editor }: EditorProps) {
  if (editor.focus === 'building') return <BuildingCard editor={editor} />;
  return editor.focus === 'room' ? <RoomCard editor={editor} /> : <RoomsList editor={editor} />;
}
