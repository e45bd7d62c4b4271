// What can be changed of the construction part: its settings and its prices.
import { DEFAULT_BUILD_PRICES } from '../../construction/buildItems.ts';
import { initialBuild } from '../../construction/buildSettings.ts';
import type { BuildPrices, BuildSettings, ProjectState } from '../../records.ts';
import { editCost } from './costEdits.ts';

/** The stored construction settings; without any, those of a new project in the locality of the open room. */
export function buildOf({ build, chambers, activeId }: ProjectState): BuildSettings {
  const room = chambers.find(({ id }) => id === activeId) ?? chambers[0]!;
  return build ?? initialBuild(room.input.climate.region);
}

/** New values by key; undefined gives the choice back to the program. */
export type BuildPatch = { [Key in keyof BuildSettings]?: BuildSettings[Key] | undefined };

/** Changes construction settings. The first change stores all of them. */
export function setBuild(project: ProjectState, patch: BuildPatch): ProjectState {
  const before = buildOf(project);
  const keys = Object.keys(patch) as (keyof BuildSettings)[];
  if (keys.every((key) => before[key] === patch[key])) return project;
  const values = Object.entries({ ...before, ...patch }).filter(([, value]) => value !== undefined);
  return { ...project, build: Object.fromEntries(values) as unknown as BuildSettings };
}

export function setBuildPrice(project: ProjectState, key: keyof BuildPrices, price: number): ProjectState {
  return editBuildPrices(project, (prices) => ({ ...prices, [key]: price }));
}

export function resetBuildPrices(project: ProjectState): ProjectState {
  return editBuildPrices(project, () => ({ ...DEFAULT_BUILD_PRICES }));
}

function editBuildPrices(project: ProjectState, change: (prices: BuildPrices) => BuildPrices): ProjectState {
  return editCost(project, ({ settings, ...cost }) => ({
    ...cost,
    settings: { ...settings, build: change(settings.build) },
  }));
}
