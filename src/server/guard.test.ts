import { expect, it, vi } from 'vitest';
import { localOnly, webPorts } from './guard.ts';

const HOST = 'чужой адрес сервера';
const ORIGIN = 'чужой источник запроса';
const host = '127.0.0.1:5183';

it.each([
  [{}, HOST],
  [{ host: 'evil.example:5183' }, HOST],
  [{ host: '192.168.0.7:5183' }, HOST],
  [{ host: '127.0.0.1.evil.example' }, HOST],
  [{ host: 'LOCALHOST:5183' }, undefined],
  [{ host: 'localhost' }, undefined],
  [{ host: '[::1]:5184' }, HOST],
  [{ host, origin: '' }, undefined],
  [{ host, origin: 'http://localhost' }, ORIGIN],
  [{ host, origin: 'null' }, ORIGIN],
  [{ host, origin: 'https://127.0.0.1:5183' }, ORIGIN],
  [{ host, origin: 'http://127.0.0.1:5183.evil.example' }, ORIGIN],
  [{ host, origin: 'http://localhost:5173' }, undefined],
  [{ host, origin: 'http://127.0.0.1:5999' }, ORIGIN],
  [{ host, origin: 'http://127.0.0.1:6001' }, undefined],
  [{ host, origin: 'http://127.0.0.1:6002' }, undefined],
  [{ host, 'sec-fetch-site': 'cross-site' }, ORIGIN],
  [{ host, 'sec-fetch-site': 'same-origin' }, undefined],
  [{ host, 'sec-fetch-site': 'none' }, undefined],
])('%j: %s', (headers, refusal) => {
  vi.stubEnv('NIVALO_WEB_PORTS', ' 6001 ,нет,-5,');
  expect(localOnly({ headers }, webPorts(6002))).toBe(refusal);
  vi.unstubAllEnvs();
});
