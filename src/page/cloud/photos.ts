// Photos taken on the site come into the folders of their projects.
import { listCloud } from '../store/projectStore.ts';
import { localPost } from '../store/storeRequest.ts';
import { cloudAnswer, cloudRequest, ifAnswered } from './cloudRequest.ts';
import { readSyncStore, writeSyncStore } from './syncState.ts';

/** Photos fetched at a time: they are large, and the projects come first. */
const AT_ONCE = 20;

interface Photo {
  id: string;
  /** Id of its project. */
  project: string;
  name: string;
}

/** Brings new photos of the projects that are on this computer. Only a cut connection ends it early. */
export async function pullPhotos(session: string, account?: string): Promise<void> {
  const { items } = await cloudRequest<{ items: Photo[] }>('/v1/projects/photos', undefined, session);
  const brought = new Set(readSyncStore('photos', [], account));
  const missing = items.filter(({ id }) => !brought.has(id));
  if (missing.length === 0) return;
  const files = new Map((await listCloud()).items.map(({ id, file }) => [id, file]));
  let places = AT_ONCE;
  for (const photo of missing) {
    const file = files.get(photo.project);
    if (file === undefined || !(await bring(photo, file, session))) continue;
    writeSyncStore('photos', [...readSyncStore('photos', [], account), photo.id], account);
    places -= 1;
    if (places === 0) return;
  }
}

/** Brings a photo; answers whether it lies in the project's folder now. */
async function bring({ id, project, name }: Photo, file: string, session: string): Promise<boolean> {
  const query = new URLSearchParams({ project, id });
  const answer = await ifAnswered(cloudAnswer(`/v1/projects/photo?${query}`, { method: 'GET', session }));
  if (!answer) return false;
  const data = base64Of(new Uint8Array(await answer.arrayBuffer()));
  return localPost('/api/projects/photo', { file, name, data }).then(
    () => true,
    () => false,
  );
}

function base64Of(bytes: Uint8Array): string {
  let letters = '';
  for (let i = 0; i < bytes.length; i += SLICE) {
    letters += String.fromCharCode(...bytes.subarray(i, i + SLICE));
  }
  return btoa(letters);
}

/** A call takes no more arguments than this by far. */
const SLICE = 32_768;
