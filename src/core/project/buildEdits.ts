// What can be changed of the construction part: its settings and its prices.
import { DEFAULT_BUILD_PRICES } from '../construction/buildItems.ts';
import { initialBuild } from '../construction/buildSettings.ts';
import type { BuildPrices, BuildSettings, ProjectState } from '../records.ts';
import { editCost } from './costEdits.ts';

/** As stored; while nothing is, those of a new project where the room in hand stands. */
export function buildOf({ build, chambers, activeId }: ProjectState): BuildSettings {
  const room = chambers.find(({ id }) => id === activeId) ?? chambers[0]!;
  return build ?? initialBuild(room.input.climate.region);
}

/** The project with changed settings. The first change stores all of them. */
export function editBuild(
  project: ProjectState,
  change: (build: BuildSettings) => BuildSettings,
): ProjectState {
  return { ...project, build: change(buildOf(project)) };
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
