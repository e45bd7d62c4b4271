// For tests that register many users: a real password takes a third of a second to store or to check.
//
//   vi.mock(import('node:crypto'), async (crypto) => (await import('…/cheapPasswords.ts')).cheapPasswords(crypto));
type Crypto = typeof import('node:crypto');

export async function cheapPasswords(original: () => Promise<Crypto>): Promise<Crypto> {
  const crypto = await original();
  const scrypt = (...[password, salt, length, costs, done]: Parameters<Crypto['scrypt']>) =>
    crypto.scrypt(password, salt, length, { ...costs, N: 2 }, done);
  return { ...crypto, scrypt } as Crypto;
}
