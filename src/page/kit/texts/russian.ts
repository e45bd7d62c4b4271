// The Russian dictionary: complete. An area belongs to the screens it is named after; a key enters it
// together with the screen that shows it, and in the English file of the same name.
import { account } from './ru/account.ts';
import { assistant } from './ru/assistant.ts';
import { build } from './ru/build.ts';
import { common } from './ru/common.ts';
import { drawings } from './ru/drawings.ts';
import { editor } from './ru/editor.ts';
import { home } from './ru/home.ts';
import { onlyRussian } from './ru/onlyRussian.ts';
import { proposal } from './ru/proposal.ts';
import { settings } from './ru/settings.ts';
import { stages } from './ru/stages.ts';
import { storage } from './ru/storage.ts';
import { walls } from './ru/walls.ts';

export const RU_TEXTS = {
  ...common,
  ...account,
  ...home,
  ...settings,
  ...editor,
  ...drawings,
  ...stages,
  ...proposal,
  ...storage,
  ...walls,
  ...build,
  ...assistant,
  ...onlyRussian,
};
