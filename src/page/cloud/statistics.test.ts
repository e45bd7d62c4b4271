import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { version } from '../../../package.json' with { type: 'json' };
import { inBrowser } from '../../../tools/testing/inBrowser.ts';

const QUEUE = 'nivalo-calc:stats-queue';
const service = vi.fn();

beforeEach(() => {
  vi.useFakeTimers();
  service.mockReset().mockResolvedValue(Response.json({}));
});
afterEach(() => {
  vi.useRealTimers();
});

async function page(consent?: string) {
  const storage = inBrowser('http://127.0.0.1:5183');
  if (consent) storage.set('nivalo-calc:stats-consent', consent);
  vi.stubGlobal('fetch', service);
  const queue = () => JSON.parse(storage.get(QUEUE) ?? '[]');
  return { storage, queue, ...(await import('./statistics.ts')) };
}

it('counts and sends nothing without consent', async () => {
  const { trackEvent, flushStats, setStatsConsent, storage } = await page('maybe');
  trackEvent('project_new');
  await flushStats();
  expect(storage.has(QUEUE)).toBe(false);
  setStatsConsent('yes');
  trackEvent('project_new');
  expect(storage.has(QUEUE)).toBe(true);
  setStatsConsent('no');
  expect(storage.has(QUEUE)).toBe(false);
  vi.runAllTimers();
  expect(service).not.toHaveBeenCalled();
});

it('sends the counters together, a minute after the first', async () => {
  const { trackEvent, trackStage, queue } = await page('yes');
  for (let i = 0; i < 5; i++) {
    trackStage('layout');
    trackEvent('project_save');
  }
  trackEvent('kp_print', 'full');
  vi.advanceTimersByTime(59_999);
  expect(service).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1);
  const [url, { headers, body }] = service.mock.lastCall!;
  expect([url, headers]).toEqual(['http://127.0.0.1:5183/v1/stats', { 'Content-Type': 'text/plain' }]);
  expect(JSON.parse(body)).toEqual({
    install: expect.stringMatching(/^i-[0-9a-f]{24}$/),
    app: version,
    events: [
      { e: 'stage', k: 'layout', n: 1 },
      { e: 'project_save', n: 5 },
      { e: 'kp_print', k: 'full', n: 1 },
    ],
  });
  expect(queue()).toEqual([]);
});

it.each([
  { status: 500, left: 300, first: 'e1' },
  { status: 429, left: 1, first: 'project_new' },
])('keeps what the service may still want: $status', async ({ status, left, first }) => {
  const { trackEvent, flushStats, storage, queue } = await page('yes');
  storage.set(QUEUE, JSON.stringify(Array.from({ length: 300 }, (_, i) => ({ e: `e${i}`, n: 1 }))));
  service.mockImplementation(async () => {
    trackEvent('project_new');
    return Response.json({}, { status });
  });
  await flushStats();
  expect(queue()).toHaveLength(left);
  expect([queue()[0].e, queue().at(-1).e]).toEqual([first, 'project_new']);
});

it('hands over the last counters when the page goes', async () => {
  const { startStats, trackStage, queue } = await page('yes');
  let goes = () => {};
  vi.stubGlobal('addEventListener', (_: string, handler: () => void) => {
    goes = handler;
  });
  const sendBeacon = vi.fn(() => false);
  vi.stubGlobal('navigator', { sendBeacon });
  startStats();
  await vi.advanceTimersByTimeAsync(0);
  expect(service).toHaveBeenCalledTimes(1);
  trackStage('cost');
  goes();
  const events = [
    { e: 'stage', k: 'cost', n: 1 },
    { e: 'session_end', k: 'cost', n: 1 },
  ];
  expect(queue()).toEqual(events);
  sendBeacon.mockReturnValue(true);
  goes();
  expect(queue()).toEqual([]);
});
