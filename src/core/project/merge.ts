// Stored records laid over the defaults of today.
import { isRecord, type PlainRecord } from '../plainRecords.ts';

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
