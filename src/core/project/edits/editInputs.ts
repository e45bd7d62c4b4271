// Changes of what the rooms are, with all that follows from them for the others.
import { copyRecord } from '../../plainRecords.ts';
import { syncLinks } from '../../plan/links.ts';
import type { Chamber, ChamberInput, ProjectState } from '../../records.ts';

/** The project with a changed copy of one room's input. */
export function editChamberInput<Project extends Pick<ProjectState, 'chambers'>>(
  project: Project,
  id: string,
  change: (input: ChamberInput) => void,
): Project {
  if (!project.chambers.some((chamber) => chamber.id === id)) return project;
  return { ...project, chambers: editInputs(project.chambers, (chamber) => chamber.id === id, change) };
}

/** The rooms with a changed copy of the input of those that are meant. */
export function editInputs(
  chambers: readonly Chamber[],
  isMeant: (chamber: Chamber) => boolean,
  change: (input: ChamberInput) => void,
): Chamber[] {
  return syncLinks(
    chambers.map((chamber) => {
      if (!isMeant(chamber)) return chamber;
      const input = copyRecord(chamber.input);
      change(input);
      return { ...chamber, input };
    }),
  );
}
