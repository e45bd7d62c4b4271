import { LinkButton } from '../kit/Button.tsx';
import { Note } from '../kit/Note.tsx';
import type { EditorProps } from './editor.ts';

/** The way to the table under the picture while it is folded; `table` says that it is. */
export function DockNote({ editor, table }: EditorProps & { table: string }) {
  if (editor.dockOpen) return null;
  return (
    <Note>
      {table} <LinkButton onClick={editor.openDock}>Показать под картинкой</LinkButton>
    </Note>
  );
}
