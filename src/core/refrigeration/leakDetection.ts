// Whether a leak of the whole charge would make a room dangerous, and the detectors that it then needs.
import type { AnyChamber, Refrigerant } from '../records.ts';
import { roomVolume } from '../room/roof.ts';
import { decimalText, rounded, roundTo, roundUp, TOLERANCE } from '../text/numbers.ts';
import { type LeakGas, leakGas, PRACTICAL_LIMIT } from './refrigerants.ts';

/** Detectors by clause 9.1, the alarm outside a machine room by clause 8.3. */
export const LEAK_NORM = 'ГОСТ 34891.3-2022';
/** The general part of the standard. */
export const LEAK_BASE_NORM = 'ГОСТ 34891.1-2022';

/** Floor of a machine room that one detector watches, m². */
const MACHINE_ROOM_M2 = 50;

export interface LeakRequest {
  refrigerant: Refrigerant;
  chargeKg: number;
  /** The charge is that of the unit's passport, not an estimate. */
  byPassport?: boolean;
  /** Volume of the room into which the refrigerant can leak. */
  volumeM3: number;
  floorM2: number;
  /** Floor that one detector watches. */
  perM2: number;
  maxCount: number;
}

export interface LeakCheck {
  refrigerant: Refrigerant;
  chargeKg: number;
  byPassport: boolean;
  volumeM3: number;
  /** Charge for each m³ of the room, kg/m³; infinite in a room without volume. */
  ratio: number;
  /** The refrigerant's practical limit, kg/m³. */
  limit: number;
  /** The room needs detectors. */
  required: boolean;
  /** Number of detectors, also when the room needs none. */
  count: number;
}

export function leakCheck(request: LeakRequest): LeakCheck {
  const { refrigerant, chargeKg, byPassport = false, volumeM3, floorM2, perM2, maxCount } = request;
  const ratio = volumeM3 > 0 ? chargeKg / volumeM3 : Number.POSITIVE_INFINITY;
  const limit = PRACTICAL_LIMIT[refrigerant];
  return {
    refrigerant,
    chargeKg,
    byPassport,
    volumeM3,
    ratio,
    limit,
    required: ratio > limit + TOLERANCE,
    count: detectorCount(floorM2, perM2, maxCount),
  };
}

export function detectorCount(floorM2: number, perM2: number, maxCount: number): number {
  const byFloor = roundUp(Math.max(0, floorM2) / perM2, 1);
  return Math.max(1, Math.min(Math.max(1, roundTo(maxCount, 1)), byFloor));
}

/** "≈ 9 кг (оценка) на 480 м³ камеры = 0,019 кг/м³"; `where` is the room in the genitive, after a blank. */
export function chargeText({ chargeKg, byPassport, volumeM3, ratio }: LeakCheck, where = ''): string {
  const charge = byPassport ? `${rounded(chargeKg)} кг по паспорту` : `≈ ${rounded(chargeKg)} кг (оценка)`;
  const volume = rounded(volumeM3, volumeM3 >= 10 ? 0 : 1);
  const perM3 = Number.isFinite(ratio) ? rounded(ratio, ratio >= 0.1 ? 2 : 3) : '∞';
  return `${charge} на ${volume} м³${where} = ${perM3} кг/м³`;
}

export function limitText({ required, refrigerant, limit }: LeakCheck): string {
  const word = required ? 'больше' : 'не больше';
  return `${word} практического предела ${refrigerant} ${rounded(limit, 3)} кг/м³`;
}

export interface DetectorPlace {
  /** The detector hangs in the machine room. */
  machine?: boolean;
  /** The system reports over the network. */
  monitoring?: boolean;
  tRoom?: number;
}

