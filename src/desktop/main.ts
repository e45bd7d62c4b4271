// What `npm start` runs. The order matters, so nothing is imported before its turn.
import { enableCompileCache } from 'node:module';

enableCompileCache(); // the next start spends a third less time on reading the sources

const { LOCAL_ENV_FILE, loadLocalEnv } = await import('../store/localEnv.ts');
loadLocalEnv(LOCAL_ENV_FILE); // the store fixes the ports of its pages when it loads

const { run } = await import('./run.ts');
await run();
