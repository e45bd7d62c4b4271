// Computers with folders of their own, and the accounts that keep the firm's settings alike on them.
import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { randomFrom } from '../../../tools/objects/randomPlans.ts';
import { inBrowser, PAGE_TIMERS, type Storage } from '../../../tools/testing/inBrowser.ts';
import { openServer, type TestServer } from '../../../tools/testing/testServer.ts';
import type { CompanyBrand } from '../../core/proposal/company.ts';

interface Desk {
  server: TestServer;
  storage: Storage;
}

let service: TestServer;
let desks: Desk[] = [];
const sessions = new Map<string, string>();
beforeEach(async () => {
  service = await openServer();
  vi.useFakeTimers({ toFake: PAGE_TIMERS });
});
afterEach(async () => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  for (const server of new Set([service, ...desks.map((desk) => desk.server)])) await server.close();
  desks = [];
  sessions.clear();
});

/** A new computer, or one more in the folder of another. */
async function desk(server?: TestServer): Promise<Desk> {
  const made = { server: server ?? (await openServer()), storage: new Map() };
  made.storage.set('nivalo-calc:cloud-url', service.origin);
  desks.push(made);
  return made;
}

/** The page of a computer, as it starts. */
async function page({ server, storage }: Desk) {
  inBrowser(server.origin, storage);
  const [parts, sync, settings, account, record] = await Promise.all([
    import('./companyParts.ts'),
    import('./companySync.ts'),
    import('./companySettings.ts'),
    import('./accountSettings.ts'),
    import('../cloud/accountRecord.ts'),
  ]);
  const exchange = () => account.exchangeSettings(record.accountSession()!, record.accountEmail());
  return { ...parts, ...sync, ...settings, exchange };
}

async function signIn(at: Desk, email: string): Promise<void> {
  const body = JSON.stringify({ email, password: 'correct horse' });
  const register = () => fetch(`${service.origin}/v1/auth/register`, { method: 'POST', body });
  const session = sessions.get(email) ?? (await (await register()).json()).session;
  sessions.set(email, session);
  at.storage.set('nivalo-calc:account', JSON.stringify({ session, email }));
}

async function exchange(...at: Desk[]): Promise<void> {
  for (const one of at) await (await page(one)).exchange();
}

async function fill(at: Desk, brand: CompanyBrand): Promise<void> {
  const { pullCompany, saveBrand, loadBrand } = await page(at);
  await pullCompany();
  saveBrand({ ...loadBrand(), ...brand });
}

const brandAt = async (at: Desk) => (await page(at)).loadBrand();

/** Earlier versions noted neither what was changed at a computer nor when. */
function forgetChanges({ storage }: Desk): void {
  for (const note of ['own', 'times']) storage.delete(`nivalo-calc:company-${note}`);
}

/** Nor did they write it into the company file. */
function forgetTimes({ server }: Desk): void {
  const path = join(server.projects, '.kelvora-company.json');
  const { times: _, versions: _v, ...file } = JSON.parse(readFileSync(path, 'utf8'));
  writeFileSync(path, JSON.stringify(file));
}

const ANNA = 'anna@firma.example';
const BORIS = 'boris@firma.example';
const FIRM = { name: 'Холод', inn: '7701234567', bank: 'р/с 1' };

it("brings the firm's settings to the account's other computer, and nothing of one computer", async () => {
  const [office, laptop] = [await desk(), await desk()];
  for (const at of [office, laptop]) await signIn(at, ANNA);
  await fill(office, { ...FIRM, person: { name: 'Анна' }, kpFolder: '/office' });
  const { rememberCostSettings } = await page(office);
  const { newProjectCost } = await import('../../core/project/file/projectFile.ts');
  const { settings } = newProjectCost();
  rememberCostSettings(settings, { ...settings, overheadPct: 25 });
  // What the laptop has of its own stays, and comes to the office.
  await fill(laptop, { phone: '+7 900', person: { name: 'Анна Ноутбук' } });
  (await page(laptop)).saveCompanyKp({ warranty: 'год' });
  await exchange(office, laptop, office);
  expect(await brandAt(laptop)).toEqual({ ...FIRM, phone: '+7 900', person: { name: 'Анна Ноутбук' } });
  expect(await brandAt(office)).toEqual({
    ...FIRM,
    phone: '+7 900',
    person: { name: 'Анна' },
    kpFolder: '/office',
  });
  for (const at of [office, laptop]) {
    const { settings: now, kp } = (await page(at)).withCompanyDefaults(newProjectCost());
    expect([now.overheadPct, kp.warranty]).toEqual([25, 'год']);
  }
});

