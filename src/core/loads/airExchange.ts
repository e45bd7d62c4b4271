// Heat that air carries: fresh air, and air that passes through the doors. Gosney and Olama's flow through an
// open door as ASHRAE Refrigeration, ch. 24, gives it.
import { interp } from '../data/interp.ts';
import { densityFactor } from '../data/tbal/tables.ts';
import type { ChamberInput, Door, DoorProtection, Psychrometrics } from '../records.ts';
import { type DoorAir, exchangeDoors } from '../room/doorSides.ts';
import { alwaysOpen, resolveDoor } from '../room/doorTypes.ts';
import { hasPanelRoof, roomVolume } from '../room/roof.ts';
import { fixed, sumOf, TOLERANCE } from '../text/numbers.ts';
import { type CalcContext, type CalcStep, creditItem, type LoadItem, SEC_PER_DAY } from './items.ts';
import { airDensity, enthalpy } from './psychro.ts';

/** Share of the flow that the door's protection stops. */
export const PROTECTION_EFFECTIVENESS: ReadonlyMap<DoorProtection, number> = new Map([
  ['none', 0],
  ['stripCurtain', 0.85],
  ['airCurtain', 0.7],
]);

const DENSITY_RATIOS = densityFactor.map((row) => row.densityRatio);
const DENSITY_FACTORS = densityFactor.map((row) => row.fm);
const G = 9.81;

/** Fresh air a day in volumes of the room; a room without air has no air to change. */
export function autoAirChanges(volume: number): number {
  return volume > 0 ? 70 / Math.sqrt(volume) : 0;
}

export function ventilation(input: ChamberInput, ctx: CalcContext): LoadItem {
  const { climate, room } = input;
  const volume = roomVolume(input);
  const given = input.ventilation.airChangesPerDay;
  const changes = given ?? autoAirChanges(volume);
  const hOut = enthalpy(climate.tOutside, climate.rhOutside, ctx.src);
  const hIn = enthalpy(room.tRoom, room.rhRoom, ctx.src);
  const density = airDensity(room.tRoom);
  const kw = Math.max(0, (volume * changes * density * (hOut - hIn)) / SEC_PER_DAY);
  const steps: CalcStep[] = [
    {
      label: 'Объём камеры',
      ...(hasPanelRoof(input) && { formula: 'L·W·(Hниз + Hверх)/2' }),
      value: volume,
      unit: 'м³',
    },
    { label: 'Кратность', formula: given === undefined ? '70/√V' : 'задана', value: changes, unit: '1/сут' },
    {
      label: 'h снаружи',
      formula: ctx.src === 'ashrae' ? 'ASHRAE' : 'таблица TBAL',
      value: hOut,
      unit: 'кДж/кг',
    },
    { label: 'h в камере', value: hIn, unit: 'кДж/кг' },
    { label: 'ρ в камере', value: density, unit: 'кг/м³' },
    { label: 'Qвен', formula: 'V·n·ρ·Δh / 86400', value: kw, unit: 'кВт' },
  ];
  return { id: 'ventilation', title: 'Обменная вентиляция', kw, enabled: true, steps };
}

interface DoorFlow {
  /** Clear opening, m². */
  A: number;
  /** Enthalpy of the warm and of the cold air, kJ/kg. */
  hi: number;
  hr: number;
  /** Density of the cold air over that of the warm air, and the factor that follows from it. */
  ratio: number;
  fm: number;
  /** Heat flow while the door stands wide open, kW. */
  qss: number;
  /** Share of the day that it stands open. */
  dt: number;
  /** How much of the full flow builds up. */
  df: number;
  /** Share that the protection stops. */
  e: number;
  /** Leak through the seals of a closed sectional gate: kW, m³/h. */
  leak: number;
  leakM3h: number;
  /** An opening without a door. */
  open: boolean;
  /** Mean of the day, kW. */
  q: number;
}

/**
 * Air exchange of a warm and a cold space through a door: the cold one gains what the warm one loses. 0.221 and the doorway
 * factors 0.8 and 1.1 are those of ASHRAE. The leak of a closed gate is an estimate: half of the leaf meets a quarter of
 * the pressure over its whole height, and the flow measured at 50 Pa falls with its power of 2/3.
 */
