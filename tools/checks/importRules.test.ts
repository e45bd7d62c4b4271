/*
 * Holds the import rules to small made-up sources and graphs, without reading the real tree. In
 * the table a source goes through `importsOf` and the line found goes to `wrongImport`, so one row
 * covers both the parsing and the verdict. The other tests hand `circlesIn` and `wayTo` a map from
 * each file to what it imports.
 */
import { expect, it } from 'vitest';
import { circlesIn, importsOf, wayTo, wrongImport } from './importRules.ts';

it.each([
  ['core/loads/a.ts', "import { b } from '../room/b.ts';", true],
  ['core/room/a.ts', "import { b } from '../loads/b.ts';", false],
  ['core/room/a.ts', "import type { B } from '../loads/b.ts';", true],
  ['core/room/a.ts', "import {\n  type B,\n  c,\n} from '../loads/b.ts';", false],
  ['core/room/a.ts', "export * from '../loads/b.ts';", false],
  ['core/room/a.ts', "const b = await import('../loads/b.ts');", false],
  ['core/room/a.ts', "import { A } from '../records.ts';", true],
  ['core/memo.ts', "import { b } from './loads/b.ts';", false],
  ['core/room/a.ts', "import type { B } from '../../page/b.ts';", false],
  ['core/room/a.ts', "import { readFileSync } from 'node:fs';", false],
  ['store/a.ts', "import { b } from '../cloud/b.ts';", false],
  ['page/home/a.tsx', "import type { B } from '../../store/b.ts';", true],
  ['page/home/a.tsx', "import { b } from '../../store/b.ts';", false],
  ['page/home/a.tsx', "import { b } from '../company/b.ts';", true],
  ['page/home/a.tsx', "import { b } from '../editor/b.ts';", false],
  ['page/editor/a.tsx', "import type { B } from '../home/b.ts';", false],
  ['page/home/a.tsx', "import { b } from '../App.tsx';", false],
  ['page/main.tsx', "import { b } from './editor/b.ts';", true],
  ['page/kit/a.tsx', "import { num } from '../../core/text/region.ts';", true],
  ['page/kit/a.tsx', "import { b } from '../../core/room/b.ts';", false],
])('%s: %s', (file, source, allowed) => {
  const reasons = importsOf(source).map((line) => wrongImport(file, line));
  // Checked first, because a source that is not recognised gives an empty list, and its missing
  // first reason would look like permission.
  expect(reasons).toHaveLength(1);
  expect(reasons[0] === undefined).toBe(allowed);
});

it('finds the ways that lead back', () => {
  const imports = new Map([
    ['a', ['b', 'd']],
    ['b', ['c', 'd']],
    ['c', ['b']],
    ['d', []],
  ]);
  // The search enters at `a`, which is cut off as it is not on the circle. `d` is reached by two
  // ways and still makes none.
  expect(circlesIn(imports)).toEqual([['b', 'c', 'b']]);
});

it('finds what a file has loaded with it', () => {
  const imports = new Map([
    ['a', ['b', 'c']],
    ['b', ['a']],
    ['c', ['data/d']],
  ]);
  expect(wayTo(/^data/, 'a', imports)).toEqual(['a', 'c', 'data/d']);
  // `a` has no entry in this map and counts as a file without imports.
  expect(wayTo(/^data/, 'b', new Map([['b', ['a']]]))).toBeUndefined();
});
