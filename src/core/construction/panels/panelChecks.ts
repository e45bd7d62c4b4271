// What is doubtful about the panels of a room.
import type { BuildSettings } from '../../records.ts';
import { type Remark, remark } from '../../remark.ts';
import { decimalText } from '../../text/numbers.ts';
import { plural } from '../../text/words.ts';
import { DEFAULT_BUILD, MAX_CEILING_SPAN_M, usableBuild } from '../buildSettings.ts';
import type { CeilingGroup } from './commonCeilings.ts';
import { CEILING_GAP_MM, inMm, metresText, type PanelSurface } from './panelCut.ts';
import type { PanelLayout } from './panelSpec.ts';
import type { ChamberPanels } from './panels.ts';

/** Slopes that are alike have the same remarks. */
export function panelRemarks(
  { layout, contour }: PanelsToCheck,
  build: BuildSettings = DEFAULT_BUILD,
): Remark[] {
  // The remarks on a common ceiling hang on `contour`, so a room that has none gets remarks on its
  // own surfaces alone.
  const { surfaces } = layout;
  return [
    ...surfaces.flatMap((one) => [...wideCeilings(one), ...narrowPanels(one), ...longSlopes(one)]),
    ...(contour ? commonCeiling(surfaces, contour, usableBuild(build)) : []),
  ];
}

/**
 * Asks for no more than the checks read, so a bare `{ layout }` will do.
 */
interface PanelsToCheck extends Pick<ChamberPanels, 'contour'> {
  layout: Pick<PanelLayout, 'surfaces'>;
}

/** A narrower panel is hard to mount, mm. */
const MIN_REMAINDER_MM = 150;

/**
 * One remark per surface at most. A run of 10 100 mm in panels of 1000 leaves 100 mm and is named;
 * 6000 mm in panels of 1150 leaves 250 and passes.
 */
function narrowPanels({ title, roof, pieces }: PanelSurface): Remark[] {
  const sawn = pieces.find(({ full, widthMm }) => !full && widthMm < MIN_REMAINDER_MM);
  if (!sawn) return [];
  const text = `${roof ? 'Кровля' : title}: доборная панель всего ${sawn.widthMm} мм — лучше распилить две последние панели поровну или сменить ширину панели.`;
  return [remark('narrowPanel', text)];
}

/**
 * The rows are all equal, so the first gives the length for the text.
 */
function longSlopes({ roof }: PanelSurface): Remark[] {
  if (!roof || roof.rows.length === 1) return [];
  const { rows, slopeMm, overlapMm } = roof;
  const text = `Скат ${metresText(slopeMm)} м длиннее 13,5 м: кровельные панели в ${rows.length} ${plural(rows.length, 'ряд', 'ряда', 'рядов')} по ${rows[0]} мм с нахлёстом ${overlapMm} мм, стык — над прогоном.`;
  return [remark('roofInRows', text)];
}

/**
 * Panels are ordered shorter than their span, so the gap is added back first: 6180 mm of panel
 * means a span of 6200. A span equal to the limit passes.
 */
function wideCeilings({ id, roof, contour, lengthMm }: PanelSurface): Remark[] {
  const spanMm = lengthMm + CEILING_GAP_MM;
  if (id !== 'ceiling' || roof || contour || spanMm <= inMm(MAX_CEILING_SPAN_M)) return [];
  const lines =
    spanMm > 12_000 ? '; при пролёте больше 12 м — несколько линий подвесов или промежуточные опоры' : '';
  const text = `Пролёт потолочных панелей ${metresText(spanMm)} м больше ${MAX_CEILING_SPAN_M} м — потолок на подвесах: под навесом их считает «Навес и стройка», в существующем здании — строка сметы «Подвесы потолка камер»${lines}.`;
  return [remark('ceilingSpan', text)];
}

function commonCeiling(
  surfaces: readonly PanelSurface[],
  { thicknessMm, thinner }: CeilingGroup,
  { maxCeilingSpanM }: BuildSettings,
): Remark[] {
  const remarks: Remark[] = [];
  // The 0 keeps the maximum finite when no surface belongs to a common ceiling.
  const longestMm = Math.max(0, ...surfaces.map(({ contour, lengthMm }) => (contour ? lengthMm : 0)));
  // The gap widens the limit: at 6 m, 6020 mm passes and 6021 does not. The text has two decimals
  // because with one 6030 mm would read as 6,0, like the limit itself.
  if (longestMm > inMm(maxCeilingSpanM) + CEILING_GAP_MM) {
    const text = `Общий потолок: пролёт панели ${metresText(longestMm, 2)} м больше ${decimalText(maxCeilingSpanM)} м — уменьшите шаг ферм.`;
    remarks.push(remark('commonCeilingSpan', text));
  }
  // Independent of the span: both remarks can appear together.
  if (thinner.length > 0) {
    const names = thinner.map((name) => `«${name}»`).join(', ');
    const text = `Общий потолок — ${thicknessMm} мм (наибольший в группе); у камер ${names} в расчёте потолок тоньше — поставьте ${thicknessMm} мм на шаге ограждений.`;
    remarks.push(remark('commonCeilingThicker', text));
  }
  return remarks;
}
