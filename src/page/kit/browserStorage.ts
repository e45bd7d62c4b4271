// What the browser keeps for the page. One that refuses or has no room keeps nothing, and the page goes on.

/** The text stored under a key, "" when there is none. */
export function readText(key: string): string {
  try {
    return localStorage.getItem(key) ?? '';
  } catch {
    return '';
  }
}

/** Stores a text, or removes the key for "". False when the browser refused. */
export function writeText(key: string, text: string): boolean {
  try {
    if (text === '') localStorage.removeItem(key);
    else localStorage.setItem(key, text);
    return true;
  } catch {
    return false;
  }
}

/** The value stored as JSON under a key; nothing when it is missing or unreadable. */
export function readJson(key: string): unknown {
  try {
    return JSON.parse(readText(key));
  } catch {
    return undefined;
  }
}

/** Stores a value as JSON, or removes the key for no value. False when the browser refused. */
export function writeJson(key: string, value: unknown): boolean {
  return writeText(key, value === undefined ? '' : JSON.stringify(value));
}
