import { useDeferredValue } from 'react';
import { panelsOf } from '../../../core/project/derived.ts';
import { hasPanelRoof } from '../../../core/room/roof.ts';
import type { EditorProps } from '../editor.ts';
import { TableScreen } from '../TableScreen.tsx';
import { CutRooms } from './CutRooms.tsx';
import { PanelSettings } from './PanelSettings.tsx';
import { PanelsToBuy } from './PanelsToBuy.tsx';
import { Partitions } from './Partitions.tsx';

/** The sandwich panels of the whole object: what to buy, who builds shared walls, how each surface is cut. */
export function PanelsScreen({ editor }: EditorProps) {
  const entries = panelsOf(editor.project);
  const several = editor.rooms.length > 1;
  const pitched = editor.rooms.some(({ input }) => hasPanelRoof(input));
  return (
    <TableScreen>
      <PanelSettings {...{ editor, entries, several, pitched }} />
      <PanelsToBuy {...{ editor, entries, several, pitched }} />
      <Partitions editor={editor} />
      <CutRooms editor={useDeferredValue(editor)} />
    </TableScreen>
  );
}
