// Cables that carry signals between the control panel, the unit, the coolers and the sensors of a room.
import { CONTROL_CABLE, POWER_CABLE, SHIELDED_CONTROL_CABLE } from './cables.ts';
import { isOptionOn, leakDetectors, type SchemeInput, toCoolersM, toUnitM } from './panelGroups.ts';

/**
 * One row of the cable list. `lengthM` is the length of a single run; cableList multiplies it by
 * `count` to get the metres to buy.
 */
export interface ControlCable {
  tag: string;
  to: string;
  mark: string;
  cores: number;
  mm2: number;
  lengthM: number;
  count: number;
  purpose: string;
}

/**
 * Cores and sections are fixed here, not worked out from a current as those of the feeders are. An
 * entry whose condition fails becomes false and is filtered out at the end, so the others keep
 * their order; W-A, W-YA and W-S have no condition.
 */
export function controlCables(input: SchemeInput): ControlCable[] {
  // Without designed coolers this is 0, which drops W-B, while W-YA stays with its single run.
  const coolers = input.cd?.count ?? 0;
  const detectors = leakDetectors(input);
  const toUnit = { lengthM: toUnitM(input), count: 1 };
  // One run per cooler. W-YA and W-G set their own `count` after spreading this; were it spread
  // last, the number of coolers would replace theirs. A room of 14 × 9 × 5 m gives runs of 14 + 5
  // + 3 = 22 m.
  const toCoolers = { lengthM: toCoolersM(input), count: coolers };
  const shielded = { mark: SHIELDED_CONTROL_CABLE, cores: 4, mm2: 0.75 };
  return [
    {
      tag: 'W-A',
      to: 'Агрегат',
      mark: CONTROL_CABLE,
      cores: 7,
      mm2: 1,
      ...toUnit,
      purpose: 'реле высокого и низкого давления, подогрев картера, защита компрессора',
    },
    {
      tag: 'W-YA',
      to: 'Соленоид YA1',
      mark: POWER_CABLE,
      cores: 3,
      mm2: 1.5,
      ...toCoolers,
      count: 1,
      purpose: 'катушка 230 В соленоидного вентиля (pump-down)',
    },
    input.eq.unit.control === 'digital' && {
      tag: 'W-D',
      to: 'Клапан цифрового компрессора',
      mark: CONTROL_CABLE,
      cores: 3,
      mm2: 1,
      ...toUnit,
      purpose: 'ШИМ-клапан разгрузки цифрового спирального компрессора',
    },
    coolers > 0 && {
      tag: 'W-B',
      to: coolers > 1 ? 'Воздухоохладители' : 'Воздухоохладитель',
      ...shielded,
      ...toCoolers,
      purpose: 'датчики температуры камеры и испарителя (оттайка)',
    },
    isOptionOn(input, 'eev') && {
      tag: 'W-E',
      to: 'ЭРВ',
      ...shielded,
      ...toCoolers,
      purpose: 'шаговый двигатель ЭРВ, датчики давления и температуры всасывания',
    },
    detectors > 0 && {
      tag: 'W-G',
      to: detectors > 1 ? 'Датчики утечки' : 'Датчик утечки',
      ...shielded,
      ...toCoolers,
      count: detectors,
      purpose: 'питание 24 В, аварийный сигнал на контроллер и светозвуковой оповещатель',
    },
    {
      tag: 'W-S',
      to: 'Кнопка «Человек в камере»',
      mark: CONTROL_CABLE,
      cores: 4,
      mm2: 0.75,
      lengthM: 8,
      count: 1,
      purpose: 'кнопка, сирена и лампа у двери',
    },
  ].filter((cable) => cable !== false);
}
