// The Model Context Protocol as far as a server of tools speaks it: one answer to one JSON-RPC message. The service
// and the little program that stands in for it on standard input share it.
import { isRecord, onlyText, type PlainRecord, textOf } from '../core/plainRecords.ts';

/** Versions of the protocol, the newest first. */
const PROTOCOLS = ['2025-11-25', '2025-06-18', '2025-03-26', '2024-11-05'];
const MAX_CLIENT_CHARS = 40;

export interface McpTool {
  name: string;
  description: string;
  inputSchema: object;
}

export interface McpResult {
  content: [{ type: 'text'; text: string }];
  isError?: true;
}

export interface McpServer {
  version: string;
  instructions: string;
  tools: readonly McpTool[];
  callTool: (name: string, args: unknown) => Promise<McpResult>;
}

export function toolResult(text: string, isError: boolean): McpResult {
  return { content: [{ type: 'text', text }], ...(isError && { isError }) };
}

/** The answer to a message; nothing for a notification. */
export async function handleRpc(server: McpServer, message: PlainRecord): Promise<object | undefined> {
  const { id = null, method, params } = message;
  const answer = (more: object) => ({ jsonrpc: '2.0', id, ...more });
  if (typeof method !== 'string') return answer({ error: { code: -32600, message: 'Invalid Request' } });
  if (!Object.hasOwn(message, 'id') || method.startsWith('notifications/')) return undefined;
  const result = await resultOf(server, method, isRecord(params) ? params : {});
  return answer(result ? { result } : { error: { code: -32601, message: `Method not found: ${method}` } });
}

async function resultOf(
  { version, instructions, tools, callTool }: McpServer,
  method: string,
  params: PlainRecord,
): Promise<object | undefined> {
  switch (method) {
    case 'initialize':
      return {
        protocolVersion: PROTOCOLS.find((one) => one === params.protocolVersion) ?? PROTOCOLS[0],
        capabilities: { tools: { listChanged: false } },
        serverInfo: { name: 'kelvora', title: 'Kelvora', version },
        instructions,
      };
    case 'ping':
      return {};
    case 'tools/list':
      return { tools };
    case 'tools/call':
      return callTool(textOf(params.name), params.arguments ?? {});
    case 'resources/list':
      return { resources: [] };
    case 'prompts/list':
      return { prompts: [] };
    default:
      return undefined;
  }
}

/** What the program at the other end calls itself; only its first message says it. */
export function clientName({ method, params }: PlainRecord, known: string): string {
  if (method !== 'initialize' || !isRecord(params) || !isRecord(params.clientInfo)) return known;
  const { title, name } = params.clientInfo;
  return (onlyText(title) || onlyText(name)).slice(0, MAX_CLIENT_CHARS) || known;
}
