// What `npm start` runs. The order matters, so nothing is imported before its turn. In plain JavaScript: for this one
// file Node would load its reader of TypeScript at every start, the others it keeps as it has once read them.
import { enableCompileCache } from 'node:module';

enableCompileCache();

const { LOCAL_ENV_FILE, loadLocalEnv } = await import('../server/localEnv.ts');
loadLocalEnv(LOCAL_ENV_FILE); // the store fixes the ports of its pages when it loads

const { run } = await import('./run.ts');
await run();
