/*
 * Opens a real headless window on a small local server whose page tries each way out by itself.
 * The page reports through requests to the keyed path, and the server notes whether the window
 * recognises each as its own. The addresses handed outside are collected beside them. The page
 * then stays open on an unanswered request until the test has printed it, and closes once that is
 * answered.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { createServer, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, it, vi } from 'vitest';
import { findBrowser } from './browser.ts';
import { openWindow, type ProgramWindow } from './window.ts';

// Leaves the program in every way a page can, opens a window of its own, and closes when it is told to.
const PAGE = `<!doctype html><meta name="theme-color" content="#000000">
<style>@page { size: 420mm 297mm }</style>
<a id="link" target="_blank" href="https://example.com/link">link</a><a id="mail" href="mailto:a@example.com">mail</a>
<script>
  const say = (what) => fetch('/api/projects/kp-folder/' + what);
  onload = async () => {
    if (location.pathname === '/own') return say('own-window').then(() => close());
    navigator.permissions.query({ name: 'microphone' }).then(({ state }) => say('microphone-' + state));
    link.click();
    mail.click();
    say('open-' + open('https://example.com/open'));
    open('about:blank').location = 'https://example.com/popup';
    open('/own');
    location.href = 'https://example.com/place';
    setTimeout(() => say('still-here'), 300);
    await fetch('/closing');
    close();
  };
</script>`;

it('keeps foreign addresses outside, prints itself and knows its own requests', async () => {
  const profile = mkdtempSync(join(tmpdir(), 'kelvora-window-'));
  // By last part of the path: whether the request carried the window's key.
  const said: Record<string, boolean> = {};
  const outside: string[] = [];
  let closing: ServerResponse | undefined;
  let window: ProgramWindow | undefined;
  const server = createServer((request, answer) => {
    const what = /kp-folder\/(.*)/.exec(request.url!)?.[1];
    if (what) said[what] = window!.isSender(request);
    // Held back, so the page waits in its `fetch` and cannot close before the PDF is made.
    if (request.url === '/closing') closing = answer;
    else answer.setHeader('Content-Type', 'text/html').end(what ? '' : PAGE);
  });
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  window = openWindow({
    browser: findBrowser()!,
    browserArgs: ['--headless=new'],
    profile,
    origin: `http://127.0.0.1:${(server.address() as AddressInfo).port}`,
    openOutside: (url) => outside.push(url),
    log: () => {},
  });
  await window.opened;

  await vi.waitFor(
    () => {
      // `own-window` is false because only the session of the first page gets the key, though the
      // second window has the same origin. `still-here` shows that the aborted navigation left the
      // page in place.
      expect(said).toEqual({
        'microphone-granted': true,
        'open-null': true,
        'own-window': false,
        'still-here': true,
      });
      // Sorted, because the order of arrival is not fixed. The exact list also fails on an address
      // opened twice.
      expect(outside.sort()).toEqual([
        'https://example.com/link',
        'https://example.com/open',
        'https://example.com/place',
        'https://example.com/popup',
        'mailto:a@example.com',
      ]);
    },
    { timeout: 10_000 },
  );

  // 420 by 297 mm are 1190.6 by 841.9 points; the browser rounds to its pixels.
  const pdf = Buffer.from(await window.printPdf()).toString('latin1');
  // Latin-1 turns each byte into one character, so binary data can be searched with patterns.
  expect(pdf).toMatch(/^%PDF-/);
  expect(pdf).toMatch(/MediaBox \[0 0 119[01]\.\d+ 84[12]\.\d+\]/);

  // Lets the page go on to its `close()`. With the last page gone, the window ends the browser.
  closing!.end();
  await window.closed;
  // No page is left to print, so the call must fail instead of waiting for an answer.
  await expect(window.printPdf()).rejects.toThrow('окно программы закрыто');
  server.close();
  // Possible only now: the browser used this folder until it ended.
  rmSync(profile, { recursive: true });
});
