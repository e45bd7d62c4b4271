// Edits by a model: each is checked and made on the service's copy of the project, and what went well goes to the
// window. The window repeats it later, when the user may have opened another room: so every edit names its own.
import * as z from 'zod';
import {
  type AssistantProjectPayload,
  type ChamberSummary,
  projectSummary,
  type RawProject,
} from '../core/assistant/assistantProject.ts';
import { type NewRemark, newChecks } from '../core/assistant/newChecks.ts';
import { isRecord, type PlainRecord, textOf } from '../core/plainRecords.ts';
import { type EditChange, type EditOp, findChamber } from '../core/project/edits/editState.ts';
import { PROJECT_FIELDS } from '../core/project/edits/fieldTable.ts';
import { applyEdits, withFormerName } from '../core/project/edits/projectEdits.ts';
import { workingRooms } from '../core/project/workingRooms.ts';
import type { Chamber } from '../core/records.ts';
import { WALLS } from '../core/room/surfaces.ts';
import { unknownLine } from './proposalLines.ts';
import type { ToolContext } from './toolSpec.ts';

export const ACTIONS = [
  'set',
  'add_chamber',
  'rename_chamber',
  'kp',
  'add_room',
  'place_room',
  'remove_chamber',
] as const;
export const ROOM_KINDS = ['chamber', 'existing', 'corridor', 'machine'] as const;

const EDIT = z.object({
  action: z.enum(ACTIONS).optional(),
  kind: z.enum(ROOM_KINDS).optional(),
  x: z.number().optional(),
  y: z.number().optional(),
  length: z.number().optional(),
  width: z.number().optional(),
  height: z.number().optional(),
  field: z.string().optional(),
  value: z.unknown().optional(),
  chamber: z.string().optional(),
  target: z.union([z.string(), z.number()]).optional(),
  wall: z.enum(WALLS).optional(),
  name: z.string().optional(),
});
export const EDITS = z.array(EDIT);
type Edit = z.infer<typeof EDIT>;

/** The place in the model's list, from 0, and the reason. */
interface EditError {
  index: number;
  error: string;
}

export function editProject(context: ToolContext, edits: readonly Edit[]): object {
  const before = context.project;
  if (!before?.raw) {
    return {
      error: 'Проект не передан: правки возможны только из панели «Помощник» в открытой программе.',
    };
  }
  const refused: EditError[] = [];
  const failed: EditError[] = [];
  const ops: EditOp[] = [];
  const changes: EditChange[] = [];
  let raw = before.raw;
  for (const [index, edit] of edits.entries()) {
    const op = opOf(edit, before);
    if (typeof op === 'string') {
      refused.push({ index, error: op });
      continue;
    }
    const named = withRoomId(before.raw, raw, op);
    if (typeof named === 'string') {
      failed.push({ index, error: named });
      continue;
    }
    const result = applyEdits(raw, [named]);
    ops.push(...result.ops);
    changes.push(...withFormerName(result.changes, named.chamber, raw, before.raw));
    raw = { ...raw, ...result.state };
    failed.push(...result.errors.map(({ error }) => ({ index, error })));
  }
  let warnings: NewRemark[] = [];
  if (ops.length > 0) {
    warnings = newChecks(before.raw, raw);
    context.project = editedPayload(before, raw, ops);
    context.onEdit({ type: 'edit', ops, changes });
  }
  const { chambers } = context.project!;
  return {
    applied: ops.length,
    changes,
    errors: [...refused, ...failed],
    ...newNames(before.raw, raw),
    q0_kw: q0Changes(before.chambers, chambers, namesAsRead(before.raw, raw)),
    warnings,
    note: noteOf(ops, changes),
  };
}

/** By the names that the rooms have now. */
function namesAsRead(read: RawProject, { chambers }: RawProject): ReadonlyMap<string, string> {
  const former = new Map(read.chambers.map(({ id, name }) => [id, name]));
  return new Map(chambers.flatMap(({ id, name }) => (former.has(id) ? [[name, former.get(id)!]] : [])));
}

/** Rooms of another name than the model has read: those that nobody named are numbered by their places. */
function newNames(read: RawProject, { chambers }: RawProject): { renamed?: Record<string, string> } {
  const names = new Map(chambers.map(({ id, name }) => [id, name]));
  const renamed = read.chambers.flatMap(({ id, name }) => {
    const now = names.get(id) ?? name;
    return now === name ? [] : [[name, now] as const];
  });
  return renamed.length > 0 ? { renamed: Object.fromEntries(renamed) } : {};
}

function noteOf({ length: applied }: readonly EditOp[], changes: readonly EditChange[]): string {
  if (applied === 0) return 'Ничего не изменено.';
  if (changes.length === 0) return 'Ничего не изменилось: всё уже было так.';
  return 'Изменения уже видны в программе; пользователь может отменить их кнопкой в панели помощника.';
}

