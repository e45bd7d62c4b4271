// The assistant of an account service: a real process before a stand-in for the model service.
import { mkdtempSync, rmSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, it, vi } from 'vitest';
import { startStandIn } from '../../tools/testing/aiStandIn.ts';
import { eventsOf, KEY, textOfAnswer } from '../../tools/testing/testAssistant.ts';
import { accountService } from '../cloud/service.ts';
import { firmAssistant } from './firmAssistant.ts';

it('answers two accounts at once with the key of the server, and keeps them apart', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'kelvora-firm-'));
  const ai = await startStandIn([], {
    otherwise: ({ messages }) => ({ text: messages.map(({ content }) => JSON.stringify(content)).join() }),
  });
  vi.stubEnv('NIVALO_AI_BASE_URL', ai.origin);
  vi.stubEnv('ANTHROPIC_API_KEY', KEY);
  vi.stubEnv('OWN_AI_PROVIDER', 'openai');
  const assistant = firmAssistant(folder, () => {});
  const service = accountService(folder, console.error, assistant.port);
  const server = createServer((request, answer) => service.handle(request, answer));
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  const post = (path: string, body: object, session = '') =>
    fetch(`http://127.0.0.1:${(server.address() as AddressInfo).port}/v1/${path}`, {
      method: 'POST',
      headers: { Authorization: `Bearer ${session}` },
      body: JSON.stringify(body),
    });
  const [anna, boris] = await Promise.all(
    ['anna', 'boris'].map(async (name) => {
      const user = { email: `${name}@firma.example`, password: 'correct horse', device: name };
      return (await (await post('auth/register', user)).json()).session;
    }),
  );
  const ask = async (question: string, session: string) =>
    textOfAnswer(eventsOf(await (await post('ai/chat', { question, session: 'one' }, session)).text()));

  expect(await Promise.all([ask('мясо', anna), ask('рыба', boris)])).toEqual(['"мясо"', '"рыба"']);
  await post('ai/reset', { session: 'one' }, boris);
  expect(await ask('ещё', anna)).toMatch(/^"мясо".*"ещё"$/);
  expect(await ask('ещё', boris)).toBe('"ещё"');

  assistant.stop();
  server.close();
  service.close();
  await ai.close();
  vi.unstubAllEnvs();
  rmSync(folder, { recursive: true, force: true });
});
