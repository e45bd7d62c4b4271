/** Fired on the window when another folder has become the projects folder. */
export const PROJECTS_DIR_EVENT = 'kelvora:projects-dir';
