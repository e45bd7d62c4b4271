// Which panel stands at the right edge of the editor: any screen may open one. It stays from one project to the next.
import { pageState } from '../kit/pageState.ts';

const side = pageState<string | undefined>(undefined);

export const useSidePanel = side.use;
export const openSidePanel = side.set;

export function toggleSidePanel(name: string): void {
  side.set(side.get() === name ? undefined : name);
}
