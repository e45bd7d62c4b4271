import { pageState } from '../../kit/pageState.ts';

/** Whether the 3D view of a room shows the joints of its panels. */
export const panelSeams = pageState(false);
