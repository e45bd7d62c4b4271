// What the user sets: keys, the service he asks, the limit of a month. And what his models cost.
import { chmodSync, existsSync, mkdirSync, readFileSync, statSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { it, KEY } from '../../tools/testing/testAssistant.ts';
import { configOf, loadIndexConfig } from './config.ts';
import { checkOwnInput } from './ownAi.ts';
import { loadSecrets } from './secrets.ts';
import { addUsage, costUsd, monthSpend, overLimit } from './usage.ts';

const USAGE = {
  input_tokens: 120_000,
  output_tokens: 3000,
  cache_read_input_tokens: 45_000,
  cache_creation_input_tokens: 8000,
};

test.each([
  ['claude-opus-5-5', false, 0.589],
  ['claude-haiku-5-5', true, 0.007475],
  ['a newer one', false, 0.589],
])('%s, batch: %s costs $%d', (model, batch, usd) => {
  expect(costUsd(model, USAGE, batch)).toBeCloseTo(usd, 9);
});

it('adds up the month and stops at its limit', ({ service: { config } }) => {
  addUsage(config, 'claude-opus-5-5', USAGE);
  addUsage(config, 'claude-opus-5-5', USAGE);
  expect(monthSpend(config)).toEqual({ usd: expect.closeTo(1.178, 9), requests: 2, limitUsd: 50 });
  const limit = (monthlyLimitUsd: number) => {
    writeFileSync(join(config.indexDir, 'config.json'), JSON.stringify({ monthlyLimitUsd }));
    return overLimit(config);
  };
  expect([limit(monthSpend(config).usd), limit(1.2), limit(0)]).toEqual([true, false, false]);
  expect(loadIndexConfig(config)).toMatchObject({ exclude: [], monthlyLimitUsd: 0 });
  writeFileSync(join(config.indexDir, 'config.json'), '{');
  expect(loadIndexConfig(config).monthlyLimitUsd).toBe(50);
});

it('reads the file of keys below the environment', ({ service: { config } }) => {
  for (const name of ['OWN_AI_BASE_URL', 'OWN_AI_KEY']) vi.stubEnv(name, undefined);
  mkdirSync(config.secretsDir, { recursive: true });
  const lines = [
    '# OWN_AI_MODEL=no',
    'OWN_AI_KEY = "a b\' ',
    'OWN_AI_BASE_URL=\'abc"',
    'ANTHROPIC_API_KEY=other',
  ];
  writeFileSync(join(config.secretsDir, '.env'), lines.join('\r\n'));
  loadSecrets(config);
  const { OWN_AI_KEY, OWN_AI_BASE_URL, OWN_AI_MODEL, ANTHROPIC_API_KEY } = process.env;
  expect([OWN_AI_KEY, OWN_AI_BASE_URL, OWN_AI_MODEL, ANTHROPIC_API_KEY]).toEqual([
    "a b' ",
    'abc',
    undefined,
    KEY,
  ]);
});

it('keeps a key for its owner, and tells it to nobody', async ({ service: { config, origin, ai, post } }) => {
  const file = join(config.secretsDir, '.env');
  const other = KEY.replace('0123', '9876');
  mkdirSync(config.secretsDir, { recursive: true });
  writeFileSync(file, `# моё\n\nANTHROPIC_API_KEY=old\nOWN_AI_MODEL=m\n`);
  chmodSync(file, 0o644);
  for (const key of [KEY, ` ${other}\n`]) expect((await post('/api/key', { key })).status).toBe(200);
  expect(readFileSync(file, 'utf8')).toBe(`# моё\nOWN_AI_MODEL=m\nANTHROPIC_API_KEY=${other}\n`);
  expect(statSync(file).mode & 0o777).toBe(0o600);
  const wrong = await post('/api/key', { key: 'sk-ant-0123456789 0123456789' });
  expect([wrong.status, (await wrong.json()).error]).toEqual([
    400,
    'Это не похоже на ключ Anthropic API (должен начинаться с sk-ant-).',
  ]);

  const status = async () => (await fetch(`${origin}/api/status`)).text();
  expect(await status()).not.toContain(other);
  expect(JSON.parse(await status())).toMatchObject({ key: 'ok', own: { keySet: false }, secretsFile: file });
  for (const [modelStatus, key] of [
    [401, 'invalid'],
    [500, 'invalid'],
  ] as const) {
    ai.modelStatus = modelStatus;
    expect(JSON.parse(await status()).key).toBe(key);
  }
  vi.stubEnv('NIVALO_AI_BASE_URL', 'http://127.0.0.1:1');
  expect(JSON.parse(await status()).key).toBe('offline');
});

test.each([
  ['https://api.example/v1/chat/completions/', 'm', 'k', undefined],
  ['http://localhost:11434/v1', 'm', '', undefined],
  ['http://127.0.0.1:8080', 'm', '', undefined],
  ['http://192.168.0.5/v1', 'm', '', /^Ключ по http без шифрования/],
  ['http://localhost.evil.example/v1', 'm', '', /^Ключ по http без шифрования/],
  ['https://a b', 'm', '', /^Адрес API — ссылка вида https:/],
  ['https://a', ' ', '', /^Укажите модель/],
  ['https://a', 'm\nOWN_AI_KEY=x', '', /переводов строки/],
  ['https://a', 'm', 'a b', /пробелов/],
])('own service %s, model "%s", key "%s": %s', (baseUrl, model, key, fault) => {
  const checked = checkOwnInput({ provider: 'openai', baseUrl, model, key });
  expect('error' in checked ? checked.error : undefined).toEqual(
    fault ? expect.stringMatching(fault) : undefined,
  );
});

it('keeps the stored key when the form brings none, and the settings when the vendor is chosen again', async ({
  service: { post, config },
}) => {
  const save = async (form: object) => (await post('/api/own-ai', form)).json();
  const form = { provider: 'openai', baseUrl: 'https://a.example/v1', model: 'm' };
  await save({ ...form, key: 'k1' });
  const own = { ...form, keySet: true };
  expect(await save({ ...form, key: '' })).toEqual({ key: 'ok', own });
  expect(await save({ provider: 'anthropic' })).toEqual({
    key: 'ok',
    own: { ...own, provider: 'anthropic' },
  });
  const lines = readFileSync(join(config.secretsDir, '.env'), 'utf8').split('\n');
  expect(lines).toEqual(['OWN_AI_KEY=k1', 'OWN_AI_BASE_URL=https://a.example/v1', 'OWN_AI_MODEL=m', '']);
});

it('answers only pages of this computer, and only at its addresses', async ({
  service: { origin, post },
}) => {
  const headers = { origin: 'http://localhost' };
  expect((await post('/api/chat/reset', {}, headers)).status).toBe(403);
  const lost = await fetch(`${origin}/api/key`);
  expect([lost.status, await lost.json()]).toEqual([404, { error: 'нет такого адреса' }]);
  const broken = await fetch(`${origin}/api/chat`, { method: 'POST', body: '{' });
  expect(broken.status).toBe(500);
  expect((await post('/api/chat/reset')).status).toBe(200);
});

test('finds the archive beside the projects when it is there', () => {
  const { archiveRoots, indexDir, port } = configOf({ NIVALO_TBAL_DIR: '/no/such' });
  expect({ archiveRoots, indexDir, port }).toEqual({
    archiveRoots: [join('/no/such', 'Архив КП'), '/no/such'],
    indexDir: join('/no/such', 'ai-index'),
    port: 5174,
  });
  expect(existsSync(indexDir)).toBe(false);
});
