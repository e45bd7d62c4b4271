// The work on the archive may end at any moment. More often: KILLS=50 vitest run src/assistant/archive/crash
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { existsSync } from 'node:fs';
import { join } from 'node:path';
import { setTimeout } from 'node:timers/promises';
import { expect } from 'vitest';
import { answerBatches, makeArchive } from '../../../tools/objects/madeUpArchive.ts';
import { randomFrom } from '../../../tools/objects/randomPlans.ts';
import { it } from '../../../tools/testing/testAssistant.ts';
import { monthSpend } from '../usage.ts';
import { indexStats } from './database.ts';
import { openPast } from './past.ts';

const KILLS = Number(process.env.KILLS ?? 12);
const FILES = 90;
const STEPS = ['scan', 'text', 'all', 'poll'];
/** No step takes longer, ms. */
const LONGEST = 700;
const ARRIVES_MS = 30;

it('ends in the same state however often it was killed, and pays once', async ({
  service: { config, ai },
}) => {
  const files = makeArchive(join(config.indexDir, '..', 'Архив КП'), FILES);
  const wanted = files.filter(({ fate }) => fate === 'text' || fate === 'scan').length;
  const past = openPast(config);
  const index = join(config.indexDir, 'kp-index.sqlite');
  const random = randomFrom(KILLS);
  const run = async (step: string, lifeMs?: number) => {
    const child = spawn(process.execPath, [join(import.meta.dirname, 'main.ts'), step], {
      stdio: ['ignore', 'ignore', 'inherit'],
    });
    const timer =
      lifeMs === undefined ? undefined : globalThis.setTimeout(() => child.kill('SIGKILL'), lifeMs);
    await once(child, 'exit');
    clearTimeout(timer);
    // What was on its way has got there by now; the next one needs no minute to be sure.
    await setTimeout(ARRIVES_MS);
    if (existsSync(index)) past.index().exec("UPDATE batches SET created = datetime('now', '-2 minutes')");
    past.close();
  };
  for (let kill = 0; kill < KILLS; kill += 1) {
    if (random(3) === 0) answerBatches(ai);
    // The steps follow in their order, so that later ones find something to do.
    await run(
      STEPS[Math.min(STEPS.length - 1, random(2 + Math.floor((4 * kill) / KILLS)))]!,
      random(LONGEST),
    );
  }
  for (const step of ['scan', 'text', 'all']) await run(step);
  answerBatches(ai);
  await run('poll');

  expect(indexStats(past.index())).toEqual({
    done: wanted,
    error: files.filter(({ fate }) => fate === 'error').length,
    skipped: files.filter(({ fate }) => fate === 'skipped').length,
    docs: wanted,
    units: wanted,
  });
  past.close();
  const sent = [...ai.batches.values()].flatMap(({ requests }) => requests.map((one) => one.custom_id));
  expect([sent.length, new Set(sent).size, monthSpend(config).requests]).toEqual([wanted, wanted, wanted]);
}, 120_000);
