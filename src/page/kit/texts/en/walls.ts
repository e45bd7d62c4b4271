/*
 * Gives the English wording for one common insulation thickness and for openings and gas-tight
 * doors. An opening is described in two ways: without any door it is always open, while with a
 * door supplied by others it counts as a wall when closed. In both cases no door goes into the
 * estimate.
 */
import type { walls as russian } from '../ru/walls.ts';
import type { Translated } from '../text.ts';

/**
 * The opening hints state figures of the heat balance and must follow it. With Dt = 1 air passes
 * all the time; a strip curtain that stops 85 % leaves 15 % of it, an air curtain at 70 % leaves
 * 30 %.
 */
export const walls: Translated<typeof russian> = {
  'walls.sameIns': 'Walls and ceiling: one insulation thickness, as in the first row',
  'walls.sameInsTitle':
    'The insulation thickness of the first panel wall (or ceiling) goes to all panel walls and the ceiling: into the balance, the panel cutting, the estimate and the proposal. The floor and building walls without panels keep their own.',
  'walls.sameInsRow': 'As in the first row (tick above the table)',

  'doors.opening': 'Opening {n}',
  'doors.addOpening': '+ Opening without a door',
  'doors.addOpeningTitle':
    'A cut-out in the panels without a door: the needed type does not exist, or there will be none. No door goes into the estimate and the proposal.',
  'doors.byOthers': 'Somebody else supplies a door for the opening',
  'doors.byOthersTitle':
    'Passes count as with a door, the closed opening as a wall. Without the tick the opening is always open.',
  'doors.gasTight': 'Gas-tight (controlled atmosphere)',
  'doors.gasTightAuto': '— by default for apples',
  'doors.gasTightTitle':
    'A gas-tight sliding door for storage in a controlled atmosphere (CA, ULO): sealed all around and pressed on. The default in rooms with apples',
  'doors.alwaysOpenTitle': 'An opening without a door is always open: air passes day and night',
  'doors.openingHint':
    'An opening without a door: cut out of the panels, with no door in the estimate and the proposal. Always open, so warm air comes in day and night (Dt = 1); a strip curtain stops 85 % of it, an air curtain 70 %. The wall’s heat transfer over the area of the opening is left out of the balance.',
  'doors.openingHintOthers':
    'An opening for a door that somebody else supplies: cut out of the panels, with no door in the estimate and the proposal. Passes count as with a door, the closed opening as a wall; the heaters and the leaf of that door are not in the balance.',
};
