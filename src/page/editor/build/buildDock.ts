import { buildDesignsOf } from '../../../core/project/derived.ts';
import type { Editor } from '../editor.ts';
import { BuildResults } from './BuildResults.tsx';
import { buildSummaryLine } from './buildSummary.ts';

/** The figures of all that is designed, under its picture; their sum is the title. */
export const buildDock = {
  title({ project }: Editor) {
    const designs = buildDesignsOf(project);
    return designs.r || designs.pb ? buildSummaryLine(designs) : undefined;
  },
  Table: BuildResults,
  tall: 'never' as const,
};
