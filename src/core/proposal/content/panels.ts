// Why the panels are as thick as they are, and what the next thinner and thicker ones would mean.
import { uValue } from '../../loads/envelope.ts';
import { fillerShort } from '../../room/materials.ts';
import { fmtMoneyThousands, fmtPct, fmtSigned, int, num, numFixed, sumOf } from '../../text/numbers.ts';
import { chamberAccusative } from '../../text/words.ts';
import type { KpContext } from './context.ts';
import { type CommonPanel, dewMargin, equipmentBears, isPanelSurface, uniformPanel } from './facts.ts';
import type { DecisionCard } from './groups.ts';
import { enabledLoad } from './rooms.ts';
import { kwText } from './vocabulary.ts';
import { balanceWith, nextPanels, panelAt, withInputs } from './whatIf.ts';

/**
 * The card on the thickness of the panels; none unless all walls and ceilings have the same panel: else no single
 * thickness could be changed.
 */
export function panelsCard(context: KpContext): DecisionCard[] {
  const panel = uniformPanel(context.rooms);
  if (!panel) return [];
  const { thinner, thicker } = nextPanels(panel);
  const others = [
    ...(thinner === undefined ? [] : [thinnerText(context, panel, thinner)]),
    ...(thicker === undefined ? [] : [thickerText(context, panel, thicker)]),
  ];
  if (others.length === 0) return [];
  const name = `${fillerShort(panel.material)} ${num(panel.mm)} мм`;
  const why = `${wallsText(context)}${dewText(context)}`.trim();
  const alt = others.join(' ');
  return [
    {
      id: 'panels',
      title: 'Толщина панелей',
      val: `${name}, k = ${numFixed(panelU(context), 2)} Вт/(м²·К)`,
      why,
      src: 'СП 50.13330.2012 · пересчёт склада на соседние толщины',
      alt,
      brief: { title: `Панели ${name}`, why, alt },
    },
  ];
}

/** Heat transfer of the first panel towards the street in the most loaded room, where it has one. */
function panelU({ top, rooms }: KpContext): number {
  const panels = [top, ...rooms].flatMap(({ c: { input } }) =>
    input.surfaces.filter(isPanelSurface).map((surface) => ({ surface, method: input.method ?? 'modern' })),
  );
  const outdoor = panels.find(
    ({ surface: { id, adjacency } }) => id !== 'ceiling' && adjacency === 'outdoor',
  );
  const { surface, method } = (outdoor ?? panels[0])!;
  return uValue(surface, method);
}

function wallsText({ top, cold }: KpContext): string {
  const walls = enabledLoad(top, 'walls');
  if (!walls) return '';
  const where = cold.length > 1 ? ` на ${chamberAccusative(top.c.name)}, самую нагруженную` : '';
  const share = fmtPct((walls.kw / top.gross) * 100);
  return `Через стены, потолок и пол приходит ${kwText(walls.kw)}${where}: ${share} ${cold.length > 1 ? 'её ' : ''}баланса.`;
}

function dewText({ cold }: KpContext): string {
  const margins = cold.flatMap((room) => dewMargin(room) ?? []);
  if (margins.length === 0) return '';
  const margin = Math.min(...margins);
  if (margin <= 0) {
    return ` Наружная поверхность панели холоднее точки росы на ${numFixed(-margin, 1)} К: возможен конденсат.`;
  }
  const kelvin = margin >= 3 ? int(margin) : numFixed(margin, 1);
  return ` Наружная поверхность панели на ${kelvin} К теплее точки росы: конденсата нет.`;
}

function thinnerText(context: KpContext, panel: CommonPanel, mm: number): string {
  const { moreKw, morePrice, bears } = withThickness(context, panel, mm);
  const cheaper = morePrice < 0 ? `дешевле на ${fmtMoneyThousands(morePrice)}, но ` : '';
  const object = context.cold.length > 1 ? ' на склад' : '';
  const tooWeak = bears ? '' : ', выбранного оборудования уже не хватит';
  return `${mm} мм: ${cheaper}${fmtSigned(moreKw, decimalsOf(moreKw))} кВт постоянных теплопритоков${object}${tooWeak}.`;
}

function thickerText(context: KpContext, panel: CommonPanel, mm: number): string {
  const { moreKw, morePrice } = withThickness(context, panel, mm);
  const dearer = morePrice > 0 ? `дороже на ${fmtMoneyThousands(morePrice)}, ` : '';
  const object = context.cold.length > 1 ? ' со склада' : '';
  return `${mm} мм: ${dearer}снимает ${numFixed(-moreKw, decimalsOf(moreKw))} кВт${object}.`;
}

/** Decimals for a power: another panel changes that of a small room only by hundredths. */
function decimalsOf(kw: number): number {
  return Math.abs(kw) < 0.05 ? 2 : 1;
}

interface OtherThickness {
  /** Heat through walls, ceilings and floors of all cooled rooms. */
  moreKw: number;
  /** Difference in price with VAT; 0 where it is not known or not worth a word. */
  morePrice: number;
  /** False: equipment that suffices now no longer does. */
  bears: boolean;
}

function withThickness(
  { chambers, cold, gross, grossOf }: KpContext,
  panel: CommonPanel,
  mm: number,
): OtherThickness {
  const change = panelAt(panel, mm);
  const changes = cold.map((room) => {
    const r = balanceWith(room, change);
    const moreKw = (enabledLoad({ r }, 'walls')?.kw ?? 0) - (enabledLoad(room, 'walls')?.kw ?? 0);
    const fails = equipmentBears(room, room.r.q0) === true && equipmentBears(room, r.q0) === false;
    return { moreKw, fails };
  });
  const morePrice = grossOf ? grossOf(withInputs(chambers, change)) - gross : 0;
  return {
    moreKw: sumOf(changes.map(({ moreKw }) => moreKw)),
    morePrice: Math.abs(morePrice) < LEAST_PRICE ? 0 : morePrice,
    bears: !changes.some(({ fails }) => fails),
  };
}

/** Least difference in price that is told, roubles: prices are told in thousands. */
const LEAST_PRICE = 500;
