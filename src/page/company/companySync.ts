// The firm's settings between the browser and the company file in the projects folder, which everybody in the
// firm shares. The newer of the two wins as a whole.
import { setProjectsDir } from '../store/projectStore.ts';
import { localPost, localRequest } from '../store/storeRequest.ts';
import {
  applyCompanyBundle,
  type CompanyBundle,
  companyBundle,
  companyChangedAt,
  isCompanyBundle,
  loadBrand,
  saveBrand,
  stampCompany,
  withFolderOfHere,
} from './companyParts.ts';

const PUSH_AFTER_MS = 3000;

/** Whether the company file of the present folder has been read: before that nothing may replace it. */
let known = false;
let timer: ReturnType<typeof setTimeout> | undefined;

/** To be called after every change of a part: a burst of them is written once, 3 s after the last. */
export function touchCompany(): void {
  // Unstamped, so that a new computer's first defaults do not pass for newer than the firm's settings.
  if (!known) return;
  stampCompany(new Date().toISOString());
  clearTimeout(timer);
  timer = setTimeout(pushCompany, PUSH_AFTER_MS);
}

export async function pushCompany(): Promise<void> {
  clearTimeout(timer);
  timer = undefined;
  if (!known) return;
  // The next push or the next start tries again.
  await localPost('/api/projects/company', { data: companyBundle() }).catch(() => {});
}

/** Takes over the company file when it is newer, and answers what was taken; else writes it. */
export function pullCompany(): Promise<CompanyBundle | null> {
  return pull((data) => data.updatedAt > companyChangedAt());
}

/**
 * Makes another folder the projects folder; answers the folder in force. Its company settings count from now on,
 * however old they are: those of a new computer must not replace them. Brand and price book have to be read anew.
 */
export async function moveToProjectsDir(dir: string): Promise<string> {
  if (timer !== undefined) await pushCompany(); // it belongs to the former folder
  const applied = await setProjectsDir(dir);
  await pull(() => true);
  saveBrand({ ...loadBrand(), kpFolder: applied });
  touchCompany();
  return applied;
}

async function pull(counts: (data: CompanyBundle) => boolean): Promise<CompanyBundle | null> {
  known = false;
  const reply = await localRequest<{ data?: unknown }>('/api/projects/company').catch(() => undefined);
  if (reply?.data === undefined) return null;
  known = true;
  if (isCompanyBundle(reply.data) && counts(reply.data)) {
    const taken = withOwnFields(reply.data);
    applyCompanyBundle(taken);
    return taken;
  }
  const { version: _, updatedAt, ...parts } = companyBundle();
  if (updatedAt || parts.priceBook || parts.memory || parts.brand) {
    if (!updatedAt) stampCompany(new Date().toISOString());
    await pushCompany();
  }
  return null;
}

/** The person at this computer and the path of its folder are nobody else's. */
function withOwnFields(bundle: CompanyBundle): CompanyBundle {
  if (!bundle.brand) return bundle;
  const { person: _, ...brand } = withFolderOfHere(bundle.brand);
  const { person } = loadBrand();
  return { ...bundle, brand: { ...brand, ...(person && { person }) } };
}
