import { afterEach, expect, it, vi } from 'vitest';
import { inBrowser } from '../../../tools/testing/inBrowser.ts';

afterEach(() => vi.unstubAllGlobals());

it('brings twenty photos at a time of the projects that are here, whatever others there are', async () => {
  inBrowser('http://127.0.0.1:5183');
  const items = [
    ...Array.from({ length: 30 }, (_, i) => ({ id: `e${i}`, project: 'p-elsewhere', name: `${i}.jpg` })),
    { id: 'refused', project: 'p-1', name: 'refused.txt' },
    ...Array.from({ length: 25 }, (_, i) => ({ id: `h${i}`, project: 'p-1', name: `${i}.jpg` })),
  ];
  const saved: { file: string; name: string; data: string }[] = [];
  const answer = (url: URL, body: string) => {
    if (url.pathname === '/v1/projects/photos') return { items };
    if (url.pathname === '/api/projects') return { items: [{ id: 'p-1', file: 'Юг/Юг.nivalocalc.json' }] };
    if (url.pathname === '/v1/projects/photo') return `photo ${url.searchParams.get('id')}`;
    const photo = JSON.parse(body);
    if (photo.name === 'refused.txt') return undefined;
    return saved.push(photo);
  };
  vi.stubGlobal('fetch', async (url: string, options?: { body?: string }) => {
    const reply = answer(new URL(url, 'http://127.0.0.1:5183'), options?.body ?? '{}');
    const body = typeof reply === 'string' ? reply : JSON.stringify(reply);
    return new Response(body, { status: reply === undefined ? 400 : 200 });
  });
  const { pullPhotos } = await import('./photos.ts');
  const brought = async () => {
    const before = saved.length;
    await pullPhotos('session');
    return saved.length - before;
  };
  expect([await brought(), await brought(), await brought()]).toEqual([20, 5, 0]);
  expect(saved[0]).toEqual({ file: 'Юг/Юг.nivalocalc.json', name: '0.jpg', data: btoa('photo h0') });
});
