// The open project: header, menus, stages and their panels.

export const editor = {};
