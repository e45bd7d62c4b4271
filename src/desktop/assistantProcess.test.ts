import { mkdtempSync, rmSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, it, vi } from 'vitest';
import { startAssistant } from './assistantProcess.ts';

it('never takes another program on its port for the assistant', async () => {
  const userData = mkdtempSync(join(tmpdir(), 'kelvora-assistant-'));
  vi.stubEnv('HOME', userData);
  const stranger = createServer((_, answer) => answer.end('{}')).listen(0, '127.0.0.1');
  await vi.waitFor(() => expect(stranger.listening).toBe(true));
  const { port } = stranger.address() as AddressInfo;
  const script = join(import.meta.dirname, '../assistant/main.ts');
  const assistant = startAssistant({ script, port, userData, log: () => {} });
  expect(assistant.port()).toBeUndefined();
  const own = await vi.waitUntil(() => assistant.port(), { timeout: 20_000 });
  expect(own).not.toBe(port);
  const status = await fetch(`http://127.0.0.1:${own}/api/status`);
  expect(await status.json()).toHaveProperty('archiveFolder');
  await assistant.stop();
  expect(assistant.port()).toBeUndefined();
  stranger.close();
  vi.unstubAllEnvs();
  rmSync(userData, { recursive: true });
});
