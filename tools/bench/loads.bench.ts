// The heat balance of one room. It runs for every room at every keystroke, a dozen times each.
import { calculate } from '../../src/core/loads/calculate.ts';
import { defaultInput } from '../../src/core/room/defaultInput.ts';
import { type BenchRow, timeOf } from './timing.ts';

export function rows(): BenchRow[] {
  const input = defaultInput();
  return [
    { what: 'balance of a room, modern method', ms: timeOf(() => calculate(input)) },
    { what: 'balance of a room, table method', ms: timeOf(() => calculate({ ...input, method: 'tbal' })) },
  ];
}
