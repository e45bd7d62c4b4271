/*
 * Runs the real saving code against a test server opened afresh for each test, with only `tell`
 * mocked. A test sets `shellHooks.printPdf` to decide how printing goes, calls `save`, then checks
 * the returned boolean together with the file on disk or the message told.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { inBrowser } from '../../../tools/testing/inBrowser.ts';
import { openServer, type TestServer } from '../../../tools/testing/testServer.ts';
import { newProject } from '../../core/project/file/projectFile.ts';

let server: TestServer;
/**
 * The mock factory reads this only when `ask.tsx` is first loaded, which the late import in `save`
 * puts after this assignment.
 */
const told = vi.fn(async (_text: string) => {});
vi.mock('../kit/ask.tsx', () => ({ tell: told }));

beforeEach(async () => {
  server = await openServer();
});
afterEach(async () => {
  await server.close();
});

const project = { ...newProject(), meta: { ...newProject().meta, name: 'Склад' } };
const FILE = '2026/12_01.03.2026 Склад/Склад.nivalocalc.json';

async function save(file?: string) {
  inBrowser(server.origin);
  const { savePdfToKpFolder } = await import('./savePdfToKpFolder.ts');
  return savePdfToKpFolder(project, file, 'full');
}

it("puts the PDF beside the project's file", async () => {
  server.shellHooks.printPdf = async () => Buffer.from('%PDF-');
  expect(await save(FILE)).toBe(true);
  // `join` resolves the `..` against the file name, so the path ends in the project's own folder.
  expect(readFileSync(join(server.projects, FILE, '../КП Склад (развёрнутое).pdf'), 'utf8')).toBe('%PDF-');
});

it('leaves it to the dialog without a file, without a window, and when it fails', async () => {
  // No `printPdf` hook is set yet on this new server, so the refusal comes before any attempt and
  // nothing is told.
  expect(await save(FILE)).toBe(false);
  server.shellHooks.printPdf = async () => {
    throw new Error('нет места на диске');
  };
  expect(await save()).toBe(false);
  expect(told).not.toHaveBeenCalled();
  expect(await save(FILE)).toBe(false);
  expect(told).toHaveBeenCalledWith(expect.stringContaining('не сохранено: нет места на диске'));
});
