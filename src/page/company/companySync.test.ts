import {
  existsSync,
  mkdirSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  renameSync,
  rmSync,
  writeFileSync,
} from 'node:fs';
import { join } from 'node:path';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { inBrowser, PAGE_TIMERS } from '../../../tools/testing/inBrowser.ts';
import { openServer, type TestServer } from '../../../tools/testing/testServer.ts';
import { mergeSupplierPrices } from '../../core/estimate/priceBook.ts';
import { newProjectCost } from '../../core/project/file/projectFile.ts';
import type { CompanyBundle } from './companyParts.ts';

let server: TestServer;
beforeEach(async () => {
  server = await openServer();
  vi.useFakeTimers({ toFake: PAGE_TIMERS });
});
afterEach(async () => {
  vi.useRealTimers();
  await server.close();
});

const FILE = '.kelvora-company.json';

const FIRM: CompanyBundle = {
  version: 1,
  updatedAt: '2025-03-01T09:00:00.000Z',
  priceBook: { suppliers: [], items: [] },
  kp: { ...newProjectCost().kp, warranty: '36 месяцев' },
  brand: {
    name: 'Север',
    inn: '7701234567',
    logo: 'data:,',
    person: { name: 'Коллега' },
    kpFolder: '/colleague',
  },
};

function companyFile(dir = server.projects): CompanyBundle {
  return JSON.parse(readFileSync(join(dir, FILE), 'utf8'));
}

async function computer(storage?: Map<string, string>) {
  const kept = inBrowser(server.origin, storage);
  const [parts, sync, settings, prices] = await Promise.all([
    import('./companyParts.ts'),
    import('./companySync.ts'),
    import('./companySettings.ts'),
    import('./prices.ts'),
  ]);
  return { storage: kept, ...parts, ...sync, ...settings, ...prices };
}

it("takes the firm's settings on a new computer, but not the colleague's name", async () => {
  writeFileSync(join(server.projects, FILE), JSON.stringify(FIRM));
  const page = await computer();
  // The first project's costs arrive before the company file has been read.
  const { settings } = newProjectCost();
  page.rememberCostSettings(settings, { ...settings, overheadPct: 9 });
  await page.pushCompany();
  expect(companyFile()).toEqual(FIRM);

  const { person: _p, kpFolder: _f, ...brand } = FIRM.brand!;
  expect((await page.pullCompany())?.brand).toEqual(brand);
  expect(page.loadBrand()).toEqual(brand);
  expect(page.companyKpDefaults().warranty).toBe('36 месяцев');
});

