import { expect, it } from 'vitest';
import { sampleRooms } from '../../../tools/objects/sampleProjects.ts';
import { syncLinks } from '../plan/links.ts';
import type { ProjectState } from '../records.ts';
import { projectDigest, readDigest } from './digest.ts';
import { EMPTY_FORM, projectFromWizard } from './newProjectForm.ts';

const warehouse = projectFromWizard({ ...EMPTY_FORM, name: 'Юг', city: 'Краснодар' });

it('sums up a warehouse, and reads the same back from its file', () => {
  const chambers = syncLinks(sampleRooms(10));
  const digest = projectDigest({ ...warehouse, chambers }, 99.9649, 1_250_000.4);
  expect(digest).toMatchObject({ kind: 'new', chambers: 8, rooms: 10, q0Kw: 99.96, saleGross: 1_250_000 });
  expect(digest).not.toHaveProperty('type');
  // Three of the rooms as `sampleRooms` draws them: 9 × 10 m, a freezer beyond the corridor, the machine room.
  expect(digest.plan.rooms[0]).toEqual([0, 0, 9, 10, 'cold']);
  expect(digest.plan.rooms).toContainEqual([21, 14, 9, 12, 'frozen']);
  expect(digest.plan.rooms).toContainEqual([30, 14, 6, 12, 'machine']);
  expect(readDigest(JSON.parse(JSON.stringify(digest)))).toEqual(digest);
});

it('knows a building, an object type and a project without rooms', () => {
  const inside = projectFromWizard({ ...EMPTY_FORM, name: 'Юг', city: 'Краснодар', type: 'inside' });
  expect(projectDigest(inside, 1, Number.NaN)).toEqual({
    kind: 'reconstruction',
    type: 'inside',
    city: 'Краснодар',
    chambers: 1,
    rooms: 1,
    q0Kw: 1,
    plan: { building: [18, 12], rooms: [[0, 0, 12, 6, 'cold']] },
  });
  const empty: ProjectState = { ...warehouse, chambers: [] };
  expect(projectDigest(empty, 0, 0)).toEqual({
    kind: 'new',
    city: '',
    chambers: 0,
    rooms: 0,
    q0Kw: 0,
    plan: { rooms: [] },
  });
});

it('reads what can be read of a stored digest', () => {
  const rooms = [[0, 0, 6, 6, 'cold'], [0, 0, 6, 6], [0, '0', 6, 6, 'cold'], 'x'];
  expect(readDigest({ type: 'castle', q0Kw: '5', plan: { rooms, building: [1] } })).toEqual({
    kind: 'new',
    city: '',
    chambers: 0,
    rooms: 1,
    q0Kw: 0,
    plan: { rooms: [[0, 0, 6, 6, 'cold']] },
  });
  for (const none of [undefined, null, 'x', {}, { plan: {} }]) expect(readDigest(none)).toBeUndefined();
});
