// What the plan shows and says, without a page: where it stands in its picture, what is hit, what is offered.
import { describe, expect, it } from 'vitest';
import { room } from '../../../../tools/objects/testRooms.ts';
import { DEFAULT_SITE_BUILDING } from '../../../core/plan/building.ts';
import { syncLinks } from '../../../core/plan/links.ts';
import { planOf } from '../../../core/project/planSpace.ts';
import { boxesOverlap } from '../../drawings/boxes.ts';
import { hitTest } from './hitTest.ts';
import { placeNames } from './planNames.ts';
import { zoomToFit } from './planView.ts';
import { boxOf, fitView, toPicture, toPlan, zoomView } from './projection.ts';

const SIZE = { w: 900, h: 560 };
const alone = planOf({ chambers: syncLinks([room('А', [0, 0], [12, 6, 4])]) });

it('shows one room with free ground around it, and a covered corner never over a room', () => {
  // 12 × 6 m is less than the least piece shown, 30 × 16 m, so that one counts: (900 − 48 − 48) /
  // 30 = 26.8 against (560 − 48 − 56) / 16 = 28.5.
  expect(fitView(alone, SIZE).s).toBeCloseTo(26.8, 9);
  // Fitted alone, the hall would have its upper left corner at (48; 75) px, under the covered 250
  // × 190 px. Beside them it gets 554 / 60 = 9.2 px per metre, below them 266 / 30 = 8.9, so
  // `fitView` puts it beside, from x = 298.
  const hall = planOf({ chambers: syncLinks([room('А', [0, 0], [60, 30, 4])]) });
  const covered = { w: 250, h: 190 };
  const { x, y } = boxOf({ ...fitView(hall, SIZE, covered), ...SIZE }, hall.rooms[0]!);
  expect(x >= covered.w || y >= covered.h).toBe(true);
});

it('zooms about the pointer, between 0.5 and 400 px per metre', () => {
  const from = { ...fitView(alone, SIZE), ...SIZE };
  const at = { x: 200, y: 100 };
  // An ordinary step, then two that run into the limits: 26.8 px per metre would become far less
  // than 0.5 and far more than 400.
  for (const factor of [1.25, 1e-6, 1e6]) {
    const view = zoomView(from, factor, at);
    expect(view.s).toBeGreaterThanOrEqual(0.5);
    expect(view.s).toBeLessThanOrEqual(400);
    // The point must stay also when the scale was cut to its limit, so the new centre has to be
    // reckoned from the limited scale, not from the factor.
    const kept = toPicture({ ...view, ...SIZE }, toPlan(from, at));
    expect([kept.x, kept.y]).toEqual([expect.closeTo(200, 6), expect.closeTo(100, 6)]);
  }
});

describe('under the pointer, 20 px per metre', () => {
  // The office shares a corner with the workshop around it; the last room is only 20 × 20 px at
  // this scale.
  const rooms = [
    room('Цех', [0, 0], [24, 12, 6]),
    room('Офис', [0, 0], [6, 4, 3]),
    room('Шкаф', [30, 0], [1, 1, 3]),
  ];
  const plan = planOf({
    chambers: syncLinks(rooms),
    site: { kind: 'reconstruction', building: { ...DEFAULT_SITE_BUILDING } },
  });
  // At 20 px per metre, 24.3 is 6 px outside the workshop's right wall and still hits it, 24.4 is
  // 8 px outside and does not. The point (3; 2) lies in two rooms: the inner one is hit unless the
  // outer one is in hand.
  it.each([
    { at: [12, 9], is: { kind: 'room', id: 'Цех' } },
    { at: [3, 2], is: { kind: 'room', id: 'Офис' } },
    { at: [3, 2], selected: 'Цех', is: { kind: 'room', id: 'Цех' } },
    { at: [23.8, 11.8], is: { kind: 'edge', id: 'Цех', sides: ['right', 'top'] } },
    { at: [24.3, 6], is: { kind: 'edge', id: 'Цех', sides: ['right'] } },
    { at: [24.4, 6], is: undefined },
    // Too small for edges, unless it is the open one; then they are hit from outside.
    { at: [30.9, 0.5], is: { kind: 'room', id: 'Шкаф' } },
    { at: [31.2, 0.5], is: undefined },
    { at: [31.2, 0.5], selected: 'Шкаф', is: { kind: 'edge', id: 'Шкаф', sides: ['right'] } },
    { at: [48.1, 20], is: { kind: 'bedge', sides: ['right'] } },
    { at: [48.1, 24.1], is: { kind: 'bedge', sides: ['right', 'top'] } },
  ] as const)('$at with $selected in hand', ({ at: [x, y], is, ...rest }) => {
    // Only some cases have `selected`, so the type checker wants the `in` test before it is read.
    const selected = 'selected' in rest ? rest.selected : undefined;
    expect(hitTest(plan, { x, y }, 20, selected)).toEqual(is);
  });
});

