import { canopyRoofPlanes, purlinOffset } from '../../../../core/construction/canopy/canopyGeometry.ts';
import { floorLayers, layersMm } from '../../../../core/construction/ground/floorLayers.ts';
import { groundText, levelText, plinthTopText } from '../../../../core/construction/ground/groundLevels.ts';
import { numFixed } from '../../../../core/text/numbers.ts';
import type { LeaderText } from '../../sheet/leaderPlaces.ts';
import { INK, LINE_WEIGHTS } from '../../sheet/paper.ts';
import { mmText } from '../../sheet/scale.ts';
import { ROOF_INK } from '../colours.ts';
import { Block, type SectionPlace } from '../section.tsx';
import { TrussLines } from '../TrussLines.tsx';
import { CanopySection, sectionOf } from './CanopySection.tsx';
import type { CanopySheetProps, CanopyView } from './canopyView.ts';
import { cutHangers, isBetweenTrusses } from './cutHangers.ts';
import { crossCutAt, roomCuts } from './cutRooms.ts';

/** Section 1-1 through the middle of the canopy or beside the wall that stands there, looking along it. */
export function CrossSection({ view, nodesSheet }: CanopySheetProps) {
  const { canopy, build, axes } = view;
  const { B, H, design } = canopy;
  const cutAt = crossCutAt(view);
  const cuts = roomCuts(view, true, cutAt);
  const hangers = cutHangers(view, cuts, true, cutAt);
  const bottom = canopy.ground.z - canopy.foundations[0]!.depth;
  const levels = {
    right: [
      { z: 0, note: 'пол камер' },
      { z: H, note: 'низ ферм' },
      // The cut may run between two rooms.
      ...(cuts.length > 0 ? [{ z: Math.max(...cuts.map(({ room }) => room.h)), note: 'верх камер' }] : []),
      { z: view.topM, note: build.roof === 'gable' ? 'конёк' : 'верх кровли' },
    ],
    left: [
      { z: canopy.ground.z, note: 'земля' },
      { z: bottom, note: 'подошва' },
      ...(canopy.plinth && Math.abs(canopy.ground.bottom - bottom) > 0.01
        ? [{ z: canopy.ground.bottom, note: 'подошва цоколя' }]
        : []),
    ],
  };
  const section = sectionOf(view, B, levels);
  const { place } = section;
  const { x, y } = place;
  const widest = cuts.toSorted((a, b) => b.to - b.from - (a.to - a.from))[0];
  // The first one may hang beside a wall.
  const hanger = hangers[1] ?? hangers[0];
  const leaders: (LeaderText | false | undefined)[] = [
    {
      x: x(view.truss.span / 4),
      y: y(view.chordAt(view.truss.span / 4)),
      lines: [
        `Ферма Ф1, ${spansText(view)}, шаг ${view.stepMm}`,
        `прогоны ${design.purlin.name} через ${view.purlinStep}`,
      ],
    },
    hanger && {
      x: x(hanger.at),
      y: y((hanger.ceiling + H) / 2),
      lines: ['Подвес 2∟63×5', hanger.isOnTruss ? 'к нижнему поясу фермы' : 'к балкам между фермами'],
    },
    widest && {
      x: x(0.8 * widest.inside[0] + 0.2 * widest.inside[1]),
      y: y(-0.05),
      lines: [`Пол и подбетонка — см. узел 2, лист ${nodesSheet}`],
    },
  ];
  return (
    <CanopySection
      view={view}
      title="Разрез 1-1."
      section={section}
      axes={axes.y}
      footingAt={view.footingAt}
      cuts={cuts}
      hangers={hangers}
      leaders={leaders.filter((leader) => typeof leader === 'object')}
      notes={notesOf(view)}
    >
      <Trusses view={view} place={place} />
    </CanopySection>
  );
}

function spansText({ axes, canopy: { rows }, spanM }: CanopyView): string {
  if (!rows) return `пролёт ${mmText(spanM)}`;
  const places = axes.y.map(({ at }) => Math.round(at * 1000));
  return `пролёты ${places
    .slice(1)
    .map((at, i) => at - places[i]!)
    .join(' + ')}`;
}

function Trusses({ view, place }: { view: CanopyView; place: SectionPlace }) {
  const { canopy, build, truss, purlins, chordAt, roofAt } = view;
  const { x, y } = place;
  const { B, H, spans, design } = canopy;
  const o = build.overhangM;
  const trusses = Array.from({ length: spans }, (_, k) => ({ from: k * truss.span, z: H, bars: truss.bars }));
  const consoles =
    o > 0
      ? `M${x(-o)} ${y(chordAt(-o))}L${x(0)} ${y(chordAt(0))}M${x(B)} ${y(chordAt(B))}L${x(B + o)} ${y(chordAt(B + o))}`
      : '';
  // Under a single slope every span starts low again.
  const offset = purlinOffset(canopy);
  const roof = [
    [-o, roofAt(-o)],
    ...canopyRoofPlanes(canopy, build).flatMap(({ from, to, zFrom, zTo }) => [
      [from, zFrom + offset],
      [to, zTo + offset],
    ]),
    [B + o, roofAt(B + o)],
  ].map(([across, z]) => `${x(across!)} ${y(z!)}`);
  const { purlin } = design;
  return (
    <g fill="none" stroke={INK}>
      <TrussLines place={place} trusses={trusses} />
      <path d={consoles} strokeWidth={LINE_WEIGHTS.bold} strokeLinecap="round" />
      {purlins.map((at) => {
        const half = purlin.b / 2000;
        const top = roofAt(at);
        return (
          <Block
            key={at}
            place={place}
            from={at - half}
            to={at + half}
            top={top}
            bottom={top - purlin.h / 1000}
            fill={INK}
            least={0.8}
          />
        );
      })}
      <path
        d={`M${roof.join('L')}`}
        stroke={ROOF_INK}
        strokeWidth={LINE_WEIGHTS.bold}
        strokeLinejoin="round"
      />
    </g>
  );
}

function notesOf({ canopy, build, hangers, rooms }: CanopyView): string[] {
  const floors = rooms.map(({ panels }) => layersMm(floorLayers(build, panels.floorMm, panels.heated), true));
  const { purlin, column } = canopy.design;
  const onBeams = hangers.some(isBetweenTrusses);
  const hung =
    hangers.length > 0
      ? `; при пролёте > ${numFixed(build.maxCeilingSpanM, 1)} м — подвесы к нижним поясам ферм${onBeams ? ' и к балкам между ними' : ''}`
      : '';
  return [
    `1. Кровля — профлист по прогонам ${purlin.name}, уклон ${numFixed(build.slopePct, Number.isInteger(build.slopePct) ? 0 : 1)} %; фермы Ф1 из труб ГОСТ 30245, сталь С255.`,
    `2. Колонны К1 ${column.name} заделаны в стаканы фундаментов на ${mmText(column.embed)} мм, замоноличивание бетоном B25.`,
    `3. Потолочные панели камер опираются на стеновые${hung}.`,
    `4. Отметка ±0,000 — чистый пол камер; планировочная отметка земли ${levelText(canopy.ground.z)}; низ стеновых панелей (верх цоколя) ${plinthTopText(floors)}.`,
    `5. ${groundText(canopy.ground, build, canopy.foundations)}`,
  ];
}
