import type { RoomSystem } from '../../../../core/placement/roomSystems.ts';
import type { UnitPlan } from '../../../../core/placement/units.ts';
import type { ChamberInput } from '../../../../core/records.ts';
import type { Equipment } from '../../../../core/refrigeration/equipment.ts';
import type { EquipEdits } from '../equipEdits.ts';

/** What a part of the system's step gets. Every edit goes to the stored record, never to the planned one. */
export interface SystemPartProps {
  input: ChamberInput;
  /** The engineer's record, over the defaults. */
  stored: Equipment;
  plan: UnitPlan;
  system: RoomSystem;
  set: EquipEdits['setEq'];
}
