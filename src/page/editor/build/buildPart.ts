import type { BuildDesigns } from '../../../core/construction/buildDesigns.ts';
import { buildDesignsOf, shownBuildOf } from '../../../core/project/derived.ts';
import { type BuildPatch, setBuild } from '../../../core/project/edits/buildEdits.ts';
import type { BuildSettings } from '../../../core/records.ts';
import type { Editor } from '../editor.ts';

/** What the sections of the construction panel share. */
export interface BuildPart {
  editor: Editor;
  /** The settings as the designs have them. */
  build: BuildSettings;
  designs: BuildDesigns;
  set: (patch: BuildPatch) => void;
}

export function buildPart(editor: Editor): BuildPart {
  return {
    editor,
    build: shownBuildOf(editor.project),
    designs: buildDesignsOf(editor.project),
    set: (patch) => editor.edit((now) => setBuild(now, patch)),
  };
}
