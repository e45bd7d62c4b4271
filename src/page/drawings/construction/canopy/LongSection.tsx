import { INK, LINE_WEIGHTS } from '../../sheet/paper.ts';
import { mmText } from '../../sheet/scale.ts';
import { ROOF_INK } from '../colours.ts';
import { Block } from '../section.tsx';
import { CanopySection, sectionOf } from './CanopySection.tsx';
import type { CanopyView } from './canopyView.ts';
import { cutHangers } from './cutHangers.ts';
import { longCutAt, roomCuts } from './cutRooms.ts';

/** Section 2-2 along the canopy, through the middle of its first span. */
export function LongSection({ view }: { view: CanopyView }) {
  const { canopy, build, axes } = view;
  const { L, H, design, ground } = canopy;
  const { middle } = view.truss;
  const chord = view.chordAt(middle);
  const roof = view.roofAt(middle);
  const cutAt = longCutAt(view);
  const cuts = roomCuts(view, false, cutAt);
  const hangers = cutHangers(view, cuts, false, cutAt);
  const levels = {
    right: [
      { z: 0, note: 'пол камер' },
      { z: H, note: 'низ ферм' },
      { z: roof, note: build.roof === 'gable' ? 'конёк' : 'кровля в разрезе' },
    ],
    left: [{ z: ground.z, note: 'земля' }],
  };
  const section = sectionOf(view, L, levels);
  const { place } = section;
  const { x, y } = place;
  const o = build.overhangM;
  const [a, b] = view.bay(canopy.crossed[0]).map(x) as [number, number];
  return (
    <CanopySection
      view={view}
      title="Разрез 2-2."
      section={section}
      axes={axes.x}
      footingAt={() => canopy.foundations[0]!}
      cuts={cuts}
      hangers={hangers}
      behind={
        <>
          <path
            d={`M${a} ${y(ground.z + 0.3)}L${b} ${y(H)}M${b} ${y(ground.z + 0.3)}L${a} ${y(H)}`}
            stroke={INK}
            strokeWidth={0.4}
          />
          {cuts.map(({ room, from, to }) => (
            // What stands behind a room shows faintly.
            <g key={room.id} opacity={0.75}>
              <Block place={place} from={from} to={to} bottom={0} top={room.h} />
            </g>
          ))}
        </>
      }
      leaders={[
        {
          x: a! + 0.96 * (b! - a!),
          y: y(ground.z + 0.3 + 0.96 * (H - ground.z - 0.3)),
          lines: ['Вертикальная связь СВ1', '∟90×7'],
        },
      ]}
      busy={[{ x: a!, y: y(H), w: b! - a!, h: H * place.perM }]}
      notes={notesOf(view, cutAt - middle)}
    >
      {axes.x.map(({ at }) => (
        <Block
          key={at}
          place={place}
          from={at - design.truss.top.b / 2000}
          to={at + design.truss.top.b / 2000}
          bottom={H}
          top={chord + design.truss.top.h / 2000}
          fill="#cfd6df"
          weight={LINE_WEIGHTS.thin}
          least={0.5}
        />
      ))}
      <g fill="none" stroke={INK} strokeWidth={LINE_WEIGHTS.main}>
        <path d={`M${x(0)} ${y(H)}H${x(L)}`} strokeDasharray="3 1" />
        <path d={`M${x(-o)} ${y(roof - design.purlin.h / 1000)}H${x(L + o)}`} />
        <path d={`M${x(-o)} ${y(roof)}H${x(L + o)}`} stroke={ROOF_INK} strokeWidth={LINE_WEIGHTS.bold} />
      </g>
    </CanopySection>
  );
}

/** The notes of the section. `aside`: how far from the middle of the span the rooms are cut. */
function notesOf({ axes, canopy, build }: CanopyView, aside: number): string[] {
  const first = axes.y[0]!.name;
  // Over middle columns one truss reaches from edge to edge.
  const last = (canopy.rows ? axes.y.at(-1)! : axes.y[1]!).name;
  const where = build.roof === 'gable' ? 'по коньку' : 'по середине';
  const rooms =
    Math.abs(aside) < 0.0005
      ? ''
      : `, камер — на ${mmText(Math.abs(aside))} мм ближе к оси ${aside < 0 ? first : last}`;
  return [
    `1. Разрез ${where} пролёта ${first}–${last}${rooms}: фермы видны в торец, колонны — ряд ${first}.`,
    `2. Связи по верхним поясам СГ1 — в крайних шагах, вертикальные связи СВ1 — ${crossesText({ axes, canopy })}.`,
    '3. Распорки по нижним поясам ферм — по осям пролётов, □80×4.',
  ];
}

/** Between which axes the columns are braced. */
function crossesText({ axes, canopy }: Pick<CanopyView, 'axes' | 'canopy'>): string {
  const { crossed, bays } = canopy;
  const middle = Math.floor(bays / 2);
  if (crossed.every((bay) => bay === middle)) return 'в среднем шаге по крайним рядам колонн';
  const [first, last] = crossed.map((bay) => `${axes.x[bay]!.name}–${axes.x[bay + 1]!.name}`);
  const rows = [axes.y[0]!.name, axes.y.at(-1)!.name];
  return first === last
    ? `в осях ${first} по крайним рядам колонн`
    : `в осях ${first} по ряду ${rows[0]} и ${last} по ряду ${rows[1]}`;
}
