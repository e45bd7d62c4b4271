// Heat of what lives and works in a room: breathing produce, light, people, forklifts and defrosting coolers.
import { interp } from '../data/interp.ts';
import { respirationHeatWPerT } from '../data/usda/produce.ts';
import type { CalcMethod, ChamberInput } from '../records.ts';
import { heldKg } from '../room/purpose.ts';
import { frozenBelowT } from '../room/regime.ts';
import { floorM2 } from '../room/roof.ts';
import { decimalText, fixed } from '../text/numbers.ts';
import type { CalcContext, CalcStep, LoadItem } from './items.ts';
import { peopleHeatW } from './psychro.ts';

/** °C at which the table method knows the heat of respiration. */
const RESPIRATION_TEMPS = [0, 5, 15];

/** Heat of respiration by the three values of the table method, W/t. */
export function respirationRate(
  points: readonly number[],
  t: number,
  method: CalcMethod,
  tFreeze: number,
): number {
  if (method === 'tbal') return Math.max(0, interp(RESPIRATION_TEMPS, points, t));
  if (t < tFreeze) return 0;
  // Breathing grows by a constant factor per kelvin: a straight line through the logarithms.
  const temps = RESPIRATION_TEMPS.filter((_, i) => points[i]! > 0);
  if (temps.length === 0) return 0;
  const logarithms = points.filter((value) => value > 0).map(Math.log);
  return Math.exp(interp(temps, logarithms, Math.max(t, temps[0]! - 5)));
}

export function respiration(input: ChamberInput, ctx: CalcContext): LoadItem {
  const { tRoom } = input.room;
  const steps: CalcStep[] = [];
  const notes: string[] = [];
  let kw = 0;
  for (const p of input.products) {
    const curve = ctx.method === 'modern' && p.respirationCurve?.length ? p.respirationCurve : undefined;
    if (!curve && !p.respiration) continue;
    const frozenBelow = frozenBelowT(p, input);
    const wPerT = curve
      ? respirationHeatWPerT(curve, tRoom, frozenBelow)
      : respirationRate(p.respiration!, tRoom, ctx.method, frozenBelow);
    const tonnes = heldKg(input, p) / 1000;
    const source = curve ? ' (USDA AH-66, 1 мг CO₂/(кг·ч) = 2,96 Вт/т)' : ' (база TBAL)';
    const value = (wPerT * tonnes) / 1000;
    kw += value;
    steps.push({
      label: p.name,
      formula: `q(t)·M = ${fixed(wPerT, 1)} Вт/т · ${fixed(tonnes, 1)} т${source}`,
      value,
      unit: 'кВт',
    });
    if (!curve && notes.length === 0) notes.push(TABLE_RESPIRATION_NOTE);
  }
  return { id: 'respiration', title: 'Дыхание продуктов', kw, enabled: true, steps, notes };
}

const TABLE_RESPIRATION_NOTE =
  'Единицы и температуры дыхания в базе TBAL не подписаны; принято Вт/т при 0/5/15 °C.';

export function lighting(input: ChamberInput): LoadItem {
  const { lightingWPerM2, lightingHours } = input.internal;
  const floor = floorM2(input);
  const peakKw = (lightingWPerM2 * floor) / 1000;
  const formula = `q·F·τ/24 = ${decimalText(lightingWPerM2)} · ${fixed(floor, 1)} · ${decimalText(lightingHours)}/24`;
  return oneStep('lighting', 'Освещение', 'Qосв', formula, (peakKw * lightingHours) / 24, peakKw);
}

export function people({ room, internal }: ChamberInput, ctx: CalcContext): LoadItem {
  const modern = ctx.method === 'modern';
  // ASHRAE Refrigeration, ch. 24.
  const wEach = modern ? 272 - 6 * room.tRoom : peopleHeatW(room.tRoom);
  const hours = internal.peopleHours ?? (modern ? ctx.ops.shiftHours : internal.lightingHours);
  const peakKw = (internal.people * wEach) / 1000;
  const formula = `n·q(t)·τ/24 = ${decimalText(internal.people)} · ${fixed(wEach, 0)} Вт · ${decimalText(hours)}/24`;
  return oneStep('people', 'Персонал', 'Qперс', formula, (peakKw * hours) / 24, peakKw);
}

export function forklifts({ internal }: ChamberInput, ctx: CalcContext): LoadItem {
  const { forkliftKw, forkliftFactor } = internal;
  const { forkliftHours } = ctx.ops;
  const [formula, kw] =
    ctx.method === 'modern'
      ? [
          `N·τ/24 = ${decimalText(forkliftKw)} · ${decimalText(forkliftHours)}/24`,
          (forkliftKw * forkliftHours) / 24,
        ]
      : [`N·k = ${decimalText(forkliftKw)} · ${decimalText(forkliftFactor)}`, forkliftKw * forkliftFactor];
  return oneStep('forklifts', 'Подъёмно-транспортные средства', 'Qптс', formula, kw, forkliftKw);
}

export function defrost({
  defrost: { enabled, heaterKw, cyclesPerDay, minutesPerCycle, fractionToRoom, manual },
}: ChamberInput): LoadItem {
  const rule = 'N·n·τ/24·доля в камеру';
  if (!enabled) {
    const note = 'В TBAL отдельной статьи нет; включите для низкотемпературных камер.';
    return { ...oneStep('defrost', 'Оттайка', 'Qотт', rule, 0, 0), enabled, notes: [note] };
  }
  const kw = (heaterKw * cyclesPerDay * (minutesPerCycle / 60) * fractionToRoom) / 24;
  const formula = `${rule} = ${fixed(heaterKw, 1)} кВт · ${decimalText(cyclesPerDay)} · ${decimalText(minutesPerCycle)}/60 ч / 24 · ${decimalText(fractionToRoom)}`;
  const note =
    manual === false
      ? 'По подобранным ВО: мощность ТЭНов (у оттайки горячим газом, водой и реверсом — тепло, равное ТЭНам), циклы, длительность и доля тепла в камеру — по типу оттайки.'
      : 'Задано вручную на шаге «Воздухоохладители».';
  return { ...oneStep('defrost', 'Оттайка', 'Qотт', formula, kw, 0), notes: [note] };
}

function oneStep(
  id: LoadItem['id'],
  title: string,
  label: string,
  formula: string,
  kw: number,
  peakKw: number,
): LoadItem {
  return { id, title, kw, peakKw, enabled: true, steps: [{ label, formula, value: kw, unit: 'кВт' }] };
}
