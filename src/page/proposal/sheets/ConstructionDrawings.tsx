/*
 * Draws the construction sheets one to a page, or nothing when krSheets returns none.
 */
import { memo } from 'react';
import type { BuildSettings, ProjectMeta, WorkingChamber } from '../../../core/records.ts';
import { krSheets } from '../../drawings/construction/krSheets.ts';
import { projectSheetMeta } from '../../drawings/construction/sheetMeta.ts';

export interface ConstructionDrawingsProps {
  chambers: readonly WorkingChamber[];
  build: BuildSettings | undefined;
  meta: ProjectMeta;
  /**
   * Compared by identity in memo, like the other props: a new Date on each drawing would have the
   * sheets built again even for the same day.
   */
  today: Date;
}

/** The drawings of canopy and frames. They follow the sheets, with numbers of their own. */
export const ConstructionDrawings = memo(function ConstructionDrawings({
  chambers,
  build,
  meta,
  today,
}: ConstructionDrawingsProps) {
  // Build may be undefined here, so the city is read with a fallback.
  const sheets = krSheets(chambers, build, projectSheetMeta(meta, build?.city ?? '', today));
  return (
    sheets.length > 0 && (
      <div className="kpd-dwg">
        {sheets.map(({ id, svg }) => (
          <div key={id} className="dwg-page">
            {svg}
          </div>
        ))}
      </div>
    )
  );
});
