// Both sides of the comparison: the projects folder, and the account at the service.
import { listCloud, readCloud } from '../store/projectStore.ts';
import { CloudConflict, localPost, localRequest } from '../store/storeRequest.ts';
import { CloudError, cloudRequest, ifAnswered } from './cloudRequest.ts';
import {
  type CloudProjectItem,
  type CloudStore,
  type LocalStore,
  SyncConflictError,
} from './syncProjects.ts';

export const LOCAL_PROJECT_STORE: LocalStore = {
  list: async () => (await listCloud()).items,
  read: readCloud,
  save: (file, text, options) => asSynced(localPost('/api/projects/save', { file, text, ...options })),
  rename: (file, name, number) => localPost('/api/projects/rename', { file, name, number }),
  trash: (file, baseModified) => asSynced(localPost('/api/projects/delete', { file, baseModified })),
  async hasInTrash(id, save) {
    const query = new URLSearchParams({ id, save });
    return (await localRequest<{ has: boolean }>(`/api/projects/trash?${query}`)).has;
  },
};

export function cloudProjectStore(session: string): CloudStore {
  const read: CloudStore['read'] = (id) =>
    cloudRequest(`/v1/projects/file?id=${encodeURIComponent(id)}`, undefined, session);
  /** A call that changes a copy; the service refuses it when it has something newer. */
  const change = async <Reply>(
    path: string,
    body: { id: string; [field: string]: unknown },
  ): Promise<Reply> => {
    try {
      return await cloudRequest<Reply>(path, body, session);
    } catch (error) {
      if (!(error instanceof CloudError && error.status === 409)) throw error;
      throw new SyncConflictError(await read(body.id).catch(() => undefined));
    }
  };
  return {
    async list() {
      const { items } = await cloudRequest<{ items?: CloudProjectItem[] }>(
        '/v1/projects',
        undefined,
        session,
      );
      if (!Array.isArray(items)) throw halfAnswer(); // no empty account
      return items;
    },
    async knows(id, rev) {
      const query = new URLSearchParams({ id, rev: String(rev) });
      const question = cloudRequest<{ known?: boolean }>(`/v1/projects/known?${query}`, undefined, session);
      return (await ifAnswered(question))?.known !== false; // not every service can tell
    },
    async had(id, hash) {
      const query = new URLSearchParams({ id, hash });
      const question = cloudRequest<{ had?: boolean }>(`/v1/projects/had?${query}`, undefined, session);
      return (await ifAnswered(question))?.had === true;
    },
    read,
    async save(id, text, baseRev) {
      const saved = await change<{ rev?: number }>('/v1/projects/save', { id, text, baseRev, force: false });
      if (typeof saved.rev !== 'number') throw halfAnswer();
      return { rev: saved.rev };
    },
    trash: (id, baseRev) => change('/v1/projects/delete', { id, baseRev }),
  };
}

/** The failure of an answer in whose middle the service ended. */
function halfAnswer(): CloudError {
  return new CloudError(0, 'Сервер ответил непонятно.');
}

async function asSynced<Reply>(request: Promise<Reply>): Promise<Reply> {
  try {
    return await request;
  } catch (error) {
    throw error instanceof CloudConflict ? new SyncConflictError() : error;
  }
}