it('writes names where none covers another or a room inside', () => {
  const box = (x: number, y: number, w: number, h: number) => ({ x, y, w, h });
  const office = box(0, 0, 90, 60);
  const named = (id: string, at: typeof office, inner = [] as (typeof office)[]) => ({
    id,
    name: `Камера ${id}`,
    temperature: '−18 °C',
    size: '9 × 6 м',
    box: at,
    inner,
    isInHand: false,
  });
  const rooms = [
    named('1', box(0, 0, 300, 120), [office]),
    named('2', office),
    named('3', box(300, 0, 30, 120)),
    named('4', box(330, 0, 12, 12)),
  ];
  // The taken box lies across the middle of room 1, where its name would otherwise be tried first.
  const labels = placeNames(rooms, [box(140, 50, 60, 20)]);
  // Room 4 has 8 px between its insets, less than the 13.75 px of the lowest line, so it gets no
  // label at all.
  expect([...labels.keys()].sort()).toEqual(['1', '2', '3']);
  const boxes = [...labels.values()].map((label) => label.box);
  expect(boxes.some((a, i) => boxes.some((b, j) => i < j && boxesOverlap(a, b)))).toBe(false);
  expect(boxesOverlap(labels.get('1')!.box, office)).toBe(false);
  // Room 3 is 26 px wide between its insets. "Камера 3" needs about 49 px even in the small
  // letters, but has 116 px when turned.
  expect(labels.get('3')!.data.isTurned).toBe(true);
});

it('names the room in hand beside its dimensions, however long the name', () => {
  const room = {
    id: '1',
    name: 'Низкотемпературная камера долгосрочного хранения 1',
    temperature: '0 °C',
    size: '9 × 10 м',
    box: { x: 0, y: 0, w: 177, h: 196 },
    inner: [],
    isInHand: true,
  };
  // The dimensions along the left and the lower wall, taken before any name is placed.
  const lines = [
    { x: 10, y: 0, w: 6, h: 196 },
    { x: 0, y: 180, w: 177, h: 6 },
  ];
  // A cut for the whole height, 188 px, would run into the lower dimension. The one for three
  // quarters, 141 px, fits the 162 px above it, and the number at the end survives the cut.
  expect(placeNames([room], lines).get('1')!.data.lines[0]![0]!.text).toMatch(/^Низкотемп.*… 1$/);
});

// Without a page a letter of 11 px counts 6.16 px wide.
it.each([
  ['Камера 12', 40, '12'],
  ['Камера 12', 90, 'Камера 12'],
  ['Камера хранения мяса 12', 100, 'Камера хра… 12'],
  ['Камера хранения мяса', 100, 'Камера хранен…'],
])('writes «%s» into %s px so that it stays apart from its neighbours: «%s»', (name, width, text) => {
  const box = { x: 0, y: 0, w: width, h: 20 };
  const room = { id: '1', name, temperature: '−18 °C', size: '9 × 6 м', box, inner: [], isInHand: false };
  // The 16 px between the insets hold one line of 11 px letters. At a width of 100 px a cut name
  // has 100 − 4 − 4 = 92 px, which is 14 letters with the dots and the number.
  expect(placeNames([room], []).get('1')!.data.lines[0]![0]!.text).toBe(text);
});

it('shows a small plan no larger than 30 × 16 m, clear of the panels', () => {
  const box = { x0: 0, y0: 0, x1: 5, y1: 3 };
  // The panels leave 600 × 320 px, and 600 / 30 = 320 / 16 = 20. The centre moves from (2.5; 1.5)
  // by 200 / 40 = 5 m to the left and 80 / 40 = 2 m down.
  expect(zoomToFit(box, 800, 400, { l: 200, r: 0, t: 0, b: 80 })).toEqual({ s: 20, cx: -2.5, cy: -0.5 });
});
