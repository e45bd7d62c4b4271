import { removeChamber } from '../../plan/roomOperations.ts';
import type { ProjectState } from '../../records.ts';

type Rooms = Pick<ProjectState, 'chambers' | 'activeId' | 'build'>;

/** The project without the room and without what the room was chosen for: a later one may get its id. */
export function withoutRoom<Project extends Rooms>(project: Project, id: string): Project {
  const chambers = removeChamber(project.chambers, id);
  const stays = chambers.some((chamber) => chamber.id === project.activeId);
  const next = { ...project, chambers, activeId: stays ? project.activeId : chambers[0]!.id };
  if (next.build?.colRoom !== id) return next;
  const { colRoom: _, ...build } = next.build;
  return { ...next, build };
}
