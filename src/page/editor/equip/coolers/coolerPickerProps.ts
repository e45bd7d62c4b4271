import type { CoolerDesign } from '../../../../core/coolers/design.ts';
import type { CalcResult } from '../../../../core/loads/calculate.ts';
import type { ChamberInput, WorkingChamber } from '../../../../core/records.ts';
import type { EquipEdits } from '../equipEdits.ts';

export interface CoolerPickerProps extends EquipEdits {
  /** Input of the room in the working list, as `chambers` are. */
  input: ChamberInput;
  result: CalcResult;
  dsg: CoolerDesign;
  chambers: readonly WorkingChamber[];
  activeId: string;
  /** Coolers on the plan of the room. */
  count: number;
  /** Leads to where the temperature of the room is set. */
  onOpenRegime?: (() => void) | undefined;
}
