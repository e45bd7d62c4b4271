// What the store reads of a project. Files come from other programs and versions, too: nothing is taken for granted.

/** The fields the store looks at, each of any type or absent. */
export interface StoredProject {
  meta?: Loose<'name' | 'customer' | 'engineer' | 'status' | 'id' | 'folder' | 'country' | 'currency'>;
  chambers?: unknown;
  build?: Loose<'city'>;
  cost?: { kp?: Loose<'number'> } | null;
  digest?: unknown;
  savedAt?: unknown;
  versions?: unknown;
}

type Loose<Keys extends string> = { [Key in Keys]?: unknown } | null;

/** The project of a text that parses; otherwise nothing is known of it. */
export function readStored(text: string): StoredProject {
  try {
    return parseStored(text);
  } catch {
    return {};
  }
}

export function parseStored(text: string): StoredProject {
  return (JSON.parse(text) as StoredProject | null) ?? {};
}
