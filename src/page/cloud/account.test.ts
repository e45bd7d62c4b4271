/*
 * Runs the page's account modules against a real test server, with a storage map in place of the
 * browser's. Each call of computer() plays a page start: given the map of an earlier one it is a
 * restart of that computer, without one it is another computer. The tests follow a session through
 * sign-in, password change, sign-out and deletion, and check which server addresses are accepted.
 */
import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { inBrowser } from '../../../tools/testing/inBrowser.ts';
import { openServer, type TestServer } from '../../../tools/testing/testServer.ts';

// Vitest moves this call above the imports, so the modules that the test server loads get the
// changed crypto too.
vi.mock(import('node:crypto'), async (crypto) =>
  (await import('../../../tools/testing/cheapPasswords.ts')).cheapPasswords(crypto),
);

let server: TestServer;
beforeAll(async () => {
  server = await openServer();
});
afterAll(() => server.close());

/** The page's modules as they start on a computer. */
async function computer(storage?: Map<string, string>) {
  // Must come before the imports: accountRecord.ts reads the stored record and cloudRequest.ts
  // reads location.origin while they load.
  const kept = inBrowser(server.origin, storage);
  const [account, record, request] = await Promise.all([
    import('./account.ts'),
    import('./accountRecord.ts'),
    import('./cloudRequest.ts'),
  ]);
  return { storage: kept, ...account, ...record, ...request };
}

it('stays signed in after a restart, and everywhere else not after a new password', async () => {
  const office = await computer();
  // openSession trims the address and puts it in lower case before keeping it, hence the plain
  // form expected after the restart.
  await office.signIn('register', ' Anna@Firma.example ', 'correct horse');
  const restarted = await computer(office.storage);
  expect(restarted.accountEmail()).toBe('anna@firma.example');
  const projects = () => restarted.cloudRequest('/v1/projects', undefined, restarted.accountSession());
  expect(await projects()).toEqual({ items: [] });

  const home = await computer();
  await expect(home.signIn('login', 'anna@firma.example', 'wrong horse')).rejects.toThrow(
    'Неверная почта или пароль.',
  );
  await home.signIn('login', 'anna@firma.example', 'correct horse');
  await expect(home.changePassword('wrong horse', 'battery staple')).rejects.toThrow('Неверный пароль.');
  await home.changePassword('correct horse', 'battery staple');
  // The computer that changes the password keeps its session; the office's one ends.
  expect(home.accountSession()).not.toBeNull();

  // The office's storage still holds the dead session, so this start looks signed in until a
  // request is answered with 401 and the code "session". endSession then clears the session in
  // memory and in storage, but leaves the address.
  const again = await computer(office.storage);
  const asked = again.cloudRequest('/v1/projects', undefined, again.accountSession());
  await expect(asked).rejects.toMatchObject({ status: 401, code: 'session' });
  expect(again.accountSession()).toBeNull();
  expect(again.accountEmail()).toBe('anna@firma.example');
  expect((await computer(office.storage)).accountSession()).toBeNull();
});

it('keeps a newer session of another window when the old one has ended', async () => {
  const window = await computer();
  await window.signIn('register', 'boris@firma.example', 'correct horse');
  const old = window.accountSession();
  // Written past setAccount, as another window would do it: storage has the newer session while
  // this window's memory still has the old one.
  window.storage.set(
    'nivalo-calc:account',
    JSON.stringify({ session: 'newer', email: 'boris@firma.example' }),
  );
  // Sent directly and not through signOut(), which would clear the local record as well.
  await window.cloudRequest('/v1/auth/logout', {}, old);
  await expect(window.cloudRequest('/v1/projects', undefined, old)).rejects.toThrow();
  // endSession finds another session in storage than the one that failed, and takes it over
  // instead of signing out.
  expect(window.accountSession()).toBe('newer');
});

it('signs out without the service, and forgets the address only with the account', async () => {
  const { signIn, signOut, deleteAccount, accountEmail, accountSession, setCloudBaseUrl, storage } =
    await computer();
  await signIn('register', 'vera@firma.example', 'correct horse');
  // Plain http is accepted for localhost, and no service is expected at port 1. signOut() clears
  // the record before it sends its request and swallows the failure.
  setCloudBaseUrl('http://localhost:1');
  await signOut();
  expect([accountSession(), accountEmail()]).toEqual([null, 'vera@firma.example']);
  await expect(signIn('login', 'vera@firma.example', 'correct horse')).rejects.toMatchObject({
    status: 0,
    message: 'Нет связи с сервером Кельвора.',
  });
  setCloudBaseUrl('');
  await signIn('login', 'vera@firma.example', 'correct horse');
  await deleteAccount('correct horse');
  expect([accountSession(), accountEmail()]).toEqual([null, '']);
  // The device id made at the first sign-in outlives the account.
  expect(storage.get('nivalo-calc:device')).toMatch(/^pc-[0-9a-f]{24}$/);
});

// The host name is compared as a whole, so one that merely begins with "localhost" needs https
// like others. Blank text leads back to the default address.
it.each([
  [' https://cloud.firma.example// ', 'https://cloud.firma.example'],
  ['http://localhost:5185', 'http://localhost:5185'],
  ['http://cloud.firma.example', 'refused'],
  ['http://localhost.firma.example', 'refused'],
  ['cloud.firma.example', 'refused'],
  ['  ', 'own'],
])('server address "%s": %s', async (typed, address) => {
  const { setCloudBaseUrl, cloudBaseUrl, usesOwnService, storage } = await computer();
  const key = 'nivalo-calc:cloud-url';
  if (address === 'refused') {
    expect(() => setCloudBaseUrl(typed)).toThrow('https://');
    storage.set(key, typed); // as an earlier version may have left it
  } else {
    setCloudBaseUrl(typed);
    expect(storage.get(key)).toBe(address === 'own' ? undefined : address);
  }
  const own = address === 'refused' || address === 'own';
  // A stored address is checked again when it is read, so a refused one gives way to the default.
  expect(cloudBaseUrl()).toBe(own ? server.origin : address);
  expect(usesOwnService()).toBe(own);
  // Without its slash this equals the default address, so the stored entry is removed and not
  // written.
  setCloudBaseUrl(`${server.origin}/`);
  expect(storage.has(key)).toBe(false);
});

it('replaces a device id that the service could not take', async () => {
  // The dot does not fit the form that ids have here; signing in swaps the stored id for a new
  // one.
  const { signIn, storage } = await computer(new Map([['nivalo-calc:device', 'pc.12345']]));
  await signIn('register', 'gleb@firma.example', 'correct horse');
  expect(storage.get('nivalo-calc:device')).toMatch(/^pc-[0-9a-f]{24}$/);
});
