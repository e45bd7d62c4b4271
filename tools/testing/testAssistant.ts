// For tests of the assistant's service: it runs in temporary folders before a stand-in for the model services.
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { test, vi } from 'vitest';
import { type Config, configOf } from '../../src/assistant/config.ts';
import type { ChatEvent } from '../../src/assistant/messages.ts';
import { startAssistantServer } from '../../src/assistant/server.ts';
import {
  type AssistantProjectPayload,
  projectSummary,
  type RawProject,
} from '../../src/core/assistant/assistantProject.ts';
import { workingChambers } from '../../src/core/placement/coolerLoads.ts';
import { syncLinks } from '../../src/core/plan/links.ts';
import { DEFAULT_KP } from '../../src/core/proposal/kpDefaults.ts';
import type { Chamber } from '../../src/core/records.ts';
import { type StandIn, startStandIn } from './aiStandIn.ts';

export const KEY = 'sk-ant-api03-0123456789abcdefghij';

export interface TestService {
  config: Config;
  origin: string;
  ai: StandIn;
  post: (
    path: string,
    body?: unknown,
    headers?: Record<string, string>,
    signal?: AbortSignal,
  ) => Promise<Response>;
  /** All events of the answer to one question. */
  ask: (question: string, more?: object) => Promise<ChatEvent[]>;
}

/** `it` with a service of its own, which has the vendor's key. */
export const it = test.extend<{ service: TestService }>({
  // biome-ignore lint/correctness/noEmptyPattern: vitest reads the fixture's needs from this pattern.
  service: async ({}, use) => {
    const home = mkdtempSync(join(tmpdir(), 'kelvora-assistant-'));
    const ai = await startStandIn();
    vi.stubEnv('HOME', home);
    vi.stubEnv('NIVALO_TBAL_DIR', home);
    vi.stubEnv('NIVALO_AI_BASE_URL', ai.origin);
    vi.stubEnv('ANTHROPIC_API_KEY', KEY);
    for (const name of ['ANTHROPIC_AUTH_TOKEN', 'OWN_AI_PROVIDER', 'OWN_AI_BASE_URL', 'OWN_AI_MODEL']) {
      vi.stubEnv(name, undefined);
    }
    vi.stubEnv('OWN_AI_KEY', undefined);
    const config = { ...configOf(), port: 0 };
    const { origin, close } = await startAssistantServer(config);
    const post: TestService['post'] = (path, body = {}, headers = {}, signal) =>
      fetch(origin + path, { method: 'POST', body: JSON.stringify(body), headers, signal: signal ?? null });
    const ask = async (question: string, more = {}) =>
      eventsOf(await (await post('/api/chat', { question, ...more })).text());
    await use({ config, origin, ai, post, ask });
    await close();
    await ai.close();
    vi.unstubAllEnvs();
    rmSync(home, { recursive: true });
  },
});

export function eventsOf(stream: string): ChatEvent[] {
  const records = stream.split('\n\n').filter((record) => record !== '');
  return records.map((record) => JSON.parse(record.replace(/^data: /, '')));
}

/** The text of an answer. */
export function textOfAnswer(events: readonly ChatEvent[]): string {
  return events.map((event) => (event.type === 'text' ? event.text : '')).join('');
}

/** The project of these rooms, the first of them open, as the window sends it. */
export function payloadOf(...rooms: Chamber[]): AssistantProjectPayload {
  const chambers = syncLinks(rooms);
  const raw: RawProject = {
    meta: { name: 'Склад', customer: '' },
    chambers,
    activeId: chambers[0]!.id,
    kp: DEFAULT_KP,
  };
  return { ...projectSummary('Склад', workingChambers(chambers, undefined)), raw };
}
