import type { ReactNode } from 'react';
import type { CanopyAxis } from '../../../../core/construction/canopy/canopyGeometry.ts';
import { type Footing, PEDESTAL_COVER_M } from '../../../../core/construction/ground/footings.ts';
import type { ScreenBox } from '../../boxes.ts';
import { Leaders } from '../../sheet/Leaders.tsx';
import { LevelColumn, type LevelColumnProps, levelBoxes } from '../../sheet/LevelColumn.tsx';
import type { LeaderText } from '../../sheet/leaderPlaces.ts';
import { NotesBlock } from '../../sheet/NotesBlock.tsx';
import { LINE_WEIGHTS } from '../../sheet/paper.ts';
import { SheetTitle } from '../../sheet/SheetTitle.tsx';
import { besideLevels, type SectionLevels, TO_LEVELS_MM } from '../besideLevels.ts';
import { STEEL_FILL } from '../colours.ts';
import { SectionAxes } from '../SectionAxes.tsx';
import { Block, FootingCut, Ground, type SectionPlace } from '../section.tsx';
import { CeilingHangers, hangerBoxes } from './CeilingHangers.tsx';
import type { CanopyView } from './canopyView.ts';
import type { CutHanger } from './cutHangers.ts';
import type { RoomCut } from './cutRooms.ts';
import { nameBoxes, panelBoxes, RoomCutNames, RoomCuts } from './RoomCuts.tsx';

/** Where a section of a canopy stands on its sheet, and the two columns of levels beside it. */
export interface CanopySectionPlace {
  place: SectionPlace;
  /** Ends of the section, metres from the first axis. */
  from: number;
  to: number;
  bottom: number;
  left: LevelColumnProps;
  right: LevelColumnProps;
  /** Parts of the sheet for the title, axes and dimensions, and those full of lines. */
  around: ScreenBox[];
  busy: ScreenBox[];
}

const FIELD = { x: 62, y: 28, w: 306, h: 172 };

/** Where a section stands on its sheet. `length`: distance between the outermost axes that it shows. */
export function sectionOf(view: CanopyView, length: number, levels: SectionLevels): CanopySectionPlace {
  const { canopy, build } = view;
  const { ground, foundations } = canopy;
  const o = build.overhangM;
  const deepest = Math.max(ground.depth, ...foundations.map(({ depth }) => depth));
  const bottom = ground.z - deepest - 0.1;
  const top = Math.max(...view.purlins.map(view.roofAt)) + 0.3;
  const [from, to] = [-o - 1, length + o + 1];
  const place = besideLevels({ left: from, right: to, bottom, top }, FIELD, levels);
  const { x, y } = place;
  const [left, right] = [x(from), x(to)];
  const band = (upper: number, lower: number): ScreenBox => {
    return { x: left, y: y(upper), w: right - left, h: (upper - lower) * place.perM };
  };
  const columns: Pick<CanopySectionPlace, 'left' | 'right'> = {
    left: { levels: levels.left, x: left - TO_LEVELS_MM, side: 'left', toSheet: y },
    right: { levels: levels.right, x: right + TO_LEVELS_MM, side: 'right', toSheet: y },
  };
  return {
    place,
    from,
    to,
    bottom,
    ...columns,
    around: [
      { x: 20, y: 5, w: 395, h: 14 },
      { x: left, y: y(bottom), w: right - left, h: 30 },
      ...levelBoxes(columns.left),
      ...levelBoxes(columns.right),
    ],
    busy: [band(top, canopy.chambersTop), band(0, bottom)],
  };
}

interface CanopySectionProps {
  view: CanopyView;
  title: string;
  section: CanopySectionPlace;
  /** The columns that it shows, and what each stands on. */
  axes: readonly CanopyAxis[];
  footingAt: (axis: number) => Footing;
  cuts: readonly RoomCut[];
  hangers: readonly CutHanger[];
  /** What stands behind the rooms, and with it the columns. Without it they stand before them. */
  behind?: ReactNode;
  leaders: readonly LeaderText[];
  /** More parts of the sheet that are full of lines. */
  busy?: readonly ScreenBox[];
  notes: readonly string[];
  /** The steel over the columns. */
  children: ReactNode;
}

/** A section of a canopy with the rooms under it, and all that is written around. */
export function CanopySection(props: CanopySectionProps) {
  const { view, title, section, axes, cuts, hangers, leaders, busy = [], notes, children } = props;
  const { place } = section;
  return (
    <>
      <SheetTitle x={215} y={16} t={title} scale={place.scale} />
      <OnTheGround {...props} />
      <CeilingHangers view={view} place={place} hangers={hangers} />
      {children}
      <SectionAround view={view} section={section} axes={axes} />
      <RoomCutNames place={place} cuts={cuts} />
      <Leaders
        leaders={leaders}
        taken={[...section.around, ...nameBoxes({ place, cuts })]}
        solid={[
          ...columnBoxes(view, place, axes),
          ...panelBoxes({ place, cuts }),
          ...hangerBoxes({ view, place, hangers }),
        ]}
        busy={[...section.busy, ...busy]}
      />
      <NotesBlock x={22} y={242} lines={notes} />
    </>
  );
}

/** The ground, the footings in it, columns and rooms. */
function OnTheGround({ view, section, axes, footingAt, cuts, behind }: CanopySectionProps) {
  const { place, from, to } = section;
  const { ground, design, H } = view.canopy;
  const { h, embed } = design.column;
  const columnM = h / 1000;
  const columns = axes.map(({ at }) => (
    <Block
      key={at}
      place={place}
      from={at - columnM / 2}
      to={at + columnM / 2}
      bottom={ground.z - PEDESTAL_COVER_M - embed}
      top={H}
      fill={STEEL_FILL}
      weight={LINE_WEIGHTS.main}
      least={0.6}
    />
  ));
  return (
    <>
      <Ground place={place} from={from} to={to} level={ground.z} />
      {axes.map(({ at }, axis) => (
        <FootingCut
          key={at}
          place={place}
          at={at}
          footing={footingAt(axis)}
          columnM={columnM}
          ground={ground.z}
          embedM={embed}
        />
      ))}
      {behind && columns}
      {behind}
      <RoomCuts view={view} place={place} cuts={cuts} />
      {!behind && columns}
    </>
  );
}

/** Axes and their dimensions under a section, levels at its sides. */
function SectionAround({
  view: { canopy, build },
  section: { place, bottom, left, right },
  axes,
}: {
  view: CanopyView;
  section: CanopySectionPlace;
  axes: readonly CanopyAxis[];
}) {
  const { y } = place;
  return (
    <>
      <SectionAxes place={place} axes={axes} under={y(bottom)} end={y(canopy.H + build.trussEndM + 0.2)} />
      <LevelColumn {...left} />
      <LevelColumn {...right} />
    </>
  );
}

/** The columns on the sheet. */
function columnBoxes(
  { canopy: { H, design } }: CanopyView,
  { x, y, perM }: SectionPlace,
  axes: readonly CanopyAxis[],
): ScreenBox[] {
  const w = (design.column.h / 1000) * perM;
  return axes.map(({ at }) => ({ x: x(at) - w / 2, y: y(H), w, h: H * perM }));
}
