// What the air coolers of one room must deliver, and what the chosen model gives there.
import type { CoolerModel } from '../data/coolerModels.ts';
import type { CoolerSettings, DefrostInput, FanMotor, FansInput } from '../records.ts';
import type { Remark } from '../remark.ts';
import { roofGeom } from '../room/roof.ts';
import { decimalText, roundTo, roundUp } from '../text/numbers.ts';
import { rho, round100, zoneVelocity } from './air.ts';
import { checkCoolers } from './checks.ts';
import { capacityW, findModel, isModelPoint } from './coolerCatalog.ts';
import { fanKwPer1000 } from './coolerDefaults.ts';
import { drawsPower } from './defrost.ts';
import type { CooledRoom, CoolerFigures, CoolerModelFit } from './designedCoolers.ts';
import { requirementLine } from './requirement.ts';
import { type ResolvedCooler, resolveCooler } from './settings.ts';

/** The air is cooled across a cooler by this share of the difference to evaporation, and by 1 K at least. */
const AIR_SHARE_OF_DT = 0.45;
/** kJ/(kg·K). */
const AIR_HEAT = 1.005;
/** Power of EC fans against AC fans. */
const EC_SHARE = 0.7;

export interface CoolerDesign extends CoolerFigures {
  remarks: Remark[];
  /** The requirement in one line, for the specification. */
  spec: string;
}

export function designCoolers(...request: Parameters<typeof coolerFigures>): CoolerDesign {
  const figures = coolerFigures(...request);
  const [input] = request;
  return { ...figures, remarks: checkCoolers(figures, input), spec: requirementLine(figures, input.room) };
}

/**
 * The design without its texts, which take ten times as long: for whoever repeats it until the balance
 * settles. Of the balance only Q0 counts. `count` and `throwM` come from the plan, `dtEvap` is the
 * engineer's difference between room air and evaporation.
 */
export function coolerFigures(
  input: CooledRoom,
  balance: { q0: number },
  settings: CoolerSettings | undefined,
  count: number,
  throwM: number,
  dtEvap?: number,
): CoolerFigures {
  const t = input.room.tRoom;
  const resolved = resolveCooler(input, settings, dtEvap);
  const { type, defrost, dt } = resolved;
  const roof = roofGeom(input.room, input.roof);
  const n = Math.max(1, count);
  const q0 = Math.max(0, balance.q0);
  const qEach = q0 / n;
  const dtAir = Math.max(1, AIR_SHARE_OF_DT * dt);
  const airByHeat = (q0 * 3600) / (rho(t) * AIR_HEAT * dtAir);
  const airNeeded = Math.max(
    airByHeat,
    airForProduct(resolved, acrossJets(input.room, throwM) * roof.meanH),
    airForCirculation(resolved, roof.volume),
  );

  const m = findModel(settings?.catalogModel, settings?.catalogBrand) ?? findModel(settings?.catalogModel);
  const r = m ? { ...resolved, finMm: m.finMm, fin: decimalText(m.finMm) } : resolved;
  const airEach = m ? m.airM3h : round100(round100(airNeeded) / n);
  const areaEach = m ? m.areaM2 : roundUp((qEach * 1000) / (r.k * dt), 1);
  const fanKwEach = m ? modelFanKw(m, r) : estFanKw(airEach, r);
  const defrostKwEach = m ? modelDefrostKw(m, r, qEach, t) : estDefrostKw(r, qEach, t);
  const fanKwTotal = roundTo(fanKwEach * n, 0.01);
  const defrostKwTotal = roundTo(defrostKwEach * n, 0.1);

  return {
    r,
    count: n,
    qEach,
    dtAir,
    airEach,
    airTotal: airEach * n,
    areaEach,
    areaTotal: areaEach * n,
    dtLm: dt > dtAir ? dtAir / Math.log(dt / (dt - dtAir)) : dt,
    airByHeat,
    circ: (airEach * n) / roof.volume,
    throwM,
    ...(type.id !== 'shock' && { vZone: zoneVelocity(airEach, type, throwM, roof.meanH) }),
    fanKwEach,
    fanKwTotal,
    defrostKwEach,
    defrostKwTotal,
    elecKwTotal: roundTo(fanKwTotal + (defrost.id === 'electric' ? defrostKwTotal : 0), 0.1),
    ...(m && { model: modelFit(m, t, dt, qEach, input.equipment?.refrigerant) }),
    ...(!m && settings?.catalogModel && { unknownModel: nameOf(settings) }),
  };
}

