// Other programs with a model of their own get the tools over the open project.
import type { PastProposals } from './archive/past.ts';
import type { Bridge, Snapshot } from './bridge.ts';
import { SYSTEM_PROMPT } from './guide.ts';
import { type McpResult, type McpServer, type McpTool, toolResult } from './mcpProtocol.ts';
import type { EditEvent } from './messages.ts';
import type { ToolContext } from './toolSpec.ts';
import { runTool, TOOLS } from './tools.ts';

export const MCP_INSTRUCTIONS = `Ты подключён к программе Кельвора (Kelvora) на компьютере пользователя через MCP: инструменты читают и правят проект, открытый в окне программы. Правки сразу видны в программе, пользователь отменяет их Ctrl+Z.
Ниже — правила встроенного помощника Кельвора; следуй им.

${SYSTEM_PROMPT}`;

export const MCP_TOOLS: readonly McpTool[] = [...TOOLS.values()].map(
  ({ def: { name, description, input_schema } }) => ({ name, description, inputSchema: input_schema }),
);

/** The tools as other programs get them. `client` is the name of the program that asks. */
export function mcpServer(bridge: Bridge, past: PastProposals, version: string, client: string): McpServer {
  return {
    version,
    instructions: MCP_INSTRUCTIONS,
    tools: MCP_TOOLS,
    callTool: (name, args) => callTool(bridge, past, name, args, client),
  };
}

/** Runs a tool on the project as it is now, and has its edits made in the window. */
async function callTool(
  bridge: Bridge,
  past: PastProposals,
  name: string,
  args: unknown,
  client: string,
): Promise<McpResult> {
  if (!TOOLS.has(name)) return toolResult(`Нет инструмента ${name}.`, true);
  let snapshot: Snapshot;
  try {
    snapshot = await bridge.snapshot();
  } catch (error) {
    return toolResult((error as Error).message, true);
  }
  const edits: EditEvent[] = [];
  const context: ToolContext = { project: snapshot.project, past, onEdit: (event) => edits.push(event) };
  const { content, isError } = runTool(name, args, context);
  try {
    for (const edit of edits) await bridge.edit(snapshot.id, edit, client);
  } catch (error) {
    const reason = (error as Error).message;
    return toolResult(`Правки проверены, но окно Кельвора их не приняло: ${reason}`, true);
  }
  return toolResult(content, isError);
}
