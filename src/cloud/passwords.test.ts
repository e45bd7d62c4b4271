import { expect, it } from 'vitest';
import { hashPassword, isPassword, limitGuesses } from './passwords.ts';

it('knows a password again, and stores no two alike', async () => {
  const [stored, other] = await Promise.all([hashPassword('correct horse'), hashPassword('correct horse')]);
  expect(stored).toMatch(/^scrypt:32768:8:3:/);
  expect(other).not.toBe(stored);
  expect(await isPassword('correct horse', stored)).toBe(true);
  expect(await isPassword('correct horsf', stored)).toBe(false);
});

it('takes as long for an account that does not exist', async () => {
  const stored = await hashPassword('correct horse');
  const time = async (known?: string) => {
    const start = process.cpuUsage();
    await isPassword('wrong', known);
    const { user, system } = process.cpuUsage(start);
    return user + system;
  };
  const [known, unknown] = [await time(stored), await time()];
  expect(unknown / known).toBeGreaterThan(0.5);
  expect(unknown / known).toBeLessThan(2);
});

it('keeps nobody waiting behind a crowd, and does not hold it against him', async () => {
  const cheap = 'scrypt:2:8:1:c2FsdA==:a2V5';
  const wrong = new Map<string, number[]>();
  const guess = (email: string) => limitGuesses(wrong, email, () => isPassword('guess', cheap));
  const crowd = Array.from({ length: 20 }, (_, i) => guess(`${i}@firma.example`));
  await expect(guess('anna@firma.example')).rejects.toMatchObject({ status: 503 });
  expect(wrong.has('anna@firma.example')).toBe(false);
  await Promise.all(crowd);
  expect(await guess('anna@firma.example')).toBe(false);
  expect(wrong.size).toBe(21);
});
