/** The version in `package.json`, put in by the build. */
declare const PROGRAM_VERSION: string;

export const APP_VERSION = PROGRAM_VERSION;
