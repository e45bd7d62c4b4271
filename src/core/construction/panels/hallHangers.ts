// Wide ceilings in an existing building: they hang on its roof, which somebody has to check for that.
import type { BuildSettings, WorkingChamber } from '../../records.ts';
import { type Remark, remark } from '../../remark.ts';
import { hasPanelRoof } from '../../room/roof.ts';
import { decimalText, fixed, roundTo } from '../../text/numbers.ts';
import type { BuildItem } from '../buildItems.ts';
import { DEFAULT_BUILD, usableBuild } from '../buildSettings.ts';
import {
  type CeilingHangers,
  HANGER_EXTRA_M,
  HANGER_STEP_M,
  hangerLines,
  hangerSteel,
  hangersAlong,
  isCeilingOurs,
  linesText,
} from './hangers.ts';
import { panelMm } from './surfacePanels.ts';

/** The ceilings in an existing building that are too wide to lie on their walls alone. */
export function hallHangers(
  chambers: readonly WorkingChamber[],
  build: BuildSettings = DEFAULT_BUILD,
): { ceilings: CeilingHangers[]; kg: number } {
  const settings = usableBuild(build);
  const buildingM = chambers.find(({ building }) => building)?.building?.height ?? 0;
  const ceilings: CeilingHangers[] = [];
  let kg = 0;
  for (const chamber of chambers.filter((one) => isHallChamber(one) && isCeilingOurs(one))) {
    const { short, long, lines } = hangerLines(chamber, settings);
    if (lines === 0) continue;
    const perLine = hangersAlong(long, HANGER_STEP_M);
    const top = chamber.input.room.height + panelMm(chamber.input, 'ceiling') / 1000;
    const placed = chamber.inBuilding === true && buildingM > top;
    const hangerM = placed ? Math.max(0.3, buildingM - top + HANGER_EXTRA_M) : 1;
    const steel = hangerSteel(lines, perLine, long, hangerM, short, HANGER_STEP_M, settings);
    kg += steel.kg;
    ceilings.push({
      name: chamber.name,
      spanM: roundTo(short, 0.01),
      lines,
      hangers: lines * perLine,
      hangerLenM: roundTo(hangerM, 0.01),
      beam: steel.beam.name,
      note: `${linesText(lines, perLine, hangerM)}${placed ? '' : ' (по месту: высота здания не задана)'}; усилие ${fixed(steel.pPoint, 1)} кН; балка под панели ${steel.beam.name}`,
    });
  }
  return { ceilings, kg };
}

/** What somebody has to look into before these ceilings are hung. */
export function hallHangerRemarks(
  chambers: readonly WorkingChamber[],
  build: BuildSettings = DEFAULT_BUILD,
): Remark[] {
  const { ceilings } = hallHangers(chambers, build);
  if (ceilings.length === 0) return [];
  const names = ceilings.map(({ name }) => `«${name}»`).join(', ');
  const load = decimalText(usableBuild(build).ceilingKPa);
  const text = `Потолок на подвесах к существующему зданию (${names}): нужна проверка его покрытия на нагрузку ${load} кПа (обследование, расчёт) — без неё подвесы не монтировать.`;
  return [remark('ceilingsOnOldRoof', text)];
}

/** The cost lines of every project with such ceilings, whether the construction part is on or off. */
export function hallHangerItems(
  chambers: readonly WorkingChamber[],
  build: BuildSettings = DEFAULT_BUILD,
): BuildItem[] {
  const { ceilings, kg } = hallHangers(chambers, build);
  if (kg === 0) return [];
  const line = {
    spec: ceilings
      .map(({ name, spanM, hangers }) => `${name}: пролёт ${decimalText(spanM)} м, ${hangers} подвесов`)
      .join('; '),
    qty: roundTo(kg, 1) / 1000,
    unit: 'т',
  } as const;
  return [
    {
      key: 'build|hallHangers',
      title: 'Подвесы потолка камер к конструкциям здания: парный уголок 63×5, балки под панели',
      ...line,
      kind: 'supply',
      price: 'hangersPerT',
    },
    {
      key: 'build|hallHangersInst',
      title: 'Монтаж подвесов потолка камер в здании',
      ...line,
      kind: 'work',
      price: 'steelInstallPerT',
    },
  ];
}

/** Whether the ceiling of the room hangs on an existing building. */
function isHallChamber({ input }: WorkingChamber): boolean {
  return input.existingBuilding === true && !input.existingRoom && !hasPanelRoof(input);
}