it('loses nothing of what earlier versions have sent, whoever comes first', async () => {
  const { newProjectCost } = await import('../../core/project/file/projectFile.ts');
  const { kp } = newProjectCost();
  const [office, laptop] = [await desk(), await desk()];
  for (const at of [office, laptop]) await signIn(at, ANNA);
  // Each had stored all terms with the one that was changed; the laptop has sent its settings last.
  office.storage.set('nivalo-calc:company-kp', JSON.stringify({ ...kp, warranty: 'год' }));
  office.storage.set('kelvora:company-brand', JSON.stringify(FIRM));
  laptop.storage.set('nivalo-calc:company-kp', JSON.stringify({ ...kp, leadTime: 'месяц' }));
  inBrowser(laptop.server.origin, laptop.storage);
  const { cloudRequest } = await import('../cloud/cloudRequest.ts');
  const { accountSession } = await import('../cloud/accountRecord.ts');
  const { companyBundle } = await page(laptop);
  await cloudRequest('/v1/profile', { data: companyBundle() }, accountSession());
  await exchange(laptop, office, laptop);
  for (const at of [office, laptop]) {
    expect((await page(at)).companyKpDefaults()).toMatchObject({ warranty: 'год', leadTime: 'месяц' });
    expect(await brandAt(at)).toEqual(FIRM);
  }
});

it("keeps the firm's when a laptop with older ones is updated first", async () => {
  const [office, laptop] = [await desk(), await desk()];
  const colleague = await desk(office.server);
  for (const at of [office, laptop]) await signIn(at, ANNA);
  await fill(laptop, { phone: '+7 1' });
  await (await page(laptop)).pushCompany();
  await fill(colleague, { phone: '+7 900' });
  await (await page(colleague)).pushCompany();
  await (await page(office)).pullCompany();
  for (const at of desks) {
    forgetChanges(at);
    forgetTimes(at);
    at.storage.set(`nivalo-calc:sync:profile:${ANNA}`, '"hash"');
  }
  await exchange(laptop, office, laptop);
  for (const at of [office, laptop]) expect(await brandAt(at)).toEqual({ phone: '+7 900' });
});

it('keeps what an office had changed last, at a computer that is updated after its colleagues', async () => {
  const [office, laptop] = [await desk(), await desk()];
  await signIn(laptop, ANNA);
  await fill(laptop, { phone: '+7 1' });
  await exchange(laptop);
  await fill(office, { phone: '+7 900' });
  await (await page(office)).pushCompany();
  forgetChanges(office);
  await signIn(office, ANNA);
  await exchange(office, laptop);
  for (const at of [office, laptop]) expect(await brandAt(at)).toEqual({ phone: '+7 900' });
});

it('prefers rates that somebody has changed to those of an older project', async () => {
  const { newProjectCost } = await import('../../core/project/file/projectFile.ts');
  const { settings } = newProjectCost();
  const [office, laptop] = [await desk(), await desk()];
  for (const at of [office, laptop]) await signIn(at, ANNA);
  await fill(office, {});
  (await page(office)).rememberCostSettings(settings, { ...settings, overheadPct: 30 });
  await fill(laptop, {});
  const old = { ...settings, overheadPct: 18 };
  (await page(laptop)).rememberCostSettings(old, { ...old, vatPct: 20 });
  await exchange(office, laptop, office);
  for (const at of [office, laptop]) {
    expect((await page(at)).firmCostSettings()).toMatchObject({ overheadPct: 30, vatPct: 20 });
  }
});

it('keeps the settings at a service that cannot tell them yet', async () => {
  const office = await desk();
  await signIn(office, ANNA);
  await fill(office, FIRM);
  const { exchange } = await page(office);
  const request = fetch;
  const sent: string[] = [];
  vi.stubGlobal('fetch', async (url: string, options?: RequestInit) => {
    if (!url.includes('/v1/profile')) return request(url, options);
    if (options?.method === 'GET') return Response.json({ error: 'нет такого адреса' }, { status: 404 });
    sent.push(JSON.parse(String(options!.body)).data.brand);
    return Response.json({ ok: true });
  });
  await exchange();
  await exchange();
  expect(sent).toEqual([FIRM]);
});

