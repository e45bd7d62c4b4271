// One running copy for a user: a second start calls the first one forward and ends.
import { createHash } from 'node:crypto';
import { once } from 'node:events';
import { rmSync } from 'node:fs';
import { connect, createServer, type Server } from 'node:net';
import { join } from 'node:path';

/** Longest time to wait for a running copy: a busy one answers late, one that has ended never does. */
const ANSWER_MS = 5_000;

/** Takes the place of the running copy, or nothing when another has it, which then comes forward. */
export async function beOnlyCopy(
  userData: string,
  comeForward: () => Promise<void>,
): Promise<Server | undefined> {
  const address = addressFor(userData);
  for (;;) {
    const server = createServer((caller) => {
      caller.on('error', () => {});
      // A copy without a window is ending. The caller waits for that and takes its place.
      comeForward().then(
        () => caller.end('ok'),
        () => {},
      );
    });
    server.listen(address);
    const taken = await once(server, 'listening').then(
      () => false,
      (error) => {
        if (error.code !== 'EADDRINUSE') throw error;
        return true;
      },
    );
    if (!taken) return server;
    if (await isAnswered(address)) return undefined;
    rmSync(address, { force: true }); // left behind by a copy that was killed
  }
}

async function isAnswered(address: string): Promise<boolean> {
  const caller = connect(address);
  const answered = new Promise<boolean>((resolve) => {
    caller.on('data', () => resolve(true));
    caller.on('error', () => resolve(false));
    caller.on('close', () => resolve(false));
    caller.setTimeout(ANSWER_MS, () => resolve(true));
  });
  return answered.finally(() => caller.destroy());
}

function addressFor(userData: string): string {
  if (process.platform !== 'win32') return join(userData, 'kelvora.sock');
  return `\\\\.\\pipe\\kelvora-${createHash('sha256').update(userData.toLowerCase()).digest('hex').slice(0, 16)}`;
}
