// The settings dialog and its sections.

export const settings = {};
