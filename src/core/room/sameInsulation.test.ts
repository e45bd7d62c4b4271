import { expect, it } from 'vitest';
import { defaultInput } from './defaultInput.ts';
import { applySameInsulation, followsSameInsulation } from './sameInsulation.ts';

it('takes the thickness of the first panel surface, never the material', () => {
  const input = defaultInput();
  const [wallA, wallB, wallC] = input.surfaces;
  wallA!.noPanels = true; // a wall of an existing building neither gives nor takes
  wallB!.layers[0]!.thicknessMm = 150;
  wallC!.layers[0]!.material = 'Минвата';
  const layersBefore = wallC!.layers;

  applySameInsulation(input);
  expect(wallC!.layers[0]!.thicknessMm).toBe(100);

  input.sameInsulation = true;
  applySameInsulation(input);
  expect(input.surfaces.map(({ layers }) => layers.at(-1)!.thicknessMm)).toEqual([
    100, 150, 150, 150, 150, 100,
  ]);
  expect(wallC!.layers[0]!.material).toBe('Минвата');
  expect(layersBefore[0]!.thicknessMm).toBe(100);
  expect(input.surfaces.map((surface) => followsSameInsulation(input, surface))).toEqual([
    ...[false, false, true, true, true, false],
  ]);
});
