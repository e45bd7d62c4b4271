// What the sheets of a canopy have in common, worked out once for all of them.
import { usableBuild } from '../../../../core/construction/buildSettings.ts';
import type { CanopyDesign } from '../../../../core/construction/canopy/canopy.ts';
import type { RoomOnGrid, RoomPanels } from '../../../../core/construction/canopy/canopyDrawing.ts';
import {
  type CanopyAxis,
  canopyAxes,
  canopyHangerLines,
  canopyNeighbours,
  canopyPlanRects,
  canopyPurlins,
  canopyRoofPlanes,
  purlinOffset,
  roofLineAt,
} from '../../../../core/construction/canopy/canopyGeometry.ts';
import { type TrussBars, trussBars } from '../../../../core/construction/canopy/trussBars.ts';
import { type Footing, footingOfRow } from '../../../../core/construction/ground/footings.ts';
import type { HangerLine } from '../../../../core/construction/panels/hangers.ts';
import { stepText } from '../../../../core/construction/steel/bays.ts';
import type { BuildSettings } from '../../../../core/records.ts';
import { mmText } from '../../sheet/scale.ts';

export interface CanopyView {
  canopy: CanopyDesign;
  build: BuildSettings;
  axes: { x: CanopyAxis[]; y: CanopyAxis[] };
  truss: TrussBars;
  rooms: CanopyRoom[];
  /** Those inside the others. */
  boxes: CanopyRoom[];
  buildings: ReturnType<typeof canopyNeighbours>;
  hangers: HangerLine[];
  purlins: number[];
  /** Ends of a bay along the canopy. */
  bay: (index: number) => readonly [from: number, to: number];
  /** Length of the bays, mm: "5550" or "4100–5900". */
  stepMm: string;
  /** The exact distance: the design keeps it rounded. */
  spanM: number;
  /** Distance from purlin to purlin on the trusses, mm: "1550" or "1075–1613". */
  purlinStep: string;
  /** Height of the trusses' top chord, and of the roof over it. */
  chordAt: (y: number) => number;
  roofAt: (y: number) => number;
  /** The highest line of the roof: its ridge, or its upper edge. */
  topM: number;
  footingAt: (row: number) => Footing;
}

/** What every sheet of the set gets. */
export interface CanopySheetProps {
  view: CanopyView;
  /** The number of the sheet with the nodes, in the set that this one belongs to. */
  nodesSheet: number;
  /** The set has section 2-2. */
  hasLongSection: boolean;
}

/** A room in the canopy's own directions. */
export interface CanopyRoom extends RoomOnGrid {
  panels: RoomPanels;
  /** Size between its walls, along and across the canopy. */
  inside: readonly [number, number];
}

export function canopyView(canopy: CanopyDesign, build: BuildSettings): CanopyView {
  const settings = usableBuild(build);
  const axes = canopyAxes(canopy);
  const offset = purlinOffset(canopy);
  const chordAt = (y: number) => roofLineAt(canopy, settings, y);
  const roomsOf = (which: 'chambers' | 'boxes') =>
    canopyPlanRects(canopy, which).map((room): CanopyRoom => {
      const panels = canopy.design[which].find(({ id }) => id === room.id)!;
      const { inL, inW } = panels;
      return { ...room, panels, inside: canopy.plan.alongX ? [inL, inW] : [inW, inL] };
    });
  const truss = trussBars(canopy, settings);
  const steps = truss.top.slice(1).map(({ u }, i) => Math.round((u - truss.top[i]!.u) * 1000));
  return {
    canopy,
    build: settings,
    axes,
    truss,
    purlinStep: [...new Set([Math.min(...steps), Math.max(...steps)])].join('–'),
    rooms: roomsOf('chambers'),
    boxes: roomsOf('boxes'),
    buildings: canopyNeighbours(canopy),
    hangers: canopyHangerLines(canopy),
    purlins: canopyPurlins(canopy, settings),
    bay: (index) => [axes.x[index]!.at, axes.x[index + 1]!.at],
    stepMm: stepText(canopy.L / canopy.bays, canopy.trussAt, mmText),
    spanM: canopy.B / canopy.spans,
    chordAt,
    roofAt: (y) => chordAt(y) + offset,
    topM: Math.max(...canopyRoofPlanes(canopy, settings).map(({ zTo }) => zTo)) + offset,
    footingAt: (row) => footingOfRow(canopy.foundations, row, axes.y.length),
  };
}
