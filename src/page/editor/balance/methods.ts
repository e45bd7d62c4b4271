// The two methods of calculation in the editor: their titles, and whether they stand side by side.
import type { CalcMethod } from '../../../core/records.ts';
import { readText, writeText } from '../../kit/browserStorage.ts';
import { pageState } from '../../kit/pageState.ts';

export const METHOD_LABELS: Readonly<Record<CalcMethod, string>> = {
  modern: 'Современная (ASHRAE 2022 + СП 109)',
  tbal: 'Как в TBAL 2.05',
};

const COMPARE_TBAL_KEY = 'nivalocalc.compareTbal';
const compare = pageState(readText(COMPARE_TBAL_KEY) === '1');

/** Whether the balance stands beside that of the other method: a setting of this computer. */
export function useCompareTbal(): [on: boolean, set: (on: boolean) => void] {
  const set = (on: boolean) => {
    writeText(COMPARE_TBAL_KEY, on ? '1' : '0');
    compare.set(on);
  };
  return [compare.use(), set];
}
