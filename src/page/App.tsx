// Everything that the window shows: the sign-in screen, the projects list or the open project.
import { Activity, useCallback, useEffect, useMemo, useState, useSyncExternalStore } from 'react';
import { projectDigest } from '../core/project/digest.ts';
import { EMPTY_FORM, isBlankProject, type NewProjectForm } from '../core/project/newProjectForm.ts';
import { useAccount } from './cloud/accountRecord.ts';
import { hasPacks } from './cloud/packStore.ts';
import { connectCloudSync, runSync } from './cloud/projectSync.ts';
import { exchangeSettings } from './company/accountSettings.ts';
import { BrandContext } from './company/brandContext.ts';
import { pullCompany } from './company/companySync.ts';
import { useCompanyBrand } from './company/useCompanyBrand.ts';
import type { OpenEditor } from './editor/OpenEditor.tsx';
import { NewProjectDialog } from './home/NewProjectDialog.tsx';
import { ProjectsHome } from './home/ProjectsHome.tsx';
import { SignInScreen } from './home/SignInScreen.tsx';
import { tell } from './kit/ask.tsx';
import { Overlays } from './kit/Overlays.tsx';
import { pickFile } from './kit/pickFile.ts';
import { translate, useLang } from './kit/texts/translate.ts';
import { useUiScale } from './kit/uiScale.ts';
import { openLeftWork } from './project/leftWork.ts';
import type { OpenProject } from './project/openProject.ts';
import { Waiting } from './project/Waiting.tsx';
import { closeSettings, openSettings } from './settings/openSettings.ts';
import { SettingsDialog } from './settings/SettingsDialog.tsx';
import { NO_PROGRAM } from './store/storeRequest.ts';

/** Newer tables that come while the page is open wait for the next start. */
const hadPacks = hasPacks();
let tables: Promise<unknown> | undefined;

/**
 * Loads the editor, the larger part of the program. The list does without it, and it comes while the user looks at the
 * list.
 */
export async function loadEditor() {
  if (hadPacks) {
    // Stored tables take the place of the built-in ones before anything has read those.
    const { applyStoredPacks } = await import('./cloud/dataPacks.ts');
    tables ??= applyStoredPacks().catch(() => {});
    await tables;
  }
  return import('./editor/OpenEditor.tsx');
}

const editCompany = () => openSettings('company');

export function App({ open }: { open: OpenProject }) {
  useUiScale();
  useLang();
  const { signedIn } = useAccount();
  const [brand, editBrand] = useCompanyBrand();
  // The same record with every letter typed: a new one would be looked for in all that is shown.
  const company = useMemo(() => ({ brand, edit: editCompany }), [brand]);
  const [atHome, setAtHome] = useState(true);
  /** Once shown, the editor stays in the page behind the list: it comes back as it was. */
  const [Editor, setEditor] = useState<typeof OpenEditor>();
  const [isCreating, setCreating] = useState(false);
  const [newForm, setNewForm] = useState<NewProjectForm>(EMPTY_FORM);
  const [names, setNames] = useState<readonly string[]>();
  const { link, savedAt } = useSyncExternalStore(open.subscribe, open.getStatus);
  const { present: project } = useSyncExternalStore(open.history.subscribe, open.history.get);

  useEffect(() => {
    if (signedIn) return;
    closeSettings();
    setCreating(false);
    setNewForm(EMPTY_FORM);
    setAtHome(true);
    open.putAway();
  }, [signedIn, open]);

  useProjectSync(open, signedIn, names !== undefined);

  const goHome = useCallback(() => {
    open.leaveEditor();
    setAtHome(true);
  }, [open]);

  const edit = async () => {
    try {
      const { OpenEditor } = await loadEditor();
      setEditor(() => OpenEditor);
      setAtHome(false);
      open.tellRecounted();
    } catch {
      tell(NO_PROGRAM);
    }
  };
  const editOnce = async (opening: Promise<boolean>) => {
    if (await opening) await edit();
  };

  if (!signedIn) {
    return (
      <>
        <SignInScreen />
        <Overlays />
      </>
    );
  }

  const create = async (form: NewProjectForm) => {
    setCreating(false);
    const created = open.create(form, brand);
    editOnce(created);
    if (await created) setNewForm(EMPTY_FORM);
  };
  const openFile = async () => {
    const file = await pickFile('.json,.nivalocalc.json,application/json');
    if (file) await editOnce(open.openFile(file.text()));
  };
  const name = project.meta.name || translate('hdr.newName');
  const isBlank = isBlankProject(project);
  return (
    <BrandContext value={company}>
      {atHome && (
        <ProjectsHome
          current={{
            name,
            file: link?.file,
            // The plan of this project is shown, not its power.
            digest: isBlank || link ? undefined : projectDigest(project, 0),
            blank: isBlank,
            savedAt,
          }}
          onSettle={open.settle}
          onOpen={(file) => editOnce(open.openFromList(file))}
          onContinue={edit}
          onOpenDraft={(place) => editOnce(openLeftWork(place, open))}
          onNew={() => {
            pullCompany(); // a colleague may have changed the terms of new projects
            setCreating(true);
          }}
          onOpenFile={openFile}
          onDeleted={open.forgetFile}
          onSaveCurrent={open.saveToProjects}
          onList={setNames}
        />
      )}
      {Editor && (
        <Activity mode={atHome ? 'hidden' : 'visible'}>
          <Editor open={open} onHome={goHome} />
        </Activity>
      )}
      <Waiting open={open} />
      {isCreating && (
        <NewProjectDialog
          names={names ?? []}
          form={newForm}
          onForm={setNewForm}
          onCreate={create}
          onClose={() => setCreating(false)}
        />
      )}
      <SettingsDialog brand={brand} onBrand={editBrand} onFolder={open.changeFolder} />
      <Overlays />
    </BrandContext>
  );
}

/** Keeps the projects and their copies at the account alike. */
function useProjectSync(open: OpenProject, signedIn: boolean, isListed: boolean): void {
  useEffect(() => {
    if (!signedIn) return;
    const openFile = () => open.getStatus().link?.file;
    return connectCloudSync({
      openFile,
      onPulled: (files) => {
        if (files.some((file) => file === openFile())) open.checkFile();
      },
      profile: exchangeSettings,
    });
  }, [signedIn, open]);

  // The first comparison keeps the disk busy: the list comes before it.
  useEffect(() => {
    if (signedIn && isListed) runSync();
  }, [signedIn, isListed]);
}
