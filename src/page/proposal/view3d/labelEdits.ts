import type { KpView3d } from '../../../core/records.ts';

/** Names that are hidden or moved, by room. */
export type LabelEdits = NonNullable<KpView3d['labels']>;
