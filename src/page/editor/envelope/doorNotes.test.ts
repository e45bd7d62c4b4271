/*
 * Checks the generated door remarks by fragments of their text and by the exact list of warnings.
 * Each case goes through `said`, which builds a room from the defaults, changes its door and
 * splits the remarks into joined text and shortened warnings.
 */
import { expect, it } from 'vitest';
import type { ChamberInput, Door } from '../../../core/records.ts';
import { defaultInput } from '../../../core/room/defaultInput.ts';
import { doorRemarks } from './doorNotes.ts';

/** A room 4 m high with one door; nothing beyond it is colder. */
function said(change: Partial<Door>, t: number, height = 4): { text: string; warnings: string[] } {
  const input: ChamberInput = defaultInput();
  input.room = { ...input.room, tRoom: t, height };
  // Above 2 °C the stored products are removed, so they cannot make the door gas-tight; the case
  // at 1.5 °C keeps them and gets the ОД door.
  if (t > 2) input.products = [];
  // With 25 °C beyond the door, the room is the colder side in these cases. The change is spread
  // last, so a case can replace any field.
  const remarks = doorRemarks(input, { ...input.door, tBeyond: 25, ...change });
  // A warning is cut at its first colon, so cases name only its beginning; one without a colon is
  // compared whole.
  return {
    text: remarks.map(({ text }) => text).join(' '),
    warnings: remarks.filter(({ warn }) => warn).map(({ text }) => text.split(':')[0]!),
  };
}

const gate = { kind: 'СВ', width: 3, height: 3 } as const;

it('describes a driven gate of a freezer', () => {
  const { text, warnings } = said(gate, -20);
  // 40 W on each metre of frame and threshold: 40 · (3 + 3 + 3 + 3).
  expect(text).toContain(
    'обогрев контура 480 Вт; привод DoorHan Shaft-50 0,50 кВт, 230 В — время на проезд ≈ 40 с',
  );
  expect(text).toContain('под потолок камеры на ≈ 3,5 м от стены');
  // The room is 4 m high and the gate 3 m, so 1 m is left above it and no lintel remark may
  // appear.
  expect([warnings, text.includes('Притолока')]).toEqual([[], false]);
});

// Columns: change to the door, room temperature, room height, expected fragment, all expected
// warnings. With the 3 m gate, a height of 3.4 leaves a 0.40 m lintel, which is only a remark,
// while 3.2 leaves 0.20 m, which is a warning.
it.each([
  [{ ...gate, gateManual: true }, 5, 4, 'ручной подъём — только для редких проездов', []],
  [gate, 5, 3.4, 'Притолока 0,40 м — только низкий подъём', []],
  [gate, 5, 3.2, 'Над проёмом 0,20 м', ['Над проёмом 0,20 м']],
  [{ ...gate, width: 6.5 }, 5, 4, '2,0–6,0 × 2,0–5,0 м.', ['Проём вне ряда DoorHan ISD thermalpro']],
  [
    { ...gate, gateSeries: 'ISD01', temp: 'СТ' },
    -5,
    4,
    'без обогрева;',
    ['Холодная сторона ниже +10 °C', 'С холодной стороны ниже 0 °C'],
  ],
  [{ width: 1, height: 2 }, 5, 4, 'РДО СТ 80 мм (авто): полотно U = 0,26 Вт/(м²·К), без обогрева.', []],
  [
    { width: 1, height: 2, kind: 'РДД' },
    -30,
    4,
    // 40 · 5 + 40 + 20 · 6
    'РДД НТ 120 мм: полотно U = 0,18 Вт/(м²·К), обогрев проёма 360 Вт (рама 200, порог 40, уплотнитель 120).',
    ['Двустворчатая обычно ставится при проёме шире 1,4 м.'],
  ],
  [
    { width: 1.5, height: 2, kind: 'РДО', temp: 'СТ' },
    -5,
    4,
    'РДО СТ 80 мм:',
    ['Одностворчатая шире 1,4 м — у Вельмар для таких проёмов РДД.', 'С холодной стороны ниже 0 °C'],
  ],
] as const)('%j at %s °C in a room %s m high', (door, t, height, text, warnings) => {
  const remarks = said(door, t, height);
  expect(remarks.text).toContain(text);
  expect(remarks.warnings).toEqual(warnings);
});

it('shows a door for apples as gas-tight, and an opening as nothing', () => {
  expect(said({ width: 1, height: 2 }, 1.5).text).toContain('ОД СТ 80 мм (авто)');
  expect(said({ kind: 'ПР' }, 1.5).text).toBe('');
});
