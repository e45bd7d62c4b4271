import type { OpenedProject } from '../../core/project/file/projectFile.ts';
import type { ProjectCost } from '../../core/records.ts';
import type { KpFolder } from '../../store/records.ts';
import type { PriceKeeper } from './keptPrices.ts';
import type { ProjectsFolder } from './linkedFile.ts';
import type { Draft } from './projectDraft.ts';
import type { SentSaves } from './sentSaves.ts';

/** What the open project needs from outside. */
export interface Surroundings {
  now: () => number;
  /** Runs something after so many ms; gives the way to call that off. */
  later: (run: () => void, ms: number) => () => void;
  /** What the window begins with. */
  last: Draft | undefined;
  /** False when the browser refused. */
  keepDraft: (draft: Draft) => boolean;
  /** Whether the disk can hold the draft that was kept last. */
  hasRoomForDraft: () => Promise<boolean>;
  sent: SentSaves;
  folder: ProjectsFolder & { createKpFolder: (name: string) => Promise<KpFolder> };
  parse: (text: string) => OpenedProject;
  ask: (question: string) => Promise<boolean>;
  /** Tells what must not be missed. */
  tell: (text: string) => void;
  /** Tells what may be missed. */
  say: (text: string) => void;
  /** Makes the field being typed in hand over its text. */
  handOverField: () => void;
  priceKeeper: () => Promise<PriceKeeper>;
  /** The cost record of a new project, made from that of the one open before. */
  newCost: (cost: ProjectCost) => ProjectCost;
  count: (event: 'project_new' | 'project_save') => void;
}
