import { numShort } from '../../../core/text/numbers.ts';
import { translate } from '../../kit/texts/translate.ts';

/** "−18 °C", for a room that is already there with a word that says so, unless its name does. */
export function temperatureLabel(name: string, tRoom: number, isExisting: boolean): string {
  const isSaid = !isExisting || /существующ/i.test(name);
  return `${numShort(tRoom)} °C${isSaid ? '' : translate('cad.room3d.existing')}`;
}
