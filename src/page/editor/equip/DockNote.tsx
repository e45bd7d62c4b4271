import { LinkButton } from '../../kit/Button.tsx';
import { Note } from '../../kit/Note.tsx';
import type { EditorProps } from '../editor.ts';

/** The way to the models while the dock that holds them is folded. */
export function DockNote({ editor }: EditorProps) {
  if (editor.dockOpen) return null;
  return (
    <Note>
      Окно подбора свёрнуто. <LinkButton onClick={editor.openDock}>Показать под картинкой</LinkButton>
    </Note>
  );
}
