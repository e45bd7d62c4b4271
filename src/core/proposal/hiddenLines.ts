// Estimate lines that the engineer takes out of the proposal, and so out of its price.
import type { KpState } from '../records.ts';

export function hideKpLine(kp: KpState, key: string): KpState {
  return { ...kp, hidden: [...new Set([...(kp.hidden ?? []), key])] };
}

export function restoreKpLine({ hidden = [], ...kp }: KpState, key: string): KpState {
  const left = hidden.filter((one) => one !== key);
  return { ...kp, ...(left.length > 0 && { hidden: left }) };
}
