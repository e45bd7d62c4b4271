// The projects of the folder, and what the list does with them.
import { useCallback, useEffect, useState } from 'react';
import { parseProject } from '../../core/project/file/projectFile.ts';
import { changedFiles } from '../cloud/syncProjects.ts';
import { useSyncState } from '../cloud/syncState.ts';
import { loadPriceMemory } from '../company/prices.ts';
import { ask, tell } from '../kit/ask.tsx';
import { onComeBack } from '../kit/comeBack.ts';
import { errorText } from '../kit/useRequest.ts';
import { PROJECTS_DIR_EVENT } from '../store/events.ts';
import { createKpFolder } from '../store/folders.ts';
import { deleteCloud, listCloud, readCloud, saveCloud } from '../store/projectStore.ts';
import { type ListedProject, listedProject, uniqueName } from './listedProjects.ts';

export interface Projects {
  /** Absent until the folder has answered for the first time. */
  list: readonly ListedProject[] | undefined;
  /** Path of the folder, "" while unknown. */
  dir: string;
  /** Why the folder could not be read. */
  error: string | undefined;
  /** The file being copied or deleted. */
  busy: string | undefined;
  /** Reads the folder again; nothing when it does not answer. */
  reload: () => Promise<readonly ListedProject[] | undefined>;
  copy: (project: ListedProject) => Promise<void>;
  remove: (project: ListedProject) => Promise<void>;
}

/** `savedAt` changes whenever the project that was left for the list has reached its file: then that is read anew. */
export function useProjects(
  onList: (names: readonly string[]) => void,
  onDeleted: (file: string) => void,
  savedAt: number | undefined,
): Projects {
  const [found, setFound] = useState<Pick<Projects, 'list' | 'dir' | 'error'>>({
    list: undefined,
    dir: '',
    error: undefined,
  });
  const [busy, setBusy] = useState<string>();

  const reload = useCallback(async () => {
    try {
      const { dir, items } = await listCloud();
      const list = items.map(listedProject);
      setFound({ list, dir, error: undefined });
      onList(list.map(({ name }) => name));
      return list;
    } catch (error) {
      setFound(({ dir }) => ({ list: [], dir, error: errorText(error) }));
      return undefined;
    }
  }, [onList]);

  useEffect(() => {
    reload();
  }, [reload, savedAt]);
  useEffect(() => onComeBack(reload), [reload]); // colleagues work in the same folder
  useEffect(() => {
    window.addEventListener(PROJECTS_DIR_EVENT, reload);
    return () => window.removeEventListener(PROJECTS_DIR_EVENT, reload);
  }, [reload]);

  const { report } = useSyncState();
  useEffect(() => {
    if (report && changedFiles(report).length > 0) reload();
  }, [report, reload]);

  const change = async (file: string, failed: string, run: () => Promise<void>) => {
    setBusy(file);
    try {
      await run();
      await reload();
    } catch (error) {
      tell(`${failed}: ${errorText(error)}`);
    } finally {
      setBusy(undefined);
    }
  };

  const copy = ({ file, name, digest }: ListedProject) =>
    change(file, 'Не удалось скопировать', async () => {
      const { text } = await readCloud(file);
      const project = parseProject(text, loadPriceMemory());
      const taken = (found.list ?? []).map((other) => other.name);
      const copyName = uniqueName(`${name} (копия)`, taken);
      // A proposal of its own, with its folder and its number.
      const { folder, number } = await createKpFolder(copyName);
      project.meta = { ...project.meta, name: copyName, status: 'Расчёт', folder };
      if (project.cost) project.cost.kp.number = String(number);
      await saveCloud(project, null, false, digest, { folder });
    });

  const remove = async ({ file, name, id }: ListedProject) => {
    const question = `Удалить проект «${name}»?\n\nФайл уйдёт в папку «.trash» внутри папки проектов — оттуда его можно вернуть.`;
    if (!(await ask(question, { ok: 'Удалить', danger: true }))) return;
    await change(file, 'Не удалось удалить', async () => {
      await deleteCloud(file, id);
      onDeleted(file);
    });
  };

  return { ...found, busy, reload, copy, remove };
}
