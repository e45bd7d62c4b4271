/*
 * Starts the real entry script with a settings folder that cannot be created, and checks that it
 * ends with one sentence on stderr and exit code 1.
 */
import { spawnSync } from 'node:child_process';
import { join } from 'node:path';
import { expect, it } from 'vitest';

it.runIf(process.platform === 'linux')('says in a sentence why it cannot keep its settings', () => {
  // Linux lets nobody create folders in /sys; LANG selects the Russian texts.
  const env = { LANG: 'ru_RU.UTF-8', HOME: process.env.HOME, XDG_CONFIG_HOME: '/sys' };
  const options = { env, encoding: 'utf8', timeout: 20_000 } as const;
  const { status, stderr } = spawnSync(process.execPath, [join(import.meta.dirname, 'main.mjs')], options);
  expect(stderr).toMatch(
    /^Kelvora не запустилась\. (Нет права изменять «Kelvora»|Диск защищён от записи)\.\n$/,
  );
  expect(status).toBe(1);
});
