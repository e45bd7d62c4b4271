// The English dictionary: everything but `onlyRussian`.
import { account } from './en/account.ts';
import { assistant } from './en/assistant.ts';
import { build } from './en/build.ts';
import { common } from './en/common.ts';
import { drawings } from './en/drawings.ts';
import { editor } from './en/editor.ts';
import { home } from './en/home.ts';
import { proposal } from './en/proposal.ts';
import { settings } from './en/settings.ts';
import { stages } from './en/stages.ts';
import { storage } from './en/storage.ts';
import { walls } from './en/walls.ts';

export const EN_TEXTS = {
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
};
