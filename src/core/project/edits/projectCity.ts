import { findCity } from '../../data/ru/climate.ts';
import { syncLinks } from '../../plan/links.ts';
import type { BuildSettings, Chamber, ProjectState } from '../../records.ts';
import { applyCity } from '../../room/buildCity.ts';
import { setOutdoorAir } from '../../room/outdoorAir.ts';
import { buildOf } from './buildEdits.ts';

/** The object in another city: the air outside all rooms, and the loads of the construction part. */
export function pickCity(
  chambers: readonly Chamber[],
  build: BuildSettings,
  name: string,
): { chambers: Chamber[]; build: BuildSettings } {
  const city = findCity(name);
  const air = city && { tOutside: city.tSummer, rhOutside: city.rhSummer };
  const next = { region: city?.name ?? name, ...air };
  return { chambers: syncLinks(setOutdoorAir(chambers, next)), build: applyCity(build, name) };
}

export function setProjectCity(project: ProjectState, name: string): ProjectState {
  return { ...project, ...pickCity(project.chambers, buildOf(project), name) };
}
