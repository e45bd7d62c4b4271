// The line at the foot of the plan: what is going on there, or what a click would do next.
import type { RoomKind } from '../../../core/plan/roomOperations.ts';
import { formatSize } from '../../../core/project/edits/planEdits.ts';
import { type ObjectType, objectTypeId, objectTypeOf } from '../../../core/project/objectTypes.ts';
import { type PlacementPreview, planOf, roomOf } from '../../../core/project/planSpace.ts';
import type { ProjectState } from '../../../core/records.ts';
import { WALL_LETTERS } from '../../../core/room/surfaces.ts';
import type { PlanGesture } from './gestures.ts';
import { type PlanHit, WALL_OF_SIDE } from './hitTest.ts';
import { addKindTitle, type RoomSize } from './roomKinds.ts';

/**
 * Words the one line of help or feedback for the plan from a snapshot of its state. The first of
 * these that is present decides: a gesture, a room being added, a thing under the pointer; with
 * none of them, a hint for the next step is chosen from the project. Each case has its own helper,
 * which gets the object type or a lookup of room names where its wording needs them. Nothing is
 * kept or changed here.
 */
interface Adding {
  kind: RoomKind;
  size: RoomSize;
  /** The arrows have taken it where it is. */
  isByKeys: boolean;
}

export interface PlanSituation {
  project: ProjectState;
  gesture?: PlanGesture | undefined;
  /** The kind of room that the next click adds, and its usual size. */
  adding?: Adding | undefined;
  /**
   * Absent, it counts as a spot that is not ok: the text then gives the usual size and speaks of
   * the nearest wall.
   */
  preview?: PlacementPreview | undefined;
  hover?: PlanHit | undefined;
  isBuildingSelected: boolean;
}

export function statusText(situation: PlanSituation): string {
  const { project, gesture, adding, preview, hover } = situation;
  const type = objectTypeOf(objectTypeId(project.meta));
  // An id that the plan does not hold gives empty quotes, not an error.
  const nameOf = (id: string) => `«${roomOf(planOf(project), id)?.name ?? ''}»`;
  // Comes before `adding` because a new room is drawn while its kind is still chosen: its growing
  // size then replaces the hint about a click.
  if (gesture) return gestureText(gesture, nameOf, type);
  if (adding) return addingText(adding, preview, type);
  if (hover) return hoverText(hover, nameOf);
  return nextStepText(situation, type);
}

function gestureText(gesture: PlanGesture, nameOf: (id: string) => string, type: ObjectType): string {
  switch (gesture.kind) {
    case 'move':
      return `Перенос ${nameOf(gesture.id)}: упирается в соседей и стены здания, края прилипают к стенам и осям. Esc — отменить.`;
    case 'resize':
      return `${nameOf(gesture.id)}: ${formatSize(gesture.r)}. Стена упирается в соседей. Esc — отменить.`;
    case 'building':
      return `Здание: ${formatSize(gesture.frame)} — оси перестраиваются по шагу колонн. Esc — отменить.`;
    case 'draw':
      if (gesture.blocked) return 'Здесь уже помещение — начните в свободном месте.';
      return `Новое помещение «${addKindTitle(gesture.room, type).long}»: ${formatSize(gesture.r)}.`;
  }
}

function addingText(
  { kind, size, isByKeys }: Adding,
  preview: PlacementPreview | undefined,
  type: ObjectType,
): string {
  const { ok = false, under, resized, rotated } = preview ?? {};
  // The preview's size may differ from the usual one, as when the room is fitted to a gap, but it
  // counts only where the preview is ok.
  const room = `«${addKindTitle(kind, type).long}» ${formatSize(ok && preview ? preview.r : size)}`;
  if (isByKeys) return `Стрелки — место, Enter — поставить ${room}. Пробел — повернуть, Esc — отмена.`;
  const click = () => {
    // With `under` set and neither flag, the room goes to a wall as usual. With `ok` but no
    // `under` it goes to the nearest free place; if both flags are set, the changed size is named
    // and the turn is not.
    if (!ok || (under && !rotated && !resized)) {
      return `Щёлкните на плане — встанет ${room} вплотную к ближайшей стене`;
    }
    if (!under) return `Щёлкните — ${room} встанет в ближайшее свободное место`;
    if (resized) return `Щёлкните — ${room} встанет в просвет (размер — по просвету)`;
    return `Щёлкните — ${room} встанет в просвет повёрнутым`;
  };
  return `${click()}, или растяните прямоугольник. Пробел — повернуть, Esc — отмена.`;
}

function hoverText(hover: PlanHit, nameOf: (id: string) => string): string {
  if (hover.kind === 'bedge') {
    return 'Потяните стену здания, чтобы изменить его размер; оси перестроятся сами.';
  }
  const name = nameOf(hover.id);
  if (hover.kind === 'room') {
    return `Перетащите ${name} — встанет вплотную к соседу. Щелчок по размеру — ввести число.`;
  }
  const [side] = hover.sides;
  // Two sides mean a corner. An empty list is worded the same way, which also leaves `side`
  // defined for the lookups below.
  if (hover.sides.length > 1 || !side) return `Потяните угол ${name}.`;
  const size = side === 'left' || side === 'right' ? 'длину' : 'ширину';
  return `Потяните стену ${WALL_LETTERS[WALL_OF_SIDE[side]]} ${name}, чтобы изменить ${size}.`;
}

/** The text while nothing is under the pointer: what a beginner would do now, later the keys. */
function nextStepText({ project, isBuildingSelected }: PlanSituation, type: ObjectType): string {
  const { site, chambers } = project;
  const hasBuilding = site?.kind === 'reconstruction';
  // With the building selected, a single-room type goes on to the general hints below.
  if (type.single && !isBuildingSelected) {
    return hasBuilding
      ? 'Камера в здании: размеры — слева или потяните её стены; место в здании — перетащите. Здание — кнопка «Здание…» сверху.'
      : 'Размеры камеры — слева или потяните её стены.';
  }
  // Only for exactly one chamber: with none, or from the second on, the line about the keys is
  // shown.
  if (chambers.length === 1 && site?.kind === 'new') {
    return type.noCold
      ? 'Дальше: размеры здания — слева или потяните его стены. Перегородки и другие помещения — «+ Помещение» и щелчок у нужной стены.'
      : 'Дальше: размеры камеры — слева или потяните её стены. Следующая — «+ Камера» и щелчок у нужной стены: прилипнет вплотную.';
  }
  if (chambers.length === 1 && hasBuilding && !isBuildingSelected) {
    return 'Дальше: помещения здания — «+ Существующее», «+ Коридор», «+ Агрегатная»: щелчок у стены или рамка мышью.';
  }
  return 'Колесо — масштаб · зажатое колесо или ЛКМ по пустому — сдвиг · 2× колесо — показать всё · Delete — удалить · Esc — отмена';
}
