/// <reference types="vitest/config" />
import { existsSync, readFileSync } from 'node:fs';
import { devNull } from 'node:os';
import react from '@vitejs/plugin-react';
import { defineConfig } from 'vite';
import program from './package.json' with { type: 'json' };

/** What a firm sets for its people; see `src/page/cloud/build.ts`. */
const build = existsSync('build.json') ? readFileSync('build.json', 'utf8') : '{}';

/** The page of the program, or those that developers and tests look at. */
const PAGES = { outDir: '../../dist/page', emptyOutDir: false };
const SAMPLES = {
  outDir: '../../dist/samples',
  emptyOutDir: true,
  rolldownOptions: {
    input: ['editor/sample', 'kit/gallery', 'proposal/gallery', 'drawings/construction/gallery'].map(
      (name) => `src/page/${name}.html`,
    ),
  },
};

export default defineConfig(({ mode }) => ({
  root: 'src/page',
  plugins: [react()],
  define: { PROGRAM_VERSION: JSON.stringify(program.version), BUILD_SETTINGS: build },
  build: { ...(mode === 'samples' ? SAMPLES : PAGES), chunkSizeWarningLimit: 2000 },
  server: {
    host: '127.0.0.1',
    port: 5173,
    proxy: { '/api/': 'http://127.0.0.1:5183', '/v1/': 'http://127.0.0.1:5183' },
  },
  test: {
    root: '.',
    projects: [
      // Pure functions: every file may use the modules that another one has loaded.
      {
        extends: true,
        test: {
          name: 'core',
          include: ['src/core/**/*.test.ts'],
          isolate: false,
          setupFiles: 'tools/testing/roublesAgain.ts',
        },
      },
      {
        extends: true,
        test: {
          name: 'program',
          include: ['src/*/**/*.test.{ts,tsx}', 'tools/**/*.test.ts'],
          exclude: ['src/core/**'],
          globalSetup: 'tools/testing/prepareTests.ts',
        },
      },
    ],
    // The usual folder of an assistant lies beside this one: in a test without one of its own it keeps nothing.
    env: { NIVALO_TBAL_DIR: devNull },
    testTimeout: 30_000,
    hookTimeout: 30_000,
    // A busy machine takes its time to draw a page.
    expect: { poll: { timeout: 10_000 } },
  },
}));
