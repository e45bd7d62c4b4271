/*
 * Prepares the steel frame of one room for the general model viewer, with its box, axis names and
 * section text. The elements and the geometry come from the frame and the room together, the box
 * from the frame alone. Some layers get other titles here, as a frame has girders where the viewer
 * would speak of trusses.
 */
import { useMemo } from 'react';
import type { FrameDesign } from '../../core/construction/frames/frame.ts';
import { type FrameGeometry, frameGeometry } from '../../core/construction/frames/frameGeometry.ts';
import { frameElements } from '../../core/construction/frames/frameModel.ts';
import type { ModelSpan } from '../../core/plan/modelElement.ts';
import type { WorkingChamber } from '../../core/records.ts';
import { fixed } from '../../core/text/numbers.ts';
import { Model3dView } from './Model3dView.tsx';
import type { ModelAxis } from './ModelAxes.tsx';

/** The steel frame of a room with its own roof. */
export function FrameModelView({ frame, room }: { frame: FrameDesign; room: WorkingChamber }) {
  const model = useMemo(() => frameElements(frame, room), [frame, room]);
  const geometry = useMemo(() => frameGeometry(frame, room), [frame, room]);
  // Kept between renders because the viewer's picture depends on the identity of the box.
  const box = useMemo(() => spanOf(frame), [frame]);
  return (
    <Model3dView
      model={model}
      box={box}
      bubbles={bubblesOf(frame, geometry)}
      cutRange={[0, frame.geo.L]}
      cutLabel={(x) => `Разрез плоскостью x = ${fixed(x, 2)} м`}
      label={`Объёмная модель: ${room.name}`}
      titles={{ trusses: 'Ригели', bracing: 'Опорные столики', chambers: 'Стены' }}
      hint="Наведите на элемент — сечение и длина. У стены существующего здания колонн нет: ригели и прогоны лежат на опорных столиках."
    />
  );
}

function spanOf({ geo, ground, foundations }: FrameDesign): ModelSpan {
  // The 0.5 is a lower limit that also covers a frame without foundations: an empty list gives
  // 0.5, depths of 0.3 and 1.2 give 1.2.
  const deepest = Math.max(0.5, ...foundations.map(({ depth }) => depth));
  return { min: [-2, -2, ground.z - deepest], max: [geo.L + 2, geo.W + 2, geo.high + 1.6] };
}

/** The names of the axes, where these end. */
function bubblesOf({ frames, rows, ground }: FrameDesign, geometry: FrameGeometry): ModelAxis[] {
  const { P, frameNames, rowNames } = geometry;
  // Names are matched by index, so frameNames and rowNames must keep the order of `frames` and
  // `rows`. The place of a frame is the second argument of P, that of a row the first; the other
  // argument, -1.6, sets the name off from the zero line.
  return [
    ...frames.map(({ at }, i) => ({ p: P(-1.6, at), t: frameNames[i]! })),
    ...rows.map(({ at }, i) => ({ p: P(at, -1.6), t: rowNames[i]! })),
  ].map(({ p: [x, y], t }) => ({ p: [x, y, ground.z], t }));
}
