// What sections through a building are made of: places in metres, blocks of cut material, footings in the ground.
import type { FloorLayer } from '../../../core/construction/ground/floorLayers.ts';
import { type Footing, PEDESTAL_COVER_M } from '../../../core/construction/ground/footings.ts';
import { HatchedRect } from '../sheet/HatchedRect.tsx';
import type { Material } from '../sheet/hatches.ts';
import { INK, LINE_WEIGHTS, shortMm } from '../sheet/paper.ts';
import { pickScale } from '../sheet/scale.ts';

/** Where a section lies on its sheet: `x` runs across it, `y` up from the finished floor. */
export interface SectionPlace {
  scale: number;
  /** Millimetres of paper for a metre. */
  perM: number;
  x: (across: number) => number;
  y: (z: number) => number;
}

export interface SectionExtent {
  left: number;
  right: number;
  bottom: number;
  top: number;
}

/** Places a section in the middle of a part of the sheet, at the scale that fits both ways, or at a smaller one. */
export function sectionPlace(
  { left, right, bottom, top }: SectionExtent,
  field: { x: number; y: number; w: number; h: number },
  least = 0,
): SectionPlace {
  const scale = Math.max(least, pickScale(right - left, field.w), pickScale(top - bottom, field.h));
  const perM = 1000 / scale;
  const x0 = field.x + (field.w - (right - left) * perM) / 2 - left * perM;
  const y0 = field.y + (field.h + (top - bottom) * perM) / 2 + bottom * perM;
  return { scale, perM, x: (across) => x0 + across * perM, y: (z) => y0 - z * perM };
}

export interface BlockProps {
  place: SectionPlace;
  /** Metres across, and heights. */
  from: number;
  to: number;
  bottom: number;
  top: number;
  hatch?: Material;
  /** Colour in place of a hatch. */
  fill?: string;
  /** Width of its outline; none without it. */
  weight?: number;
  /** Drawn at least so thick, mm. */
  least?: number;
}

/** A rectangle of material. It covers what was drawn before it. */
export function Block({
  place,
  from,
  to,
  bottom,
  top,
  hatch,
  fill = '#fff',
  weight = 0,
  least = 0,
}: BlockProps) {
  const width = Math.max(least, (to - from) * place.perM);
  const height = Math.max(least, (top - bottom) * place.perM);
  if (width <= 0 || height <= 0) return null;
  const box = {
    x: shortMm(place.x((from + to) / 2) - width / 2),
    y: shortMm(place.y(top)),
    width: shortMm(width),
    height: shortMm(height),
  };
  if (!hatch) return <rect {...box} fill={fill} {...(weight > 0 && { stroke: INK, strokeWidth: weight })} />;
  return (
    <>
      <rect {...box} fill="#fff" />
      <HatchedRect {...box} material={hatch} weight={weight} />
    </>
  );
}

/** The ground line with the soil under it. */
export function Ground({
  place,
  from,
  to,
  level,
}: {
  place: SectionPlace;
  from: number;
  to: number;
  level: number;
}) {
  const soil = 2.5 / place.perM;
  return (
    <>
      <Block place={place} from={from} to={to} bottom={level - soil} top={level} hatch="h-soil" />
      <path
        d={`M${place.x(from)} ${place.y(level)}H${place.x(to)}`}
        stroke={INK}
        strokeWidth={LINE_WEIGHTS.main}
      />
    </>
  );
}

/** A socket footing on its blinding. `columnM` and `embedM`: the column that stands in it. */
export function FootingCut({
  place,
  at,
  footing: { B, hPlate, bColumn, depth },
  ground,
  columnM,
  embedM,
}: {
  place: SectionPlace;
  at: number;
  footing: Footing;
  ground: number;
  columnM: number;
  embedM: number;
}) {
  const bottom = ground - depth;
  const top = ground - PEDESTAL_COVER_M;
  const block = (width: number, from: number, to: number) => ({
    place,
    from: at - width / 2,
    to: at + width / 2,
    bottom: from,
    top: to,
  });
  const { main, thin } = LINE_WEIGHTS;
  return (
    <>
      <Block {...block(B + 0.2, bottom - 0.1, bottom)} hatch="h-concrete" weight={thin} />
      <Block {...block(B, bottom, bottom + hPlate)} hatch="h-rc" weight={main} />
      <Block {...block(bColumn, bottom + hPlate, top)} hatch="h-rc" weight={main} />
      <Block {...block(columnM + 0.15, top - embedM, top)} weight={thin} />
    </>
  );
}

/** The plinth under an outer wall on its footing. `at`: the middle of the wall. */
export function PlinthCut({
  place,
  at,
  bottom,
  top,
  sizes: { wallM, footM, footH },
}: {
  place: SectionPlace;
  at: number;
  bottom: number;
  top: number;
  sizes: { wallM: number; footM: number; footH: number };
}) {
  const { main } = LINE_WEIGHTS;
  return (
    <>
      <Block
        place={place}
        bottom={bottom}
        from={at - footM / 2}
        to={at + footM / 2}
        top={bottom + footH}
        hatch="h-rc"
        weight={main}
      />
      <Block
        place={place}
        top={top}
        from={at - wallM / 2}
        to={at + wallM / 2}
        bottom={bottom + footH}
        hatch="h-rc"
        weight={main}
      />
    </>
  );
}

/** The layers of a floor from its surface down, and the fill under them down to the stripped ground. */
export function FloorCut({
  place,
  layers,
  inside,
  under,
  stripped,
}: {
  place: SectionPlace;
  layers: readonly FloorLayer[];
  /** Span from wall to wall, and that of the layers under the walls. */
  inside: readonly [from: number, to: number];
  under: readonly [from: number, to: number];
  stripped: number;
}) {
  let top = 0;
  const blocks = layers.map((layer) => {
    const [from, to] = layer.inside ? inside : under;
    const bottom = top - layer.mm / 1000;
    const block = { from, to, top, bottom, hatch: layer.hatch };
    top = bottom;
    return block;
  });
  const [from, to] = under;
  return (
    <>
      {top - stripped > 0.01 && (
        <Block
          place={place}
          from={from}
          to={to}
          top={top}
          bottom={stripped}
          hatch="gravel"
          weight={LINE_WEIGHTS.thin}
        />
      )}
      {blocks.map((block) => {
        const isThin = (block.top - block.bottom) * place.perM < 0.6;
        return (
          <Block
            key={block.top}
            place={place}
            {...block}
            least={0.15}
            weight={isThin ? 0 : LINE_WEIGHTS.thin}
          />
        );
      })}
    </>
  );
}
