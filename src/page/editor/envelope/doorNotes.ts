// What the program makes of a door, in one generated sentence, and what is wrong with it.
import type { ChamberInput, Door } from '../../../core/records.ts';
import { doorDesignT } from '../../../core/room/doorSides.ts';
import {
  type DoorSpec,
  GATE_HEADROOM,
  GATE_SERIES,
  gatePassSeconds,
  resolveDoor,
  withGasTightDefault,
} from '../../../core/room/doorTypes.ts';
import { num, numFixed } from '../../../core/text/numbers.ts';

/**
 * The text is always ready to show; `warn` is either true or absent, so plain remarks carry no
 * flag.
 */
export interface DoorRemark {
  text: string;
  /** There is something to mend. */
  warn?: true;
}

/** The door as it is built and sold: for its colder side, and gas-tight where apples are stored. */
export function doorSpec(input: ChamberInput, door: Door): DoorSpec {
  // The gas-tight default has to be applied before the door is resolved, because the resolved spec
  // is built from the door it is given.
  return resolveDoor(withGasTightDefault(input, door), doorDesignT(input, door));
}

/** The sentence, then what else there is to say of the door; nothing of an opening without one. */
export function doorRemarks(input: ChamberInput, door: Door): DoorRemark[] {
  const spec = doorSpec(input, door);
  // An opening without a door returns early, before any sentence about a leaf or a gate is made.
  if (spec.kind === 'ПР') return [];
  const tDesign = doorDesignT(input, door);
  return spec.gate ? gateRemarks(input, door, spec, tDesign) : leafRemarks(door, spec, tDesign);
}

function leafRemarks(door: Door, spec: DoorSpec, tDesign: number): DoorRemark[] {
  const { kind, temp, thicknessMm, auto, uLeaf } = spec;
  // Marked as automatic only when kind, temperature class and thickness were all chosen by the
  // program; one manual choice drops the mark.
  const byProgram = auto.kind && auto.temp && auto.thickness ? ' (авто)' : '';
  const remarks: DoorRemark[] = [
    {
      text: `${kind} ${temp} ${thicknessMm} мм${byProgram}: полотно U = ${numFixed(uLeaf)} Вт/(м²·К), ${leafHeating(spec)}.`,
    },
  ];
  // The two width checks meet at the limit: at exactly 1.4 m a РДО passes and a РДД is remarked
  // on, so no width brings a warning for both kinds.
  if (kind === 'РДО' && door.width > SINGLE_LEAF_M) {
    remarks.push(warning('Одностворчатая шире 1,4 м — у Вельмар для таких проёмов РДД.'));
  }
  if (kind === 'РДД' && door.width <= SINGLE_LEAF_M) {
    remarks.push(warning('Двустворчатая обычно ставится при проёме шире 1,4 м.'));
  }
  // Strictly below zero: a design temperature of exactly 0 °C brings no warning.
  if (temp === 'СТ' && tDesign < 0) {
    remarks.push(warning('С холодной стороны ниже 0 °C: без обогрева проём обмерзнет, нужна НТ.'));
  }
  return remarks;
}

/** Widest opening for a single leaf. */
const SINGLE_LEAF_M = 1.4;

function leafHeating({ heaters: { totalW, frameW, thresholdW, sealW } }: DoorSpec): string {
  if (totalW === 0) return 'без обогрева';
  // The seal is named only when it is heated. For a РДД of 1 × 2 m at -30 °C the parts are 200, 40
  // and 120 W, 360 W in total.
  const seal = sealW > 0 ? `, уплотнитель ${num(sealW)}` : '';
  return `обогрев проёма ${num(totalW)} Вт (рама ${num(frameW)}, порог ${num(thresholdW)}${seal})`;
}

