// The program's own account service: a new user registers without any server elsewhere.
import { join } from 'node:path';
import { accountService } from '../cloud/service.ts';
import { refuseForeign } from '../server/guard.ts';
import { firmAssistant } from './firmAssistant.ts';
import type { Service } from './localServer.ts';
import type { Log } from './log.ts';

/** The accounts on this computer: they answer pages of this computer only. The data lie in the user-data folder. */
export function ownAccounts(userData: string, log: Log): Service {
  const assistant = firmAssistant(cloudFolder(userData), log);
  const service = accountService(cloudFolder(userData), log, assistant.port);
  return {
    prefix: '/v1/',
    name: 'accounts',
    close() {
      assistant.stop();
      service.close();
    },
    handle: async (request, answer) => refuseForeign(request, answer) || service.handle(request, answer),
  };
}

export function cloudFolder(userData: string): string {
  return join(userData, 'cloud');
}
