// What is paid for work besides the goods: the installation of panels, by their thickness, and of doors.
import type { CostSettings } from '../records.ts';
import { decimalText, numFixed, price, roundTo, sumOf } from '../text/numbers.ts';
import { type EstimateLine, isRoofPanel, type PanelArea, panelKey } from './line.ts';

/** Rate of roof panels over that of wall panels. */
export const ROOF_INSTALL_FACTOR = 1.3;
/** Surcharge on the installation of gas-tight rooms, %. */
export const GAS_TIGHT_INSTALL_PCT = 30;

/** What a work belongs to, which is where the proposal puts it; "extra": a line that the engineer has written. */
export type WorkPart = 'panels' | 'startUp' | 'construction' | 'delivery' | 'extra';

export interface EstimateWork {
  part: WorkPart;
  title: string;
  cost: number;
  sale: number;
  note: string;
  /** What the price by systems calls it, where that is shorter. */
  shortTitle?: string;
  /** Key of a work of the construction part. */
  key?: string;
}

/** Panels of the rooms that are sealed against gas. */
export interface GasTightAreas {
  /** Names of the rooms. */
  rooms: string[];
  areas: PanelArea[];
}

export function workOf(part: WorkPart, title: string, amount: number, note: string): EstimateWork {
  return { part, title, cost: amount, sale: amount, note };
}

/** The works for panels. `lines`: those of the estimate, panels and others. */
export function panelWorks(
  lines: readonly EstimateLine[],
  {
    installPanels,
    roofInstallFactor = ROOF_INSTALL_FACTOR,
    gasTightInstallPct = GAS_TIGHT_INSTALL_PCT,
  }: CostSettings,
  gasTight?: GasTightAreas,
): EstimateWork[] {
  const wallRate = (thicknessMm: number) => installRate(thicknessMm, installPanels);
  const roofRate = (thicknessMm: number) => roundTo(wallRate(thicknessMm) * roofInstallFactor, 1);
  const panels = lines.filter((line) => line.group === 'panels' && line.thicknessMm !== undefined);
  const work = (
    title: string,
    shortTitle: string,
    roof: boolean,
    rate: (thicknessMm: number) => number,
    remark = '',
  ) => {
    const areas = new Map<number, number>();
    for (const { thicknessMm, qty } of panels.filter((line) => isRoofPanel(line.key) === roof)) {
      areas.set(thicknessMm!, (areas.get(thicknessMm!) ?? 0) + qty);
    }
    const rows = [...areas].sort(([a], [b]) => a - b);
    const amount = sumOf(rows.map(([mm, areaM2]) => areaM2 * rate(mm)));
    const note = rows.map(([mm, areaM2]) => `${mm} мм: ${numFixed(areaM2)} м² × ${price(rate(mm))}${remark}`);
    return { ...workOf('panels', title, amount, note.join('; ')), shortTitle };
  };
  // The customer may have them himself.
  const andDoors = lines.some(({ group }) => group === 'doors') ? ' и дверей' : '';
  const { rooms = [], areas = [] } = gasTight ?? {};
  const rateOf = (area: PanelArea) => (isRoofPanel(panelKey(area)) ? roofRate : wallRate)(area.thicknessMm);
  const gasTightSum = sumOf(areas.map((area) => area.areaM2 * rateOf(area)));
  const gasTightM2 = numFixed(sumOf(areas.map(({ areaM2 }) => areaM2)));
  return [
    work(`Монтаж сэндвич-панелей${andDoors}`, `Монтаж панелей${andDoors}`, false, wallRate),
    work(
      'Монтаж кровельных сэндвич-панелей с доборными элементами',
      'Монтаж кровельных панелей',
      true,
      roofRate,
      ` (ставка стеновых × ${decimalText(roofInstallFactor)})`,
    ),
    {
      ...workOf(
        'panels',
        'Газоплотный монтаж панелей камер под РГС',
        (gasTightSum * gasTightInstallPct) / 100,
        `+${decimalText(gasTightInstallPct)} % к монтажу ${gasTightM2} м² панелей (${rooms.join(', ')}): ` +
          'герметизация стыков панелей, примыканий к полу и потолку, проходок',
      ),
      shortTitle: 'Газоплотный монтаж под РГС',
    },
  ];
}

/**
 * Doors are put up with the panels around them, and paid for with those. Where the customer has the panels himself,
 * their installation is a share of their price, as that of the equipment is.
 */
export function doorWorks(
  lines: readonly EstimateLine[],
  doorsSale: number,
  { installEquipmentPct }: CostSettings,
): EstimateWork[] {
  const hasWalls = lines.some(
    ({ key, group, thicknessMm }) => group === 'panels' && thicknessMm !== undefined && !isRoofPanel(key),
  );
  if (hasWalls) return [];
  const note = `${decimalText(installEquipmentPct)} % от цены дверей с наценкой`;
  return [workOf('panels', 'Монтаж дверей', (doorsSale * installEquipmentPct) / 100, note)];
}

/** Roubles for a m²: a thickness between two rates is installed at that of the thicker one. */
export function installRate(thicknessMm: number, installPanels: CostSettings['installPanels']): number {
  const rates = installPanels.toSorted((a, b) => a.thicknessMm - b.thicknessMm);
  return (rates.find((rate) => rate.thicknessMm >= thicknessMm) ?? rates.at(-1))?.perM2 ?? 0;
}
