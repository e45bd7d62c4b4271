import { expect, it } from 'vitest';
import type { KpPitch } from '../../core/records.ts';
import { pitchState } from './pitchState.ts';

const NOW = '45.3 кВт · 1235 тыс. ₽';
const lead = 'Склад держит режим.';

it.each<[string, KpPitch | undefined, RegExp, string]>([
  ['nothing written', undefined, /написаны автоматически/, 'Продумать с помощником'],
  ['only its author', { by: 'ai', at: '' }, /написаны автоматически/, 'Переписать с помощником'],
  [
    'written for this calculation',
    { lead, by: 'ai', basis: NOW },
    /написана помощником/,
    'Переписать с помощником',
  ],
  ['by hand, for none', { lead, by: 'engineer' }, /написана вручную/, 'Переписать с помощником'],
  ['for another one', { lead, basis: '40 кВт' }, /\(40 кВт → 45\.3 кВт/, 'Обновить с помощником'],
])('%s', (_, pitch, text, button) => {
  expect(pitchState(pitch, NOW)).toMatchObject({ text: expect.stringMatching(text), button });
});
