// What the local API answers. Types only, so that the page can read them, too.
import type { ProjectDigest } from '../core/records.ts';

export interface ProjectListItem extends ProjectSummary {
  /** Path relative to the projects folder, with "/". */
  file: string;
  /** Modification time, ms. */
  modified: number;
  /** Size in bytes. */
  size: number;
}

/** What the list shows of a project's content; `customer` to `kpNumber` as stored, "" when absent. */
export interface ProjectSummary {
  name: string;
  customer: string;
  engineer: string;
  status: string;
  city: string;
  kpNumber: string;
  /** Number of rooms. */
  chambers: number;
  digest?: ProjectDigest;
  id?: string;
  /** Name of the save that made the file. */
  save?: string;
  /** What its money is written in: the currency, else that of the country. */
  country?: string;
  currency?: string;
}

export interface SaveResult {
  /** Path written, relative to the projects folder; not the requested one for a new project. */
  file: string;
  modified: number;
  /** Proposal number, when the save made a proposal folder. */
  number?: number;
}

export interface KpFolder {
  /** Path relative to the root, "/" between year and folder. */
  folder: string;
  number: number;
  /** The folder's absolute path. */
  path: string;
}

/** Answer of a manual update check; `version` is the one found, or the running one for "latest". */
export interface UpdateState {
  state: 'off' | 'downloading' | 'latest' | 'offline';
  version?: string;
}
