// Changing a project by name: one value of a room or of the project with all that follows from it, whole rooms,
// the proposal. The assistant changes projects this way, and the editor repeats what it did.
//
// An edit returns a new state and leaves the one it was given as it was; rooms that it does not touch keep
// their records. A refusal is an error with the text for the user.
import { initialBuild } from '../../construction/buildSettings.ts';
import { findCity } from '../../data/ru/climate.ts';
import { warehouseEstimate } from '../../estimate/warehouseEstimate.ts';
import { copyRecord, textOf } from '../../plainRecords.ts';
import { syncLinks } from '../../plan/links.ts';
import { applyKpEdit } from '../../proposal/kpEdits.ts';
import { type SoldScope, soldScope } from '../../proposal/soldScope.ts';
import type { CalcMethod, ChamberInput, SurfaceId } from '../../records.ts';
import { doorsOf } from '../../room/doorTypes.ts';
import { followsSameInsulation, sameInsulationSource } from '../../room/sameInsulation.ts';
import { SURFACE_IDS, SURFACE_LABELS } from '../../room/surfaces.ts';
import { relayoutIfChanged } from '../history.ts';
import { workingRooms } from '../workingRooms.ts';
import { type EditChange, type EditOp, type EditResult, type EditState, findChamber } from './editState.ts';
import { checkValue, type FieldKind, fmtV, numberIn } from './fieldKinds.ts';
import { CHAMBER_FIELDS, type FieldSpec, METHODS, PROJECT_FIELDS, SURFACE_ALIASES } from './fieldTable.ts';
import { findProduct } from './findProduct.ts';
import { pickCity } from './projectCity.ts';
import { ROOM_EDITS } from './roomEdits.ts';

export interface EditBatchResult {
  /** The project after all edits that succeeded. */
  state: EditState;
  changes: EditChange[];
  /** What was refused: the place in the list, from 0, and the reason. */
  errors: { index: number; error: string }[];
  /** The edits that succeeded, as they were applied. */
  ops: EditOp[];
}

export function applyEdit(state: EditState, op: EditOp): EditResult {
  if (op.op === 'kp') return editProposal(state, op);
  const editRoom = ROOM_EDITS.get(op.op);
  if (editRoom) return editRoom(state, op);
  const field = textOf(op.field);
  if (Object.hasOwn(PROJECT_FIELDS, field)) return editProject(state, op, field);
  if (Object.hasOwn(CHAMBER_FIELDS, field)) return editChamber(state, op, field);
  const chamberFields = Object.keys(CHAMBER_FIELDS).join(', ');
  const projectFields = Object.keys(PROJECT_FIELDS).join(', ');
  throw new Error(`Нет поля «${field}». Поля камеры: ${chamberFields}; поля проекта: ${projectFields}.`);
}

/** Makes one edit after another, each on what the ones before it left; a refused one changes nothing. */
export function applyEdits(state: EditState, ops: readonly EditOp[]): EditBatchResult {
  const batch: EditBatchResult = { state, changes: [], errors: [], ops: [] };
  for (const [index, op] of ops.entries()) {
    try {
      const result = applyEdit(batch.state, op);
      batch.state = relayoutIfChanged(batch.state, result.state);
      batch.changes.push(...result.changes);
      batch.ops.push(result.op);
    } catch (error) {
      batch.errors.push({ index, error: error instanceof Error ? error.message : String(error) });
    }
  }
  return batch;
}

/**
 * Changes of one room with the number that it had before a list of edits: one of them may have given that to another
 * room. `now` is the project right before the changes.
 */
export function withFormerName(
  changes: readonly EditChange[],
  id: string | undefined,
  now: Pick<EditState, 'chambers'>,
  former: Pick<EditState, 'chambers'>,
): readonly EditChange[] {
  const [room, before] = [now, former].map(({ chambers }) => chambers.find((one) => one.id === id));
  if (!room || !before || room.named) return changes;
  return changes.map((change) =>
    change.chamber === room.name ? { ...change, chamber: before.name } : change,
  );
}

