import { expect, it } from 'vitest';
import { type AdvicePeer, centralAdvice, monoblockAdvice } from './unitAdvice.ts';

it.each([
  [
    3,
    -10,
    'нагрузка 3 кВт: камеру может закрыть моноблок или сплит-система заводской сборки (до ~3 кВт в среднетемпературном ряду)',
  ],
  [3.01, -10, undefined],
  [2.5, -20, 'до ~3 кВт'],
  [2.5, -25, undefined],
  [2, -25, 'до ~2 кВт в низкотемпературном ряду'],
  [Number.NaN, -10, undefined],
])('a monoblock for %f kW at %f °C', (q0Kw, t0, text) => {
  const advice = monoblockAdvice(q0Kw, t0);
  if (text === undefined) expect(advice).toBeUndefined();
  else expect(advice!.text).toContain(text);
});

it('offers one unit to rooms of one regime', () => {
  const peer = (name: string, t0: number, refrigerant: AdvicePeer['refrigerant'] = 'R507A') => ({
    id: name,
    name,
    t0,
    refrigerant,
    q0Kw: 5.5,
  });
  const rooms = [peer('А', -10), peer('Б', -12), peer('В', -14), peer('Г', -12, 'R448A')];
  expect(centralAdvice(rooms, 'Б')!.text).toMatch(
    /^3 камеры одного режима \(А, Б, В; кипение около −12 °C, R507A, всего 16,5 кВт\): .* одну централь на 3 компрессора с ЧП/,
  );
  expect(centralAdvice(rooms, 'А')!.text).toMatch(/^2 камеры .* на 2 компрессора /);
  expect(centralAdvice(rooms, 'Г')).toBeUndefined();
  const many = Array.from({ length: 5 }, (_, i) => peer(String(i), -10));
  expect(centralAdvice(many, '0')!.text).toMatch(/^5 камер .* на 4 компрессора /);
});
