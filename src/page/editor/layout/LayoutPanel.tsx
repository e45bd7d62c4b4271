import type { EditorProps } from '../editor.ts';
import { BuildingCard } from './BuildingCard.tsx';
import { RoomCard } from './RoomCard.tsx';

/** The panel beside the plan: the open room or the building. */
export function LayoutPanel({ editor }: EditorProps) {
  return editor.focus === 'building' ? <BuildingCard editor={editor} /> : <RoomCard editor={editor} />;
}
