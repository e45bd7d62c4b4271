// The way from an element of any picture or list to the editor's one menu for it.
import { createContext, type MouseEvent, useContext } from 'react';
import type { ElementRef } from '../../core/plan/elementRef.ts';

type OpenMenu = (event: MouseEvent, element: ElementRef) => void;

/** Absent outside the editor: there elements have no menu. */
export const ContextMenuContext = createContext<OpenMenu | undefined>(undefined);

/**
 * Gives the handler for a right click on an element:
 *
 *   const menuOf = useContextMenu();
 *   <g onContextMenu={menuOf({ kind: 'chamber', id })}>
 */
export function useContextMenu(): (
  element: ElementRef | undefined,
) => ((event: MouseEvent) => void) | undefined {
  const open = useContext(ContextMenuContext);
  return (element) =>
    open &&
    element &&
    ((event) => {
      event.preventDefault();
      event.stopPropagation();
      open(event, element);
    });
}
