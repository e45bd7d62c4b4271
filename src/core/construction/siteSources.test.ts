import { expect, it } from 'vitest';
import { applyCity } from '../room/buildCity.ts';
import { DEFAULT_BUILD } from './buildSettings.ts';
import { siteWarning } from './siteSources.ts';

// Липецк has districts of its own, Минск has none.
it.each([
  { city: 'Липецк', typed: {}, says: undefined },
  {
    city: 'Минск',
    typed: {},
    says: /«Минск» не известны.*: снеговой II и ветровой IV\. Задайте вес снега Sg и давление ветра w0/,
  },
  { city: 'Минск', typed: { sgKPa: 1.4 }, says: /условно: ветровой IV\. Задайте давление ветра w0 на/ },
  { city: 'Минск', typed: { sgKPa: 1.4, w0KPa: 0.23 }, says: undefined },
])('asks for snow and wind that stayed from another city: $city, $typed', ({ city, typed, says }) => {
  const text = siteWarning({ ...applyCity(DEFAULT_BUILD, city), ...typed });
  if (says) expect(text).toMatch(says);
  else expect(text).toBe(says);
});
