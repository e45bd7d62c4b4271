// What a file holds, held against what its records may hold: a value of another kind is dropped, a number that is
// spelled out counts as one.
import { isRecord, type PlainRecord } from '../../plainRecords.ts';
import { roundTo } from '../../text/numbers.ts';
import { numberIn } from '../edits/fieldKinds.ts';

/** The value as a record may hold it; undefined drops it. `lost` counts what was there and is no longer. */
export type Mend = (value: unknown, lost: Lost) => unknown;

export interface Lost {
  values: number;
}

export const text: Mend = (value) => (typeof value === 'string' ? value : undefined);

export const yesNo: Mend = (value) => (typeof value === 'boolean' ? value : undefined);

/** A number from `least` to `most`; a text that spells one counts as that number. */
export function number(least = -Infinity, most = Infinity): Mend {
  return (value) => {
    const found = value === '' ? undefined : numberIn(value);
    return found !== undefined && found >= least && found <= most ? found : undefined;
  };
}

/** A whole number from 1 to `most`; one outside becomes the nearest of them. */
export function count(most: number): Mend {
  return (value, lost) => {
    const found = number()(value, lost);
    if (typeof found !== 'number') return undefined;
    const kept = Math.min(most, Math.max(1, roundTo(found, 1)));
    if (kept !== found) lost.values += 1;
    return kept;
  };
}

/**
 * One `Mend` for each field, by the kind of its default value. Lists, and what may be absent, are left to the caller.
 */
export function like<Type extends object>(defaults: Type): Record<AlwaysThere<Type>, Mend> {
  const mends = Object.entries(defaults).flatMap(([key, value]): [string, Mend][] => {
    if (typeof value === 'number') return [[key, number()]];
    if (typeof value === 'boolean') return [[key, yesNo]];
    if (typeof value === 'string') return [[key, text]];
    return isRecord(value) ? [[key, record(like(value))]] : [];
  });
  return Object.fromEntries(mends) as Record<AlwaysThere<Type>, Mend>;
}

/** The fields whose default value tells all that they may hold. */
type AlwaysThere<Type> = {
  [Key in keyof Type]-?: undefined extends Type[Key]
    ? never
    : Type[Key] extends readonly unknown[]
      ? never
      : Type[Key] extends Required<Type[Key]>
        ? Key
        : never;
}[keyof Type];

export function oneOf(values: readonly string[]): Mend {
  return (value) => (values.includes(value as string) ? value : undefined);
}

export function list(item: Mend): Mend {
  return (value, lost) =>
    Array.isArray(value) ? value.flatMap((one) => kept(item, one, lost) ?? []) : undefined;
}

/** A record with any keys. */
export function table(item: Mend): Mend {
  return (value, lost) => (isRecord(value) ? mended(value, () => item, lost) : undefined);
}

/**
 * A record with these keys; what it holds besides stays. `needed` gives the keys that it cannot do without, each
 * with what stands in for it; without anything to stand in the record is dropped. Where `Type` is named, none of its
 * fields can be forgotten.
 */
export function record<Type = PlainRecord>(
  shape: Readonly<Record<keyof Type, Mend>>,
  needed: (known: PlainRecord) => PlainRecord = () => ({}),
): Mend {
  const mends = new Map<string, Mend>(Object.entries(shape));
  return (value, lost) => {
    if (!isRecord(value)) return undefined;
    const known = mended(value, (key) => mends.get(key), lost);
    for (const [key, standIn] of Object.entries(needed(known))) {
      if (Object.hasOwn(known, key)) continue;
      if (standIn === undefined) return undefined;
      known[key] = standIn;
    }
    return known;
  };
}

/** Keys that nothing stands in for. */
export function must(...keys: string[]): () => PlainRecord {
  return () => Object.fromEntries(keys.map((key) => [key, undefined]));
}

/** Many keys of one kind. */
export function each<Key extends string>(mend: Mend, ...keys: Key[]): Record<Key, Mend> {
  return Object.fromEntries(keys.map((key) => [key, mend])) as Record<Key, Mend>;
}

function mended(value: PlainRecord, mendOf: (key: string) => Mend | undefined, lost: Lost): PlainRecord {
  const known: PlainRecord = {};
  for (const [key, one] of Object.entries(value)) {
    if (key === '__proto__') continue;
    const mend = mendOf(key);
    const found = mend ? kept(mend, one, lost) : one;
    if (found !== undefined) known[key] = found;
  }
  return known;
}

/** A null says that there is nothing: nothing is lost with it. */
function kept(mend: Mend, value: unknown, lost: Lost): unknown {
  const found = mend(value, lost);
  if (found === undefined && value !== null) lost.values += 1;
  return found;
}
