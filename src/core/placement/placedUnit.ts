// What the placement of one room's equipment reads and gives.
import type { ChamberRect } from '../plan/places.ts';
import type { PlanPoint } from '../records.ts';
import type { CoolerMount, Equipment } from '../refrigeration/equipment.ts';
import type { Remark } from '../remark.ts';
import type { Path, PipedCoolers } from './routes.ts';
import type { UnitSpot } from './unitSpots.ts';
import type { Warehouse } from './warehouse.ts';

/** What the placement of one room reads. */
export interface RoomToPlan {
  rect: ChamberRect;
  equipment: Equipment;
  mount: CoolerMount;
  /** Units and condensers of other rooms. */
  taken: readonly PlanPoint[];
  warehouse: Warehouse;
}

export interface PlacedUnit extends PipedCoolers {
  /** The program chose the place of the unit. */
  isAuto: boolean;
  remarks: Remark[];
  machine?: MachinePart;
}

export interface MachinePart {
  /** Id of the machine room. */
  roomId: string;
  condenser: UnitSpot;
  /** Route from the unit to the condenser. */
  route: Path;
  routeM: number;
}
