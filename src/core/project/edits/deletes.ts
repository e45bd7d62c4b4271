// What a right click on an element of any picture or list can delete: what that would do, and doing it.
import { PANEL_ACCESSORIES } from '../../estimate/line.ts';
import { coolersToPositions, outdoorUnitSpot } from '../../placement/dragging.ts';
import { planWarehouse, type UnitPlan } from '../../placement/units.ts';
import type { ElementRef } from '../../plan/elementRef.ts';
import type { PlanRect } from '../../plan/rects.ts';
import { wallOwnership } from '../../plan/wallOwnership.ts';
import type { Chamber, ChamberInput, ProjectState, SurfaceId } from '../../records.ts';
import { type EquipmentPatch, editEquipment } from '../../refrigeration/equipment.ts';
import { removeDoor } from '../../room/doorEdits.ts';
import { doorsOf } from '../../room/doorTypes.ts';
import { isCooled } from '../../room/purpose.ts';
import { hasPanelRoof } from '../../room/roof.ts';
import { isWall, surfaceOf, surfaceText } from '../../room/surfaces.ts';
import { workingRooms } from '../workingRooms.ts';
import { hideLine } from './costEdits.ts';
import { editChamberInput } from './editInputs.ts';
import { withoutRoom } from './withoutRoom.ts';

/** What the menu says of a delete before it is done. */
export interface DeleteInfo {
  label: string;
  /** What else happens, and how to get it back. */
  note?: string;
  /** Why it cannot be deleted. */
  blocked?: string;
}

const GONE: DeleteInfo = { label: 'Удалить', blocked: 'Элемент уже удалён.' };
const NO_COLD = 'В камере нет холода.';
const TITLE_KEPT = 48;

export function deleteInfo(project: ProjectState, ref: ElementRef): DeleteInfo {
  if (ref.kind === 'line') return lineInfo(ref);
  const chamber = project.chambers.find(({ id }) => id === ref.id);
  if (!chamber) return GONE;
  const { name, input } = chamber;
  switch (ref.kind) {
    case 'chamber': {
      const label = `Удалить «${name}»`;
      if (project.chambers.length < 2) return { label, blocked: 'Это единственное помещение проекта.' };
      return {
        label,
        note: input.existingRoom ? 'существующее помещение' : 'со всех планов, из сметы и КП',
      };
    }
    case 'door': {
      const count = doorsOf(input).length;
      if (ref.i >= count) return { label: 'Удалить дверь', blocked: 'Двери уже нет.' };
      const label = `Удалить дверь Д${ref.i + 1} · ${name}`;
      const last =
        'последняя: своих дверей у помещения не останется; вернуть — «+ Добавить дверь» или Ctrl+Z';
      return { label, ...(count === 1 && { note: last }) };
    }
    case 'cooler': {
      if (!isCooled(input)) return { label: 'Удалить ВО', blocked: NO_COLD };
      const count = equipmentOnPlan(project, ref.id)?.plan.coolers.length ?? 0;
      if (ref.i >= Math.max(1, count)) return GONE;
      const label = `Удалить ВО${ref.i + 1} · ${name}`;
      return {
        label,
        note:
          count > 1
            ? `останется ВО: ${count - 1}`
            : 'последний ВО: камера станет без холода (уйдут агрегат и трасса)',
      };
    }
    case 'unit':
      if (!isCooled(input)) return { label: 'Удалить агрегат', blocked: NO_COLD };
      return {
        label: `Удалить агрегат · ${name}`,
        note: 'камера станет без холода: уйдут агрегат, ВО и трасса',
      };
    case 'condenser':
      return {
        label: `Удалить выносной конденсатор · ${name}`,
        note: 'агрегат встанет снаружи как ККБ со своим конденсатором',
      };
    case 'surface':
      return surfaceInfo(project.chambers, chamber, ref.s);
  }
}

/** The project without the element and a sentence about it, or the reason why it stays. */
export function applyDelete(
  project: ProjectState,
  ref: ElementRef,
): { state: ProjectState; note: string } | { error: string } {
  const { blocked } = deleteInfo(project, ref);
  if (blocked) return { error: blocked };
  if (ref.kind === 'line') {
    return {
      state: hideLine(project, ref.key),
      note: `Строка «${shortTitle(ref.title)}» убрана из сметы и КП.`,
    };
  }
  const { id } = ref;
  const { name, input } = project.chambers.find((chamber) => chamber.id === id)!;
  const edited = (note: string, change: (copy: ChamberInput) => void) => ({
    state: editChamberInput(project, id, change),
    note,
  });
  switch (ref.kind) {
    case 'chamber':
      return { state: withoutRoom(project, id), note: `Удалено «${name}».` };
    case 'door':
      return edited(`Удалена дверь Д${ref.i + 1} в «${name}».`, (copy) => removeDoor(copy, ref.i));
    case 'cooler': {
      const { plan, rect } = equipmentOnPlan(project, id) ?? {};
      if (!plan || !rect || plan.coolers.length < 2) {
        return edited(`«${name}» — без холода: последний ВО, агрегат и трасса удалены.`, dropCold);
      }
      const coolers = coolersToPositions(plan).filter((_, i) => i !== ref.i);
      const patch = { coolers, evaporators: coolers.length, outdoorUnit: unitNow(input, plan, rect) };
      const note = `Удалён ВО${ref.i + 1} в «${name}», осталось ${coolers.length}.`;
      return edited(note, (copy) => setEquipment(copy, patch));
    }
    case 'unit':
      return edited(`«${name}» — без холода: агрегат, ВО и трасса удалены.`, dropCold);
    case 'condenser':
      return edited(`«${name}»: выносной конденсатор удалён, агрегат — ККБ снаружи.`, (copy) =>
        setEquipment(copy, { unitPlace: 'outdoor', outdoorUnit: undefined, condenserSpot: undefined }),
      );
    case 'surface': {
      const surface = surfaceName(input, ref.s);
      const gone = surface === 'потолок' || surface === 'пол' ? 'убран' : 'убрана';
      return edited(`«${name}»: ${surface} ${gone} из раскроя, сметы и КП.`, (copy) => {
        copy.panelsOff = [...new Set([...(copy.panelsOff ?? []), ref.s])];
      });
    }
  }
}