function gateRemarks(input: ChamberInput, door: Door, spec: DoorSpec, tDesign: number): DoorRemark[] {
  // The assertion holds because doorRemarks comes here only when `spec.gate` is set.
  const { spec: series, drive } = spec.gate!;
  const { totalW } = spec.heaters;
  const heating = totalW > 0 ? `обогрев контура ${num(totalW)} Вт` : 'без обогрева';
  // No drive means lifting by hand, and then no passing time is given.
  const lift = drive
    ? `привод ${drive.model} ${numFixed(drive.kw)} кВт, ${drive.phases === 1 ? 230 : 400} В — время на проезд ≈ ${gatePassSeconds(door.height)} с (подъём 0,2 м/с, открыть + проезд + закрыть)`
    : 'ручной подъём — только для редких проездов';
  const remarks: DoorRemark[] = [
    {
      text:
        `Секционные ворота ${series.title}: ${series.note}. U ворот в сборе ${numFixed(series.uDoor)} Вт/(м²·К), ` +
        `воздухопроницаемость класс ${series.airClass} (EN 12426) — утечка через уплотнения закрытых ворот идёт в инфильтрацию; ` +
        `${heating}; ${lift}. В смете — ворота и стальная рама проёма (сэндвич-панель не держит полотно и вал пружин).`,
    },
  ];
  const { width, height } = door;
  const { wMin, wMax, hMin, hMax } = series;
  // The limits themselves are allowed. A width of 6.5 m in a series of 2.0–6.0 m is remarked on,
  // 6.0 m is not.
  if (width < wMin || width > wMax || height < hMin || height > hMax) {
    const sizes = `${numFixed(wMin, 1)}–${numFixed(wMax, 1)} × ${numFixed(hMin, 1)}–${numFixed(hMax, 1)} м`;
    remarks.push(warning(`Проём вне ряда ${series.title}: ${sizes}.`));
  }
  // Compared by identity, so the resolved gate must carry the very entry of GATE_SERIES; a copy
  // would silently lose this warning. At -5 °C an СТ gate of this series gets both this warning
  // and the next one.
  if (series === GATE_SERIES.ISD01 && tDesign < 10) {
    remarks.push(
      warning(
        'Холодная сторона ниже +10 °C: ISD01 (40 мм) промерзает и обмерзает, для камер — ISD thermalpro.',
      ),
    );
  }
  if (spec.temp === 'СТ' && tDesign < 0) {
    remarks.push(warning('С холодной стороны ниже 0 °C: без обогрева контура полотно примерзнет, нужна НТ.'));
  }
  return [...remarks, ...lintelRemarks(input.room.height - height), guides(height)];
}

/** The gate rolls up under the ceiling and needs room above the opening. */
function lintelRemarks(lintelM: number): DoorRemark[] {
  // The small margin absorbs rounding: 3.3 - 3 comes out slightly under 0.3 in floating point, and
  // without it a lintel of exactly the limit would count as too low.
  const isBelow = (limit: number) => lintelM < limit - 1e-9;
  // An opening taller than the room gives a negative lintel, which is shown as 0,00. Past this
  // check, a lintel under the standard headroom allows only the low lift, and a higher one needs
  // no remark.
  if (isBelow(GATE_HEADROOM.low)) {
    return [
      warning(
        `Над проёмом ${numFixed(Math.max(0, lintelM))} м: для секционных ворот нужна притолока от 0,3 м (низкий подъём), лучше 0,5 м.`,
      ),
    ];
  }
  if (!isBelow(GATE_HEADROOM.standard)) return [];
  return [{ text: `Притолока ${numFixed(lintelM)} м — только низкий подъём (двойные направляющие).` }];
}

function guides(height: number): DoorRemark {
  // The run under the ceiling is taken as the opening height plus the standard headroom: 3 + 0.5
  // gives 3,5 m.
  const reach = numFixed(height + GATE_HEADROOM.standard, 1);
  return {
    text: `Направляющие уходят под потолок камеры на ≈ ${reach} м от стены: воздухоохладители и стеллажи — не на этом участке.`,
  };
}

function warning(text: string): DoorRemark {
  return { text, warn: true };
}