describe('two computers whose programs are open since the morning', () => {
  const list = (supplier: string, price: number) => ({
    supplier: { name: supplier, discountPct: 0, pricesWithVat: false, loadedAt: '', items: 1 },
    items: [{ supplier, sku: '7', name: 'Труба', unit: 'м', price, currency: 'RUB' as const }],
  });
  const pricesIn = ({ priceBook }: CompanyBundle) =>
    Object.fromEntries(priceBook!.items.map(({ supplier, price }) => [supplier, price]));
  let anna: Map<string, string>;
  let boris: Map<string, string>;
  const { settings } = newProjectCost();
  beforeEach(async () => {
    writeFileSync(join(server.projects, FILE), JSON.stringify({ ...FIRM, costSettings: settings }));
    [anna, boris] = [new Map(), new Map()];
    for (const storage of [anna, boris]) await (await computer(storage)).pullCompany();
  });

  it("keep each other's changes: prices, articles, single fields", async () => {
    const atAnna = await computer(anna);
    const { supplier, items } = list('А', 100);
    atAnna.savePriceBook(mergeSupplierPrices(atAnna.loadPriceBook(), supplier, items));
    atAnna.rememberPrice('pipe|3', { supplier: 'А', sku: '7' });
    atAnna.saveBrand({ ...atAnna.loadBrand(), site: 'firma.example' });
    atAnna.rememberCostSettings(settings, { ...settings, rates: { ...settings.rates, EUR: 120 } });
    await atAnna.pushCompany();

    const atBoris = await computer(boris);
    const other = list('Б', 200);
    atBoris.savePriceBook(mergeSupplierPrices(atBoris.loadPriceBook(), other.supplier, other.items));
    atBoris.rememberPrice('valve|1', { supplier: 'Б', sku: '7' });
    atBoris.saveBrand({ ...atBoris.loadBrand(), phone: '+7 900', name: undefined! });
    atBoris.rememberCostSettings(settings, { ...settings, rates: { ...settings.rates, USD: 95 } });
    await atBoris.pushCompany();

    const file = companyFile();
    expect(pricesIn(file)).toEqual({ А: 100, Б: 200 });
    expect(file.costSettings!.rates).toMatchObject({ EUR: 120, USD: 95 });
    expect(Object.keys(file.memory!)).toEqual(['pipe|3', 'valve|1']);
    expect(file.brand).toMatchObject({ site: 'firma.example', phone: '+7 900', inn: '7701234567' });
    expect(file.brand).not.toHaveProperty('name');
    expect(atBoris.loadPriceBook().items).toHaveLength(2);
    // Each of the former states can be had again.
    expect(readdirSync(join(server.projects, '.versions'))).toHaveLength(2);

    const again = await computer(anna);
    expect(pricesIn((await again.pullCompany())!)).toEqual({ А: 100, Б: 200 });
    expect(await again.pullCompany()).toBeNull();
    expect(companyFile()).toEqual(file);
  });

  it('keep them where the firm had neither rates nor terms of its own', async () => {
    const { costSettings: _, ...firm } = companyFile();
    delete firm.kp;
    writeFileSync(join(server.projects, FILE), JSON.stringify(firm));
    [anna, boris] = [new Map(), new Map()];
    for (const storage of [anna, boris]) await (await computer(storage)).pullCompany();
    for (const [storage, currency, term] of [
      [anna, 'EUR', 'warranty'],
      [boris, 'USD', 'leadTime'],
    ] as const) {
      const { rememberCostSettings, saveCompanyKp } = await computer(storage);
      rememberCostSettings(settings, { ...settings, rates: { ...settings.rates, [currency]: 120 } });
      saveCompanyKp({ [term]: 'год' });
    }
    for (const storage of [anna, boris]) await (await computer(storage)).pushCompany();
    expect(companyFile().costSettings!.rates).toMatchObject({ EUR: 120, USD: 120 });
    expect(companyFile().kp).toMatchObject({ warranty: 'год', leadTime: 'год' });
  });

  it('change what they have at the same time in a folder that is synchronised later', async () => {
    const change = async (storage: Map<string, string>, brand: CompanyBundle['brand']) => {
      const page = await computer(storage);
      page.saveBrand({ ...page.loadBrand(), ...brand });
      await page.pushCompany();
      return readFileSync(join(server.projects, FILE));
    };
    const common = readFileSync(join(server.projects, FILE));
    const ofAnna = await change(anna, { phone: '+7 900' });
    writeFileSync(join(server.projects, FILE), common); // the disk of Boris, who is on his way
    await change(boris, { site: 'firma.example' });
    await change(boris, { address: 'Сочи' });
    writeFileSync(join(server.projects, FILE), ofAnna); // the folder decides for hers
    for (const storage of [boris, anna]) await (await computer(storage)).pullCompany();
    expect(companyFile().brand).toMatchObject({
      phone: '+7 900',
      site: 'firma.example',
      address: 'Сочи',
    });

    writeFileSync(join(server.projects, FILE), ofAnna); // somebody wants this older copy back
    for (const storage of [boris, anna]) await (await computer(storage)).pullCompany();
    expect(readFileSync(join(server.projects, FILE))).toEqual(ofAnna);
  });

  it.each([
    ['a hundred changes of others', 101],
    ["the firm's first day", 1],
  ])('lose nothing in a folder that is synchronised after %s', async (_, changes) => {
    const first = readFileSync(join(server.projects, FILE));
    if (changes === 1) {
      rmSync(join(server.projects, FILE));
      [anna, boris] = [new Map(), new Map()];
      for (const storage of [anna, boris]) await (await computer(storage)).pullCompany();
    }
    const atAnna = await computer(anna);
    const { supplier, items } = list('А', 100);
    atAnna.savePriceBook(mergeSupplierPrices(atAnna.loadPriceBook(), supplier, items));
    await atAnna.pushCompany();
    if (changes === 1) rmSync(join(server.projects, FILE));
    else writeFileSync(join(server.projects, FILE), first); // the disk of Boris
    const atBoris = await computer(boris);
    for (let i = 0; i < changes; i++) {
      atBoris.saveBrand({ ...atBoris.loadBrand(), phone: `+7 ${i}` });
      await atBoris.pushCompany();
    }
    await (await computer(anna)).pullCompany(); // the folder has decided for his
    expect(pricesIn(companyFile())).toEqual({ А: 100 });
    expect(companyFile().brand!.phone).toBe(`+7 ${changes - 1}`);
  });

  it('change one entry in turn, the second of them by a clock that is slow', async () => {
    vi.useFakeTimers({ toFake: ['Date', ...PAGE_TIMERS], now: Date.UTC(2027, 2, 3, 12) });
    const change = async (storage: Map<string, string>, brand: CompanyBundle['brand']) => {
      const page = await computer(storage);
      page.saveBrand({ ...page.loadBrand(), ...brand });
      await page.pushCompany();
    };
    await change(anna, { phone: '+7 900' });
    const atBoris = await computer(boris);
    await atBoris.pullCompany();
    await change(anna, { site: 'firma.example' });
    vi.setSystemTime(Date.UTC(2027, 2, 3, 9));
    await change(boris, { phone: '+7 901' });
    expect(companyFile().brand).toMatchObject({ phone: '+7 901', site: 'firma.example' });
  });

  it('write at the same moment', async () => {
    const atAnna = await computer(anna);
    atAnna.saveBrand({ ...atAnna.loadBrand(), phone: '+7 900' });
    const request = globalThis.fetch;
    let isFirst = true;
    vi.stubGlobal('fetch', (url: string, options?: RequestInit) => {
      if (options?.method === 'POST' && isFirst) {
        isFirst = false;
        const brand = { site: 'firma.example' };
        writeFileSync(join(server.projects, FILE), JSON.stringify({ ...FIRM, brand }));
      }
      return request(url, options);
    });
    await atAnna.pushCompany();
    expect(companyFile().brand).toEqual({ site: 'firma.example', phone: '+7 900' });
  });

  it('send what was changed while the folder was away', async () => {
    const atAnna = await computer(anna);
    vi.stubGlobal('fetch', async () => Response.json({ error: 'нет папки' }, { status: 500 }));
    atAnna.saveBrand({ ...atAnna.loadBrand(), phone: '+7 900' });
    await atAnna.pushCompany();
    await (await computer(anna)).pullCompany();
    expect(companyFile().brand).toMatchObject({ phone: '+7 900', inn: '7701234567' });
  });
});

