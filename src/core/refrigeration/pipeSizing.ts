// The suction, discharge and liquid line of a system: thick enough for the velocity and for the friction on
// the way, which counts as a loss of saturation temperature.
import { num, roundTo, TOLERANCE } from '../text/numbers.ts';
import type { CycleState } from './cycle.ts';
import { DEFAULT_CONDENSER_LINE_M, equipmentOf, type PlannedEquipment } from './equipment.ts';
import { COPPER, type CopperTube, flowArea, sizeText, tubeFor, WIDEST } from './pipes.ts';

export interface PipeLine {
  line: 'Всасывающая' | 'Нагнетательная' | 'Жидкостная';
  tube: CopperTube;
  /** Label of the tube; beyond the table that of the widest one and "и больше". */
  size: string;
  /** Even the widest tube of the table is too narrow; tube and figures are its own. */
  beyond?: true;
  /** m/s. */
  velocity: number;
  /** The rule in words. */
  limit: string;
  /** Loss in K of saturation temperature. Like the length it is there only for a line of known length. */
  dtK?: number;
  lengthM?: number;
  note?: string;
}

/** m; an absent length is not known. */
export type PipeLengths = { [Line in 'suction' | 'discharge' | 'liquid']?: number };

interface LineRule {
  key: keyof PipeLengths;
  line: PipeLine['line'];
  rho: 'rhoSuction' | 'rhoDischarge' | 'rhoLiquid';
  mu: 'muSuction' | 'muDischarge' | 'muLiquid';
  slope: 'dpdT0' | 'dpdTk' | 'dpdTkLiquid';
  /** Highest velocity, m/s, and loss, K. */
  vMax: number;
  lossMax: number;
  velocityText: string;
}

const LINES: readonly LineRule[] = [
  {
    key: 'suction',
    line: 'Всасывающая',
    rho: 'rhoSuction',
    mu: 'muSuction',
    slope: 'dpdT0',
    vMax: 12,
    lossMax: 1,
    velocityText: '4…12 м/с',
  },
  {
    key: 'discharge',
    line: 'Нагнетательная',
    rho: 'rhoDischarge',
    mu: 'muDischarge',
    slope: 'dpdTk',
    vMax: 15,
    lossMax: 1,
    velocityText: '≤ 15 м/с',
  },
  {
    key: 'liquid',
    line: 'Жидкостная',
    rho: 'rhoLiquid',
    mu: 'muLiquid',
    slope: 'dpdTkLiquid',
    vMax: 1,
    lossMax: 0.5,
    velocityText: '≤ 1 м/с',
  },
];

/** Below this velocity suction gas does not carry the oil up, m/s. */
const OIL_VELOCITY = 4;
const BEYOND = 'толще трубы нет в таблице: подобрать отдельно';
/** Bends and valves as a share of the straight length. */
const LOCAL_RESISTANCE = 1.5;
/** Roughness of the tube wall, m. */
const ROUGHNESS = 1.5e-6;

export function sizePipes(cycle: CycleState, lengths: PipeLengths = {}): PipeLine[] {
  return LINES.map((rule) => {
    const { line, vMax, lossMax, velocityText } = rule;
    const flow = cycle.massFlowKgS;
    const rho = cycle[rule.rho];
    const mu = cycle[rule.mu];
    const slope = cycle[rule.slope];
    const lengthM = lengths[rule.key] ?? 0;
    const velocityIn = ({ id }: CopperTube) => flow / rho / flowArea(id);
    const byVelocity = tubeFor(flow, rho, vMax);
    if (!(lengthM > 0 && mu > 0 && slope > 0)) {
      const tube = byVelocity ?? WIDEST;
      return {
        line,
        tube,
        size: sizeText(byVelocity),
        velocity: velocityIn(tube),
        limit: velocityText,
        ...(!byVelocity && { beyond: true, note: BEYOND }),
      };
    }

    const lossIn = ({ id }: CopperTube) =>
      pressureDrop(flow, rho, mu, id, lengthM * LOCAL_RESISTANCE) / slope;
    const sufficient = COPPER.find(
      (one) => velocityIn(one) <= vMax + TOLERANCE && lossIn(one) <= lossMax + TOLERANCE,
    );
    const tube = sufficient ?? WIDEST;
    const velocity = velocityIn(tube);
    const notes = [
      ...(sufficient ? [] : [BEYOND]),
      ...(sufficient === byVelocity
        ? []
        : [
            `по скорости хватило бы ${sizeText(byVelocity)}, но на ${num(lengthM, 1)} м потеря больше ${num(lossMax, 1)} К`,
          ]),
      ...(rule.key === 'suction' && velocity < OIL_VELOCITY - TOLERANCE
        ? ['скорость ниже 4 м/с: на подъёмах всасывания — труба на размер меньше с маслоподъёмной петлёй']
        : []),
    ];
    return {
      line,
      tube,
      size: sizeText(sufficient),
      ...(!sufficient && { beyond: true }),
      velocity,
      limit: `${velocityText}, потеря ≤ ${num(lossMax, 1)} К`,
      dtK: roundTo(lossIn(tube), 0.01),
      lengthM,
      ...(notes.length > 0 && { note: notes.join('; ') }),
    };
  });
}

/** The tubes of one system as they are ordered. */
export interface OrderedTubes {
  suction: CopperTube;
  discharge: CopperTube;
  liquid: CopperTube;
}

export function orderedTubes(pipes: readonly PipeLine[]): OrderedTubes {
  const tubeOf = (name: PipeLine['line']) => pipes.find(({ line }) => line === name)!.tube;
  return {
    suction: tubeOf('Всасывающая'),
    discharge: tubeOf('Нагнетательная'),
    liquid: tubeOf('Жидкостная'),
  };
}

/** Friction by Darcy and Weisbach with the factor of Colebrook and White, Pa. */
export function pressureDrop(
  massFlowKgS: number,
  rho: number,
  mu: number,
  idMm: number,
  lengthM: number,
): number {
  const diameter = idMm / 1000;
  const velocity = massFlowKgS / (rho * flowArea(idMm));
  const reynolds = (rho * velocity * diameter) / mu;
  let friction = 64 / Math.max(reynolds, 1);
  if (reynolds >= 2300) {
    friction = 0.02;
    for (let i = 0; i < 30; i += 1) {
      const next =
        (-2 * Math.log10(ROUGHNESS / diameter / 3.7 + 2.51 / (reynolds * Math.sqrt(friction)))) ** -2;
      const isSettled = Math.abs(next - friction) < 1e-12;
      friction = next;
      if (isSettled) break;
    }
  }
  return (friction * lengthM * rho * velocity ** 2) / (2 * diameter);
}

/** The lengths of the lines. Only a remote condenser has a discharge line worth counting. */
export function pipeLengths(equipment: PlannedEquipment): PipeLengths {
  const { pipeLength, unitPlace, condenserLineM = DEFAULT_CONDENSER_LINE_M } = equipmentOf(equipment);
  const toCondenser = unitPlace === 'machineRoom' ? condenserLineM : 0;
  return {
    suction: pipeLength,
    liquid: pipeLength + toCondenser,
    ...(toCondenser > 0 && { discharge: toCondenser }),
  };
}