/** The edit as the editor knows it, or why it cannot be one. */
function opOf(edit: Edit, before: AssistantProjectPayload): EditOp | string {
  const {
    action = 'set',
    field,
    value,
    chamber,
    target,
    wall,
    name,
    kind,
    x,
    y,
    length,
    width,
    height,
  } = edit;
  const about = target === undefined ? {} : { target: String(target) };
  switch (action) {
    case 'add_chamber':
      return wall ? given({ op: action, chamber, wall, name }) : 'add_chamber: нужна стена wall.';
    case 'add_room':
      if (length === undefined || width === undefined) return 'add_room: нужны length и width, м.';
      return given({ op: action, kind, name, x, y, length, width, height });
    case 'place_room':
      return given({ op: action, chamber, x, y, length, width });
    case 'remove_chamber':
      return given({ op: action, chamber });
    case 'rename_chamber':
      return given({ op: action, chamber, value: textOf(value ?? name) });
    case 'kp': {
      if (!field) return 'kp: нужно field.';
      const { basis } = isRecord(before.kp) ? before.kp : {};
      const op = given({ op: action, field, value, ...about, at: new Date().toISOString(), basis });
      return unknownLine(before, op) ?? op;
    }
    default:
      if (!field || value === undefined) return 'set: нужны field и value.';
      if (!['string', 'number', 'boolean'].includes(typeof value)) {
        return 'set: value — число, строка или да/нет.';
      }
      return given({ op: action, field, value, chamber, ...about });
  }
}

/** The members of an edit that have a value. */
function given(op: PlainRecord): EditOp {
  return Object.fromEntries(Object.entries(op).filter(([, value]) => value !== undefined));
}

/** The edit with the id of its room in place of a name, a number or "the open one"; or why there is no such room. */
function withRoomId(read: RawProject, raw: RawProject, op: EditOp): EditOp | string {
  const isOfRoom =
    op.op === 'set' ? !Object.hasOwn(PROJECT_FIELDS, op.field!) : op.op !== 'kp' && op.op !== 'add_room';
  if (!isOfRoom) return op;
  try {
    return { ...op, chamber: roomId(read, raw, op.chamber) };
  } catch (error) {
    return (error as Error).message;
  }
}

/**
 * A name means the room that had it when the model read the project: an edit before this one may have numbered the rooms
 * anew. Only what these edits added or named themselves goes by its new name.
 */
function roomId(read: RawProject, raw: RawProject, asked: string | undefined): string {
  const meant = asked ? roomNamed(read, asked) : undefined;
  const isThere = (room: Chamber) => raw.chambers.some(({ id }) => id === room.id);
  if (meant && isThere(meant)) return meant.id;
  const names = `Помещения теперь: ${raw.chambers.map(({ name }) => name).join(', ')}.`;
  if (meant) throw new Error(`Помещение «${meant.name}» удалено этими же правками. ${names}`);
  const room = findChamber(raw, asked);
  const former = read.chambers.find(({ id }) => id === room.id);
  if (asked && former && former.name !== room.name && !room.named) {
    throw new Error(
      `Помещение «${room.name}» до этих правок называлось «${former.name}»: какое из них нужно? ${names}`,
    );
  }
  return room.id;
}

function roomNamed(project: RawProject, name: string): Chamber | undefined {
  try {
    return findChamber(project, name);
  } catch {
    return undefined;
  }
}

function editedPayload(
  before: AssistantProjectPayload,
  raw: RawProject,
  ops: readonly EditOp[],
): AssistantProjectPayload {
  // What an earlier edit of the turn has made out of date stays so.
  const hasOldPrices = before.cost_note !== undefined || ops.some(changesPrices);
  const calculation = hasOldPrices ? ' (расчёт тоже менялся: цифры КП обновятся в программе)' : '';
  return {
    ...projectSummary(raw.meta.name, workingRooms(raw)),
    cost: hasOldPrices ? null : before.cost,
    ...(hasOldPrices && {
      cost_note:
        'Стоимость изменится после правок: пересчитывается в программе. Попросите пользователя открыть «Стоимость и КП».',
    }),
    kp: before.kp
      ? {
          ...before.kp,
          after_edits_note: `Сводка КП выше — до правок этого ответа${calculation}; текущие настройки КП — settings_now.`,
          settings_now: raw.kp,
        }
      : null,
    raw,
  };
}

/** Whether an edit changes prices. Among those of the proposal only those of its lines do. */
function changesPrices({ op, field = '' }: EditOp): boolean {
  return op !== 'kp' || ['extra', 'line.hide', 'line.show'].includes(field);
}

/** How the needs of the rooms have changed. A room that the edits made has no value from before. */
function q0Changes(
  before: readonly ChamberSummary[],
  after: readonly ChamberSummary[],
  formerNames: ReadonlyMap<string, string>,
): object[] {
  const known = new Map(before.map(({ name, q0_kw }) => [name, q0_kw]));
  return after.flatMap(({ name, q0_kw }) => {
    if (q0_kw === undefined) return [];
    return [{ chamber: name, before: known.get(formerNames.get(name) ?? '') ?? null, after: q0_kw }];
  });
}
