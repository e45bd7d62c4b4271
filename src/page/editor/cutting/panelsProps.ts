import type { ChamberPanels } from '../../../core/construction/panels/panels.ts';
import type { Editor } from '../editor.ts';

/** What the parts of the cutting screen share. */
export interface PanelsProps {
  editor: Editor;
  entries: readonly ChamberPanels[];
  /** The project has more than one room. */
  several: boolean;
  /** Some room has a roof of panels. */
  pitched: boolean;
}
