// Counters of what people use, sent only with their consent. An event holds no names and no project.
import { readJson, readText, writeJson, writeText } from '../kit/browserStorage.ts';
import { keptId } from '../kit/ids.ts';
import { cloudBaseUrl } from './cloudRequest.ts';
import { APP_VERSION } from './version.ts';

export type StatsConsent = 'yes' | 'no';

export type StatsEventName =
  'app_open' | 'stage' | 'session_end' | 'register' | 'project_new' | 'project_save' | 'kp_print' | 'ai_ask';

interface StatsEvent {
  e: string;
  /** Detail, such as the stage. */
  k?: string;
  /** How many times it has happened. */
  n: number;
}

const CONSENT_KEY = 'nivalo-calc:stats-consent';
const QUEUE_KEY = 'nivalo-calc:stats-queue';
const KEPT_EVENTS = 300;
const SEND_AFTER_MS = 60_000;

let timer: ReturnType<typeof setTimeout> | undefined;
let lastStage = '';

/** The user's answer; nothing when he was not asked yet. */
export function statsConsent(): StatsConsent | undefined {
  const answer = readText(CONSENT_KEY);
  return answer === 'yes' || answer === 'no' ? answer : undefined;
}

export function setStatsConsent(answer: StatsConsent): void {
  writeText(CONSENT_KEY, answer);
  if (answer === 'no') writeJson(QUEUE_KEY, undefined);
}

/** Counts an event, to be sent with others a minute later. */
export function trackEvent(e: StatsEventName, k = ''): void {
  if (statsConsent() !== 'yes') return;
  const queue = readQueue();
  const known = queue.find((event) => event.e === e && (event.k ?? '') === k);
  if (known) known.n += 1;
  else queue.push({ e, ...(k && { k }), n: 1 });
  writeQueue(queue);
  timer ??= setTimeout(flushStats, SEND_AFTER_MS);
}

/** Counts the stage of the editor, once as long as it stays open. */
export function trackStage(stage: string): void {
  if (stage === lastStage) return;
  lastStage = stage;
  trackEvent('stage', stage);
}

/** Sends what is counted. What does not arrive is sent later; what the service has enough of is dropped. */
export async function flushStats(): Promise<void> {
  clearTimeout(timer);
  timer = undefined;
  const events = readQueue();
  if (events.length === 0 || statsConsent() !== 'yes') return;
  writeQueue([]);
  const answer = await fetch(statsUrl(), {
    method: 'POST',
    headers: { 'Content-Type': 'text/plain' },
    body: batchOf(events),
  }).catch(() => undefined);
  if (!answer?.ok && answer?.status !== 429) writeQueue([...events, ...readQueue()]);
}

/** Counts the start of the page, and sees to the counters that are left when the page goes. */
export function startStats(): void {
  trackEvent('app_open');
  addEventListener('pagehide', sendLast);
  flushStats();
}

/** Sends the last counters: a page that goes cannot wait for an answer. */
function sendLast(): void {
  trackEvent('session_end', lastStage);
  const events = readQueue();
  if (events.length === 0 || statsConsent() !== 'yes') return;
  if (navigator.sendBeacon(statsUrl(), batchOf(events))) writeQueue([]);
}

function statsUrl(): string {
  return `${cloudBaseUrl()}/v1/stats`;
}

function batchOf(events: StatsEvent[]): string {
  return JSON.stringify({ install: keptId('nivalo-calc:install', 'i-'), app: APP_VERSION, events });
}

function readQueue(): StatsEvent[] {
  const queue = readJson(QUEUE_KEY);
  return Array.isArray(queue) ? queue : [];
}

function writeQueue(queue: StatsEvent[]): void {
  writeJson(QUEUE_KEY, queue.slice(-KEPT_EVENTS));
}
