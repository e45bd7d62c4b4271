// Passwords as they are stored, and the limit on guessing them.
import { randomBytes, type ScryptOptions, scrypt, timingSafeEqual } from 'node:crypto';
import { promisify } from 'node:util';
import { Refusal } from '../server/answer.ts';

const COST = { N: 2 ** 15, r: 8, p: 3 };
const KEY_BYTES = 32;
/** Node's own limit is a little below what these costs need. */
const MEMORY_BYTES = 128 * 1024 * 1024;

/** Most checks at once. The last of them is answered within seconds, whatever strangers send. */
const CHECKS_LIMIT = 20;
let checks = 0;

/** The key of a password, which takes a third of a second. */
async function derive(password: string, salt: Buffer, length: number, costs: ScryptOptions): Promise<Buffer> {
  if (checks >= CHECKS_LIMIT) throw new Refusal(503, 'Сервер занят. Повторите через минуту.');
  checks += 1;
  try {
    // The synchronous call would stop the whole program.
    return await scryptBeside(password, salt, length, { ...costs, maxmem: MEMORY_BYTES });
  } finally {
    checks -= 1;
  }
}

const scryptBeside = promisify<string, Buffer, number, ScryptOptions, Buffer>(scrypt);

/** A password with its salt and the costs by which it was made, so that later ones may be higher. */
export async function hashPassword(password: string): Promise<string> {
  const salt = randomBytes(16);
  const key = await derive(password, salt, KEY_BYTES, COST);
  return ['scrypt', COST.N, COST.r, COST.p, salt.toString('base64'), key.toString('base64')].join(':');
}

/** Whether a password is the stored one. Without a stored one the answer takes as long. */
export async function isPassword(password: string, stored: string | undefined): Promise<boolean> {
  if (stored === undefined) {
    await hashPassword(password);
    return false;
  }
  const [, N, r, p, salt, key] = stored.split(':') as [string, string, string, string, string, string];
  const expected = Buffer.from(key, 'base64');
  const costs = { N: Number(N), r: Number(r), p: Number(p) };
  return timingSafeEqual(
    await derive(password, Buffer.from(salt, 'base64'), expected.length, costs),
    expected,
  );
}

const WRONG_LIMIT = 10;
const WRONG_MS = 15 * 60_000;

/** Times of wrong passwords by address; the addresses in the order of their last one. */
export type WrongPasswords = Map<string, number[]>;

/**
 * Runs a check of an address's password unless too many were wrong lately. It counts as wrong until it has proven
 * right, or could not be run: guesses sent at once must not slip through together.
 */
export async function limitGuesses(
  wrong: WrongPasswords,
  email: string,
  check: () => Promise<boolean>,
): Promise<boolean> {
  const now = Date.now();
  for (const [address, times] of wrong) {
    if (times.at(-1)! > now - WRONG_MS) break;
    wrong.delete(address);
  }
  const times = wrong.get(email) ?? [];
  while (times.length > 0 && times[0]! <= now - WRONG_MS) times.shift();
  if (times.length >= WRONG_LIMIT) {
    throw new Refusal(429, 'Слишком много неверных паролей. Попробуйте через 15 минут.');
  }
  times.push(now);
  wrong.delete(email);
  wrong.set(email, times);
  let isWrong = false;
  try {
    isWrong = !(await check());
    return !isWrong;
  } finally {
    if (!isWrong) times.splice(times.indexOf(now), 1);
    if (times.length === 0) wrong.delete(email);
  }
}
