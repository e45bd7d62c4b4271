// What a project is about: one chamber or a whole warehouse, in a building or in the open, with cold or without.
import { copyRecord } from '../plainRecords.ts';
import { moveAll } from '../plan/anchoring.ts';
import { DEFAULT_SITE_BUILDING } from '../plan/building.ts';
import { absoluteRects } from '../plan/places.ts';
import { rightOf, topOf } from '../plan/rects.ts';
import type {
  AnyChamber,
  Chamber,
  ObjectTypeId,
  ProjectMeta,
  ProjectState,
  Site,
  SiteBuilding,
  SiteKind,
} from '../records.ts';
import { isCooled } from '../room/purpose.ts';
import { roundUp } from '../text/numbers.ts';
import { editInputs } from './edits/editInputs.ts';
import { toggleCooled } from './edits/regimeSetters.ts';

/** The steps of work in the editor, in their order. */
export type StageId = 'layout' | 'mode' | 'storage' | 'envelope' | 'equip' | 'build' | 'cost';

export interface ObjectType {
  id: ObjectTypeId;
  /** Kind of a new project's site. */
  site: SiteKind;
  /** The construction part is switched on from the start. */
  build: boolean;
  /** The project is one room. */
  single: boolean;
  /** Kinds of rooms that can be added. */
  add: readonly ('chamber' | 'existing' | 'corridor' | 'machine')[];
  /** No room is cooled. */
  noCold: boolean;
  /** What the editor offers. */
  stages: readonly StageId[];
}

const ALL_STAGES: readonly StageId[] = ['layout', 'mode', 'storage', 'envelope', 'equip', 'build', 'cost'];

const WAREHOUSE: ObjectType = {
  id: 'warehouse',
  site: 'new',
  build: false,
  single: false,
  add: ['chamber', 'existing', 'corridor', 'machine'],
  noCold: false,
  stages: ALL_STAGES,
};

/** Types of objects in the order in which they are offered. */
export const OBJECT_TYPES: readonly ObjectType[] = [
  {
    id: 'inside',
    site: 'reconstruction',
    build: false,
    single: true,
    add: [],
    noCold: false,
    stages: ALL_STAGES.filter((stage) => stage !== 'build'),
  },
  { id: 'outdoor', site: 'new', build: true, single: true, add: [], noCold: false, stages: ALL_STAGES },
  WAREHOUSE,
  {
    id: 'dry',
    site: 'new',
    build: true,
    single: false,
    add: ['chamber', 'existing', 'corridor'],
    noCold: true,
    stages: ['layout', 'envelope', 'build', 'cost'],
  },
];

/** A project without a type, or with one that this version does not know, is a warehouse. */
export function objectTypeOf(id: string | undefined): ObjectType {
  return OBJECT_TYPES.find((type) => type.id === id) ?? WAREHOUSE;
}

export function objectTypeId({ objectType }: Pick<ProjectMeta, 'objectType'>): ObjectTypeId {
  return objectTypeOf(objectType).id;
}

/** Whether the construction part goes into the estimate, and the object has its stage. */
export function isBuilt({
  build,
  meta,
}: Pick<ProjectState, 'build'> & { meta: Pick<ProjectMeta, 'objectType'> }): boolean {
  return build?.enabled === true && objectTypeOf(objectTypeId(meta)).stages.includes('build');
}

/** The project as another type. Its rooms and prices stay; `typeChangeText` says what does not. */
export function changeObjectType(project: ProjectState, id: ObjectTypeId): ProjectState {
  const { meta, build } = project;
  if (objectTypeId(meta) === id) return project;
  const type = objectTypeOf(id);
  const isEntering = id === 'inside' && project.site?.kind !== 'reconstruction';
  const chambers = isEntering ? behindAxes(project.chambers) : project.chambers;
  const site = siteFor(type, { ...project, chambers });
  const enabled = type.stages.includes('build') && (type.build || build?.enabled === true);
  return {
    ...project,
    meta: { ...meta, objectType: id },
    chambers: type.noCold ? withoutCold(chambers) : chambers,
    ...(build && { build: build.enabled === enabled ? build : { ...build, enabled } }),
    ...(site && { site }),
  };
}

/** What another type has changed beside the stages that are offered, in one sentence; nothing when it changed nothing. */
export function typeChangeText(before: ProjectState, after: ProjectState): string | undefined {
  const [hadCold, hasCold] = [before, after].map(({ chambers }) =>
    chambers.some(({ input }) => isCooled(input)),
  );
  const [wasBuilt, built] = [before, after].map(isBuilt);
  const [wasInside, inside] = [before, after].map(({ site }) => site?.kind === 'reconstruction');
  const changes = [
    hadCold && !hasCold && 'помещения теперь без холода',
    !hasCold &&
      objectTypeOf(before.meta.objectType).noCold &&
      'помещения остались без холода (он включается в карточке помещения, «Что это»)',
    !wasBuilt && built && 'строительная часть вошла в смету',
    wasBuilt && !built && 'строительной части в смете больше нет',
    !wasInside && inside && 'камеры стоят в существующем здании',
    wasInside && !inside && 'камеры стоят на улице',
  ].filter((change) => change !== false);
  return changes.length > 0 ? `Тип объекта изменён: ${changes.join(', ')}.` : undefined;
}

/** The rooms without cooling; the same list when no room of it was cooled. Existing rooms stay as they are. */
export function withoutCold(chambers: Chamber[]): Chamber[] {
  if (!chambers.some(({ input }) => isCooled(input))) return chambers;
  return editInputs(
    chambers,
    ({ input }) => isCooled(input),
    (input) => toggleCooled(input, false),
  );
}

/** How far the rooms reach from the plan's origin; nothing without rooms. */
export function roomsEnd(chambers: readonly AnyChamber[]): { x: number; y: number } | undefined {
  const rects = [...absoluteRects(chambers).values()];
  if (rects.length === 0) return undefined;
  return { x: Math.max(...rects.map(rightOf)), y: Math.max(...rects.map(topOf)) };
}

/** The rooms on that side of the axes 1 and А on which the building stands. */
export function behindAxes(chambers: Chamber[]): Chamber[] {
  const rects = [...absoluteRects(chambers).values()];
  const [x0, y0] = [Math.min(0, ...rects.map(({ x }) => x)), Math.min(0, ...rects.map(({ y }) => y))];
  return moveAll(chambers, -x0, -y0);
}

function siteFor({ id }: ObjectType, { site, chambers }: ProjectState): Site | undefined {
  const isInBuilding = site?.kind === 'reconstruction';
  if (id === 'inside' && !isInBuilding) {
    return { kind: 'reconstruction', building: hallAround(chambers, site?.building) };
  }
  if (id === 'outdoor' && isInBuilding) return { ...site, kind: 'new' };
  return site;
}

/** The building, longer and wider where the rooms would not fit in with a metre to spare. */
function hallAround(chambers: readonly Chamber[], known: SiteBuilding | undefined): SiteBuilding {
  const building: SiteBuilding = copyRecord(known ?? DEFAULT_SITE_BUILDING);
  const end = roomsEnd(chambers);
  if (!end) return building;
  const wholeSteps = (reach: number, step: number) => roundUp(reach + 1, step > 0 ? step : USUAL_STEP_M);
  building.length = Math.max(building.length, wholeSteps(end.x, building.stepX));
  building.width = Math.max(building.width, wholeSteps(end.y, building.stepY));
  return building;
}

const USUAL_STEP_M = 6;
