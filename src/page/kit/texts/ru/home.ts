// The projects list and the new-project wizard.

export const home = {};
