// Options that no room has and that the customer may ask for.
import type { KpContext } from './context.ts';

export interface OnRequestOption {
  title: string;
  why: string;
}

export function onRequestOptions(_context: KpContext): OnRequestOption[] {
  return [];
}
