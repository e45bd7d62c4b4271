import { canopyChambers, frameChambers } from '../../../core/construction/buildItems.ts';
import { shownBuildOf } from '../../../core/project/derived.ts';
import { workingRooms } from '../../../core/project/workingRooms.ts';
import { withEngineer } from '../../../core/proposal/company.ts';
import type { ProjectState } from '../../../core/records.ts';
import { loadBrand } from '../../company/companyParts.ts';
import { buildSheets } from '../../drawings/construction/buildSheets.ts';
import { projectSheetMeta } from '../../drawings/construction/sheetMeta.ts';
import { printWhenReady } from '../../kit/print/printWhenReady.ts';
import { translate } from '../../kit/texts/translate.ts';
import type { Editor } from '../editor.ts';
import styles from './printDrawings.module.css';

/** All drawings of canopy and frames, a sheet a page. */
export function printDrawings(project: ProjectState, today: Date): void {
  const build = shownBuildOf(project);
  const meta = projectSheetMeta(withEngineer(project, loadBrand()).meta, build.city, today);
  printWhenReady({
    title: `${translate('docs.build')} — ${meta.project || 'расчёт'}`,
    content: buildSheets(workingRooms(project), build, meta).map(({ id, svg }) => (
      <div key={id} className={styles.sheet}>
        {svg}
      </div>
    )),
  });
}

/** The same drawings in the menu of documents. */
export const buildDocument = {
  label: ({ rooms }: Editor) => translate(hasDrawings(rooms) ? 'docs.build' : 'docs.canopy'),
  hint: () => 'PDF',
  blocked({ project, rooms }: Editor) {
    if (!hasDrawings(rooms)) return translate('build.nothing');
    return project.build?.enabled ? undefined : translate('build.enableHint');
  },
  run: ({ project, prices }: Editor) => printDrawings(project, prices.now),
};

function hasDrawings(rooms: Editor['rooms']): boolean {
  return canopyChambers(rooms).length + frameChambers(rooms).length > 0;
}
