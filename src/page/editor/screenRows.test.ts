import { expect, it } from 'vitest';
import { objectTypeOf } from '../../core/project/objectTypes.ts';
import { STAGES } from '../../core/project/workspace.ts';
import { hasScreen, stagesOf, viewsOf } from './screenRows.ts';
import type { EditorRow } from './screens.tsx';

const Nothing = () => null;
const plan: EditorRow = { view: 'plan', stages: ['layout', 'envelope'], Canvas: Nothing };
const rows: EditorRow[] = [plan, { screen: 'rooms', Panel: Nothing }, { screen: 'walls', Panel: Nothing }];
const warehouse = objectTypeOf('warehouse');

it('has nothing without rows, and a stage with a screen and a picture', () => {
  expect(stagesOf([], warehouse)).toEqual([]);
  expect(stagesOf(rows, warehouse)).toEqual(['layout', 'envelope']);
  const build: EditorRow[] = [
    { view: 'doc', stages: ['build'], Canvas: Nothing },
    { screen: 'build', Panel: Nothing },
  ];
  expect(stagesOf([...rows, build[0]!], warehouse)).toEqual(['layout', 'envelope']);
  expect(hasScreen(rows, warehouse, 'build')).toBe(false);
  expect(stagesOf([...rows, ...build], warehouse)).toEqual(['layout', 'envelope', 'build']);
  expect(stagesOf([...rows, ...build], objectTypeOf('inside'))).toEqual(['layout', 'envelope']); // nothing is built
});

it('opens a stage with the first picture that there is, in the order of its tabs', () => {
  const viewIds = (rows: EditorRow[]) => viewsOf(rows, 'envelope').map(({ view }) => view);
  expect(STAGES.find(({ id }) => id === 'envelope')!.views[0]).toBe('room3d');
  expect(viewIds(rows)).toEqual(['plan']);
  expect(viewIds([...rows, { view: 'room3d', stages: ['envelope'], Canvas: Nothing }])).toEqual([
    'room3d',
    'plan',
  ]);
  expect(hasScreen(rows, warehouse, 'panels')).toBe(false); // the walls are there, the cut is not
});
