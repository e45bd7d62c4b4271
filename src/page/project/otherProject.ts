// Another project takes the place of the open one: one that is read, or a new one.
import { newProjectCost } from '../../core/project/file/projectFile.ts';
import { type NewProjectForm, projectFromWizard } from '../../core/project/newProjectForm.ts';
import type { CompanyBrand } from '../../core/proposal/company.ts';
import { companyKp } from '../../core/proposal/kpDefaults.ts';
import type { ProjectCost, ProjectState } from '../../core/records.ts';
import { translate } from '../kit/texts/translate.ts';
import { errorText } from '../kit/useRequest.ts';
import type { CloudLink, FirstFile } from '../store/projectStore.ts';
import { RETRY_MS } from './autosave.ts';
import { addPricesToFile, movedPriceText } from './keptPrices.ts';
import type { LinkedFile } from './linkedFile.ts';
import type { Surroundings } from './surroundings.ts';
import type { Turn, Turns } from './turns.ts';
import type { WayOut } from './wayOut.ts';

/** Where a project comes from. */
export interface ProjectSource {
  link?: CloudLink;
  /** What it was read from in that file. */
  text?: string;
  /** Where the project's first file goes. */
  first?: FirstFile;
}

export interface OtherProjectParts {
  around: Surroundings;
  present: () => ProjectState;
  file: Pick<LinkedFile, 'link' | 'isUnsaved'>;
  queue: Turns;
  savingText: () => string;
  /** Writes the present into its own file; throws what keeps it from that. */
  write: (turn: Turn, options: { limitMs?: number | undefined }) => Promise<unknown>;
  leaving: WayOut;
  /** Counts the projects that were opened in this window. */
  opened: () => number;
  replaceBy: (project: ProjectState, source: ProjectSource) => void;
}

/** `open` and `create` answer whether the project asked for is the open one now. */
export interface OtherProject {
  /** `read` gives the text of a file, and its link when it lies in the projects folder. */
  open: (
    turn: Turn,
    read: () => Promise<{ text: string; link?: CloudLink }>,
    texts: { opened: (name: string) => string; failed: string },
  ) => Promise<boolean>;
  create: (turn: Turn, form: NewProjectForm, brand: CompanyBrand) => Promise<boolean>;
}

export function otherProject(parts: OtherProjectParts): OtherProject {
  const { around, present, file, queue, savingText, write, leaving, opened, replaceBy } = parts;
  const { folder, tell, say } = around;

  const open: OtherProject['open'] = async (turn, read, texts) => {
    const mayLeave = leaving.begin(turn);
    try {
      const { text, link } = await turn.wait(read());
      const keepPrices = await turn.wait(around.priceKeeper());
      const { fixes = [], ...stored } = around.parse(text);
      if (!(await mayLeave())) return false;
      // The present one, found there by its last save.
      if (link && link.file === file.link?.file && !file.isUnsaved) return true;
      const project = withCost(stored, present().cost);
      const priced = keepPrices(project, text);
      replaceBy(priced, link ? { link, text } : {});
      if (link && priced.cost?.remembered !== project.cost?.remembered) addPricesToFile(link, text, priced);
      say(
        [texts.opened(project.meta.name), ...fixes, await movedPriceText(priced, text)].join(' ').trimEnd(),
      );
      return true;
    } catch (error) {
      tell(`${texts.failed}: ${errorText(error)}`);
      return false;
    }
  };

  const create: OtherProject['create'] = async (turn, form, brand) => {
    const mayLeave = leaving.begin(turn);
    if (!(await mayLeave())) return false;
    const project = projectFromWizard(form, around.newCost(present().cost ?? newProjectCost()));
    const { meta, cost } = project;
    meta.engineer = brand.person?.name?.trim() ?? '';
    if (brand.country) meta.country = brand.country;
    if (brand.currency) meta.currency = brand.currency;
    let about: string;
    try {
      const made = await turn.wait(folder.createKpFolder(meta.name));
      meta.folder = made.folder;
      cost!.kp.number ||= String(made.number);
      about = translate('kpFolder.created', { path: made.path });
    } catch (error) {
      about = translate('kpFolder.createFailed', { error: errorText(error) });
    }
    if (!(await mayLeave())) return false;
    replaceBy(project, { first: { folder: meta.folder ?? '' } });
    around.count('project_new');
    saveCreated(opened(), about);
    return true;
  };

  /** The first save of a new project, which is shown already. */
  const saveCreated = async (shown: number, about: string) => {
    const { name } = present().meta;
    const notSaved = (why: string) =>
      say(
        `Проект «${name}» создан. В папку проектов не сохранён: ${why} Он сохраняется в браузере. ${about}`,
      );
    const isAnswered = await queue.run(savingText(), false, async (turn) => {
      if (opened() !== shown) return true;
      try {
        await write(turn, { limitMs: RETRY_MS });
        say(`Проект «${name}» создан и сохранён в папку проектов. ${about}`);
      } catch (error) {
        notSaved(errorText(error));
      }
      return true;
    });
    if (!isAnswered) notSaved('Папка не отвечает.');
  };

  return { open, create };
}

/** A file without prices takes over the terms of the project open before. */
function withCost(project: ProjectState, cost: ProjectCost | undefined): ProjectState {
  if (project.cost || !cost) return project;
  return { ...project, cost: { settings: cost.settings, choices: {}, kp: companyKp(cost.kp) } };
}
