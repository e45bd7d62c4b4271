// For tests of one page of its own, such as the gallery of the page kit, without the program around it.
import { join, relative } from 'node:path';
import { chromium, type Page } from 'playwright-core';
import { preview } from 'vite';
import { findBrowser } from '../../src/desktop/browser.ts';
import prepareTests from './prepareTests.ts';

const PAGES = join(import.meta.dirname, '../../src/page');

/** The editor on made-up rooms: `?rooms=30`. */
export const SAMPLE_EDITOR = join(PAGES, 'editor/sample.html');

export interface LonePage {
  page: Page;
  /** Opens the page anew. */
  open(query?: string): Promise<unknown>;
  close(): Promise<void>;
}

/** Without a graphics card a lit picture takes a browser seconds: few tests need one. */
export const WITHOUT_WEBGL = ['--disable-gpu', '--disable-software-rasterizer'];
const WITH_WEBGL = ['--use-angle=swiftshader', '--enable-unsafe-swiftshader'];

/** A browser for one of the sample pages, an HTML file below `src/page`. By default it draws no 3D. */
export async function lonePage(html: string, webgl = false): Promise<LonePage> {
  if (!process.env.VITEST) prepareTests(); // a run of tests has done that
  const server = await preview({ mode: 'samples', logLevel: 'error', preview: { port: 0, proxy: {} } });
  const browser = await chromium.launch({
    executablePath: findBrowser()!,
    args: webgl ? WITH_WEBGL : WITHOUT_WEBGL,
  });
  const page = await browser.newPage({ viewport: { width: 1366, height: 768 }, locale: 'ru-RU' });
  page.setDefaultTimeout(25_000);
  const url = server.resolvedUrls!.local[0]! + relative(PAGES, html);
  return {
    page,
    open: (query = '') => page.goto(url + query),
    async close() {
      await browser.close();
      await server.close();
    },
  };
}
