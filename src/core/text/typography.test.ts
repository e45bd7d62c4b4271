import { expect, it } from 'vitest';
import { decimalComma, typographyRu } from './typography.ts';

// Blanks shown as _ do not break, and | stands for the joiner of a range.
it.each([
  ['не более 5 % — это 12 кВт·ч', 'не_более_5_%_— это 12_кВт·ч'],
  ['в 2 раза, а то и в 3', 'в_2 раза, а_то и_в_3'],
  ['от 5 до 10 м и в доме', 'от_5 до_10_м и_в доме'],
  ['5 кВтч и 5 мест, 250 ₽', '5 кВтч и_5 мест, 250_₽'],
  ['12 марта 2025 г.', '12_марта_2025 г.'],
  ['Динской р-н, чего-нибудь', 'Динской р-|н, чего-нибудь'],
  ['так же, как бы ни было: 2–4', 'так_же, как_бы ни_было: 2–|4'],
  ['разность – 5, разность — велика', 'разность – 5, разность_— велика'],
  ['см. табл. 6.1, лист 3, камеры 1', 'см. табл._6.1, лист_3, камеры_1'],
])('%s', (text, typeset) => {
  expect(typographyRu(text).replaceAll('\u00a0', '_').replaceAll('\u2060', '|')).toBe(typeset);
});

it('writes technical texts the Russian way', () => {
  expect(decimalComma('t = -5.5, ПВХ-завеса (-2) ZB-45.')).toBe('t = −5,5, ПВХ-завеса (−2) ZB-45.');
  expect(decimalComma('GNE 50.1.8 и RSH4CC-6.2LP: −30…-15.5.')).toBe('GNE 50.1.8 и RSH4CC-6.2LP: −30…−15,5.');
});
