// The tools of the models: those of the chat, of the user's own service and of other programs are the same.
import { isRecord } from '../core/plainRecords.ts';
import { ARCHIVE_TOOLS } from './archiveTools.ts';
import { PROJECT_TOOLS } from './projectTools.ts';
import type { ToolContext, ToolSpec } from './toolSpec.ts';

export interface ToolResult {
  /** JSON of what the tool gave, or a message. */
  content: string;
  isError: boolean;
}

/** The tools in the order in which the models get them. */
export const TOOLS: ReadonlyMap<string, ToolSpec> = new Map(
  [...PROJECT_TOOLS, ...ARCHIVE_TOOLS].map((tool) => [tool.def.name, tool]),
);

/** What the user reads while a tool runs; a name that nobody knows stands for itself. */
export function toolLabel(name: string): string {
  return name === 'web_search' ? 'Ищу в интернете' : (TOOLS.get(name)?.label ?? name);
}

/** Runs a tool. Never fails: what goes wrong is told to the model. */
export function runTool(name: string, input: unknown, context: ToolContext): ToolResult {
  const tool = TOOLS.get(name);
  if (!tool) return { content: `Нет инструмента ${name}`, isError: true };
  if (isRecord(input) && Object.hasOwn(input, 'INVALID_JSON')) {
    return invalid([': аргументы оборваны или не JSON, повторите вызов целиком']);
  }
  const checked = tool.input.safeParse(input);
  if (!checked.success) {
    return invalid(checked.error.issues.map(({ path, message }) => `${path.join('.')}: ${message}`));
  }
  try {
    return { content: JSON.stringify(tool.run(checked.data, context)), isError: false };
  } catch (error) {
    return { content: `Ошибка: ${error instanceof Error ? error.message : error}`, isError: true };
  }
}

function invalid(problems: string[]): ToolResult {
  return { content: JSON.stringify({ INVALID_INPUT: problems }), isError: true };
}
