/*
 * Holds no English texts: the table for settings is empty.
 */
import type { settings as russian } from '../ru/settings.ts';
import type { Translated } from '../text.ts';

export const settings: Translated<typeof russian> = {};
