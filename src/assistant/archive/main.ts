// The index of past proposals from the command line: node src/assistant/archive/main.ts [scan|text|trial N|all|poll]
import { LOCAL_ENV_FILE, loadLocalEnv } from '../../server/localEnv.ts';
import { configOf } from '../config.ts';
import { loadSecrets } from '../secrets.ts';
import { NO_KEY } from '../vendor.ts';
import { poll } from './answers.ts';
import { batchClient } from './batchClient.ts';
import { allTexts, type Extraction, pickTrial, submit } from './batches.ts';
import { indexStats } from './database.ts';
import { alone } from './lock.ts';
import { openPast } from './past.ts';
import { scan } from './scan.ts';
import { extractTexts } from './texts.ts';

const TRIAL = 50;
/** Files between two lines of progress. */
const STEP = 50;

loadLocalEnv(LOCAL_ENV_FILE);
const config = configOf();
loadSecrets(config);
const past = openPast(config);
try {
  // The first two entries of `argv` are Node and the script, so the command is the third.
  await run(process.argv[2], process.argv[3]);
} catch (error) {
  console.error(error);
  // Setting the code instead of calling `process.exit` lets `finally` still close the index.
  process.exitCode = 1;
} finally {
  past.close();
}

async function run(command: string | undefined, value: string | undefined): Promise<void> {
  const db = past.index();
  switch (command) {
    case 'scan':
      // `scan` and `text` share the lock name "read" with the service's own reading job; whichever
      // comes second is refused at once, not queued.
      return console.log(await alone(config, 'read', () => scan(db, config)));
    case 'text':
      return console.log(await alone(config, 'read', () => extractTexts(db, tellProgress)));
    case 'trial':
      // `trial 20` looks at up to 80 candidates and, if there are that many, takes every fourth;
      // the service's cap of 200 does not apply here.
      return send(pickTrial(db, Number(value ?? TRIAL)));
    case 'all':
      return send(allTexts(db));
    case 'poll':
      return console.log(await poll(await extraction()));
    default:
      console.log(indexStats(db));
  }
}

function tellProgress(done: number, total: number): void {
  // The second condition reports the end when the total is no multiple of 50: 120 files give 50,
  // 100, 120.
  if (done % STEP === 0 || done === total) console.log(`${done}/${total}`);
}

async function send(paths: readonly string[]): Promise<void> {
  // The client is made first, so a missing key fails before `submit` takes its lock or notes a
  // batch.
  const { batches, files } = await submit(await extraction(), paths);
  console.log('пакет:', batches, 'файлов:', files);
}

async function extraction(): Promise<Extraction> {
  const client = await batchClient();
  if (!client) throw new Error(NO_KEY);
  return { db: past.index(), config, client };
}
