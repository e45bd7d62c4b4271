// Started by programs that speak to their tools over standard input and output: passes each message on to the
// assistant's service, and answers itself what can be answered while the program does not run. Standard output
// carries answers and nothing else.
//
//   node mcpStdio.ts --port 5184
import { createInterface } from 'node:readline';
import { parseArgs } from 'node:util';
import { isRecord, type PlainRecord } from '../core/plainRecords.ts';
import { HOST, programVersion, secretsFolder } from './config.ts';
import { readToken, readToolsCache } from './mcpFiles.ts';
import { handleRpc, type McpServer, toolResult } from './mcpProtocol.ts';

const NOT_RUNNING = 'Программа Кельвора не запущена. Откройте её и проект, затем повторите.';

const { port } = parseArgs({ options: { port: { type: 'string', default: '5184' } } }).values;
const folder = { secretsDir: secretsFolder() };

for await (const line of createInterface({ input: process.stdin })) {
  if (line.trim() !== '') pass(line); // not awaited: the next one may be answered before it
}

async function pass(line: string): Promise<void> {
  let message: unknown;
  try {
    message = JSON.parse(line);
  } catch {
    return write({ jsonrpc: '2.0', id: null, error: { code: -32700, message: 'Parse error' } });
  }
  write(await answerTo(isRecord(message) ? message : {}));
}

function write(answer: unknown): void {
  if (answer) process.stdout.write(`${JSON.stringify(answer)}\n`);
}

async function answerTo(message: PlainRecord): Promise<unknown> {
  try {
    const answer = await fetch(`http://${HOST}:${port}/mcp`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json', Authorization: `Bearer ${readToken(folder)}` },
      body: JSON.stringify(message),
    });
    // A refusal of the service carries no id: the program at the other end would wait for its answer for ever.
    if (answer.status === 202) return undefined;
    if (answer.ok) return await answer.json();
  } catch {
    // The service does not run.
  }
  return handleRpc(offline(), message);
}

function offline(): McpServer {
  return {
    version: programVersion(),
    ...readToolsCache(folder),
    callTool: async () => toolResult(NOT_RUNNING, true),
  };
}
