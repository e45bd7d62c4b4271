import type { editor as russian } from '../ru/editor.ts';
import type { Translated } from '../text.ts';

export const editor: Translated<typeof russian> = {
  'hdr.projects': 'Projects',
  'hdr.projectsTitle': 'All projects — project manager',
  'hdr.docs': 'Documents',
  'hdr.ai': 'Assistant',
  'hdr.undo': 'Back — undo (Ctrl+Z)',
  'hdr.redo': 'Forward — redo (Ctrl+Y or Ctrl+Shift+Z)',
  'hdr.newName': 'New calculation',
  'hdr.savedAt': 'Saved {time} · {file}',
  'hdr.inFolder': 'In the projects folder · {file}',
  'hdr.savedBrowser': 'Saved in the browser {time}',

  'balance.title': 'Heat balance',
  'balance.noCold': 'no cooling',
};
