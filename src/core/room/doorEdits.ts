// What the engineer does to the doors of a room. Every function changes the record it is given: hand it a copy.
import type { ChamberInput, Door, DoorKind } from '../records.ts';
import { doorsOf, GATE_HEADROOM, gatePassSeconds, isOpening } from './doorTypes.ts';

/** From this size on, both ways, a door keeps its size when it becomes a gate, m. */
const SMALLEST_GATE = 2.5;
/** Size of a new gate; its height also needs room for the lintel, m. */
const NEW_GATE = { width: 3, height: 3, lowest: 2 };

/** Gives a door another kind with all that follows from it. Without a kind the program chooses one. */
export function setDoorKind(
  door: Door,
  kind: DoorKind | undefined,
  roomHeight = Number.POSITIVE_INFINITY,
): void {
  const wasGate = isGate(door);
  if (isOpening(door) && kind !== 'ПР') delete door.byOthers;
  if (kind) door.kind = kind;
  else delete door.kind;
  if (kind === 'СВ' || kind === 'ПР') delete door.thicknessMm;
  if (kind !== 'СВ') {
    if (wasGate || kind === 'ПР') {
      delete door.gateSeries;
      delete door.gateManual;
    }
    return;
  }
  if (!wasGate && Math.min(door.width, door.height) < SMALLEST_GATE) {
    // Down to a tenth; the hair takes up the error of binary numbers.
    const underLintel = Math.floor((roomHeight - GATE_HEADROOM.standard) * 10 + 1e-6) / 10;
    door.width = NEW_GATE.width;
    door.height = Math.max(NEW_GATE.lowest, Math.min(NEW_GATE.height, underLintel));
  }
  door.secondsPerPass = gatePassSeconds(door.height);
}

/** Sets the height of a door. A driven gate takes longer the higher it is. */
export function setDoorHeight(door: Door, height: number): void {
  door.height = height;
  if (isGate(door) && !door.gateManual) door.secondsPerPass = gatePassSeconds(height);
}

export function setGateSize(door: Door, width: number, height: number): void {
  door.width = width;
  setDoorHeight(door, height);
}

export function setGateLift(door: Door, manual: boolean): void {
  if (manual) {
    door.gateManual = true;
    return;
  }
  delete door.gateManual;
  door.secondsPerPass = gatePassSeconds(door.height);
}

/**
 * Adds a door, or an opening without one, and returns its place among the room's own doors. A room without
 * doors gets its last one back, another room a copy of its last one beside it.
 */
export function addDoor(input: ChamberInput, opening = false): number {
  const last = doorsOf(input).at(-1);
  delete last?.home; // the new one has its place beside it
  const door = last ? { ...last, position: (last.position ?? 0.5) <= 0.5 ? 0.8 : 0.2 } : input.door;
  if (last) input.moreDoors = [...(input.moreDoors ?? []), door];
  else {
    delete input.noDoors;
    delete input.moreDoors;
  }
  if (opening !== isOpening(door)) setDoorKind(door, opening ? 'ПР' : undefined);
  return doorsOf(input).length - 1;
}

/** Removes a door by its place among the room's own ones. Without the last one the room has none. */
export function removeDoor(input: ChamberInput, index: number): void {
  const [first, ...others] = doorsOf(input).filter((_, i) => i !== index);
  if (!first) {
    clearDoors(input);
    return;
  }
  delete input.moreDoors;
  input.door = first;
  if (others.length > 0) input.moreDoors = others;
}

/** Takes all doors away. The first one stays stored as the one that the room gets back. */
export function clearDoors(input: ChamberInput): void {
  delete input.moreDoors;
  input.noDoors = true;
}

function isGate({ kind }: Door): boolean {
  return kind === 'СВ';
}
