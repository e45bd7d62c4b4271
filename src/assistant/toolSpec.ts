// What a tool of the models consists of, and what it works on.
import type * as z from 'zod';
import type { AssistantProjectPayload } from '../core/assistant/assistantProject.ts';
import type { PastProposals } from './archive/past.ts';
import type { EditEvent } from './messages.ts';

/** Lives for one turn of the chat or one call of another program: each tool sees what those before it changed. */
export interface ToolContext {
  /** The open project; absent when no window gave one. An edit puts the edited project in its place. */
  project: AssistantProjectPayload | undefined;
  past: PastProposals;
  /** Brings edits that went well to the window. */
  onEdit: (event: EditEvent) => void;
}

export interface ToolSpec<Input = unknown> {
  def: { name: string; description: string; input_schema: object };
  /** What the user reads while the tool runs. */
  label: string;
  /** What the model sends is checked by this, not by the schema, which it only reads. */
  input: z.ZodType<Input>;
  /** A refusal is a result with the one member `error`. */
  run: (input: Input, context: ToolContext) => object;
}

/** A tool whose input has the type of its check. */
export function tool<Input>(spec: ToolSpec<Input>): ToolSpec {
  return spec as ToolSpec;
}

/** The schema of an object with these members and no others. */
export function objectSchema(properties: Record<string, object>, required: readonly string[] = []): object {
  return {
    type: 'object',
    properties,
    ...(required.length > 0 && { required }),
    additionalProperties: false,
  };
}

/** The schema of one member. */
export function member(type: string | string[], description: string, limits: object = {}): object {
  return { type, description, ...limits };
}
