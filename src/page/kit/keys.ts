// Whose keys are they: the page's, or those of the thing the user is busy with.
import { isSelectAllKey } from './commandKeys.ts';

/** Marks a field whose text is not in the project yet. */
export const PENDING = { 'data-pending': '' };
/** Marks a field that hands its text over when it is left. */
export const PENDING_UNTIL_LEFT = { 'data-pending': 'untilLeft' };

/**
 * Undo, redo and the keys of the plan leave a key alone while its target lies in a dialog, a menu or a
 * field whose text is not in the project yet.
 */
export function keepsItsKeys(target: EventTarget | null): boolean {
  return target instanceof Element && target.closest(BUSY) !== null;
}

const BUSY = '[role=dialog], [role=alertdialog], [role=menu], [role=listbox], [data-pending]';

/** Whether the target lies in a field. */
export function isInField(target: EventTarget | null): boolean {
  return target instanceof Element && target.closest('input, textarea, select, [contenteditable]') !== null;
}

/** Makes the field being typed in hand over its text, as if the user had left it. */
export function endOpenField(): void {
  const { activeElement } = document;
  if (activeElement instanceof HTMLElement && activeElement.matches('input, textarea, [contenteditable]')) {
    activeElement.blur();
  }
}

/** Makes the field hand over its text in the middle of typing: the user goes on where he was. */
export function handOverField(): void {
  const { activeElement: field } = document;
  if (!(field instanceof HTMLInputElement) || !field.matches('[data-pending=untilLeft]')) return;
  const { selectionStart, selectionEnd } = field;
  field.blur();
  field.focus({ preventScroll: true });
  field.setSelectionRange(selectionStart, selectionEnd);
}

/**
 * Keeps the browser's own undo in the field being typed in. It would go on to the field typed in before: from a dialog
 * it would change the project behind it. Called once.
 */
export function keepUndoInField(): void {
  window.addEventListener('beforeinput', (event) => {
    if (event.inputType.startsWith('history') && event.target !== document.activeElement)
      event.preventDefault();
  });
}

/** Ctrl+A selects the text of a field; elsewhere it would mark every word of the window. Called once. */
export function selectInFieldsOnly(): void {
  window.addEventListener('keydown', (event) => {
    if (isSelectAllKey(event) && !isInField(event.target)) event.preventDefault();
  });
}

/**
 * A press on a picture takes away a marking of text that reaches over it: the browser would drag that text and take the
 * pointer from the picture. Called once.
 */
export function unmarkOnPictures(): void {
  window.addEventListener(
    'pointerdown',
    ({ target }) => {
      const isPicture = target instanceof Element && getComputedStyle(target).userSelect === 'none';
      if (isPicture && !isInField(document.activeElement)) getSelection()?.removeAllRanges();
    },
    true,
  );
}

/**
 * Keeps a field open while the user looks into another window: an unfinished "12," stays as it is, and a length begun
 * is no length yet. Called once, before the page hears its first event.
 */
export function keepFieldsOpen(): void {
  let away: EventTarget | null = null;
  const hide = (event: Event) => event.stopImmediatePropagation();
  window.addEventListener(
    'focusout',
    (event) => {
      if (event.target !== document.activeElement) return;
      away = event.target;
      hide(event);
    },
    true,
  );
  window.addEventListener(
    'focusin',
    (event) => {
      if (event.target === away) hide(event);
      away = null;
    },
    true,
  );
}
