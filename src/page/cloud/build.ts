// What a firm sets for its people before the page is built, in a file `build.json` beside `package.json`.

interface BuildSettings {
  /** Public keys that data packs are checked with; without one the program takes none. */
  packKeys?: string[];
  /** A text that stands before the signed one, so that a signature made for something else does not count. */
  packPrefix?: string;
  /** Address of the account service. */
  cloudUrl?: string;
}

/** The settings that the build puts in. */
declare const BUILD_SETTINGS: BuildSettings;

export const BUILD = BUILD_SETTINGS;
export const TRUSTED_KEYS: readonly string[] = BUILD.packKeys ?? [];
export const PACK_PREFIX = BUILD.packPrefix ?? '';
