// The assistant's process. The program starts it beside itself and writes what it prints into `ai-server.log`.
import { LOCAL_ENV_FILE, loadLocalEnv } from '../server/localEnv.ts';
import { configOf } from './config.ts';
import { loadSecrets } from './secrets.ts';
import { startAssistantServer } from './server.ts';

loadLocalEnv(LOCAL_ENV_FILE);
const config = configOf();
loadSecrets(config);
const { origin } = await startAssistantServer(config).catch((error) => {
  if (error.code !== 'EADDRINUSE') throw error;
  console.error(`Порт ${config.port} занят другой программой.`);
  return startAssistantServer({ ...config, port: 0 });
});
process.send?.({ port: Number(new URL(origin).port) });
console.log(`Помощник Кельвора: ${origin}`);
