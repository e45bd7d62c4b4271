// The DEKNA catalogue. A data pack may replace its content before anything else reads it.
import type { DeknaCatalogue } from '../coolerModels.ts';
import catalogue from './dekna.json' with { type: 'json' };

export const DEKNA_CATALOG = catalogue as DeknaCatalogue;
