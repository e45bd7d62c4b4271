// A new project from the few answers that the user gives for it.
import { DEFAULT_BUILD } from '../construction/buildSettings.ts';
import { findCity } from '../data/ru/climate.ts';
import { copyRecord, isEqualRecord } from '../plainRecords.ts';
import { DEFAULT_SITE_BUILDING } from '../plan/building.ts';
import { companyKp } from '../proposal/kpDefaults.ts';
import type {
  AnyChamber,
  Chamber,
  ChamberInput,
  ObjectTypeId,
  ProjectCost,
  ProjectState,
  Site,
  SiteBuilding,
  SiteKind,
} from '../records.ts';
import { editInputs } from './edits/editInputs.ts';
import { pickCity } from './edits/projectCity.ts';
import { newProject, newProjectCost, PROJECT_STATUSES } from './file/projectFile.ts';
import { objectTypeOf, roomsEnd, withoutCold } from './objectTypes.ts';

export interface NewProjectForm {
  name: string;
  city: string;
  customer: string;
  /** Kind of a warehouse's site; the other types say by themselves where they stand. */
  kind: SiteKind;
  type: ObjectTypeId;
}

export const EMPTY_FORM: Readonly<NewProjectForm> = {
  name: '',
  city: '',
  customer: '',
  kind: 'new',
  type: 'warehouse',
};

/** What keeps the form from becoming a project. `names` are those of the projects there are. */
export function validateNewProject(
  { name, city }: NewProjectForm,
  names: readonly string[],
): { name?: string; city?: string } {
  const key = (text: string) => text.trim().toLowerCase();
  const errors: { name?: string; city?: string } = {};
  if (name.trim() === '') errors.name = 'Введите название проекта.';
  else if (names.some((taken) => key(taken) === key(name))) {
    errors.name = 'Проект с таким названием уже есть.';
  }
  if (!findCity(city)) errors.city = 'Выберите город из списка.';
  return errors;
}

/** The new project with the firm's terms and markups; without them the usual ones hold. */
export function projectFromWizard(
  form: NewProjectForm,
  { settings, kp }: ProjectCost = newProjectCost(),
): ProjectState {
  const type = objectTypeOf(form.type);
  const blank = newProject();
  const rooms = type.noCold ? withoutCold(blank.chambers).map(asStore) : blank.chambers;
  const { chambers, build } = pickCity(rooms, copyRecord(DEFAULT_BUILD), form.city);
  const site = siteOf(form, chambers);
  return {
    ...blank,
    meta: {
      ...blank.meta,
      name: form.name.trim(),
      customer: form.customer.trim(),
      status: PROJECT_STATUSES[0]!,
      objectType: type.id,
    },
    chambers: site.kind === 'reconstruction' ? editInputs(chambers, () => true, openIntoHall) : chambers,
    build: type.build ? { ...build, enabled: true } : build,
    site,
    // Without remembered prices it would be taken for a project of before, which has older articles.
    cost: { settings, choices: {}, remembered: {}, kp: companyKp(kp) },
  };
}

/** Whether nobody has done anything in the project yet, also in one that an older program has begun. */
export function isBlankProject({ meta, chambers, site }: ProjectState): boolean {
  const blank = newProject();
  // Older programs did not note where a door was made.
  const withoutHome = ({ input, ...room }: Chamber) => {
    const { home: _, ...door } = input.door;
    return { ...room, input: { ...input, door } };
  };
  return (
    meta.name === blank.meta.name &&
    meta.customer === '' &&
    site === undefined &&
    isEqualRecord(chambers.map(withoutHome), blank.chambers.map(withoutHome))
  );
}

function asStore(room: Chamber): Chamber {
  return { ...room, name: 'Склад', named: true };
}

/** The first room stands in a corner of the old building: through walls А and Б its door would lead to the street. */
function openIntoHall({ door }: ChamberInput): void {
  Object.assign(door, { wall: 'wallD', home: { ...door.home, wall: 'wallD' } });
}

function siteOf({ type, kind }: NewProjectForm, chambers: readonly Chamber[]): Site {
  if (type === 'inside') return { kind: 'reconstruction', building: insideBuilding(chambers) };
  if (type === 'warehouse' && kind === 'reconstruction') {
    return { kind, building: copyRecord(DEFAULT_SITE_BUILDING) };
  }
  return { kind: 'new' };
}

/** A hall with 6 m to spare beyond the rooms, and no column in it. */
function insideBuilding(chambers: readonly AnyChamber[]): SiteBuilding {
  const building: SiteBuilding = copyRecord(DEFAULT_SITE_BUILDING);
  const end = roomsEnd(chambers);
  if (!end) return building;
  const length = Math.ceil(end.x + 6 - 1e-9);
  const width = Math.ceil(end.y + 6 - 1e-9);
  return { ...building, length, width, stepX: length, stepY: width };
}
