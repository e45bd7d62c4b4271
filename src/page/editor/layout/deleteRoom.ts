import type { Editor } from '../editor.ts';
import { focusPlan, sayOnPlan } from './planStatus.ts';

/** Deletes a room as a step of its own, unless it is the last one. */
export function deleteRoom(editor: Editor, id: string): void {
  if (editor.project.chambers.length > 1) editor.remove({ kind: 'chamber', id });
  else sayOnPlan('Это единственное помещение проекта — его можно изменить, но не удалить.');
  focusPlan();
}
