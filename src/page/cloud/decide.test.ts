import { expect, it } from 'vitest';
import { decide, GONE, type Sides } from './decide.ts';

const agreed = { rev: 7, hash: 'old', mtime: 1 };
const ended = { ...agreed, hash: GONE };
const same = { rev: 7, hash: 'old', deleted: false };
const newer = { rev: 9, hash: 'theirs', deleted: false };
const deleted = { rev: 9, hash: 'old', deleted: true };

it.each<[what: string, sides: Sides, step: string]>([
  ['nothing new', { here: 'old', there: same, agreed }, 'note'],
  ['changed there', { here: 'old', there: newer, agreed }, 'take'],
  ['changed here: it may be an older text', { here: 'mine', there: same, agreed }, 'readBoth'],
  ['changed on both sides', { here: 'mine', there: newer, agreed }, 'readBoth'],
  [
    'changed to the same text: an upload whose answer got lost',
    { here: 'theirs', there: newer, agreed },
    'note',
  ],
  ['never compared, other text', { here: 'mine', there: newer }, 'readBoth'],
  ['never compared, same text', { here: 'old', there: same }, 'note'],
  ['new here', { here: 'mine' }, 'send'],
  ['new there', { there: newer }, 'take'],
  ['deleted there', { here: 'old', there: deleted, agreed }, 'trashHere'],
  ['deleted there, changed here', { here: 'mine', there: deleted, agreed }, 'send'],
  ['deleted there, never compared, that very text', { here: 'old', there: deleted }, 'trashHere'],
  ['deleted on both sides', { there: deleted, agreed }, 'note'],
  ['back after its end', { here: 'old', there: deleted, agreed: ended }, 'awaitEnd'],
  ['another text after its end', { here: 'mine', there: deleted, agreed: ended }, 'send'],
  [
    'deleted here, and another file had its id',
    { here: 'mine', isDeletedHere: true, there: same, agreed },
    'send',
  ],
  ['gone here', { there: same, agreed }, 'seekFile'],
  ['deleted here before the agreement was noted', { isDeletedHere: true, there: same }, 'seekFile'],
  ['gone here, changed there', { there: newer, agreed }, 'seekFile'],
  ['the service knows nothing any more', { here: 'old', agreed }, 'send'],
  ['the service was set back', { here: 'old', there: { ...newer, rev: 5 }, agreed }, 'readBoth'],
  ['nowhere any more', { agreed }, 'forget'],
])('%s', (_, sides, step) => {
  expect(decide(sides)).toBe(step);
});