it('takes price lists in another order for no change: each would begin the next comparison', async () => {
  const page = await computer();
  const supplier = (name: string) => ({ name, discountPct: 0, pricesWithVat: true, loadedAt: '', items: 0 });
  const [one, other] = [supplier('Альфа'), supplier('Бета')];
  const hear = vi.fn();
  page.onCompanyTaken(hear);
  page.takeParts({ priceBook: { suppliers: [one, other], items: [] } });
  page.takeParts({ priceBook: { suppliers: [other, one], items: [] } });
  expect(hear).toHaveBeenCalledOnce();
});

it("chooses the firm's folder: its settings count although they are older", async () => {
  const page = await computer();
  await page.pullCompany();
  page.saveBrand({ person: { name: 'Анна' } });
  page.touchCompany();
  const firm = mkdtempSync(join(server.projects, 'firm-'));
  writeFileSync(join(firm, FILE), JSON.stringify(FIRM));

  expect(await page.moveToProjectsDir(firm)).toBe(firm);
  const own = { name: 'Север', inn: '7701234567', logo: 'data:,', person: { name: 'Анна' }, kpFolder: firm };
  expect(page.loadBrand()).toEqual(own);
  expect(page.loadPriceBook()).toEqual(FIRM.priceBook);
  vi.runAllTimers();
  await vi.waitFor(() => expect(companyFile(firm).brand).toEqual(own));
  expect(companyFile(firm)).toMatchObject({ priceBook: FIRM.priceBook, kp: FIRM.kp });
  // What was typed last belongs to the folder that was left.
  expect(companyFile().brand).toEqual({ person: { name: 'Анна' } });
});