/** What one detector has to be. */
export function detectorSpec(
  refrigerant: Refrigerant,
  { machine, monitoring, tRoom = 0 }: DetectorPlace,
): string {
  const isPropane = leakGas(refrigerant) === 'propane';
  return [
    isPropane
      ? `под ${refrigerant}: пеллисторный, уставка тревоги не выше 25 % НКПВ (заводская 800 ppm)`
      : `под ${refrigerant}: полупроводниковый, уставка тревоги не выше 50 % ATEL/ODL (заводская 500 ppm)`,
    machine ? 'внизу у агрегатов' : 'внизу, в обратном потоке воздуха к ВО',
    machine
      ? 'светозвуковой оповещатель внутри, второй — снаружи у входа; включает аварийную вентиляцию агрегатной'
      : `светозвуковой оповещатель, сигнал на контроллер${monitoring ? ' и в мониторинг' : ''}`,
    ...(isPropane ? ['при тревоге — останов агрегата и закрытие соленоида'] : []),
    ...(tRoom < -30
      ? [`камера −${decimalText(-tRoom)} °C — сенсор в низкотемпературном исполнении (уточнить у поставщика)`]
      : []),
  ].join('; ');
}

// ---------------------------------------------------------------- the machine room

/** The charge of one system whose unit stands in the machine room. */
export type SystemCharge = Pick<LeakCheck, 'refrigerant' | 'chargeKg' | 'byPassport'> & {
  /** Name of the cooled room. */
  name: string;
};

export interface CheckedSystem extends SystemCharge {
  /** Check of the charge against the volume of the machine room. */
  check: LeakCheck;
}

export interface MachineRoomLeak {
  id: string;
  name: string;
  volumeM3: number;
  floorM2: number;
  systems: CheckedSystem[];
  /** One entry for each gas that needs detectors, with the system that needs them most. */
  detectors: { refrigerant: Refrigerant; count: number; worst: CheckedSystem }[];
  worst: CheckedSystem;
}

export function machineRoomDetectors(
  room: Pick<MachineRoomLeak, 'id' | 'name' | 'volumeM3' | 'floorM2'>,
  charges: readonly SystemCharge[],
): MachineRoomLeak | undefined {
  const { volumeM3, floorM2 } = room;
  const place = { volumeM3, floorM2, perM2: MACHINE_ROOM_M2, maxCount: charges.length };
  const systems = charges.map(
    (system): CheckedSystem => ({ ...system, check: leakCheck({ ...system, ...place }) }),
  );
  const worst = worstOf(systems);
  if (!worst) return undefined;
  const detectors = (['hfc', 'propane'] satisfies LeakGas[]).flatMap((gas) => {
    const ofGas = systems.filter(({ refrigerant }) => leakGas(refrigerant) === gas);
    const needing = worstOf(ofGas.filter(({ check }) => check.required));
    if (!needing) return [];
    const count = detectorCount(floorM2, MACHINE_ROOM_M2, ofGas.length);
    return [{ refrigerant: needing.refrigerant, count, worst: needing }];
  });
  return { ...room, systems, detectors, worst };
}

/** The first of those furthest beyond their limit. */
function worstOf(systems: readonly CheckedSystem[]): CheckedSystem | undefined {
  const severity = ({ check }: CheckedSystem) => check.ratio / check.limit;
  return systems.reduce<CheckedSystem | undefined>(
    (worst, system) => (worst && severity(system) <= severity(worst) ? worst : system),
    undefined,
  );
}

/**
 * The leak check of the machine room. `systems`: one for each cooled room, with the check of its design. Nothing
 * without units in a machine room.
 */
export function machineRoomLeakCheck(
  chambers: readonly AnyChamber[],
  systems: readonly { name: string; unitPlace?: string; leak: LeakCheck }[],
): MachineRoomLeak | undefined {
  const room = chambers.find(({ input }) => input.existingRoom && input.machineRoom);
  if (!room) return undefined;
  const { length, width } = room.input.room;
  const { id, name } = room;
  return machineRoomDetectors(
    { id, name, volumeM3: roomVolume(room.input), floorM2: length * width },
    systems
      .filter(({ unitPlace }) => unitPlace === 'machineRoom')
      .map(({ name, leak: { refrigerant, chargeKg, byPassport } }) => ({
        name,
        refrigerant,
        chargeKg,
        byPassport,
      })),
  );
}
