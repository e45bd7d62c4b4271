// The keys with Ctrl that hold everywhere: undo, redo, save and select all.

type Key = Pick<KeyboardEvent, 'code' | 'ctrlKey' | 'metaKey' | 'altKey' | 'shiftKey'>;

/** Whether a key means undo or redo. It is known by its place: that is the same with Russian letters. */
export function undoRedoKey(key: Key): 'undo' | 'redo' | undefined {
  const { code, shiftKey } = key;
  if (!withCommand(key)) return undefined;
  if (code === 'KeyZ') return shiftKey ? 'redo' : 'undo';
  return code === 'KeyY' && !shiftKey ? 'redo' : undefined;
}

export function isSaveKey(key: Key): boolean {
  return withCommand(key) && key.code === 'KeyS';
}

export function isSelectAllKey(key: Key): boolean {
  return withCommand(key) && key.code === 'KeyA';
}

/**
 * Whether the target is a text of several lines. There the browser's own undo takes back letters; in a field of one
 * line each valid one is an edit already.
 */
export function isTextEditTarget(target: EventTarget | null): boolean {
  return target instanceof HTMLElement && (target.matches('textarea') || target.isContentEditable);
}

function withCommand({ ctrlKey, metaKey, altKey }: Pick<Key, 'ctrlKey' | 'metaKey' | 'altKey'>): boolean {
  return (ctrlKey || metaKey) && !altKey;
}
