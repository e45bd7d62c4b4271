// Everything that the window shows: the sign-in screen, the projects list or the open project.
import { useCallback, useEffect, useState } from 'react';
import { isBlankProject, type NewProjectForm } from '../core/project/newProjectForm.ts';
import type { CompanyBrand } from '../core/proposal/company.ts';
import { fmtWhen } from '../core/text/dates.ts';
import styles from './App.module.css';
import { EditorHeader } from './editor/EditorHeader.tsx';
import { type OpenProject, useOpenProject } from './editor/useOpenProject.ts';
import { useAccount } from './home/accountRecord.ts';
import { BrandContext } from './home/brandContext.ts';
import { loadBrand, saveBrand } from './home/companyParts.ts';
import { pullCompany, touchCompany } from './home/companySync.ts';
import { PROJECTS_DIR_EVENT } from './home/events.ts';
import { NewProjectDialog } from './home/NewProjectDialog.tsx';
import { ProjectsHome } from './home/ProjectsHome.tsx';
import { pickFile } from './home/pickFile.ts';
import { baseOf } from './home/projectStore.ts';
import { SettingsDialog } from './home/SettingsDialog.tsx';
import { SignInScreen } from './home/SignInScreen.tsx';
import { closeSettings } from './home/settingsDialog.ts';
import { Overlays } from './kit/Overlays.tsx';
import { translate, useLang } from './kit/texts/translate.ts';
import { useUiScale } from './kit/uiScale.ts';

const NOTICE_MS = 4000;

export function App() {
  useUiScale();
  useLang();
  const { signedIn } = useAccount();
  const [brand, setBrand] = useCompanyBrand();
  const [notice, say] = useNotice();
  const [atHome, setAtHome] = useState(true);
  const [isCreating, setCreating] = useState(false);
  const [names, setNames] = useState<readonly string[]>([]);
  const leaveHome = useCallback(() => setAtHome(false), []);
  const opened = useOpenProject(leaveHome, say);

  useEffect(() => {
    if (signedIn) return;
    closeSettings();
    setCreating(false);
    setAtHome(true);
  }, [signedIn]);

  if (!signedIn) {
    return (
      <>
        <SignInScreen />
        <Overlays />
      </>
    );
  }

  const create = (form: NewProjectForm) => {
    setCreating(false);
    opened.create(form, brand);
  };
  const openFile = async () => {
    const file = await pickFile('.json,.nivalocalc.json,application/json');
    if (file) await opened.openFile(file);
  };
  const { project, link } = opened;
  const name = project.meta.name || translate('hdr.newName');
  return (
    <BrandContext value={{ brand }}>
      {atHome ? (
        <ProjectsHome
          current={{ name, file: link?.file, digest: opened.digest, blank: isBlankProject(project) }}
          onOpen={opened.openFromList}
          onContinue={leaveHome}
          onNew={() => setCreating(true)}
          onOpenFile={openFile}
          onDeleted={opened.forgetFile}
          onSaveCurrent={opened.saveToProjects}
          onList={setNames}
          notice={notice}
        />
      ) : (
        <div className={styles.project}>
          <EditorHeader
            projectName={name}
            city={project.chambers[0]?.input.climate.region}
            onHome={() => setAtHome(true)}
            saved={savedText(opened)}
          />
          {notice && <output className={styles.notice}>{notice}</output>}
          <main className={styles.work} />
        </div>
      )}
      {isCreating && <NewProjectDialog names={names} onCreate={create} onClose={() => setCreating(false)} />}
      <SettingsDialog brand={brand} onBrand={setBrand} />
      <Overlays />
    </BrandContext>
  );
}

/** The company record; `set` also stores it and passes it on to the firm's other computers. */
function useCompanyBrand(): [brand: CompanyBrand, set: (brand: CompanyBrand) => void] {
  const [brand, setBrand] = useState(loadBrand);
  useEffect(() => {
    const read = () => setBrand(loadBrand());
    pullCompany().then((taken) => taken?.brand && read());
    window.addEventListener(PROJECTS_DIR_EVENT, read); // another folder brings its own record
    return () => window.removeEventListener(PROJECTS_DIR_EVENT, read);
  }, []);
  const set = (next: CompanyBrand) => {
    setBrand(next);
    saveBrand(next);
    touchCompany();
  };
  return [brand, set];
}

/** A line that tells what has just happened, and goes by itself. */
function useNotice(): [notice: string | undefined, say: (text: string) => void] {
  const [notice, setNotice] = useState<{ text: string }>();
  useEffect(() => {
    if (!notice) return;
    const timer = setTimeout(() => setNotice(undefined), NOTICE_MS);
    return () => clearTimeout(timer);
  }, [notice]);
  const say = useCallback((text: string) => setNotice({ text }), []);
  return [notice?.text, say];
}

function savedText({ link, savedAt }: OpenProject): string {
  if (!link) return '';
  const file = baseOf(link.file);
  if (savedAt === undefined) return translate('hdr.inFolder', { file });
  return translate('hdr.savedAt', { time: fmtWhen(savedAt).slice(-5), file });
}
