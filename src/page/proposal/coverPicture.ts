/** The object on the first sheet: 300 dots an inch of its place there. */
export const COVER_PICTURE = { width: 2250, height: 970 };
