// The object with one thing changed: how the proposal shows what another choice would mean. It starts from the rooms
// as they are shown, and only the heat balance is worked out again, so that both sides compare like with like.
import { balanceFromCoolers, coolerFigures } from '../../coolers/design.ts';
import type { CoolerFigures } from '../../coolers/designedCoolers.ts';
import { type CalcResult, calculate } from '../../loads/calculate.ts';
import { copyRecord } from '../../plainRecords.ts';
import type { ChamberInput, DefrostKindId, WorkingChamber } from '../../records.ts';
import type { Equipment } from '../../refrigeration/equipment.ts';
import { PropsSI } from '../../refrigeration/properties.ts';
import { designWithCycle, type SystemDesign } from '../../refrigeration/systemDesign.ts';
import { shiftOutdoor } from '../../room/outdoorAir.ts';
import { type CommonPanel, isPanel, isPanelSurface } from './facts.ts';
import type { KpChamber, KpColdChamber } from './rooms.ts';

/** A change of a room's input, made on the copy that it is given. */
export type InputChange = (input: ChamberInput) => void;

/** The heat balance of a room with a changed input. */
export function balanceWith({ c }: Pick<KpChamber, 'c'>, change: InputChange): CalcResult {
  return calculate(changed(c.input, change));
}

/** The capacity that the room needs with a changed input, kW. */
export function q0With(room: Pick<KpChamber, 'c'>, change: InputChange): number {
  return balanceWith(room, change).q0;
}

/** The refrigeration of a room with other values in its equipment record. */
export function systemWith(
  { c: { input }, r, eqIn }: Pick<KpColdChamber, 'c' | 'r' | 'eqIn'>,
  changes: Partial<Equipment>,
): SystemDesign {
  return designWithCycle(input, r, { ...eqIn, ...changes }, PropsSI);
}

/** A room whose coolers are defrosted in another way: what it would need more, and the power of the defrost, kW. */
export function defrostWhatIf(
  { c, r, eqIn, cd }: Pick<KpColdChamber, 'c' | 'r' | 'eqIn' | 'cd'>,
  defrost: DefrostKindId,
): { moreKw: number; heaterKw: number } {
  const settings = { ...eqIn.cooler, defrost };
  const other = coolerFigures(c.input, r, settings, cd.count, cd.throwM, eqIn.dtEvap);
  // Both sides count the designed coolers, also where the engineer has typed other ones into the balance.
  const q0Of = (coolers: CoolerFigures) =>
    q0With({ c }, (copy) => Object.assign(copy, balanceFromCoolers(coolers)));
  return { moreKw: q0Of(other) - q0Of(cd), heaterKw: other.defrostKwTotal };
}

/**
 * All rooms of the project with that change; existing ones stay as they are. Only for changes that leave everything
 * where it stands on the plan.
 */
export function withInputs(
  chambers: readonly WorkingChamber[],
  change: InputChange,
): readonly WorkingChamber[] {
  return chambers.map((chamber) =>
    chamber.input.existingRoom ? chamber : { ...chamber, input: changed(chamber.input, change) },
  );
}

// ---------------------------------------------------------------- changes that several parts ask about

/** A change of the temperature outdoors. */
export function outdoorAt(celsius: number): InputChange {
  return (input) => shiftOutdoor(input, celsius - input.climate.tOutside);
}

/** A change of the thickness of the common panel. */
export function panelAt(panel: CommonPanel, mm: number): InputChange {
  return ({ surfaces }) => {
    for (const surface of surfaces.filter(isPanelSurface)) {
      for (const layer of surface.layers) if (isPanel(layer, panel)) layer.thicknessMm = mm;
    }
  };
}

/** The thicknesses in which panels are compared, mm. */
const PANEL_STEPS_MM = [60, 80, 100, 120, 150, 200];

/** The next thinner and the next thicker panel; none around a thickness that is not in the row. */
export function nextPanels({ mm }: CommonPanel): { thinner?: number; thicker?: number } {
  const at = PANEL_STEPS_MM.indexOf(mm);
  const thinner = at > 0 ? PANEL_STEPS_MM[at - 1] : undefined;
  const thicker = at >= 0 ? PANEL_STEPS_MM[at + 1] : undefined;
  return { ...(thinner !== undefined && { thinner }), ...(thicker !== undefined && { thicker }) };
}

function changed(input: ChamberInput, change: InputChange): ChamberInput {
  const copy = copyRecord(input);
  change(copy);
  return copy;
}
