import { expect, it } from 'vitest';
import { room } from '../../../../tools/objects/testRooms.ts';
import { syncLinks } from '../../plan/links.ts';
import { newProject } from '../file/projectFile.ts';
import { buildOf, setBuild } from './buildEdits.ts';
import { applyDelete } from './deletes.ts';
import { setProjectCity } from './projectCity.ts';

const rooms = [room('А', [0, 0], [10, 6, 4]), room('Б', [10, 0], [10, 6, 4])];
const project = { ...newProject(), chambers: syncLinks(rooms), activeId: 'А' };

it('stores all settings with the first change, for the town of the room in hand', () => {
  const { build: before, ...inSochi } = setProjectCity(project, 'Сочи');
  const changed = setBuild(inSochi, { slopePct: 20 });
  expect(changed.build).toEqual({ ...before, slopePct: 20 });
  expect(before).toMatchObject({ city: 'Сочи', slopePct: 14 });
});

it('changes nothing when the program already has the choice', () => {
  const stored = setBuild(project, { foundationDepthM: 1.2 });
  const given = setBuild(stored, { foundationDepthM: undefined });
  expect('foundationDepthM' in given.build!).toBe(false);
  expect(setBuild(given, { foundationDepthM: undefined })).toBe(given);
  expect(buildOf(project)).toBe(buildOf({ ...project }));
});

it('forgets a deleted room along which columns stood', () => {
  const chosen = setBuild(project, { colRoom: 'Б' });
  const after = applyDelete(chosen, { kind: 'chamber', id: 'Б' });
  expect('state' in after && 'colRoom' in after.state.build!).toBe(false);
});
