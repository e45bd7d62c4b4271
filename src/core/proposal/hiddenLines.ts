// Estimate lines that the engineer takes out of the proposal, and so out of its price.
import { type EstimateLine, equipmentKey, equipmentLineKey } from '../estimate/line.ts';
import type { KpState } from '../records.ts';
import { NODE } from '../refrigeration/nodeNumbers.ts';

export function hideKpLine(kp: KpState, key: string): KpState {
  return { ...kp, hidden: [...new Set([...(kp.hidden ?? []), key])] };
}

export function restoreKpLine({ hidden = [], ...kp }: KpState, key: string): KpState {
  const left = hidden.filter((one) => one !== key);
  return { ...kp, ...(left.length > 0 && { hidden: left }) };
}

/** Keys of the lines that are not sold: what comes inside a unit is sold with it, or taken out with it. */
export function unsoldLines(
  lines: readonly EstimateLine[],
  hidden: readonly string[] = [],
): ReadonlySet<string> {
  const taken = new Set(hidden);
  const isTaken = ({ key, inUnit }: EstimateLine) =>
    taken.has(inUnit ? equipmentLineKey(equipmentKey(key)!.owner, NODE.unit) : key);
  return new Set(lines.filter(isTaken).map(({ key }) => key));
}
