// The start of the page. Nothing here may keep the user from his projects: no server has to answer.
import { StrictMode } from 'react';
import { createRoot } from 'react-dom/client';
import { accountSession } from './cloud/accountRecord.ts';
import { startStats } from './cloud/statistics.ts';
import { kpRoot } from './company/companyParts.ts';
import './kit/base.css';
import { keepFieldsOpen, keepUndoInField, selectInFieldsOnly, unmarkOnPictures } from './kit/keys.ts';
import { refuseStrayFiles } from './kit/strayFiles.ts';

/** A slow projects folder goes on being sorted behind the list. */
const MIGRATION_MS = 5000;
/** The list is drawn by then. */
const EDITOR_MS = 500;
/** Newer catalogues and prices are asked for when all is quiet. */
const DATA_CHECK_MS = 15_000;

keepFieldsOpen();
keepUndoInField();
selectInFieldsOnly();
unmarkOnPictures();
refuseStrayFiles('Файл проекта открывается в списке проектов кнопкой «Открыть файл…».');
startStats();
const app = Promise.all([import('./App.tsx'), import('./project/openInPage.ts')]);
const { listAhead, migrateCloud } = await import('./store/projectStore.ts');
// Projects of the older flat layout get folders of their own before the list is read.
const tooLong = new Promise((resolve) => setTimeout(resolve, MIGRATION_MS));
await Promise.race([migrateCloud(kpRoot()).catch(() => {}), tooLong]);
if (accountSession()) listAhead();
const [{ App, loadEditor }, { openInPage }] = await app;
const open = await openInPage();
createRoot(document.getElementById('root')!).render(
  <StrictMode>
    <App open={open} />
  </StrictMode>,
);
setTimeout(loadEditor, EDITOR_MS);
setTimeout(async () => {
  const { checkDataUpdates, dataCheckDue } = await import('./cloud/dataPacks.ts');
  if (dataCheckDue()) await checkDataUpdates(accountSession()).catch(() => {}); // the settings tell of it when asked
}, DATA_CHECK_MS);
