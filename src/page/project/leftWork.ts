// Work that closed or killed windows of this browser have left in their drafts, and that no file holds.
import { inFreePlace, takenPlaces } from '../kit/windowPlaces.ts';
import type { OpenProject } from './openProject.ts';
import { draftIn, dropDraft, type LeftDraft, leftDrafts } from './projectDraft.ts';

export async function leftWork(): Promise<LeftDraft[]> {
  return leftDrafts(await takenPlaces());
}

/** Goes on with the draft of this place, which is this window's own from then on; whether it is open now. */
export async function openLeftWork(place: number, open: OpenProject): Promise<boolean> {
  const isOpen = await inFreePlace(place, async () => {
    const draft = draftIn(place);
    if (!draft || !(await open.openDraft(draft))) return false;
    // Without room for a second copy the first one stays.
    if (open.getStatus().draft !== 'refused') dropDraft(place);
    return true;
  });
  return isOpen ?? false;
}

export async function dropLeftWork(place: number): Promise<void> {
  await inFreePlace(place, async () => dropDraft(place));
}
