import { expect, it } from 'vitest';
import { decide, GONE, type Sides } from './decide.ts';

const agreed = { rev: 7, hash: 'old', mtime: 1 };
const same = { rev: 7, hash: 'old', deleted: false };
const newer = { rev: 9, hash: 'theirs', deleted: false };
const deleted = { rev: 9, hash: 'old', deleted: true };

it.each<[what: string, sides: Sides, step: string]>([
  ['nothing new', { here: 'old', there: same, agreed }, 'note'],
  ['changed there', { here: 'old', there: newer, agreed }, 'take'],
  ['changed here', { here: 'mine', there: same, agreed }, 'send'],
  ['changed on both sides', { here: 'mine', there: newer, agreed }, 'keepBoth'],
  [
    'changed to the same text: an upload whose answer got lost',
    { here: 'theirs', there: newer, agreed },
    'note',
  ],
  ['never compared, other text', { here: 'mine', there: newer }, 'keepBoth'],
  ['never compared, same text', { here: 'old', there: same }, 'note'],
  ['new here', { here: 'mine' }, 'send'],
  ['new there', { there: newer }, 'take'],
  ['deleted there', { here: 'old', there: deleted, agreed }, 'trashHere'],
  ['deleted there, changed here', { here: 'mine', there: deleted, agreed }, 'send'],
  ['deleted there, never compared, that very text', { here: 'old', there: deleted }, 'trashHere'],
  ['deleted on both sides', { there: deleted, agreed }, 'note'],
  ['fetched out of the trash', { here: 'old', there: deleted, agreed: { ...agreed, hash: GONE } }, 'send'],
  ['deleted here', { isDeletedHere: true, there: same, agreed }, 'deleteThere'],
  ['deleted here, changed there', { isDeletedHere: true, there: newer, agreed }, 'take'],
  ['deleted here before the first comparison', { isDeletedHere: true, there: same }, 'take'],
  ['gone here, but not by the program', { there: same, agreed }, 'take'],
  ['the service knows nothing any more', { here: 'old', agreed }, 'send'],
  ['the service was set back', { here: 'old', there: { ...newer, rev: 5 }, agreed }, 'send'],
  ['nowhere any more', { agreed }, 'forget'],
])('%s', (_, sides, step) => {
  expect(decide(sides)).toBe(step);
});
