// What a file may say of its project as a whole.
import type { ProjectMeta } from '../../records.ts';
import { each, record, text } from './mending.ts';

export const storedMeta = record<ProjectMeta>({
  ...each(text, 'name', 'customer', 'engineer', 'comment', 'status', 'id', 'objectType', 'folder'),
  ...each(text, 'contact', 'phone', 'address', 'country', 'currency'),
});
