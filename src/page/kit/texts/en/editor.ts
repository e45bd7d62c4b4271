import type { editor as russian } from '../ru/editor.ts';
import type { Translated } from '../text.ts';

export const editor: Translated<typeof russian> = {};
