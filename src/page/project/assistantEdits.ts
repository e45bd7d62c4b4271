// The open project as the assistant gets it, and the edits that come back. A turn (a question to the assistant, or one
// look of another program) belongs to the project that was open when it got its copy: neither its edits nor their undo
// reach another one.
import {
  type AssistantProjectPayload,
  costOf,
  projectSummary,
  type RawProject,
} from '../../core/assistant/assistantProject.ts';
import type { Prices } from '../../core/estimate/warehouseEstimate.ts';
import { isEqualRecord } from '../../core/plainRecords.ts';
import { estimateOf, kpPartsOf } from '../../core/project/derived.ts';
import type { EditChange, EditOp } from '../../core/project/edits/editState.ts';
import { applyEdits, withFormerName } from '../../core/project/edits/projectEdits.ts';
import { newProjectCost } from '../../core/project/file/projectFile.ts';
import { sameHistoryState } from '../../core/project/history.ts';
import { workingRooms } from '../../core/project/workingRooms.ts';
import type { CompanyBrand } from '../../core/proposal/company.ts';
import { vatFactorOf } from '../../core/proposal/content/priceRows.ts';
import { type KpSnapshot, kpSnapshot } from '../../core/proposal/content/snapshot.ts';
import type { ProjectState } from '../../core/records.ts';
import { translate } from '../kit/texts/translate.ts';
import { errorText } from '../kit/useRequest.ts';
import type { OpenProject } from './openProject.ts';

export interface AssistantEdits {
  /** The project for a turn. Only then can the turn change it. */
  assistantPayload: (turn: string) => AssistantProjectPayload;
  /** Makes the edits on the project as it is now, as a step of its own. `client` is the program that sent them. */
  applyAssistantEdits: (turn: string, ops: readonly EditOp[], client?: string) => AppliedEdits;
  /** Takes back all that a turn has changed; false when that cannot be, or the user does not want it. */
  undoAssistantEdits: (turn: string) => Promise<boolean>;
}

/** What became of the edits here; the service has made them on the copy of the turn. */
export interface AppliedEdits {
  changes: EditChange[];
  /** Why some were not made, for the user. */
  errors: string[];
}

export interface AssistantEditsNeeds {
  prices: () => Prices;
  /** The firm that makes the proposal. */
  brand: () => CompanyBrand;
  ask: (question: string) => Promise<boolean>;
  say: (text: string) => void;
}

interface AssistantEditRecord {
  /** Number of the project that was open. */
  opened: number;
  /** Ids of the rooms that the turn knows. */
  rooms: Set<string>;
  /** The project before its first and after its last edit. */
  before?: ProjectState;
  after?: ProjectState;
}

/** Most turns that are kept. Other programs look at the project again and again; the oldest turns go. */
const TURNS_KEPT = 200;

const OTHER_PROJECT = 'Правка не внесена: она для проекта, который уже закрыт.';
const ROOM_GONE = 'Правка не внесена: её помещения в проекте уже нет.';
const NOTHING_TO_UNDO = 'Отменять нечего: этих правок в открытом проекте нет.';
const UNDO_QUESTION =
  'После правок помощника проект ещё менялся. Отмена вернёт его к состоянию до этих правок, и более поздние изменения тоже пропадут. Отменить?';

