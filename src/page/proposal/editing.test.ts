/*
 * Checks the edits of the proposal as pure functions: each is applied to a small state made from
 * the defaults, and the result is compared with the state expected.
 */
import { expect, it } from 'vitest';
import { DEFAULT_KP } from '../../core/proposal/kpDefaults.ts';
import type { KpState } from '../../core/records.ts';
import { type KpChange, patchPitch, patchStage, setLook, setNote, setOption, typedNote } from './editing.ts';

const kp = (patch: Partial<KpState> = {}): KpState => ({ ...DEFAULT_KP, ...patch });

// A row holds its name, the state before, the change, and only those fields that differ
// afterwards. The pitch row passes a fixed `new Date(0)`, so that its time stamp can be written
// out.
it.each<[string, KpState, KpChange, Partial<KpState>]>([
  [
    'a stage of the defaults takes all of them over',
    kp(),
    patchStage(0, { pct: 30 }),
    {
      stages: [
        { pct: 30, text: 'предоплата' },
        { pct: 40, text: 'перед отгрузкой оборудования' },
        { pct: 10, text: 'после пусконаладки' },
      ],
    },
  ],
  [
    'the note on the system takes over that on the coolers',
    kp({ texts: { coolers: 'старое', params: 'п' } }),
    setNote('system', 'новое '),
    { texts: { params: 'п', system: 'новое ' } },
  ],
  [
    'a typed text of the pitch is the engineer’s',
    kp({ pitch: { keyTitle: 'Три', by: 'ai', basis: '7 кВт' } }),
    patchPitch((pitch) => ({ ...pitch, lead: 'Л' }), new Date(0)),
    { pitch: { keyTitle: 'Три', lead: 'Л', by: 'engineer', at: '1970-01-01T00:00:00.000Z', basis: '7 кВт' } },
  ],
  ['a look is stored by its id', kp(), setLook('std'), { look: 'std' }],
])('%s', (_, before, change, after) => {
  // Fields outside `after` must come through as they were. `after` replaces whole fields: in the
  // row on notes `texts` is complete, so a `coolers` note left behind would fail it.
  expect(change(before)).toEqual({ ...before, ...after });
});

it('leaves no trace of the first look, nor of an option that is one no longer', () => {
  expect(setLook('mix')(kp({ look: 'std' }))).toEqual(kp());
  const line = { id: 'x1', title: 'Доставка', qty: 1, unit: 'рейс', price: 1 };
  // Compared with the bare line: `setOption` takes the `option` key out and does not store
  // `false`.
  expect(setOption('x1', false)(kp({ extra: [{ ...line, option: true }] })).extra).toEqual([line]);
});

it('keeps the blank at the end of a note while it is typed', () => {
  // With no text under an older key the note comes back untrimmed.
  expect(typedNote(kp({ texts: { params: 'слово ' } }), 'params')).toBe('слово ');
  // Here `coolers` still holds text, so the field shows both notes joined, one to a line.
  expect(typedNote(kp({ texts: { coolers: 'а', system: 'б' } }), 'system')).toBe('а\nб');
});
