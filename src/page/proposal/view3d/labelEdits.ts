import type { KpView3d } from '../../../core/records.ts';

/** By room: names that are hidden or moved. */
export type LabelEdits = NonNullable<KpView3d['labels']>;
