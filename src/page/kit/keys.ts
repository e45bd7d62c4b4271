// Whose keys are they: the page's, or those of the thing the user is busy with.

/** Marks a field whose text is not in the project yet. */
export const PENDING = { 'data-pending': '' };

/**
 * Undo, redo and the keys of the plan leave a key alone while its target lies in a dialog, a menu or a
 * field whose text is not in the project yet.
 */
export function keepsItsKeys(target: EventTarget | null): boolean {
  return target instanceof Element && target.closest(BUSY) !== null;
}

const BUSY = '[role=dialog], [role=alertdialog], [role=menu], [role=listbox], [data-pending]';

/** Makes the field being typed in hand over its text, as if the user had left it. */
export function endOpenField(): void {
  const { activeElement } = document;
  if (activeElement instanceof HTMLElement && activeElement.matches('input, textarea, [contenteditable]')) {
    activeElement.blur();
  }
}
