import type { ServerResponse } from 'node:http';
import { expect, it, vi } from 'vitest';
import { failure, sendFailure } from './answer.ts';

function answerTo(error: unknown): [number, string] {
  const answer = { writeHead: vi.fn(), end: vi.fn() };
  sendFailure(answer as unknown as ServerResponse, error);
  return [answer.writeHead.mock.lastCall![0], JSON.parse(answer.end.mock.lastCall![0]).error];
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
  [failure(404, 'папки нет: /x'), 404, /^папки нет: \/x$/],
  [Object.assign(new Error('не открылось'), { code: 4 }), 500, /^не открылось$/],
  ['текст', 500, /^текст$/],
])('%s', (error, status, text) => {
  const [code, message] = answerTo(error);
  expect(code).toBe(status);
  expect(message).toMatch(text);
});
