// The open project of this window, connected to the browser, the projects folder and the user.
import { parseProject } from '../../core/project/file/projectFile.ts';
import { trackEvent } from '../cloud/statistics.ts';
import { withCompanyDefaults } from '../company/companySettings.ts';
import { pullCompany, pushWaiting } from '../company/companySync.ts';
import { loadPriceMemory, pricesOfToday } from '../company/prices.ts';
import { ask, tell } from '../kit/ask.tsx';
import { isSaveKey } from '../kit/commandKeys.ts';
import { handOverField } from '../kit/keys.ts';
import { say } from '../kit/notice.ts';
import { takenPlaces, takePlace } from '../kit/windowPlaces.ts';
import { createKpFolder } from '../store/folders.ts';
import { listCloud, readCloud, saveCloud } from '../store/projectStore.ts';
import { priceKeeper } from './keptPrices.ts';
import { type OpenProject, openProject } from './openProject.ts';
import { draftIn, dropSavedDrafts, hasRoomForDraft, keepDraft, placesByDraft } from './projectDraft.ts';
import { sentSaves } from './sentSaves.ts';

/**
 * Begins with the project that was open last in this window, or in one that has ended. Called once, after the projects
 * folder has been sorted.
 */
export async function openInPage(): Promise<OpenProject> {
  const place = await takePlace(placesByDraft());
  takenPlaces().then(dropSavedDrafts, () => {});
  const open = openProject({
    now: Date.now,
    later(run, ms) {
      const timer = setTimeout(run, ms);
      return () => clearTimeout(timer);
    },
    last: draftIn(place),
    keepDraft: (draft) => keepDraft(place, draft),
    hasRoomForDraft: () => hasRoomForDraft(place),
    sent: sentSaves(place),
    folder: {
      // A project may have articles of a price list that was loaded on another computer a minute ago: whoever saves it
      // writes the list first, and whoever opens it reads the list last.
      async read(file) {
        const found = await readCloud(file);
        await pullCompany();
        return found;
      },
      list: listCloud,
      async save(project, link, force, first, now, versions) {
        await pushWaiting();
        const { digestOf } = await import('../../core/project/derived.ts'); // comes with the editor
        return saveCloud(project, link, force, digestOf(project, pricesOfToday()), first, now, versions);
      },
      createKpFolder,
    },
    parse: (text) => parseProject(text, loadPriceMemory()),
    // Whatever is asked here, consent loses something.
    ask: (question) => ask(question, { danger: true }),
    tell,
    say,
    handOverField,
    priceKeeper,
    newCost: withCompanyDefaults,
    count: trackEvent,
  });
  // Everywhere in the program: the browser would offer to save the page itself.
  window.addEventListener('keydown', (event) => isSaveKey(event) && event.preventDefault());
  document.addEventListener('visibilitychange', () => document.hidden && open.hide());
  window.addEventListener('pagehide', open.hide);
  // The browser asks then, in words of its own.
  window.addEventListener('beforeunload', (event) => open.wouldLose() && event.preventDefault());
  return open;
}
