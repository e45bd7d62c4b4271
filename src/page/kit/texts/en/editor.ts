/*
 * Gives the English wording for the editor's header, the object type, the heat balance and the
 * project folder. The header texts tell apart a project saved to a file, one in the projects
 * folder and one kept in the browser.
 */
import type { editor as russian } from '../ru/editor.ts';
import type { Translated } from '../text.ts';

/**
 * 'kpFolder.pdfFailed' holds a blank line, which shows only where line breaks are kept. Its
 * promise of a print dialog matches `printWhenReady` when `save` answers false; a `save` that
 * rejects opens none.
 */
export const editor: Translated<typeof russian> = {
  'hdr.projects': 'Projects',
  'hdr.projectsTitle': 'All projects — project manager',
  'hdr.docs': 'Documents',
  'hdr.undo': 'Back — undo (Ctrl+Z)',
  'hdr.redo': 'Forward — redo (Ctrl+Y or Ctrl+Shift+Z)',
  'hdr.newName': 'New calculation',
  'hdr.savedAt': 'Saved {time} · {file}',
  'hdr.inFolder': 'In the projects folder · {file}',
  'hdr.savedBrowser': 'Saved in the browser {time}',

  'objtype.room': 'Room',
  'rooms.panelRoofNote': 'A roof of sandwich panels on a frame of its own, without a canopy.',

  'balance.title': 'Heat balance',
  'balance.noCold': 'no cooling',

  'objtype.label': 'Object type',
  'objtype.hint':
    'Decides which stages and tools the editor has. For more rooms, choose “Cold store”. Rooms and prices stay; cooling, the construction part and the building around the rooms change with the type. Undo with Ctrl+Z.',
  'kpFolder.label': 'Project folder',
  'kpFolder.openFailed': 'The folder could not be opened: {error}',
  'kpFolder.afterSave': 'comes with the first save into the projects folder',
  'kpFolder.pdfSaved': 'Proposal saved: {path}',
  'kpFolder.pdfFailed':
    'Proposal not saved to the project folder: {error}\n\nThe usual print dialog will open.',
};
