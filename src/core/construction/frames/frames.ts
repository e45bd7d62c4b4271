// The frames of all rooms with a roof of their own, and what they cost: steel, footings, brackets, floors.
import { memoByRef } from '../../memo.ts';
import { roundCm } from '../../plan/rects.ts';
import type { BuildSettings, WorkingChamber } from '../../records.ts';
import { num, sumOf } from '../../text/numbers.ts';
import { type BuildItem, frameChambers } from '../buildItems.ts';
import { DEFAULT_BUILD } from '../buildSettings.ts';
import { footingConcrete, pitsFill } from '../ground/footings.ts';
import { projectGroundLevels } from '../ground/groundLevels.ts';
import { type FloorWorks, floorWorks } from '../ground/groundworks.ts';
import { designFrame, type FrameDesign } from './frame.ts';

export interface FramesDesign {
  frames: FrameDesign[];
  floor: FloorWorks;
  items: BuildItem[];
}

/** What resting on walls of the building saves, and the brackets that it takes. */
export interface FrameSupportDelta {
  columns: number;
  foundations: number;
  steelKg: number;
  concreteM3: number;
  supports: number;
}

/** The frames of all rooms that need one, with the floors of these rooms. */
export const designFrames = memoByRef(
  (chambers: readonly WorkingChamber[], build: BuildSettings = DEFAULT_BUILD): FramesDesign => {
    const framed = frameChambers(chambers);
    const ground = projectGroundLevels(chambers, build);
    const frames = framed.map((chamber) => designFrame(chamber, build, ground));
    const pits = pitsFill(frames.flatMap(({ foundations }) => foundations));
    const floor = floorWorks(framed, chambers, build, ground, pits);
    if (frames.length === 0) return { frames, floor, items: [] };
    return { frames, floor, items: [...frameItems(frames), ...floor.items] };
  },
);

/** What the frame saves by resting on walls of a building; nothing where it rests on none. */
export function frameSupportDelta(
  chamber: WorkingChamber,
  build: BuildSettings = DEFAULT_BUILD,
): FrameSupportDelta | undefined {
  const frame = designFrame(chamber, build);
  const supports = frame.supports.rafter + frame.supports.purlin;
  if (supports === 0) return undefined;
  const surfaces = chamber.input.surfaces.map((surface) =>
    surface.noPanels ? { ...surface, bearing: false } : surface,
  );
  const alone = designFrame({ ...chamber, input: { ...chamber.input, surfaces } }, build);
  const more = (figure: (design: FrameDesign) => number) => figure(alone) - figure(frame);
  return {
    columns: more(({ columns }) => columns),
    foundations: more(({ foundations }) => sumOf(foundations.map(({ qty }) => qty))),
    steelKg: more(({ steelKg }) => steelKg),
    concreteM3: roundCm(more(({ foundations }) => footingConcrete(foundations))),
    supports,
  };
}

/** What texts about a frame begin with, once there are several. */
export function frameTitle({ name }: FrameDesign, frames: readonly FrameDesign[]): string {
  return frames.length > 1 ? `${name}: ` : '';
}

function frameItems(frames: readonly FrameDesign[]): BuildItem[] {
  const total = (figure: (frame: FrameDesign) => number) => sumOf(frames.map(figure));
  const spec = (text: (frame: FrameDesign) => string) =>
    frames.map((frame) => frameTitle(frame, frames) + text(frame)).join('; ');
  const tonnes = roundCm(total(({ steelKg }) => steelKg) / 1000);
  const concrete = roundCm(total(({ foundations }) => footingConcrete(foundations)));
  const supports = total(({ supports: { rafter, purlin } }) => rafter + purlin);
  const items: (BuildItem | false)[] = [
    {
      key: 'build|frame',
      title:
        'Металлоконструкции каркаса под кровлю из сэндвич-панелей (колонны, ригели, прогоны, связи) с изготовлением и окраской',
      spec: spec(
        ({ rafter, purlin, columns, column }) =>
          `ригели ${rafter.section}, прогоны ${purlin.name}${columns > 0 ? `, колонны ${column.name}` : ''}`,
      ),
      qty: tonnes,
      unit: 'т',
      kind: 'supply',
      price: 'steelPerT',
    },
    {
      key: 'build|frameInst',
      title: 'Монтаж металлоконструкций каркаса',
      spec: '',
      qty: tonnes,
      unit: 'т',
      kind: 'work',
      price: 'steelInstallPerT',
    },
    concrete > 0 && {
      key: 'build|frameFound',
      title:
        'Фундаменты стаканного типа под колонны каркаса (земляные работы, подготовка, опалубка, армирование, бетон)',
      spec: spec(
        ({ foundations }) =>
          foundations.map(({ mark, qty, B }) => `${mark} ${qty} шт ${num(B, 2)}×${num(B, 2)} м`).join(', ') ||
          'нет',
      ),
      qty: concrete,
      unit: 'м³',
      kind: 'work',
      price: 'foundationPerM3',
    },
    supports > 0 && {
      key: 'build|wallSupport',
      title:
        'Опорные узлы каркаса на стену существующего здания: разметка, сверление, химические анкеры, установка столиков',
      spec: spec(
        ({ supports: { rafter, purlin } }) =>
          `${rafter + purlin} шт (под ригели ${rafter}, под прогоны ${purlin})`,
      ),
      qty: supports,
      unit: 'шт',
      kind: 'work',
      price: 'wallSupportPerPc',
    },
  ];
  return items.filter((item) => item !== false);
}