it('writes into a moved folder what was changed while it was away', async () => {
  const page = await computer();
  await page.pullCompany();
  page.saveBrand({ name: 'Юг' });
  await page.pushCompany();
  const moved = `${server.projects} 2`;
  renameSync(server.projects, moved);
  page.saveBrand({ name: 'Юг', phone: '+7 900' });
  await page.pushCompany();
  expect(existsSync(server.projects)).toBe(false);
  await page.moveToProjectsDir(moved);
  expect(companyFile(moved).brand).toMatchObject({ name: 'Юг', phone: '+7 900' });
});

it('takes its settings along into a folder without any', async () => {
  const page = await computer();
  await page.pullCompany();
  page.saveBrand({ name: 'Юг' });
  page.touchCompany();
  const empty = join(server.projects, 'empty');
  mkdirSync(empty);
  await page.moveToProjectsDir(empty);
  expect(companyFile(empty).brand?.name).toBe('Юг');
});

it('writes nothing for a firm without settings, and stamps those of earlier versions', async () => {
  const page = await computer();
  expect(await page.pullCompany()).toBeNull();
  expect(() => companyFile()).toThrow('ENOENT');
  page.saveBrand({ name: 'Юг' });
  expect(await page.pullCompany()).toBeNull();
  expect(companyFile()).toMatchObject({ updatedAt: expect.stringMatching(/Z$/), brand: { name: 'Юг' } });
});

it('takes over what is sound of a damaged company file', async () => {
  const article = { supplier: 'А', sku: '7', name: 'Труба', unit: 'м', price: 1, currency: 'RUB' };
  const damaged = {
    ...FIRM,
    priceBook: { suppliers: [null, { name: 'А' }], items: [null, { ...article, name: 5 }, article] },
    memory: { a: null, b: { sku: '7' } },
    kp: { validDays: 1e12, stages: 5, warranty: '36 месяцев' },
    costSettings: { overheadPct: 9, rates: null, installPanels: 7 },
    brand: { name: 5, site: 'firma.example', photos: [null, { src: 'data:,' }], facts: 'много' },
  };
  writeFileSync(join(server.projects, FILE), JSON.stringify(damaged));
  const page = await computer();
  await page.pullCompany();
  expect(page.pricesOfToday()).toMatchObject({
    book: { suppliers: [{ name: 'А', discountPct: 0 }], items: [article] },
    memory: { b: { sku: '7' } },
  });
  expect(page.loadBrand()).toEqual({ site: 'firma.example', photos: [{ src: 'data:,', caption: '' }] });
  const { settings, kp } = newProjectCost();
  expect(page.withCompanyDefaults(newProjectCost())).toEqual({
    choices: {},
    remembered: {},
    settings: { ...settings, overheadPct: 9 },
    kp: { ...kp, warranty: '36 месяцев' },
  });
});