/** Puts a surface back into the panel cut and the estimate. */
export function restoreSurface(project: ProjectState, id: string, surface: SurfaceId): ProjectState {
  return editChamberInput(project, id, (input) => {
    const left = (input.panelsOff ?? []).filter((one) => one !== surface);
    if (left.length > 0) input.panelsOff = left;
    else delete input.panelsOff;
  });
}

/** A room without coolers, unit and pipes. Its regime stays, should it be cooled again. */
export function dropCold(input: ChamberInput): void {
  setEquipment(input, {
    cooler: { ...input.equipment?.cooler, purpose: 'none' },
    coolers: undefined,
    evaporators: undefined,
    outdoorUnit: undefined,
    condenserSpot: undefined,
  });
}

function setEquipment(input: ChamberInput, patch: EquipmentPatch): void {
  input.equipment = editEquipment(input.equipment, patch);
}

/**
 * The place of the unit, to be kept: it must not follow from the number of coolers any more. In a machine room it never
 * did.
 */
function unitNow({ equipment }: ChamberInput, plan: UnitPlan, rect: PlanRect) {
  return equipment?.outdoorUnit ?? (plan.machine ? undefined : outdoorUnitSpot(plan, rect));
}

/** The equipment of a room as the pictures show it. */
function equipmentOnPlan(project: ProjectState, id: string): { plan: UnitPlan; rect: PlanRect } | undefined {
  const { plans, places } = planWarehouse(workingRooms(project));
  const plan = plans.find(({ chamberId }) => chamberId === id);
  const rect = places.find((place) => place.id === id);
  return plan && rect && { plan, rect };
}

function lineInfo({ key, title }: { key: string; title: string }): DeleteInfo {
  if (key === PANEL_ACCESSORIES) {
    const blocked = 'Доборные элементы считаются процентом от панелей — задайте 0 % в «Наценки и работы».';
    return { label: 'Удалить строку', blocked };
  }
  return {
    label: `Удалить «${shortTitle(title)}» из сметы и КП`,
    note: 'вернуть — в списке «Убраны» или Ctrl+Z',
  };
}

function surfaceInfo(chambers: readonly Chamber[], { id, name, input }: Chamber, s: SurfaceId): DeleteInfo {
  const surface = surfaceName(input, s)
    .replace(/^стена/, 'стену')
    .replace(/^кровля/, 'кровлю');
  const label = `Убрать ${surface} · ${name} из раскроя и сметы`;
  const blocked = surfaceBlocked(chambers, id, input, s);
  if (blocked) return { label, blocked };
  return { label, note: 'в тепловом балансе остаётся; вернуть — на экране «Панели» или Ctrl+Z' };
}

function surfaceBlocked(
  chambers: readonly Chamber[],
  id: string,
  input: ChamberInput,
  s: SurfaceId,
): string | undefined {
  if (input.existingRoom) return 'Существующее помещение: его панели и так не в смете.';
  if (input.panelsOff?.includes(s)) return 'Уже убрано — вернуть на экране «Панели».';
  if (surfaceOf(input, s)?.noPanels) return 'Стена существующего здания: панелей на ней нет.';
  if (s === 'floor' && !input.panels?.floorPanels) return 'Пол не из панелей.';
  if (!isWall(s)) return undefined;
  const { skip, walls } = wallOwnership(chambers, id);
  if (!skip.includes(s)) return undefined;
  // On the walls of the room around it an inner room has no panels of its own either.
  const names = walls[s]?.taken.map((span) => span.name) ?? [input.inside?.name ?? ''];
  const builders = [...new Set(names)].map((name) => `«${name}»`).join(', ');
  return `Панели этой стены ставит ${builders} — уберите стену там.`;
}

/** The name of a surface within a sentence: "стена А", "кровля". */
export function surfaceName(input: ChamberInput, s: SurfaceId): string {
  if (s === 'ceiling' && hasPanelRoof(input)) return 'кровля';
  return surfaceText(s);
}

function shortTitle(title: string): string {
  return title.length > TITLE_KEPT ? `${title.slice(0, TITLE_KEPT - 2)}…` : title;
}
