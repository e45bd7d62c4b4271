// Which stages, screens and pictures there are, by the rows of an offer.
import type { ObjectType, StageId } from '../../core/project/objectTypes.ts';
import {
  type ScreenId,
  STAGES,
  stageById,
  stageOfScreen,
  type ViewId,
} from '../../core/project/workspace.ts';
import type { OfferRow, ScreenRow, ViewRow } from './offer.tsx';

/** The stages of the object type that have something to show: a screen and a picture. */
export function stagesOf(offer: readonly OfferRow[], type: ObjectType): StageId[] {
  return STAGES.map(({ id }) => id).filter(
    (stage) =>
      type.stages.includes(stage) && screensOf(offer, stage).length > 0 && viewsOf(offer, stage).length > 0,
  );
}

export function screensOf(offer: readonly OfferRow[], stage: StageId): ScreenId[] {
  return stageById(stage).screens.filter((screen) => screenRow(offer, screen));
}

/** In the order of the stage's tabs; the first one opens with the stage. */
export function viewsOf(offer: readonly OfferRow[], stage: StageId): ViewRow[] {
  return stageById(stage).views.flatMap((view) => viewRow(offer, stage, view) ?? []);
}

export function screenRow(offer: readonly OfferRow[], screen: ScreenId): ScreenRow | undefined {
  return offer.find((row): row is ScreenRow => 'screen' in row && row.screen === screen);
}

export function viewRow(offer: readonly OfferRow[], stage: StageId, view: ViewId): ViewRow | undefined {
  return offer.find(
    (row): row is ViewRow => 'view' in row && row.view === view && row.stages.includes(stage),
  );
}

/** Whether something can lead to this screen. "plan" and "panels" are pictures beside other screens. */
export function isOffered(offer: readonly OfferRow[], type: ObjectType, screen: ScreenId): boolean {
  if (!stagesOf(offer, type).includes(stageOfScreen(screen))) return false;
  if (screen === 'plan') return viewRow(offer, 'equip', 'plan') !== undefined;
  if (screen === 'panels') return viewRow(offer, 'envelope', 'cut') !== undefined;
  return screenRow(offer, screen) !== undefined;
}
