/*
 * Pins the order and angles of the candidate views and the parts of the prompt that name the edit
 * to make.
 */
import { expect, it } from 'vitest';
import { candidateViews, view3dPrompt } from './candidateViews.ts';

it('offers views from all sides and one from above, and asks for the edit of a camera', () => {
  // The height of 42 is replaced by 30 under a canopy, and 350 + 45 = 395 wraps to 35.
  const views = candidateViews({ az: 350, el: 42 }, true);
  expect(views.map(({ cam: { az, el } }) => [az, el])).toEqual([
    [350, 30],
    [35, 30],
    [80, 30],
    [125, 30],
    [170, 30],
    [215, 30],
    [260, 30],
    [305, 30],
    [350, 62],
  ]);
  const [subject, list, , order] = view3dPrompt(views, true).split('\n');
  expect(subject).toContain('склада под навесом');
  expect(list).toContain(
    '9 пронумерованных ракурсов той же сцены: №1 — az 350°, el 30°; №2 — az 35°, el 30°;',
  );
  expect(order).toContain('action "kp", field "view3d", value {az, el}');
  expect(view3dPrompt(candidateViews({ az: 0, el: 42 }, false), false)).not.toContain('навес');
});
