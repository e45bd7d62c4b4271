import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, it, vi } from 'vitest';
import { pickWithPowerShell } from './dialogs.ts';

it.skipIf(process.platform === 'win32')('takes a folder name as a name, whatever it holds', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'kelvora-dialog-'));
  const fake = '#!/bin/sh\necho "$KELVORA_START_FOLDER"\ncase "$*" in *whoami*) echo injected;; esac\n';
  writeFileSync(join(folder, 'powershell.exe'), fake, { mode: 0o755 });
  vi.stubEnv('PATH', `${folder}:${process.env.PATH}`);
  expect(await pickWithPowerShell("C:\\'; whoami; '")).toBe("C:\\'; whoami; '");
  expect(await pickWithPowerShell()).toBeNull();
  vi.unstubAllEnvs();
  rmSync(folder, { recursive: true });
});
