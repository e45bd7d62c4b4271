// Stored records laid over the defaults of today, and changes of one record made in another.
import { isEqualRecord, isRecord, type PlainRecord } from '../../plainRecords.ts';

/**
 * The defaults with the stored values in their place, record by record; a stored list replaces a default one
 * as a whole. Where the defaults have a record, a list or a text and the file something else, the defaults stay.
 */
export function deepMerge<Defaults extends object>(defaults: Defaults, stored: unknown): Defaults {
  if (!isRecord(stored)) return defaults;
  const merged = { ...defaults } as PlainRecord;
  for (const [key, value] of Object.entries(stored)) {
    if (key === '__proto__') continue;
    const own = Object.hasOwn(merged, key) ? merged[key] : undefined;
    if (isRecord(own)) merged[key] = deepMerge(own, value);
    else if (fits(own, value)) merged[key] = value;
  }
  return merged as Defaults;
}

function fits(own: unknown, value: unknown): boolean {
  if (Array.isArray(own)) return Array.isArray(value);
  return typeof own !== 'string' || typeof value === 'string';
}

/** The value with what changed from `before` to `after`, and nothing else of `after`. */
export function withChange<Value>(value: Value, before: Value, after: Value): Value {
  if (isEqualRecord(before, after)) return value;
  if (Array.isArray(value) && Array.isArray(before) && Array.isArray(after)) {
    const isSameLength = value.length === before.length && value.length === after.length;
    return isSameLength ? (value.map((one, i) => withChange(one, before[i], after[i])) as Value) : after;
  }
  if (!isRecord(value) || !isRecord(before) || !isRecord(after)) return after;
  const changed: PlainRecord = { ...value };
  for (const key of Object.keys({ ...before, ...after })) {
    const next = withChange(value[key], before[key], after[key]);
    if (next === undefined) delete changed[key];
    else changed[key] = next;
  }
  return changed as Value;
}
