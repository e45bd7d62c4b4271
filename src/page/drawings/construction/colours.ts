// Colours of the construction drawings besides their ink.

export const HANGER_INK = '#D55E00';
/** The roof sheet in section, and steel seen from its side or its end. */
export const ROOF_INK = '#9c4422';
export const STEEL_FILL = '#e9ecef';
/** Whole sandwich panels, and sawn ones. */
export const PANEL_FILL = '#e9f2fa';
export const SAWN_FILL = '#d9dee5';
