// Packs as a firm publishes them with `tools/signPack.ts`, fetched from the program's own service.
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, afterEach, beforeAll, expect, it, vi } from 'vitest';
import { makeKey, PREFIX, publish } from '../../../tools/signPack.ts';
import { inBrowser } from '../../../tools/testing/inBrowser.ts';
import { openServer, type TestServer } from '../../../tools/testing/testServer.ts';
import { COMPRESSORS } from '../../core/data/compressors/catalog.ts';
import { ARCHIVE_PRICES } from '../../core/data/prices/archive.ts';

let folder: string;
let server: TestServer;
let packs: string;
let manifest: string;
let key: string;
let publicKey: string;
beforeAll(async () => {
  folder = mkdtempSync(join(tmpdir(), 'kelvora-packs-'));
  key = join(folder, 'firm.key');
  publicKey = makeKey(key);
  server = await openServer();
  packs = join(server.projects, '../cloud/packs');
  manifest = join(packs, 'manifest.json');
});
afterAll(async () => {
  await server.close();
  rmSync(folder, { recursive: true });
});
afterEach(() => vi.doUnmock('./build.ts'));

/** The page's modules as they start on a computer; packs stay in memory. */
async function start(keys = [publicKey], storage?: Map<string, string>) {
  const kept = inBrowser(server.origin, storage);
  vi.doMock('./build.ts', () => ({ BUILD: {}, TRUSTED_KEYS: keys, PACK_PREFIX: PREFIX }));
  const [page, store, { ARCHIVE_PRICES: prices }] = await Promise.all([
    import('./dataPacks.ts'),
    import('./packStore.ts'),
    import('../../core/data/prices/archive.ts'),
  ]);
  return { ...page, ...store, prices, storage: kept };
}

const dearer = () => ({ ...structuredClone(ARCHIVE_PRICES), inflationPct: 11 });
const DONE = { downloaded: ['цены из архива КП'], failed: [] };
const NOTHING = { downloaded: [], failed: [] };

it('takes a signed table, uses it from the next start on, and goes back', async () => {
  publish(key, packs, 'archive-prices', dearer());
  const { checkDataUpdates, applyStoredPacks, resetDataPacks, prices, appliedPackVersions } = await start();
  expect(await checkDataUpdates(null)).toMatchObject(DONE);
  expect(await checkDataUpdates(null)).toMatchObject(NOTHING);
  expect(prices.inflationPct).toBe(8);
  expect(await applyStoredPacks()).toEqual(['archive-prices@1.0']);
  expect([prices.inflationPct, [...appliedPackVersions]]).toEqual([11, [['archive-prices', '1.0']]]);
  publish(key, packs, 'archive-prices', dearer());
  expect(await checkDataUpdates(null)).toMatchObject(DONE);
  await resetDataPacks();
  expect(await applyStoredPacks()).toEqual([]);
});

it('refuses what nobody trusted has signed, and what is older than before', async () => {
  const signed = readFileSync(manifest, 'utf8');
  const refusal = 'Подпись справочников не сходится — обновление отклонено.';
  const stranger = makeKey(join(folder, 'other.key'));
  await expect((await start([stranger])).checkDataUpdates(null)).rejects.toThrow(refusal);
  writeFileSync(manifest, signed.replace('archive-prices', 'archive-pricez'));
  const { checkDataUpdates } = await start();
  await expect(checkDataUpdates(null)).rejects.toThrow(refusal);
  writeFileSync(manifest, signed);
  expect(await checkDataUpdates(null)).toMatchObject(DONE);
  publish(key, packs, 'archive-prices', dearer());
  expect(await checkDataUpdates(null)).toMatchObject(DONE);
  writeFileSync(manifest, signed);
  await expect(checkDataUpdates(null)).rejects.toThrow('Сервер отдал устаревший список справочников');
});

it('gives up what a key has signed that the program no longer trusts', async () => {
  publish(key, packs, 'archive-prices', dearer());
  const before = await start();
  await before.checkDataUpdates(null);
  const stored = await before.packStore().all();
  const { storage } = before;
  storage.set('nivalo-calc:data-issued', '9e15'); // no honest list would ever be newer
  const newKey = join(folder, 'new.key');
  const { applyStoredPacks, checkDataUpdates, packStore } = await start([makeKey(newKey)], storage);
  for (const pack of stored) await packStore().put(pack);
  expect(await applyStoredPacks()).toEqual([]);
  publish(newKey, packs, 'archive-prices', dearer());
  expect(await checkDataUpdates(null)).toMatchObject(DONE);
});

it('downloads no pack that was changed on the way', async () => {
  const { version } = publish(key, packs, 'archive-prices', dearer());
  const file = join(packs, `archive-prices-${version}.json`);
  writeFileSync(file, readFileSync(file, 'utf8').replace('"inflationPct":11', '"inflationPct":12'));
  const { checkDataUpdates } = await start();
  expect(await checkDataUpdates(null)).toMatchObject({ downloaded: [], failed: ['цены из архива КП'] });
});

it('gives up a pack that ends too early or never', async () => {
  publish(key, packs, 'archive-prices', dearer());
  const { checkDataUpdates } = await start();
  const request = fetch;
  /** Lets the pack come in these parts. */
  const comes = (body: UnderlyingDefaultSource<Uint8Array>) =>
    vi.stubGlobal('fetch', async (url: string, options?: RequestInit) =>
      url.includes('/v1/data/pack?') ? new Response(new ReadableStream(body)) : request(url, options),
    );
  comes({ start: (stream) => stream.error(new TypeError('terminated')) });
  await expect(checkDataUpdates(null)).rejects.toThrow('Нет связи с сервером Кельвора.');
  let sent = 0;
  comes({
    pull(stream) {
      stream.enqueue(new Uint8Array(1_000_000));
      sent += 1;
    },
  });
  expect(await checkDataUpdates(null)).toMatchObject({ downloaded: [], failed: ['цены из архива КП'] });
  expect(sent).toBeLessThan(30);
});

it('takes a smaller table after a larger one, down to the size of its own', async () => {
  const { applyPack } = await start();
  const row = { ...COMPRESSORS[0]!, model: 'X-1' };
  expect(applyPack('compressors-catalog', '1.0', [...COMPRESSORS, row])).toBe(true);
  expect(applyPack('compressors-catalog', '1.1', [...COMPRESSORS])).toBe(true);
});

it.each([
  ['a row fewer', 'compressors-catalog', COMPRESSORS.slice(1), /195 rows instead of 196/],
  [
    'a price as text',
    'archive-prices',
    { ...ARCHIVE_PRICES, simple: { ...ARCHIVE_PRICES.simple, trv: { price: '12' } } },
    /simple\.trv\.price/,
  ],
  ['no key of the record', 'invoice-prices', { updated: '2027-01-01', note: '' }, /no lines/],
] as const)(
  'refuses a table with %s, before it is signed and before it is applied',
  async (_, name, data, why) => {
    expect(() => publish(key, packs, name, data)).toThrow(why);
    const { applyPack } = await start();
    expect(applyPack(name, '9.0', data)).toBe(false);
  },
);

it.each([
  ['1.10', '1.9', true],
  ['10.0', '9.0', true],
  ['1.4', '1.4', false],
  ['1.9', '1.10', false],
  ['1.0', undefined, true],
])('%s after %s: %s', async (version, other, isNewer) => {
  expect((await start()).packVersionNewer(version, other)).toBe(isNewer);
});