it('leaves the settings of two firms apart when somebody of the other signs in', async () => {
  const [office, home] = [await desk(), await desk()];
  const other = { name: 'Лёд', inn: '5009876543' };
  await signIn(office, ANNA);
  await fill(office, FIRM);
  await signIn(home, BORIS);
  await fill(home, other);
  await exchange(office, home);
  await signIn(office, BORIS);
  await exchange(office, home);
  expect([await brandAt(office), await brandAt(home)]).toEqual([FIRM, other]);
});

it("does not change a firm's terms by what a new colleague has tried out at home", async () => {
  const [office, home] = [await desk(), await desk()];
  await signIn(office, ANNA);
  await fill(office, { phone: '+7 900' });
  await exchange(office);
  await signIn(home, BORIS);
  await fill(home, { phone: '+7 1', site: 'boris.example' });
  await exchange(home);
  await signIn(office, BORIS);
  await exchange(office, home);
  for (const at of [office, home]) {
    expect(await brandAt(at)).toEqual({ phone: '+7 900', site: 'boris.example' });
  }
});

it('has the last change of each entry everywhere, with two accounts on four computers, two of them in one folder', async () => {
  const shared = await openServer();
  const all = [await desk(shared), await desk(shared), await desk(), await desk()];
  for (const [i, at] of all.entries()) await signIn(at, [ANNA, BORIS][i % 2]!);
  for (const at of all) await fill(at, { name: 'Холод' });
  vi.useFakeTimers({ toFake: ['Date', ...PAGE_TIMERS] });
  let time = Date.UTC(2027, 2, 3);
  const at = async (i: number) => {
    time += 60_000;
    vi.setSystemTime(time);
    return page(all[i]!);
  };
  const fields = ['phone', 'email', 'site', 'address'] as const;
  const last: CompanyBrand = { name: 'Холод' };
  const random = randomFrom(1);
  for (let day = 1; day <= 6; day++) {
    const log: string[] = [];
    for (let step = 0; step < 12; step++) {
      const i = random(all.length);
      if (random(8) === 0) await signIn(all[i]!, [ANNA, BORIS][random(2)]!);
      const { exchange, pushCompany, loadBrand, saveBrand } = await at(i);
      const what = random(3);
      if (what === 0) await exchange();
      else if (what === 1) await pushCompany();
      else {
        const field = fields[random(fields.length)]!;
        const brand = loadBrand();
        last[field] = random(4) === 0 && brand[field] ? '' : `${day}/${step}`;
        saveBrand({ ...brand, [field]: last[field] });
      }
      log.push(`${i} ${['exchanges', 'looks at the file', JSON.stringify(last)][what]}`);
    }
    for (const [i, one] of all.entries()) await signIn(one, [ANNA, BORIS][i % 2]!);
    // What a laptop sends needs three steps to the other one: an account, the folder, the other account.
    for (let i = 0; i < 16; i++) await (await at(i % 4)).exchange();
    for (const one of all) expect(await brandAt(one), `day ${day}: ${log.join('; ')}`).toEqual(last);
  }
}, 180_000);

it('takes the requisites of a firm together, so that no other one stands over its bank account', async () => {
  const [office, laptop] = [await desk(), await desk()];
  for (const at of [office, laptop]) await signIn(at, ANNA);
  await fill(office, { ...FIRM, phone: '+7 900' });
  await exchange(office, laptop);
  await fill(laptop, { name: 'Лёд', inn: '5009876543', bank: '' });
  await fill(office, { bank: 'р/с 2' });
  await exchange(office, laptop, office);
  for (const at of [office, laptop]) {
    expect(await brandAt(at)).toEqual({ name: 'Лёд', inn: '5009876543', bank: '', phone: '+7 900' });
  }
});

it('knows who works here, by account', async () => {
  const { takePersonOf } = await import('./personOfAccount.ts');
  const at = await desk();
  const { saveBrand, loadBrand } = await page(at);
  saveBrand({ name: 'Холод', person: { name: 'Анна' } });
  const names = [ANNA, BORIS, ANNA, BORIS].map((account, i) => {
    takePersonOf(account);
    const { person, ...brand } = loadBrand();
    if (i === 1) saveBrand({ ...brand, person: { name: 'Борис' } });
    return person?.name;
  });
  expect(names).toEqual(['Анна', undefined, 'Анна', 'Борис']);
  expect(loadBrand().name).toBe('Холод');
});
