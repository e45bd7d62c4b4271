import type { Surface } from '../../../core/records.ts';
import type { EditorProps } from '../editor.ts';

export interface SurfaceProps extends EditorProps {
  /** The surface as it is shown. */
  surface: Surface;
  /** Place of the surface in the list of its room. */
  index: number;
}