export function doorExchange(door: Door, warm: DoorAir, cold: DoorAir, source: Psychrometrics): DoorFlow {
  const A = door.height * door.width;
  const hi = enthalpy(warm.t, warm.rh, source);
  const hr = enthalpy(cold.t, cold.rh, source);
  // Warmer air can be so dry that it holds less heat than humid cold air. No cooling is counted on that.
  const heat = Math.max(0, hi - hr);
  const coldDensity = airDensity(cold.t);
  const warmDensity = airDensity(warm.t);
  const ratio = coldDensity / warmDensity;
  const fm = interp(DENSITY_RATIOS, DENSITY_FACTORS, ratio);
  const buoyancy = Math.sqrt(Math.max(0, 1 - 1 / ratio)) * Math.sqrt(G * door.height);
  const qss = 0.221 * A * heat * coldDensity * buoyancy * fm;
  const open = alwaysOpen(door);
  const dt = open ? 1 : (door.passesPerDay * door.secondsPerPass + 60 * door.openMinutesPerDay) / SEC_PER_DAY;
  const df = warm.t - cold.t > 11 + TOLERANCE ? 0.8 : 1.1;
  const e = PROTECTION_EFFECTIVENESS.get(door.protection) ?? 0;

  let leakM3h = 0;
  const gate = door.kind === 'СВ' ? resolveDoor(door, cold.t).gate : undefined;
  if (gate) {
    const pressure = (G * door.height * Math.max(0, coldDensity - warmDensity)) / 4;
    leakM3h = (A / 2) * gate.spec.q50 * (pressure / 50) ** (2 / 3);
  }
  const leak = (leakM3h / 3600) * coldDensity * heat * (1 - Math.min(1, dt));
  return { A, hi, hr, ratio, fm, qss, dt, df, e, leak, leakM3h, open, q: qss * dt * df * (1 - e) + leak };
}

/** The steps of a door flow: +1 seen from the cold side, −1 from the warm one, which loses the heat. */
function exchangeSteps(flow: DoorFlow, beyond: DoorAir, sign: 1 | -1): CalcStep[] {
  const gains = sign > 0;
  const steps: CalcStep[] = [
    { label: 'Площадь проёма', value: flow.A, unit: 'м²' },
    {
      label: 't за дверью',
      ...(!gains && { formula: `φ ${fixed(beyond.rh, 0)} %` }),
      value: beyond.t,
      unit: '°C',
    },
    {
      label: 'hi − hr',
      ...(!gains && { formula: 'i — воздух камеры, r — более холодный за дверью' }),
      value: flow.hi - flow.hr,
      unit: 'кДж/кг',
    },
    { label: 'Fm', formula: `по ρr/ρi = ${fixed(flow.ratio, 3)}`, value: flow.fm, unit: '' },
    {
      label: 'q при открытой двери',
      formula: '0,221·A·Δh·ρr·√(1−ρi/ρr)·√(gH)·Fm',
      value: flow.qss,
      unit: 'кВт',
    },
    {
      label: 'Dt, доля времени открытия',
      formula: flow.open ? 'проём без двери — открыт всегда' : '(P·θp + 60·θo)/86400',
      value: flow.dt,
      unit: '',
    },
    { label: 'Df', formula: 'ASHRAE: 0,8 при Δt > 11 К, иначе 1,1', value: flow.df, unit: '' },
    { label: 'E, защита проёма', value: flow.e, unit: '' },
  ];
  if (flow.leakM3h > 0) {
    steps.push({
      label: 'Утечка через уплотнения закрытых ворот',
      formula: `A/2·q50·(g·H·Δρ/4/50)^(2/3) = ${fixed(flow.leakM3h, 1)} м³/ч; ·ρr·Δh·(1−Dt)`,
      value: sign * flow.leak,
      unit: 'кВт',
    });
  }
  const leaks = flow.leak !== 0;
  steps.push(
    gains
      ? { label: 'Qинф', formula: `q·Dt·Df·(1−E)${leaks ? ' + утечка' : ''}`, value: flow.q, unit: 'кВт' }
      : {
          label: 'Qдв',
          formula: `−q·Dt·Df·(1−E)${leaks ? ' − утечка' : ''}: столько же получает более холодная камера`,
          value: 0 - flow.q,
          unit: 'кВт',
        },
  );
  return steps;
}

