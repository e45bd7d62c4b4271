import type { ServerResponse } from 'node:http';
import { expect, it, vi } from 'vitest';
import { answerWith, ConflictError, Refusal } from './answer.ts';

async function answerTo(error: unknown): Promise<[number, Record<string, unknown>]> {
  const answer = { writeHead: vi.fn(), end: vi.fn() };
  await answerWith(answer as unknown as ServerResponse, () => {
    throw error;
  });
  return [answer.writeHead.mock.lastCall![0], JSON.parse(answer.end.mock.lastCall![0])];
}

const system = (code: string, rest: object) =>
  Object.assign(new Error(`${code}: resource busy or locked, rename 'C:\\…'`), { code, ...rest });

it.each([
  [
    system('EBUSY', { path: '/p/.КП.pdf.77.tmp', dest: '/p/КП.pdf' }),
    500,
    /^Файл «КП.pdf» открыт в другой программе/,
  ],
  [system('EACCES', { path: '/p/.Юг.json.77.tmp' }), 500, /«Юг.json»/],
  [system('ENOSPC', { path: '/p/x' }), 500, /^На диске нет места/],
  [system('ENOSPC', { syscall: 'write' }), 500, /^На диске нет места/],
  [system('UNKNOWN', { path: '/p/Юг.json' }), 500, /«Юг.json».* облачная папка не отвечает/],
  [system('EBUSY', {}), 500, /^EBUSY: /],
  [new Refusal(404, 'папки нет: /x'), 404, /^папки нет: \/x$/],
  [Object.assign(new Error('не открылось'), { code: 4 }), 500, /^не открылось$/],
  ['текст', 500, /^текст$/],
])('%s', async (error, status, text) => {
  const [code, body] = await answerTo(error);
  expect(code).toBe(status);
  expect(body.error).toMatch(text);
});

it('tells the page when a file was changed elsewhere', async () => {
  expect(await answerTo(new ConflictError(7))).toEqual([409, { error: expect.any(String), modified: 7 }]);
});