/** The surfaces that a target names. */
export function surfaces(target: string | undefined): readonly SurfaceId[] {
  const text = textOf(target);
  if (text === '') {
    throw new Error('Укажите target: wallA, wallB, wallC, wallD, ceiling, floor, walls (все стены) или all.');
  }
  const wanted = text.trim();
  const exact = SURFACE_IDS.filter((id) => id === wanted);
  const named = SURFACE_ALIASES.get(wanted.toLowerCase().replace(/^стена\s+/, ''));
  if (exact.length > 0) return exact;
  if (named) return named;
  throw new Error(
    `Нет поверхности «${text}». Возможные: wallA, wallB, wallC, wallD, ceiling, floor, walls, all.`,
  );
}

/** What can be edited, for the assistant. */
export function fieldsHelp(): string {
  const targets = {
    surface: '; target: wallA|wallB|wallC|wallD|ceiling|floor|walls|all',
    door: '; target: номер двери (по умолчанию 1)',
  };
  const line = ([key, { title, kind }]: [string, Pick<FieldSpec, 'title' | 'kind'>]) =>
    `- ${key}: ${title}; ${kindText(kind)}`;
  const chamberLines = Object.entries(CHAMBER_FIELDS).map(([key, spec]) => {
    const more =
      key === 'product' ? ' (название или ключ справочника; подставляет рекомендованный режим хранения)' : '';
    return line([key, spec]) + (spec.target ? targets[spec.target] : '') + more;
  });
  return [
    'Поля камеры:',
    ...chamberLines,
    'Поля проекта (chamber не нужен):',
    ...Object.entries(PROJECT_FIELDS).map(line),
  ].join('\n');
}

function kindText(kind: FieldKind): string {
  if (kind.type === 'number') return `число ${kind.min}…${kind.max}`;
  if (kind.type === 'boolean') return 'да/нет';
  if (kind.type === 'text') return 'текст';
  const choices = Object.entries(kind.values);
  if (choices.length > 12) return 'название из списка';
  return choices.map(([key, title]) => (key === title ? key : `${key}=${title}`)).join(' | ');
}

function editProposal(state: EditState, op: EditOp): EditResult {
  const field = textOf(op.field);
  const { kp, changes, id } = applyKpEdit(state.kp, { ...op, field }, () => scopeOf(state));
  if (field.startsWith('pitch.') && field !== 'pitch.reset' && kp.pitch) {
    const { at, basis } = op;
    Object.assign(kp.pitch, { by: 'ai' }, at !== undefined && { at }, basis !== undefined && { basis });
  }
  return { state: { ...state, kp }, changes, op: id === undefined ? op : { ...op, id } };
}

/** What the object sells. No price is asked for. */
function scopeOf(state: EditState): SoldScope {
  const { build, kp } = state;
  const rooms = workingRooms(state);
  const noPrices = { memory: {}, now: new Date(0) };
  const { bom } = warehouseEstimate(rooms, undefined, { suppliers: [], items: [] }, build, noPrices);
  return soldScope(rooms, build, bom, kp);
}

function editProject(state: EditState, op: EditOp, field: string): EditResult {
  const { title, kind } = PROJECT_FIELDS[field]!;
  const value = String(checkValue(kind, op.value));
  const done = (next: Partial<EditState>, from: string, to: string): EditResult => ({
    state: { ...state, ...next },
    changes: [{ field: title, from, to }],
    op,
  });
  if (field === 'city') {
    const city = findCity(value);
    if (!city) throw new Error(`Города «${value}» нет в справочнике (СП 131). Уточните название.`);
    const { region } = state.chambers[0]!.input.climate;
    const build = state.build ?? initialBuild(region);
    const next = pickCity(state.chambers, build, city.name);
    const { tOutside, rhOutside } = next.chambers[0]!.input.climate;
    return done(next, region, `${city.name}: tнар ${fmtV(tOutside)} °C, φ ${fmtV(rhOutside)} %`);
  }
  if (field === 'method') {
    const method = value as CalcMethod;
    const before = state.chambers[0]!.input.method ?? 'modern';
    const chambers = state.chambers.map((room) => ({ ...room, input: { ...room.input, method } }));
    return done({ chambers }, METHODS[before], METHODS[method]);
  }
  const key = field === 'meta.name' ? 'name' : 'customer';
  return done({ meta: { ...state.meta, [key]: value } }, fmtV(state.meta[key]), value);
}

