import { existsSync, readFileSync } from 'node:fs';
import react from '@vitejs/plugin-react';
import { defineConfig } from 'vitest/config';
import program from './package.json' with { type: 'json' };

/** What a firm sets for its people; see `src/page/cloud/build.ts`. */
const build = existsSync('build.json') ? readFileSync('build.json', 'utf8') : '{}';

export default defineConfig({
  root: 'src/page',
  plugins: [react()],
  define: { PROGRAM_VERSION: JSON.stringify(program.version), BUILD_SETTINGS: build },
  build: { outDir: '../../dist/page', emptyOutDir: false, chunkSizeWarningLimit: 2000 },
  server: {
    host: '127.0.0.1',
    port: 5173,
    proxy: { '/api/': 'http://127.0.0.1:5183', '/v1/': 'http://127.0.0.1:5183' },
  },
  test: {
    root: '.',
    include: ['src/**/*.test.{ts,tsx}', 'tools/**/*.test.ts'],
    testTimeout: 30_000,
    hookTimeout: 30_000,
    // A busy machine takes its time to draw a page.
    expect: { poll: { timeout: 10_000 } },
  },
});
