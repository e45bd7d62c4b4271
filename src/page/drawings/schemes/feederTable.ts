// The table under the scheme of a control panel: a column for each feeder.
import type { Feeder } from '../../../core/refrigeration/electrical/electrical.ts';
import { num } from '../../../core/text/numbers.ts';
import { wrapWords } from '../../kit/wrapWords.ts';

/**
 * The order here is the order of the rows. Heights go with the lines that feederCell can return:
 * 17 for one, 28 for two, 40 for three. `as const` keeps the keys literal, which ElecRowKey rests
 * on.
 */
export const ELEC_TABLE_ROWS = [
  { key: 'dev', title: 'Аппарат защиты', height: 28 },
  { key: 'km', title: 'Контактор AC-3', height: 28 },
  { key: 'cab', title: 'Кабель', height: 28 },
  { key: 'len', title: 'Длина, м', height: 17 },
  { key: 'kw', title: 'Pуст, кВт', height: 17 },
  { key: 'ib', title: 'Iр, А', height: 28 },
  { key: 'du', title: 'ΔU, %', height: 17 },
  { key: 'ph', title: 'Фаза', height: 17 },
  { key: 'who', title: 'Потребитель', height: 40 },
] as const;
export type ElecRowKey = (typeof ELEC_TABLE_ROWS)[number]['key'];

/** The lines of one cell. */
export function feederCell(feeder: Feeder & { alike?: number }, key: ElecRowKey): string[] {
  const { alike = 1, device, contactor, drive, cable, phases, phase = 'L1', kw, ib, iMax, title } = feeder;
  // Stands before values that hold for one feeder of a gathered column: "8 × 1,23".
  const each = alike > 1 ? `${alike} × ` : '';
  const driveText = drive ? `${drive.tag} ${drive.short}` : '';
  switch (key) {
    case 'dev': {
      if (device.type === 'mcb') return [each + device.text, `автомат ${phases}P`];
      // Leaves before `range` and `setting` are read.
      if (device.beyond) return [device.text, 'подбор по току'];
      const [low, high] = device.range;
      return [`АЗД ${num(low, 2)}–${num(high, 2)} А`, `уставка ${num(device.setting, 1)} А`];
    }
    case 'km':
      if (!contactor) return [driveText || '—'];
      return [`${contactor.tag} · ${contactor.ac3} А`, driveText].filter(Boolean);
    case 'cab':
      return [cable.mark, `${cable.cores}×${num(cable.mm2, 1)}${cable.outdoor ? ', улица' : ''}`];
    case 'len':
      // Cables of all the gathered feeders count: 8 feeders with 2 cables each give " × 16".
      return [`${num(cable.lengthM)}${timesText(alike * cable.count)}`];
    case 'kw':
      return [each + num(kw, 2)];
    case 'ib':
      // The second line needs a difference that shows at one decimal. 4.2 against 3 is printed,
      // 3.05 against 3 is not; the 1e-9 absorbs floating-point error at that limit.
      return [each + num(ib, 1), ...(iMax > ib + 0.05 + 1e-9 ? [`MOC ${num(iMax, 1)}`] : [])];
    case 'du':
      return [num(cable.duPct, 2)];
    case 'ph':
      return [phases === 3 ? 'L1–L3' : phase];
    case 'who':
      // Words beyond the third line are dropped, as the row has no room for them.
      return wrapWords(title, (line) => line.length <= 14).slice(0, 3);
  }
}

/** " × 3" behind the length of several equal cables. */
export function timesText(count: number): string {
  return count > 1 ? ` × ${count}` : '';
}
