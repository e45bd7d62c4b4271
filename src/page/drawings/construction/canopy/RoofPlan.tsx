import { bracedBays, canopyRoofPlanes } from '../../../../core/construction/canopy/canopyGeometry.ts';
import { numFixed } from '../../../../core/text/numbers.ts';
import { sidesOf } from '../../boxes.ts';
import { DimChain } from '../../sheet/DimChain.tsx';
import { Leaders } from '../../sheet/Leaders.tsx';
import { INK, LINE_WEIGHTS } from '../../sheet/paper.ts';
import { SheetTable } from '../../sheet/SheetTable.tsx';
import { SheetText } from '../../sheet/SheetText.tsx';
import { SheetTitle } from '../../sheet/SheetTitle.tsx';
import { aroundPlan, type PlanPlace, planPlace } from './canopyPlan.ts';
import type { CanopyView } from './canopyView.ts';
import { PlanGrid } from './PlanGrid.tsx';

/** The plan of trusses, purlins and bracing in the roof of a canopy. */
export function RoofPlan({ view }: { view: CanopyView }) {
  const { canopy, axes, purlins, truss } = view;
  const place = planPlace(view);
  const { outline, edge, perM, x, y } = place;
  const right = outline.x + outline.w;
  const bottom = outline.y + outline.h;
  const struts = Array.from({ length: canopy.spans }, (_, k) => k * truss.span + truss.middle);
  const trussLines = axes.x.map(({ at }) => `M${x(at)} ${bottom}V${outline.y}`).join('');
  const purlinLines = purlins.map((at) => `M${outline.x} ${y(at)}H${right}`).join('');
  const strutLines = struts.map((at) => `M${x(0)} ${y(at)}H${x(canopy.L)}`).join('');
  const braces = bracesOf(view);
  // Named in the second bay, where no bracing is in the way.
  const [bayFrom, bayTo] = view.bay(Math.min(1, canopy.bays - 1));
  const between = (share: number) => x(bayFrom + share * (bayTo - bayFrom));
  const topPurlin = purlins.at(-Math.min(3, purlins.length))!;
  return (
    <>
      <SheetTitle x={215} y={18} t="Схема расположения элементов покрытия." scale={place.scale} />
      <g fill="none" stroke={INK}>
        <path d={purlinLines} strokeWidth={0.35} />
        <path d={braces.map((brace) => crossPath(brace, place)).join('')} strokeWidth={LINE_WEIGHTS.thin} />
        <path d={strutLines} strokeWidth={LINE_WEIGHTS.main} strokeDasharray="6 1.5" />
        <path d={trussLines} strokeWidth={LINE_WEIGHTS.bold} />
      </g>
      <PlanGrid view={view} place={place} through={false} />
      {braces.map(({ x1, x2, y1, y2 }) => (
        <SheetText
          key={`${x1} ${y1}`}
          x={x((x1 + x2) / 2)}
          y={y((y1 + y2) / 2) + 3.5}
          size={2.3}
          anchor="middle"
          clear
        >
          СГ1
        </SheetText>
      ))}
      <DimChain
        places={axes.x.map(({ at }) => at)}
        along="x"
        zero={x(0)}
        perM={perM}
        from={bottom}
        at={edge.bottom + 5}
        wholeAt={edge.bottom + 12}
      />
      <DimChain
        places={purlins}
        along="y"
        zero={y(0)}
        perM={perM}
        from={outline.x}
        at={edge.left - 5}
        size={2}
      />
      <Leaders
        leaders={[
          { x: between(0.3), y: y(topPurlin), lines: [`П1 — прогон ${canopy.design.purlin.name}`] },
          { x: x(axes.x.at(-2)!.at), y: y(canopy.B) + 2, lines: ['Ф1 — ферма'] },
          { x: between(0.7), y: y(struts.at(-1)!), lines: [`${STRUT} — распорка □80×4`] },
        ]}
        taken={aroundPlan(place)}
        solid={[
          ...sidesOf(outline),
          ...axes.x.map(({ at }) => ({ x: x(at), y: outline.y, w: 0, h: outline.h })),
          ...purlins.map((at) => ({ x: outline.x, y: y(at), w: outline.w, h: 0 })),
        ]}
        busy={[outline]}
      />
      <SheetTable
        x={22}
        y={238}
        rowH={5.5}
        cols={[14, 62, 34, 16, 20]}
        head={['Марка', 'Наименование', 'Сечение', 'Кол.', 'Масса, т']}
        rows={rowsOf(view, braces.length)}
      />
    </>
  );
}

/** Mark of the struts. It is not "Р1", as the truss's own drawing calls its diagonals. */
const STRUT = 'РС1';

interface Brace {
  x1: number;
  x2: number;
  y1: number;
  y2: number;
}

/** A cross over each plane of the roof in the braced bays. */
function bracesOf({ canopy, build, bay }: CanopyView): Brace[] {
  return bracedBays(canopy).flatMap((braced) => {
    const [x1, x2] = bay(braced);
    return canopyRoofPlanes(canopy, build).map(({ from, to }) => ({ x1, x2, y1: from, y2: to }));
  });
}

function crossPath({ x1, x2, y1, y2 }: Brace, { x, y }: PlanPlace): string {
  return `M${x(x1)} ${y(y1)}L${x(x2)} ${y(y2)}M${x(x1)} ${y(y2)}L${x(x2)} ${y(y1)}`;
}

function rowsOf({ canopy }: CanopyView, crosses: number): (string | number)[][] {
  const { truss, purlin, purlinLines, purlinsKg } = canopy.design;
  return [
    [
      ...['Ф1', 'Ферма стропильная', `${truss.top.name} / ${truss.bot.name}`],
      ...[canopy.trusses, numFixed((truss.mass * canopy.trusses) / 1000)],
    ],
    ['П1', 'Прогон', purlin.name, purlinLines, numFixed(purlinsKg / 1000)],
    ['СГ1', 'Связь по верхним поясам', '∟90×7', 2 * crosses, '—'],
    [STRUT, 'Распорка по нижним поясам', '□80×4', canopy.spans, '—'],
  ];
}
