// What the account service answers; types only, for the page.

/** Which newer tables there are, and a signature over that very text. */
export interface SignedManifest {
  manifest: string;
  sig: string;
}

export interface DataManifest {
  /** Time of the signature, ms: it grows with every publication. */
  issued: number;
  packs: PackEntry[];
}

export interface PackEntry {
  name: string;
  /** "major.minor". */
  version: string;
  /** Time when its table was made, ms. */
  made?: number;
  title?: string;
  /** SHA-256 of the pack's text, in hexadecimal digits. */
  sha256: string;
  /** The table is for users who are signed in. */
  pro?: boolean;
}