/** Air that comes in through doors to warmer spaces. */
export function infiltration(input: ChamberInput, ctx: CalcContext): LoadItem {
  const room = roomAir(input);
  const flows: DoorShare[] = [];
  const notes: string[] = [];
  let peakKw = 0;
  for (const { d, air, label, shared } of exchangeDoors(input, ctx.method).doors) {
    if (air.t > room.t) {
      const flow = doorExchange(d, air, room, ctx.src);
      flows.push({ label, kw: flow.q, steps: exchangeSteps(flow, air, 1) });
      // Other doors open during the shift only.
      peakKw += flow.open ? flow.q : (flow.q * 24) / ctx.ops.shiftHours;
    } else if (air.t === room.t) {
      notes.push(`${label}${NOT_WARMER}температура та же, воздухообмен тепла не несёт.`);
    } else if (ctx.method === 'modern') {
      continue; // `coldDoors` counts it
    } else {
      notes.push(`${label}${NOT_WARMER}TBAL приток холодного воздуха не учитывает, принят ноль.`);
    }
    if (shared) {
      const place = shared.via ? 'сквозь стену здания' : 'в общей стене';
      notes.push(
        `${label}: проём ${place}, дверь введена в камере «${shared.fromName}» — в смете она одна, а теплообмен считают обе камеры.`,
      );
    }
  }
  const alone = flows.length === 1 && flows[0]!.label === 'Дверь';
  return {
    id: 'infiltration',
    title: flows.length > 1 ? `Инфильтрация через двери (${flows.length})` : 'Инфильтрация через дверь',
    kw: heatOf(flows),
    peakKw,
    enabled: true,
    steps: alone ? flows[0]!.steps : doorSteps(flows, 'Qинф, все двери'),
    notes,
  };
}

const NOT_WARMER = ': за дверью не теплее, чем в камере — ';

/** Air that leaves through doors to colder spaces. */
export function coldDoors(input: ChamberInput, ctx: CalcContext): LoadItem | undefined {
  if (ctx.method !== 'modern') return undefined;
  const room = roomAir(input);
  const flows: DoorShare[] = [];
  for (const { d, air, label, shared } of exchangeDoors(input, ctx.method).doors) {
    if (air.t >= room.t) continue;
    const flow = doorExchange(d, room, air, ctx.src);
    flows.push({
      label: air.chamber && !shared ? `${label} → «${air.chamber}»` : label,
      kw: 0 - flow.q,
      steps: exchangeSteps(flow, air, -1),
    });
  }
  if (flows.length === 0) return undefined;
  const note =
    'За дверью холоднее: при открытой двери холодный воздух натекает понизу, тёплый уходит поверху. Расчёт тот же, что у более холодной камеры (ASHRAE, гл. 24, Gosney–Olama), с её воздухом в роли r: она получает этот приток, эта камера отдаёт столько же.';
  const title =
    flows.length > 1 ? `Двери в более холодные камеры (${flows.length})` : 'Дверь в более холодную камеру';
  return creditItem('coldDoors', title, heatOf(flows), doorSteps(flows, 'Qдв, все двери'), note);
}

/** One door of an item. */
interface DoorShare {
  label: string;
  kw: number;
  steps: CalcStep[];
}

function roomAir({ room }: ChamberInput): DoorAir {
  return { t: room.tRoom, rh: room.rhRoom };
}

function heatOf(flows: DoorShare[]): number {
  return sumOf(flows.map(({ kw }) => kw));
}

/** The steps of all doors, each with its door's label, and the sum of several. */
function doorSteps(flows: DoorShare[], sumLabel: string): CalcStep[] {
  const steps = flows.flatMap(({ label, steps }) =>
    steps.map((step) => ({ ...step, label: `${label}: ${step.label}` })),
  );
  if (flows.length > 1) {
    steps.push({ label: sumLabel, formula: 'Σ по дверям', value: heatOf(flows), unit: 'кВт' });
  }
  return steps;
}
