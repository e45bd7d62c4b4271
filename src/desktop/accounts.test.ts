import { afterAll, beforeAll, expect, it } from 'vitest';
import { openServer, type TestServer } from '../../tools/testing/testServer.ts';

let server: TestServer;
beforeAll(async () => {
  server = await openServer();
});
afterAll(() => server.close());

it.each([
  ['its own page', {}, 401],
  ['the development page', { Origin: 'http://127.0.0.1:5173' }, 401],
  ['another program on this computer', { Origin: 'http://127.0.0.1:8080' }, 403],
  ['a foreign page', { Origin: 'https://evil.example' }, 403],
])('answers %s: %o', async (_, headers, status) => {
  // 401: the service itself has answered, and nobody is signed in.
  expect((await fetch(`${server.origin}/v1/projects`, { headers })).status).toBe(status);
});