export function assistantEdits(
  { history, getStatus }: Pick<OpenProject, 'history' | 'getStatus'>,
  { prices, brand, ask, say }: AssistantEditsNeeds,
): AssistantEdits {
  const turns = new Map<string, AssistantEditRecord>();
  const present = () => history.get().present;
  const turnOf = (id: string) => {
    const turn = turns.get(id);
    return turn?.opened === getStatus().opened ? turn : undefined;
  };

  return {
    assistantPayload(id) {
      const { opened } = getStatus();
      for (const [other, turn] of turns) {
        if (turn.opened !== opened || turns.size >= TURNS_KEPT) turns.delete(other);
      }
      const project = present();
      turns.set(id, { opened, rooms: new Set(project.chambers.map((room) => room.id)) });
      const cost = costOf(estimateOf(project, prices()), vatFactorOf(project.cost));
      return {
        ...projectSummary(project.meta.name, workingRooms(project), cost),
        kp: proposalOf(project, prices(), brand()),
        raw: rawProject(project),
      };
    },

    applyAssistantEdits(id, ops, client) {
      const turn = turnOf(id);
      if (!turn) return { changes: [], errors: [OTHER_PROJECT] };
      const before = present();
      const applied: AppliedEdits = { changes: [], errors: [] };
      history.set((project) => {
        const former = rawProject(project);
        let raw = former;
        for (const op of ops) {
          // The id of a room that is gone must not pass for the name or the number of another one.
          const isGone =
            turn.rooms.has(op.chamber ?? '') && raw.chambers.every((room) => room.id !== op.chamber);
          const { state, changes, errors } = isGone
            ? { state: raw, changes: [], errors: [{ error: ROOM_GONE }] }
            : applyEdits(raw, [op]);
          applied.changes.push(...withFormerName(changes, op.chamber, raw, former));
          raw = { ...raw, ...state };
          if (op.id) turn.rooms.add(op.id);
          applied.errors.push(...errors.map(({ error }) => error));
        }
        return withRaw(project, raw);
      }, 'push');
      if (!client) Object.assign(turn, { before: turn.before ?? before, after: present() });
      const n = applied.changes.length;
      if (n > 0) say(translate('ownAi.edited', { client: client ?? translate('ai.title'), n }));
      return applied;
    },

    async undoAssistantEdits(id) {
      const turn = turnOf(id);
      if (!turn?.before || !turn.after) {
        say(NOTHING_TO_UNDO);
        return false;
      }
      const { before, after } = turn;
      // Ctrl+Z may have taken them back already.
      const isLater = ![before, after].some((state) => isSameProject(present(), state));
      if (isLater && !(await ask(UNDO_QUESTION))) return false;
      if (!turnOf(id)) return false; // another project was opened behind the question
      delete turn.before;
      delete turn.after;
      history.set((project) => withIdOf(project, before), 'push');
      say('Правки помощника отменены.');
      return true;
    },
  };
}

/** What the proposal says. One that cannot be put together must not keep the assistant from the rest of the project. */
function proposalOf(
  project: ProjectState,
  prices: Prices,
  brand: CompanyBrand,
): KpSnapshot | { error: string } {
  try {
    return kpSnapshot(kpPartsOf(project, prices), brand);
  } catch (error) {
    return { error: `КП не собрался: ${errorText(error)}` };
  }
}

function rawProject({ meta, chambers, activeId, build, site, cost }: ProjectState): RawProject {
  const { name, customer, objectType } = meta;
  return {
    meta: { name, customer, ...(objectType && { objectType }) },
    chambers,
    activeId,
    ...(build && { build }),
    ...(site && { site }),
    kp: (cost ?? newProjectCost()).kp,
  };
}

/** The project with what edits have changed; the very same when they changed nothing. */
function withRaw(project: ProjectState, raw: RawProject): ProjectState {
  const { meta, chambers, activeId, build, kp } = raw;
  const before = rawProject(project);
  const next = { ...project, chambers, activeId };
  if (build) next.build = build;
  if (!isEqualRecord(before.meta, meta)) next.meta = { ...project.meta, ...meta };
  if (!isEqualRecord(before.kp, kp)) next.cost = { ...(project.cost ?? newProjectCost()), kp };
  return sameHistoryState(project, next) ? project : next;
}

/** The project with the id that its first save gives it, which is no edit. */
function withIdOf({ meta: { id } }: ProjectState, state: ProjectState): ProjectState {
  return id === undefined || state.meta.id === id ? state : { ...state, meta: { ...state.meta, id } };
}

function isSameProject(project: ProjectState, other: ProjectState): boolean {
  const { meta } = withIdOf(project, other);
  return isEqualRecord(project.meta, meta) && sameHistoryState({ ...project, meta }, { ...other, meta });
}
