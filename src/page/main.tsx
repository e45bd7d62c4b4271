// The start of the page. Nothing here may keep the user from his projects: no server has to answer.
import { StrictMode } from 'react';
import { createRoot } from 'react-dom/client';
import { startStats } from './home/statistics.ts';
import './kit/base.css';
import { keepFieldsOpen } from './kit/keys.ts';

/** A slow projects folder goes on being sorted behind the list. */
const MIGRATION_MS = 5000;

keepFieldsOpen();
startStats();
const app = Promise.all([import('./App.tsx'), import('./editor/openInPage.ts')]);
await Promise.race([migrate(), new Promise((resolve) => setTimeout(resolve, MIGRATION_MS))]);
const [{ App }, { openInPage }] = await app;
const open = openInPage();
createRoot(document.getElementById('root')!).render(
  <StrictMode>
    <App open={open} />
  </StrictMode>,
);

/** Sorts projects of the older flat layout into folders of their own before the list is read. */
async function migrate(): Promise<void> {
  const { migrateCloud } = await import('./home/projectStore.ts');
  await migrateCloud().catch(() => {});
}
