import { expect, it } from 'vitest';
import { objectTypeOf } from '../../core/project/objectTypes.ts';
import { STAGES } from '../../core/project/workspace.ts';
import type { OfferRow } from './offer.tsx';
import { isOffered, stagesOf, viewsOf } from './offering.ts';

const Nothing = () => null;
const plan: OfferRow = { view: 'plan', stages: ['layout', 'envelope'], Canvas: Nothing };
const rows: OfferRow[] = [plan, { screen: 'rooms', Panel: Nothing }, { screen: 'walls', Panel: Nothing }];
const warehouse = objectTypeOf('warehouse');

it('offers nothing without rows, and a stage with a screen and a picture', () => {
  expect(stagesOf([], warehouse)).toEqual([]);
  expect(stagesOf(rows, warehouse)).toEqual(['layout', 'envelope']);
  const build: OfferRow[] = [
    { view: 'doc', stages: ['build'], Canvas: Nothing },
    { screen: 'build', Panel: Nothing },
  ];
  expect(stagesOf([...rows, build[0]!], warehouse)).toEqual(['layout', 'envelope']);
  expect(isOffered(rows, warehouse, 'build')).toBe(false);
  expect(stagesOf([...rows, ...build], warehouse)).toEqual(['layout', 'envelope', 'build']);
  expect(stagesOf([...rows, ...build], objectTypeOf('inside'))).toEqual(['layout', 'envelope']); // nothing is built
});

it('opens a stage with the first picture that there is, in the order of its tabs', () => {
  const viewIds = (offer: OfferRow[]) => viewsOf(offer, 'envelope').map(({ view }) => view);
  expect(STAGES.find(({ id }) => id === 'envelope')!.views[0]).toBe('room3d');
  expect(viewIds(rows)).toEqual(['plan']);
  expect(viewIds([...rows, { view: 'room3d', stages: ['envelope'], Canvas: Nothing }])).toEqual([
    'room3d',
    'plan',
  ]);
  expect(isOffered(rows, warehouse, 'panels')).toBe(false); // the walls are there, the cut is not
});
