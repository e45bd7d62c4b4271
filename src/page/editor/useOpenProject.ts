// The project open in the window: which one, the file it lies in, and the ways to another.
import { useMemo, useRef, useState } from 'react';
import { workingChambers } from '../../core/placement/coolerLoads.ts';
import { projectLoads } from '../../core/plan/projectLoads.ts';
import { projectDigest } from '../../core/project/digest.ts';
import { isBlankProject, type NewProjectForm, projectFromWizard } from '../../core/project/newProjectForm.ts';
import { newProject, newProjectCost, parseProject } from '../../core/project/projectFile.ts';
import type { CompanyBrand } from '../../core/proposal/company.ts';
import { companyKp } from '../../core/proposal/kpDefaults.ts';
import type { ProjectDigest, ProjectState } from '../../core/records.ts';
import { loadPriceMemory, withCompanyDefaults } from '../home/companySettings.ts';
import {
  type CloudLink,
  createKpFolder,
  loadLink,
  readCloud,
  saveCloud,
  storeLink,
} from '../home/projectStore.ts';
import { trackEvent } from '../home/statistics.ts';
import { CloudConflict } from '../home/storeRequest.ts';
import { errorText } from '../home/useRequest.ts';
import { ask, tell } from '../kit/ask.tsx';
import { translate } from '../kit/texts/translate.ts';
import { loadAutosave, saveAutosave } from './projectDraft.ts';

interface Opened {
  project: ProjectState;
  /** Its file in the projects folder. */
  link: CloudLink | null;
  /** It lies nowhere but in this browser. */
  unsaved: boolean;
  /** When this window last saved or read it, ms. */
  savedAt?: number;
}

export interface OpenProject extends Opened {
  digest: ProjectDigest;
  create: (form: NewProjectForm, brand: CompanyBrand) => Promise<void>;
  openFromList: (file: string) => Promise<void>;
  openFile: (file: File) => Promise<void>;
  saveToProjects: () => Promise<void>;
  /** The file was deleted: the project does not come back by itself. */
  forgetFile: (file: string) => void;
}

/** `onShow` is called when a project is there to be shown, `say` with what the user should know of it. */
export function useOpenProject(onShow: () => void, say: (text: string) => void): OpenProject {
  const [opened, setOpened] = useState(lastOpened);
  const latest = useRef(opened);
  const digest = useMemo(() => digestOf(opened.project), [opened.project]);

  const put = (next: Opened) => {
    latest.current = next;
    storeLink(next.link);
    saveAutosave(next.project);
    setOpened(next);
  };

  /** Before another project takes the place: one that lies in no file gets one. False: the user stays. */
  const keepUnsaved = async () => {
    const { project, unsaved } = latest.current;
    if (!unsaved || isBlankProject(project)) return true;
    try {
      await saveCloud(project, null, false, digestOf(project));
      return true;
    } catch (error) {
      const question = `Правки проекта «${project.meta.name}» не сохранены: ${errorText(error)}\n\nОК — всё равно перейти к другому проекту (правки пропадут).\nОтмена — остаться в этом.`;
      return ask(question, { danger: true });
    }
  };

  const saveAsNew = async (project: ProjectState, folder?: string) => {
    const link = await saveCloud(project, null, false, digestOf(project), folder);
    const saved = { ...project, meta: { ...project.meta, id: link.id } };
    put({ project: saved, link, unsaved: false, savedAt: Date.now() });
  };

  const create = async (form: NewProjectForm, { person, country, currency }: CompanyBrand) => {
    if (!(await keepUnsaved())) return;
    const cost = withCompanyDefaults(latest.current.project.cost ?? newProjectCost());
    const made = projectFromWizard(form, cost);
    const project: ProjectState = {
      ...made,
      meta: {
        ...made.meta,
        engineer: person?.name?.trim() ?? '',
        ...(country && { country }),
        ...(currency && { currency }),
      },
    };
    const { name } = project.meta;
    let about: string;
    try {
      const { folder, path, number } = await createKpFolder(name);
      project.meta.folder = folder;
      project.cost!.kp.number ||= String(number);
      about = translate('kpFolder.created', { path });
    } catch (error) {
      about = translate('kpFolder.createFailed', { error: errorText(error) });
    }
    trackEvent('project_new');
    put({ project, link: null, unsaved: true });
    onShow();
    try {
      await saveAsNew(project, project.meta.folder);
      say(`Проект «${name}» создан и сохранён в папку проектов. ${about}`);
    } catch (error) {
      const why = errorText(error);
      say(
        `Проект «${name}» создан. В папку проектов не сохранён: ${why} Он сохраняется в браузере. ${about}`,
      );
    }
  };

  const openFromList = async (file: string) => {
    try {
      const { text, modified } = await readCloud(file);
      const known = latest.current.link;
      if (known?.file === file && modified <= known.modified) return onShow();
      const { fixes = [], ...project } = parseProject(text, loadPriceMemory());
      if (known?.file !== file && !(await keepUnsaved())) return;
      const link = { file, modified };
      put({ project: withCost(project, latest.current.project), link, unsaved: false, savedAt: modified });
      onShow();
      say([`Открыт «${project.meta.name}» из облака.`, ...fixes].join(' '));
    } catch (error) {
      tell(`Не удалось открыть проект: ${errorText(error)}`);
    }
  };

  const openFile = async (file: File) => {
    try {
      const { fixes = [], ...project } = parseProject(await file.text(), loadPriceMemory());
      if (!(await keepUnsaved())) return;
      put({ project: withCost(project, latest.current.project), link: null, unsaved: true });
      onShow();
      say([`Открыт «${project.meta.name}».`, ...fixes].join(' '));
    } catch (error) {
      tell(`Не удалось открыть файл: ${errorText(error)}`);
    }
  };

  const saveToProjects = async () => {
    const { project } = latest.current;
    const { name } = project.meta;
    try {
      await saveAsNew(project);
      say(`«${name}» сохранён в папку проектов.`);
    } catch (error) {
      tell(
        error instanceof CloudConflict
          ? `В папке проектов уже есть «${name}». Переименуйте расчёт в свойствах объекта (щелчок по названию в шапке) и сохраните снова.`
          : `Не удалось сохранить: ${errorText(error)}`,
      );
    }
  };

  const forgetFile = (file: string) => {
    if (latest.current.link?.file === file) put({ ...latest.current, link: null, unsaved: false });
  };

  return { ...opened, digest, create, openFromList, openFile, saveToProjects, forgetFile };
}

function lastOpened(): Opened {
  const draft = loadAutosave();
  if (!draft) return { project: newProject(), link: null, unsaved: false };
  const { fixes: _, ...project } = draft;
  const link = loadLink();
  return { project, link, unsaved: link === null };
}

function digestOf(project: ProjectState): ProjectDigest {
  const rooms = workingChambers(project.chambers, project.site);
  return projectDigest(project, projectLoads(rooms).totalQ0);
}

/** A file without prices takes over the terms of the project open before. */
function withCost(project: ProjectState, { cost }: ProjectState): ProjectState {
  if (project.cost || !cost) return project;
  return { ...project, cost: { ...cost, choices: {}, kp: companyKp(cost.kp) } };
}
