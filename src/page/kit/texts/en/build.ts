/*
 * Gives the English wording for the construction part: canopy, frame, foundations, floor, roof and
 * loads, and the sandwich panels that go with them. Many texts come in pairs that explain a
 * choice, such as a ceiling common over the contour or one for each chamber, and middle columns
 * along named walls or at equal spans. The longer hints also state rules of the calculation, so
 * they have to change together with it. Values in braces are filled in by the code that shows the
 * text, and one title has plural forms.
 */
import type { build as russian } from '../ru/build.ts';
import type { Translated } from '../text.ts';

/**
 * Units are partly in the text and partly in the value. 'build.savings' writes “t” after {steel},
 * so 2.4 gives “2.4 t of steel”, while 'build.sumCanopy' and 'build.sumFrame' have no unit there
 * and need the value to bring it, as “2.4 t”. {thk} is a bare number of millimetres and {size} is
 * in metres. 'build.savings' also says “minus” itself, so its counts are passed without a sign.
 * The limits in the hints include their own value: at 12 m the beam is still rolled, and at 6 m a
 * ceiling still has no hanger lines.
 */
export const build: Translated<typeof russian> = {
  'build.bearing': 'Frame bears on it',
  'build.bearingTitle':
    'The frame bears on the building wall: no columns or foundations at it, beams or purlins sit on anchored support brackets',
  'build.canopy': 'Canopy',
  'build.ceiling': 'Ceiling of chambers under the canopy',
  'build.ceilingContour': 'common over the contour',
  'build.ceilingContourHint':
    'Ceiling panels as one field over the whole contour: truss to truss on a double angle 2∟63×5 under each truss bottom chord, on wall panels at outer walls. Inner chambers have partitions up to the ceiling. Common ceiling panels are in the first chamber’s cutting plan. Heat load does not change.',
  'build.ceilingGroup': 'Common ceiling: {names} · {thk} mm',
  'build.ceilingMode': 'Ceiling',
  'build.ceilingRooms': 'each chamber has its own',
  'build.ceilingRoomsHint': 'Each chamber’s ceiling rests on its walls; spans over 6 m get hanger lines.',
  'build.ceilingSuggest':
    '{names} have the same height and stand side by side. The ceiling is better calculated over the outer contour: panels over the whole area, fixed to a double angle under the truss bottom chords.',
  'build.ceilingThinner':
    '{names} have a thinner ceiling in the heat load — set {thk} mm on the envelope step',
  'build.cityTitle':
    'Project city — the same as in object properties: chamber climate and snow and wind zones',
  'build.colRoom': 'Middle columns',
  'build.colRoomAlong': 'along the walls of “{name}”',
  'build.colRoomEven': 'equal spans',
  'build.colRoomHint':
    'Two rows of columns along the corridor walls, one truss across the full width on them, roof with one ridge.',
  'build.columns': 'Columns, trusses, purlins',
  'build.enable': 'Construction part — in estimate and proposal',
  'build.enableHint': 'Drawings go with the construction part: switch it on at the “Construction” stage.',
  'build.existing': 'Building wall',
  'build.existingTitle': 'Existing building wall: no panels on it (same checkbox as on the “Envelope” stage)',
  'build.floor': 'Floor and base slab',
  'build.foundations': 'Foundations',
  'build.frameOf': 'Frame: {name}',
  'build.frames': 'Building frame with pitched roof',
  'build.inExisting': 'in an existing building',
  'build.inHall': 'in the building (by plan)',
  'build.inHallTitle':
    'The chamber stands inside the reconstructed building on the plan: it needs no canopy. To put it under a canopy, move it out of the building on “Layout”.',
  'build.linked': 'adjacent chamber',
  'build.loads': 'Loads',
  'build.noCanopy': 'All chambers are in the building — no canopy needed.',
  'build.noPanels': 'no panels',
  'build.nothing':
    'All chambers stand in an existing building: canopy and construction are not calculated and do not go into the proposal.',
  'build.onTables': 'on brackets',
  'build.prelim':
    'Preliminary calculation for the proposal: sections by simplified SP 16 checks, loads by SP 20 (wind without gusts). This is not a working design — the frame and foundations are calculated by a structural engineer before construction.',
  'build.prices': 'Construction prices excl. VAT',
  'build.pricesHint':
    'Supply — purchase prices (markup of the “Construction” group is in the estimate). Works — prices for the customer. Roof panels and their installation go with the panels.',
  'build.results': 'Calculation results',
  'build.roof': 'Roof',
  'build.savings':
    'Bearing on the building wall: minus {columns} columns and {foundations} foundations ({steel} t of steel, {concrete} m³ of concrete), {supports} support brackets instead.',
  'build.sharedSpan': 'Shared with the building frame span.',
  'build.sharedStep': 'Shared with the building frame step.',
  'build.source': 'Source of the zones — hover the cursor.',
  'build.spanHint': 'Up to 12 m — rolled I-beam, longer — truss.',
  'build.sumCanopy': 'canopy {size} m, {steel}, {columns} columns',
  'build.sumFrame': '{name}: frame {steel}, {columns} columns',
  'build.underTitle':
    'Checked — the chamber is under the new canopy. Unchecked — in an existing building: canopy, base slab, floor and ceiling hangers are not counted for it.',
  'build.wall': 'Wall',
  'build.wind': 'Wind is counted as its mean part by SP 20; the working design adds the gusts.',
  'build.xpsHint': 'Same field as the floor insulation in the envelope table.',

  'panels.title': 'Sandwich panels',
  'panels.titleMany': {
    one: 'Sandwich panels · warehouse, {n} room',
    other: 'Sandwich panels · warehouse, {n} rooms',
  },
};