it('gives the firm back what an undone step has changed, and no older rates of the project', async () => {
  const { rememberCostSettings, returnCostSettings, firmCostSettings } = await computer();
  const { settings } = newProjectCost();
  const withMarkup = (panels: number) => ({ ...settings, markup: { ...settings.markup, panels } });
  const [older, tried] = [withMarkup(35), withMarkup(40)];
  rememberCostSettings(older, tried);
  returnCostSettings(undefined, tried, older);
  expect(firmCostSettings()).toBeUndefined();

  rememberCostSettings(settings, withMarkup(55));
  const firm = firmCostSettings();
  rememberCostSettings(older, tried);
  rememberCostSettings(settings, { ...settings, overheadPct: 9 }); // in another window
  const later = firmCostSettings();
  expect(later).toEqual({ ...tried, overheadPct: 9 });
  returnCostSettings(firm, tried, older);
  expect(firmCostSettings()).toEqual({ ...withMarkup(55), overheadPct: 9 });
  returnCostSettings(later, older, tried);
  expect(firmCostSettings()).toEqual(later);
});

it('writes a burst of changes once', async () => {
  const page = await computer();
  await page.pullCompany();
  const requests = vi.fn(async () => Response.json({}));
  vi.stubGlobal('fetch', requests);
  for (let i = 0; i < 10; i++) {
    page.rememberPrice(`pipe|${i}`, { supplier: 'А', sku: String(i) });
    vi.advanceTimersByTime(2900);
  }
  page.rememberPrice('pipe|3', {});
  vi.advanceTimersByTime(10_000);
  expect(requests).toHaveBeenCalledTimes(1);
  expect(Object.keys(page.loadPriceMemory())).toHaveLength(9);
  expect(page.loadPriceMemory()['pipe|4']).toMatchObject({ supplier: 'А', sku: '4' });
});

it('gives new projects the terms and rates of the firm', async () => {
  const { withCompanyDefaults, rememberCostSettings, saveCompanyKp } = await computer();
  const cost = newProjectCost();
  const open = {
    ...cost,
    choices: { a: { manualPrice: 1 } },
    kp: { ...cost.kp, number: '7', leadTime: 'долго' },
  };
  expect(withCompanyDefaults(open)).toEqual({
    ...cost,
    remembered: {},
    kp: { ...cost.kp, leadTime: 'долго' },
  });
  const { settings } = cost;
  const firm = { ...settings, overheadPct: 9, rates: { ...settings.rates, EUR: 120 } };
  rememberCostSettings(settings, firm);
  // In an older project, which has the rates of its time, one markup is typed.
  const older = { ...settings, roofInstallFactor: 2 };
  const { roofInstallFactor: _, ...edited } = { ...older, markup: { ...older.markup, doors: 40 } };
  rememberCostSettings(older, { ...older });
  rememberCostSettings(older, edited);
  saveCompanyKp({ warranty: '36 месяцев', service: '' }); // it promises none
  const made = withCompanyDefaults(open);
  expect(made.settings).toEqual({ ...firm, markup: { ...firm.markup, doors: 40 } });
  expect(made.kp).toEqual({ ...cost.kp, warranty: '36 месяцев', service: '' });
});

it('brings the settings back from a backup, and refuses other files', async () => {
  const page = await computer();
  page.saveBrand({ name: 'Юг', person: { name: 'Анна' }, kpFolder: '/there' });
  const backup = page.exportSettings();
  expect(JSON.parse(backup)).toMatchObject({ version: 1, kind: 'kelvora-settings' });
  const other = await computer();
  other.saveBrand({ kpFolder: '/here' });
  other.importSettings(backup);
  expect(other.loadBrand()).toEqual({ name: 'Юг', person: { name: 'Анна' }, kpFolder: '/here' });
  expect(other.companyChangedAt()).not.toBe('');
  expect(other.storage.size).toBe(2);
  for (const text of ['нет', 'null', '{"version":1,"memory":{}}', '{"version":2,"brand":{}}']) {
    expect(() => other.importSettings(text)).toThrow('Это не файл настроек Кельвора.');
  }
});

it('says when the price list does not fit', async () => {
  const page = await computer();
  vi.stubGlobal('localStorage', {
    getItem: () => null,
    setItem: () => {
      throw new Error('full');
    },
  });
  expect(page.savePriceBook({ suppliers: [], items: [] })).toMatch(/^Прайс-лист слишком большой/);
});
