import { expect, it } from 'vitest';
import { proposalObjects } from '../../../../tools/objects/proposalObjects.ts';
import { workingRooms } from '../../../core/project/workingRooms.ts';
import { constructionOf, constructionTitle } from './construction.ts';
import { canopyRows, frameRows, type TextRow } from './passportTexts.ts';

// A store under a gable roof of its own, and a workshop under a canopy.
const { chambers, ...object } = proposalObjects()['сухой склад']!;
const construction = constructionOf(workingRooms({ chambers, ...object }), object.build);
const { canopy, frames } = construction;

const text = (rows: readonly TextRow[], title: string) => rows.find(([one]) => one === title)?.[1];

it('names what is built', () => {
  expect(constructionTitle(construction)).toBe('Строительная часть: навес и каркас здания');
  expect(constructionTitle({ frames })).toBe('Строительная часть и каркас здания');
});

it('lists the spans between middle columns', () => {
  const wide = { ...canopy!, B: 30, rows: [12, 24] };
  expect(text(canopyRows(wide), 'Колонны и фермы')).toMatch(
    / на средних колоннах, пролёты 12,0 \+ 12,0 \+ 6,0 м /,
  );
});

it('says what a building that carries the frame saves', () => {
  const [frame] = frames;
  const saved = { supports: 1, columns: 2, foundations: 2, steelKg: 840, concreteM3: 3.2 };
  const rows = frameRows({ ...frame!, columns: 0, foundations: [] }, saved);
  expect(text(rows, 'Опора на здание')).toMatch(
    /^1 опорный узел на анкерах вместо 2 колонн и 2 фундаментов: меньше на 0,8 т металла и 3,2 м³ бетона\. /,
  );
  expect(text(rows, 'Колонны')).toBe('нет: каркас опирается на стены здания');
  expect(text(rows, 'Фундаменты')).toBe('нет');
  expect(text(frameRows(frame!, undefined), 'Опора на здание')).toBeUndefined();
});
