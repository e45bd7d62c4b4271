import type { assistant as russian } from '../ru/assistant.ts';
import type { Translated } from '../text.ts';

export const assistant: Translated<typeof russian> = {
  'ai.title': 'Assistant',
  'ownAi.edited': {
    one: '{client}: {n} field changed. Undo with Ctrl+Z.',
    other: '{client}: {n} fields changed. Undo with Ctrl+Z.',
  },
};
