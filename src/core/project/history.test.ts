import { expect, it } from 'vitest';
import { room } from '../../../tools/objects/testRooms.ts';
import { syncLinks } from '../plan/links.ts';
import type { ProjectState } from '../records.ts';
import { newProject } from './file/projectFile.ts';
import {
  type EditHistory,
  historyRedo,
  historySet,
  historyUndo,
  newHistory,
  relayoutIfChanged,
  type SetMode,
} from './history.ts';

const start = newProject();
const withComment = (project: ProjectState, comment: string): ProjectState => ({
  ...project,
  meta: { ...project.meta, comment },
});
/** Edits at these moments, each "ms mode". */
const after = (...moments: [ms: number, mode?: SetMode][]): EditHistory =>
  moments.reduce(
    (history, [ms, mode = 'auto']) =>
      historySet(history, withComment(history.present, `${ms}`), mode, 1e6 + ms),
    newHistory(start),
  );

it.each<{ case: string; moments: [number, SetMode?][]; steps: string[] }>([
  { case: 'the first edit', moments: [[0]], steps: [''] },
  { case: 'quick ones', moments: [[0], [600], [1200], [1800]], steps: [''] },
  { case: 'exactly 700 ms later', moments: [[0], [699], [1399]], steps: ['', '699'] },
  {
    case: 'a delete between edits',
    moments: [[0], [600], [1200], [1300, 'push'], [1400]],
    steps: ['', '1200', '1300'],
  },
  { case: 'a step made in silence', moments: [[0], [5000, 'silent'], [5100]], steps: ['', '5000'] },
  { case: 'another project', moments: [[0], [5000], [9000, 'reset']], steps: [] },
])('joins edits into steps: $case', ({ moments, steps }) => {
  expect(after(...moments).past.map(({ meta }) => meta.comment)).toEqual(steps);
});

it('steps back and forward, also over the room that was in hand', () => {
  const edited = after([0]);
  const undone = historyUndo(edited);
  expect(undone.present).toBe(start);
  const other = historySet(undone, { ...start, activeId: 'c2' }, 'auto', 2e6);
  expect(other.past).toHaveLength(0);
  const redone = historyRedo(other);
  expect(redone.present).toBe(edited.present); // with the room of that time
  expect(historyRedo(redone)).toBe(redone);
  expect(historySet(historyUndo(redone), withComment(start, 'new'), 'push', 3e6).future).toEqual([]);
});

it('keeps the last hundred steps', () => {
  const moments = Array.from({ length: 101 }, (_, i): [number] => [i * 1000]);
  const { past } = after(...moments);
  expect([past.length, past[0]!.meta.comment]).toEqual([100, '0']);
});

it('works out what follows from a changed plan, and keeps the list that came out the same', () => {
  const before = {
    ...start,
    chambers: syncLinks([room('А', [0, 0], [6, 4, 4]), room('Б', [8, 0], [6, 4, 4])]),
  };
  const moved = before.chambers.map((one) => (one.id === 'Б' ? { ...one, place: { x: 6, y: 0 } } : one));
  const [first] = relayoutIfChanged(before, { ...before, chambers: moved }).chambers;
  expect(first!.input.surfaces[2]!.adjacentChamberId).toBe('Б');
  const copied = structuredClone(before.chambers);
  expect(relayoutIfChanged(before, { ...before, chambers: copied }).chambers).toBe(before.chambers);
});