function editChamber(state: EditState, op: EditOp, field: string): EditResult {
  const spec = CHAMBER_FIELDS[field]!;
  const room = findChamber(state, op.chamber);
  const value = field === 'product' ? findProduct(textOf(op.value)).key : checkValue(spec.kind, op.value);
  const input = copyRecord(room.input);
  const changes: EditChange[] = [];
  const report = (title: string, from: unknown, to: unknown) =>
    changes.push({ chamber: room.name, field: title, from: fmtV(from), to: fmtV(to) });
  for (const { index, label } of targetsOf(input, op, field, value)) {
    const old = spec.get(input, index);
    const before = airOf(input);
    spec.set(input, value, index);
    report(label, old, spec.get(input, index));
    for (const [key, was] of Object.entries(before)) {
      const is = airOf(input)[key];
      if (key !== field && was !== undefined && is !== was) report(CHAMBER_FIELDS[key]!.title, was, is);
    }
  }
  const chambers = syncLinks(state.chambers.map((one) => (one === room ? { ...room, input } : one)));
  return {
    state: { ...state, chambers },
    // Choosing the same product again restores its regime, so it is told even without a difference.
    changes: changes.filter(
      ({ field: title, from, to }) => from !== to || title === CHAMBER_FIELDS.product!.title,
    ),
    op,
  };
}

/** Values that a change of other fields may change too, by the field that holds them. */
function airOf({ room, products }: ChamberInput): Record<string, number | undefined> {
  return { 'room.tRoom': room.tRoom, 'room.rhRoom': room.rhRoom, 'product.tOut': products[0]?.tOut };
}

interface Target {
  index: number;
  label: string;
}

function targetsOf(input: ChamberInput, op: EditOp, field: string, value: unknown): Target[] {
  const { title, target } = CHAMBER_FIELDS[field]!;
  if (target === 'door') return [doorTarget(input, op.target, title)];
  if (!target) return [{ index: 0, label: title }];
  const indices = surfaces(op.target)
    .map((id) => input.surfaces.findIndex((surface) => surface.id === id))
    .filter((index) => index >= 0);
  refuseDerived(input, indices, field, value);
  return indices.map((index) => ({ index, label: `${labelOf(input, index)}: ${title}` }));
}

/** Refuses what the plan would take back at once, before anything is set. */
function refuseDerived(input: ChamberInput, indices: readonly number[], field: string, value: unknown): void {
  const labels = (those: readonly number[]) => those.map((index) => labelOf(input, index)).join(', ');
  const surfaceAt = (index: number) => input.surfaces[index]!;
  if (field === 'surface.adjacency' || field === 'surface.tOutside') {
    const linked = indices.filter((index) => surfaceAt(index).adjacentChamberId || surfaceAt(index).inHost);
    if (linked.length > 0) {
      throw new Error(
        `${labels(linked)}: смежная камера проекта, температура берётся из её режима. Связи камер меняются в интерфейсе.`,
      );
    }
    if (value === 'ground' && indices.some((index) => surfaceAt(index).id !== 'floor')) {
      throw new Error('Грунт может быть только под полом.');
    }
  }
  const source = sameInsulationSource(input);
  if (field === 'surface.insulationMm' && source && !indices.includes(input.surfaces.indexOf(source))) {
    const following = indices.filter((index) => followsSameInsulation(input, surfaceAt(index)));
    if (following.length > 0) {
      throw new Error(
        `${labels(following)}: в камере одна толщина изоляции на все панели, её задаёт «${SURFACE_LABELS[source.id]}».`,
      );
    }
  }
}

function doorTarget(input: ChamberInput, target: string | undefined, title: string): Target {
  const count = doorsOf(input).length;
  if (count === 0) {
    throw new Error(
      'У помещения нет своих дверей (коридор, тамбур): сначала верните дверь — поле noDoors = false (в интерфейсе «+ Добавить дверь»).',
    );
  }
  const number = textOf(target) === '' ? 1 : numberIn(target);
  if (number === undefined || !Number.isInteger(number) || number < 1 || number > count) {
    throw new Error(`Нет двери №${target}: в камере ${count} двер(ь/и), target — номер от 1.`);
  }
  return { index: number - 1, label: count > 1 ? `Дверь ${number}: ${title}` : title };
}

function labelOf({ surfaces: all }: ChamberInput, index: number): string {
  return SURFACE_LABELS[all[index]!.id];
}
