// What `npm run cloud` runs: the account service for a whole firm. The firm's own proxy passes /v1/ on to it.
import { createServer } from 'node:http';
import { accountService } from '../cloud/service.ts';
import { LOCAL_ENV_FILE, loadLocalEnv } from '../server/localEnv.ts';
import { cloudFolder } from './accounts.ts';
import { firmAssistant } from './firmAssistant.ts';
import { userDataFolder } from './folders.ts';

loadLocalEnv(LOCAL_ENV_FILE);
const port = Number(process.env.NIVALO_CLOUD_PORT || 5185);
const folder = process.env.NIVALO_CLOUD_DIR || cloudFolder(userDataFolder());
const service = accountService(folder, console.error, firmAssistant(folder, console.error).port);

const server = createServer(async (request, answer) => {
  try {
    if (!(await service.handle(request, answer))) answer.writeHead(404).end();
  } catch (error) {
    // The client has gone in the middle of its request.
    console.error(`${request.url}: ${error}`);
    answer.destroy();
  }
});
server.on('error', ({ message }) => {
  console.error(`Сервер аккаунтов не запущен: ${message}`);
  process.exitCode = 1;
});
server.listen(port, '127.0.0.1', () => {
  console.log(`Сервер аккаунтов: http://127.0.0.1:${port}\nДанные: ${folder}`);
});
