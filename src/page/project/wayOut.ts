// The way from the open project to another one: unsaved work gives way only after it lies in a file, or after the user
// has agreed to lose it.
import { isBlankProject } from '../../core/project/newProjectForm.ts';
import type { ProjectState } from '../../core/records.ts';
import { errorText } from '../kit/useRequest.ts';
import { folderOf } from '../store/projectStore.ts';
import { draftName, loseQuestion } from './fileTexts.ts';
import type { LinkedFile, ProjectsFolder } from './linkedFile.ts';
import type { Turn } from './turns.ts';

export interface WayOutParts {
  now: () => number;
  present: () => ProjectState;
  /** Whether the present still is what it was then. */
  isSame: (state: ProjectState | undefined) => boolean;
  file: Pick<LinkedFile, 'link' | 'isUnsaved'>;
  folder: Pick<ProjectsFolder, 'save'>;
  /** Writes the present into its own file; throws what keeps it from that. */
  write: (turn: Turn, options: { limitMs?: number | undefined }) => Promise<unknown>;
  ask: (question: string) => Promise<boolean>;
  /** Makes the field being typed in hand over its text. */
  handOverField: () => void;
}

export interface WayOut {
  /** Whether nothing would be lost now. */
  isSafe: () => boolean;
  /** Has the present put into its file, or else into a new one; throws when neither can be. */
  putAway: (turn: Turn, limitMs?: number) => Promise<void>;
  /**
   * Begins an operation, and gives the question whether the present may give way. The answer holds only until the next
   * wait; then it has to be asked again.
   */
  begin: (turn: Turn) => () => Promise<boolean>;
}

export function wayOut(parts: WayOutParts): WayOut {
  const { now, present, isSame, file, folder, write, ask, handOverField } = parts;
  /** The state that lies in a copy beside its own file. */
  let copied: ProjectState | undefined;

  const isSafe = () => {
    handOverField();
    return !file.isUnsaved || isSame(copied) || (!file.link && isBlankProject(present()));
  };

  const putAway = async (turn: Turn, limitMs?: number) => {
    try {
      await write(turn, { limitMs });
    } catch {
      const project = present();
      const copy = { ...project, meta: { ...project.meta, name: draftName(project.meta.name, now()) } };
      const beside = file.link ? folderOf(file.link.file) : '';
      const saving = folder.save(copy, null, false, { folder: beside }, new Date(now()));
      await turn.wait(saving, limitMs);
      copied = project;
    }
  };

  return {
    isSafe,
    putAway,
    begin(turn) {
      let given: ProjectState | undefined;
      return async () => {
        while (!isSafe() && !isSame(given)) {
          const project = present();
          try {
            await putAway(turn);
          } catch (error) {
            if (!(await turn.wait(ask(loseQuestion(project.meta.name, errorText(error)))))) return false;
            given = project;
          }
        }
        return true;
      };
    },
  };
}
