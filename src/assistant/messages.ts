// What the assistant's service and the page say to each other. Types only: the page imports them from here.
import type { AssistantProjectPayload } from '../core/assistant/assistantProject.ts';
import type { Attachment } from '../core/assistant/attachments.ts';
import type { EditChange, EditOp } from '../core/project/edits/editState.ts';

// ---------------------------------------------------------------- chat

/** Body of POST /api/chat. */
export interface ChatRequest {
  /** Id of the conversation. */
  session?: string;
  question: string;
  project: AssistantProjectPayload;
  attachments?: Attachment[];
  /** False leaves the web search out. */
  webSearch?: boolean;
}

/** One record of the answer. The last one is "done" or "error". */
export type ChatEvent =
  | { type: 'text'; text: string }
  /** The model uses a tool; `label` is for the user. */
  | { type: 'tool'; name: string; label: string }
  | EditEvent
  /** What the answer cost, $. */
  | { type: 'done'; usd: number }
  | { type: 'error'; message: string };

/** Edits that went well on the service's copy of the project, to be repeated on the open one. */
export interface EditEvent {
  type: 'edit';
  ops: EditOp[];
  changes: EditChange[];
}

// ---------------------------------------------------------------- status and settings

/** State of the key for the chosen model service. */
export type KeyStatus = 'ok' | 'missing' | 'invalid' | 'offline';

/** The user's own model service; its key is never told. */
export interface OwnAiSettings {
  provider: 'openai' | 'anthropic';
  baseUrl: string;
  model: string;
  keySet: boolean;
}

/** Answer of GET /api/status. */
export interface AssistantStatus {
  key: KeyStatus;
  own: OwnAiSettings;
  /** Where the keys are kept. */
  secretsFile: string;
  model: string;
  index: IndexStats;
  archive: ArchiveStats | null;
  spend: MonthSpend;
  job: Job | null;
  /** A key of the vendor is stored, whichever service answers. */
  hasKey: boolean;
  /** Where past proposals belong. */
  archiveFolder: string;
}

/** Files of the archive by their status, and what was read out of them. */
export interface IndexStats {
  docs: number;
  units: number;
  new?: number;
  text?: number;
  queued?: number;
  done?: number;
  error?: number;
  skipped?: number;
}

export interface ArchiveStats {
  projects: number;
  lines: number;
  equipment: number;
  built: string;
}

/** What the answers of the present month have cost. */
export interface MonthSpend {
  usd: number;
  /** Number of answers of models. */
  requests: number;
  /** Most that answers may cost in a month; 0 or less: no limit. */
  limitUsd: number;
}

/** A piece of work that runs until it has a result or an error. */
export interface Job {
  name: string;
  done: number;
  total: number;
  result?: unknown;
  error?: string;
}

/** Answer of GET /api/mcp: how other programs reach the open project. */
export interface McpInfo {
  /** A window answers for the open project. */
  connected: boolean;
  url: string;
  token: string;
  /** Configuration of the desktop client. */
  claudeFile: string;
  /** The program that came last. */
  client: string;
}

/** Answer of POST /api/mcp/claude. */
export interface ClaudeInstalled {
  file: string;
  /** The configuration was there before. */
  existed: boolean;
}

// ---------------------------------------------------------------- the line to the open project

/** A message from the service to the window. */
export type BridgeMessage =
  | { id: string; kind: 'snapshot' }
  /** Edits made on the project of that snapshot, by the program `client`. */
  | { id: string; kind: 'edit'; snapshot: string; ops: EditOp[]; changes: EditChange[]; client: string }
  /** Another window has taken the line. */
  | { id: string; kind: 'replaced' };

/** Body of POST /api/bridge/reply: the snapshot, or what became of the edits. */
export interface BridgeReply {
  id: string;
  data: AssistantProjectPayload | { ok: true } | { error: string };
}