function nameOf({ catalogBrand, catalogModel }: CoolerSettings): string {
  return [catalogBrand, catalogModel].filter(Boolean).join(' ');
}

/** Width of the room across the jets, m: opposite coolers share the way and so blow through it twice. */
function acrossJets({ length, width }: CooledRoom['room'], throwM: number): number {
  return throwM > 0 ? (length * width) / throwM : width;
}

/** Air that passes the product at its speed through the free share of the cross-section (m²). */
function airForProduct({ type, vProduct, freeShare }: ResolvedCooler, sectionM2: number): number {
  return type.id === 'shock' && vProduct ? vProduct * sectionM2 * freeShare * 3600 : 0;
}

/** Air for the lower bound of circulation, where the purpose or the engineer insists on it. */
function airForCirculation({ circ, purpose, manual }: ResolvedCooler, volume: number): number {
  return circ && (purpose.circRaise || manual.has('circMin')) ? circ[0] * volume : 0;
}

function modelFit(
  m: CoolerModel,
  t: number,
  dt: number,
  qEach: number,
  refrigerant?: string,
): CoolerModelFit {
  const capW = capacityW(m, t, dt, refrigerant);
  return {
    m,
    capW,
    reservePct: (capW / (qEach * 1000) - 1) * 100,
    calculated: !isModelPoint(m, t, dt, refrigerant),
  };
}

/** Estimated fan power of one cooler with this air flow, kW. */
function estFanKw(air: number, { type, fans }: Pick<ResolvedCooler, 'type' | 'fans'>): number {
  return roundTo((air / 1000) * fanKwPer1000(type, air) * (fans === 'EC' ? EC_SHARE : 1), 0.001);
}

/** Power of all fans of a cooler, W; a motor of the other kind stands in for one that the maker does not state. */
export function fanMotorW({ motorAcW, motorEcW }: CoolerModel, fans: FanMotor): number | null {
  return fans === 'EC' ? (motorEcW ?? motorAcW) : (motorAcW ?? motorEcW);
}

/** Fan power of one cooler of the model, kW. */
export function modelFanKw(model: CoolerModel, r: Pick<ResolvedCooler, 'type' | 'fans'>): number {
  const watts = fanMotorW(model, r.fans);
  return watts === null ? estFanKw(model.airM3h, r) : watts / 1000;
}

/** Defrost power of one cooler of the model, kW; `qEachKw` is what the cooler must give. */
export function modelDefrostKw(
  model: CoolerModel,
  r: Pick<ResolvedCooler, 'defrost'>,
  qEachKw: number,
  t = 0,
): number {
  const isStated = r.defrost.id === 'electric' && !model.noDefrostData;
  return isStated ? model.defrostW / 1000 : estDefrostKw(r, qEachKw, t);
}

function estDefrostKw({ defrost }: Pick<ResolvedCooler, 'defrost'>, qEachKw: number, t: number): number {
  return roundTo(qEachKw * defrost.kwPerKw(t), 0.1);
}

/** The designed coolers as the heat balance counts them: one fan a cooler, one heater for all. */
export function balanceFromCoolers(design: CoolerFigures): { fans: FansInput; defrost: DefrostInput } {
  const kind = design.r.defrost;
  const enabled = drawsPower(kind);
  return {
    fans: { method: 'detailed', percent: 10, count: design.count, powerKwEach: design.fanKwEach },
    defrost: {
      enabled,
      heaterKw: enabled ? design.defrostKwTotal : 0,
      cyclesPerDay: kind.cycles,
      minutesPerCycle: kind.minutes,
      fractionToRoom: kind.fraction,
    },
  };
}
