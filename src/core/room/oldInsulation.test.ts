/*
 * Replaces cork in four places of one room and compares the innermost layers afterwards.
 * `renewInsulation` changes the input in place, so the surfaces picked out beforehand show the
 * result.
 */
import { expect, it } from 'vitest';
import type { Layer } from '../records.ts';
import { defaultInput } from './defaultInput.ts';
import { hasOldInsulation, renewInsulation } from './oldInsulation.ts';

it('puts panels on walls, boards under floors and on the walls of a building', () => {
  const input = defaultInput();
  expect(hasOldInsulation(input)).toBe(false);
  const cork: Layer = { material: 'Пробковая плита', lambda: 0.05, thicknessMm: 150 };
  const brick: Layer = { material: 'Кирпич', lambda: 0.8, thicknessMm: 380 };
  const [wallA, wallB, wallC] = input.surfaces;
  const floor = input.surfaces.at(-1)!;
  // Cork is spread into a new object for each surface, because renewal writes into the layer
  // itself; a shared one would change the expected value too.
  wallA!.layers = [brick, { ...cork }];
  Object.assign(wallB!, { layers: [brick, { ...cork }], noPanels: true });
  Object.assign(wallC!, { layers: [{ ...cork }], noPanels: true }); // the wall itself, nothing added
  floor.layers = [{ ...cork }];
  expect(hasOldInsulation(input)).toBe(true);

  renewInsulation(input);
  const last = [wallA, wallB, wallC, floor].map((surface) => surface!.layers.at(-1));
  expect(last).toEqual([
    { material: 'Сэндвич-панель PIR', lambda: 0.024, thicknessMm: 150 },
    { material: 'PIR плита', lambda: 0.025, thicknessMm: 150 },
    cork,
    { material: 'XPS (экструдированный пенополистирол)', lambda: 0.034, thicknessMm: 150 },
  ]);
  // The cork of `wallC` remains, yet nothing old is reported, since it counts as the building's
  // own wall.
  expect([wallA!.layers[0], hasOldInsulation(input)]).toEqual([brick, false]);
});
