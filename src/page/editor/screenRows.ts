// Which stages, screens and pictures there are, by the rows of the table in `screens.tsx`.
import type { ObjectType, StageId } from '../../core/project/objectTypes.ts';
import {
  type ScreenId,
  STAGES,
  stageById,
  stageOfScreen,
  type ViewId,
} from '../../core/project/workspace.ts';
import type { EditorRow, ScreenRow, ViewRow } from './screens.tsx';

/** The stages of the object type that have something to show: a screen and a picture. */
export function stagesOf(rows: readonly EditorRow[], type: ObjectType): StageId[] {
  return STAGES.map(({ id }) => id).filter(
    (stage) =>
      type.stages.includes(stage) && screensOf(rows, stage).length > 0 && viewsOf(rows, stage).length > 0,
  );
}

export function screensOf(rows: readonly EditorRow[], stage: StageId): ScreenId[] {
  return stageById(stage).screens.filter((screen) => screenRow(rows, screen));
}

/** In the order of the stage's tabs; the first one opens with the stage. */
export function viewsOf(rows: readonly EditorRow[], stage: StageId): ViewRow[] {
  return stageById(stage).views.flatMap((view) => viewRow(rows, stage, view) ?? []);
}

export function screenRow(rows: readonly EditorRow[], screen: ScreenId): ScreenRow | undefined {
  return rows.find((row): row is ScreenRow => 'screen' in row && row.screen === screen);
}

function viewRow(rows: readonly EditorRow[], stage: StageId, view: ViewId): ViewRow | undefined {
  return rows.find((row): row is ViewRow => 'view' in row && row.view === view && row.stages.includes(stage));
}

/** Whether something can lead to this screen. "plan" and "panels" are pictures beside other screens. */
export function hasScreen(rows: readonly EditorRow[], type: ObjectType, screen: ScreenId): boolean {
  if (!stagesOf(rows, type).includes(stageOfScreen(screen))) return false;
  if (screen === 'plan') return viewRow(rows, 'equip', 'plan') !== undefined;
  if (screen === 'panels') return viewRow(rows, 'envelope', 'cut') !== undefined;
  return screenRow(rows, screen) !== undefined;
}
