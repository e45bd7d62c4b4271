// What the program's window does for the local server. The server also runs without a window: every hook
// may be absent, and its route then says that the service is unavailable.
import type { IncomingMessage } from 'node:http';
import type { UpdateState } from './records.ts';

export interface TitleBar {
  /** "#" and six hexadecimal digits. */
  color: string;
  /** Whole pixels. */
  height: number;
}

export interface ShellHooks {
  /** Lets the user choose a folder; `null` when the choice was cancelled. */
  pickFolder?: (start?: string) => Promise<string | null>;
  /** Makes a new projects folder lasting. `NIVALO_PROJECTS_DIR` holds it already. */
  setProjectsDir?: (folder: string) => void | Promise<void>;
  checkUpdates?: () => Promise<UpdateState>;
  titleBar?: (bar: TitleBar) => void;
  /** Opens a path with the system; fails with the system's message. */
  openPath?: (path: string) => Promise<void>;
  /** PDF of the page that the program's window shows. */
  printPdf?: () => Promise<Uint8Array>;
  /**
   * Whether a request comes from the program's own window and not from another browser tab, whose user would
   * get the window's project printed. Without this hook every request counts as the window's.
   */
  isOwnWindow?: (request: IncomingMessage) => boolean;
}
