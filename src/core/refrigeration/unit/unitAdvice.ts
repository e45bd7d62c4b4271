// When a factory-made unit, or one unit for several rooms, would do better than a unit for each room.
import type { Refrigerant } from '../../records.ts';
import { type Remark, remark } from '../../remark.ts';
import { rounded, sumOf, TOLERANCE } from '../../text/numbers.ts';
import { plural } from '../../text/words.ts';
import { isLowTemp } from './compressors.ts';
import { compressorsWord, unitT } from './unitWords.ts';

/** Largest load that monoblocks are made for, kW. */
const MONOBLOCK_MAX_KW = { low: 2, medium: 3 };
/** Evaporations this near can share a unit, K. */
const SAME_REGIME_K = 3;

export function monoblockAdvice(q0Kw: number, t0: number): Remark | undefined {
  const isLow = isLowTemp(t0);
  const limit = isLow ? MONOBLOCK_MAX_KW.low : MONOBLOCK_MAX_KW.medium;
  if (!(q0Kw <= limit + TOLERANCE)) return undefined;
  const row = isLow ? 'в низкотемпературном' : 'в среднетемпературном';
  return remark(
    'monoblock',
    `нагрузка ${rounded(q0Kw)} кВт: камеру может закрыть моноблок или сплит-система заводской сборки (до ~${limit} кВт ${row} ряду) — без отдельного агрегата и трассы; программа считает агрегат и воздухоохладитель`,
    'info',
  );
}

/** A cooled room of the project. */
export interface AdvicePeer {
  id: string;
  name: string;
  /** Evaporation, °C. */
  t0: number;
  q0Kw: number;
  refrigerant: Refrigerant;
}

export function centralAdvice(peers: readonly AdvicePeer[], id: string): Remark | undefined {
  const own = peers.find((peer) => peer.id === id);
  if (!own) return undefined;
  const group = peers.filter(
    ({ refrigerant, t0 }) =>
      refrigerant === own.refrigerant && Math.abs(t0 - own.t0) <= SAME_REGIME_K + TOLERANCE,
  );
  const n = group.length;
  if (n < 2) return undefined;
  const rooms = `${n} ${plural(n, 'камера', 'камеры', 'камер')} одного режима`;
  const names = group.map(({ name }) => name).join(', ');
  const q0Kw = sumOf(group.map((peer) => peer.q0Kw));
  return remark(
    'oneUnitForAll',
    `${rooms} (${names}; кипение около ${unitT(own.t0)}, ${own.refrigerant}, всего ${rounded(q0Kw)} кВт): вместо агрегата на каждую можно поставить одну централь на ${compressorsWord(Math.min(4, n))} с ЧП или цифровым ведущим — меньше площадок, резерв по компрессорам; программа считает агрегат на камеру`,
    'info',
  );
}
