/** Gives an element its tooltip: `<button {...tip('Свернуть свойства')}>`. `Overlays` shows it. */
export function tip(text: string | undefined): { 'data-tip'?: string; 'aria-description'?: string } {
  return text ? { 'data-tip': text, 'aria-description': text } : {};
}
