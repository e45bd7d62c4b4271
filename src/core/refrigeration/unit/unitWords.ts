// Words and numbers in the remarks on condensing units.
import { rounded } from '../../text/numbers.ts';
import { plural } from '../../text/words.ts';

/** "3 компрессора". */
export function compressorsWord(n: number): string {
  return `${n} ${plural(n, 'компрессор', 'компрессора', 'компрессоров')}`;
}

/** "3 компрессорах", as in "на 3 компрессорах". */
export function onCompressors(n: number): string {
  return `${n} ${plural(n, 'компрессоре', 'компрессорах', 'компрессорах')}`;
}

/** What the capacity of a catalogue model in a regime rests on. */
export function basisWord({ estimated }: { estimated?: true }, calculated: boolean | undefined): string {
  return estimated ? 'оценка' : calculated ? 'пересчёт' : 'каталог';
}

/** "−25 °C", "+4 °C": a temperature in the remarks on a unit. */
export function unitT(t: number): string {
  const sign = t < 0 ? '−' : t > 0 ? '+' : '';
  return `${sign}${rounded(Math.abs(t))} °C`;
}
