import { useId } from 'react';
import type { Door, InnerRoom, RoomInput } from '../../core/records.ts';
import { isAlongX, wallLine } from '../../core/room/surfaces.ts';
import { placeWord } from '../../core/storage/stackKinds.ts';
import { countedPlaces } from '../../core/storage/storage.ts';
import {
  aisleWidth,
  blockPlaces,
  type StorageAisle,
  type StorageBlock,
  type StorageLayout,
} from '../../core/storage/storageLayout.ts';
import { clamp, num, sumOf } from '../../core/text/numbers.ts';
import { classes } from '../kit/classes.ts';
import { largestFree, type ScreenBox } from './boxes.ts';
import styles from './StorageLayoutDrawing.module.css';
import { type Hatch, hatchPath } from './sheet/hatches.ts';

export interface StorageLayoutDrawingProps {
  room: Pick<RoomInput, 'length' | 'width'>;
  layout: StorageLayout;
  doors: readonly Pick<Door, 'wall' | 'position' | 'width'>[];
  /** The largest size in drawing units, which are pixels where there is room. */
  maxW?: number;
  maxH?: number;
  className?: string | undefined;
}

/** Space around the room, for its dimensions. */
const MARGIN = 30;
/** More places, or smaller ones, are drawn as whole blocks. */
const MOST_PLACES = 2500;
const SMALLEST_PLACE = 3;

/** The plan of a room with its goods, aisles and doors; wall А on the left, y upwards. */
export function StorageLayoutDrawing(props: StorageLayoutDrawingProps) {
  const { room, layout, doors, maxW = 640, maxH = 420, className } = props;
  const scale = Math.min((maxW - 2 * MARGIN) / room.length, (maxH - 2 * MARGIN) / room.width);
  const [w, h] = [room.length * scale, room.width * scale];
  const [drawingW, drawingH] = [w + 2 * MARGIN, h + 2 * MARGIN];
  const fontSize = clamp(scale * 0.55, 9, 13);
  const { kind, blocks, aisles, innerRooms, pitchU, pitchV } = layout;
  const counted = countedPlaces(layout);
  const places = sumOf(blocks.map(({ cols, rows }) => cols * rows));
  const asBlocks =
    kind === 'bulk' || places > MOST_PLACES || Math.min(pitchU, pitchV) * scale < SMALLEST_PLACE;
  const at = (x: number, y: number) => ({ x: MARGIN + x * scale, y: MARGIN + (room.width - y) * scale });
  const box = ({ x, y, l, w: depth }: StorageAisle) => ({
    ...at(x, y + depth),
    width: l * scale,
    height: depth * scale,
  });

  return (
    <svg
      role="img"
      aria-label={`Расстановка: ${layout.title.toLowerCase()}, ${num(counted)} ${placeWord(counted, kind)} на полу`}
      className={classes(styles.drawing, className)}
      data-kind={kind}
      viewBox={`0 0 ${drawingW} ${drawingH}`}
      style={{ maxWidth: drawingW }}
    >
      <rect className={styles.floor} x={MARGIN} y={MARGIN} width={w} height={h} />
      {aisles.map((aisle) => (
        <Aisle key={keyOf(aisle)} box={box(aisle)} />
      ))}
      {asBlocks
        ? blocks.map((block) => <rect key={keyOf(block)} className={styles.block} {...box(block)} />)
        : blocks
            .flatMap((block) => blockPlaces(block, layout))
            .map((place) =>
              kind === 'hanging' ? (
                <path key={keyOf(place)} className={styles.track} d={trackPath(box(place), layout.along)} />
              ) : (
                <rect key={keyOf(place)} className={styles.place} {...box(place)} />
              ),
            )}
      {aisles.map((aisle, i) => (
        <AisleLabel
          key={keyOf(aisle)}
          box={box(aisle)}
          others={aisles.slice(0, i).map(box)}
          aisleM={aisleWidth(aisle, layout)}
          fontSize={fontSize}
        />
      ))}
      {blocks.map((block) => (
        <BlockLabel key={keyOf(block)} box={box(block)} text={blockText(block, layout)} fontSize={fontSize} />
      ))}
      {innerRooms.map((one) => (
        <InnerRoomBox
          key={one.id}
          box={box({ ...one, l: one.length, w: one.width })}
          name={one.name}
          fontSize={fontSize}
        />
      ))}
      <rect className={styles.room} x={MARGIN} y={MARGIN} width={w} height={h} />
      {[
        ...doors.map((door) => doorPath(door, room, at)),
        ...innerRooms.flatMap((one) => one.doors.map((door) => innerDoorPath(one, door, at))),
      ].map((d, i) => (
        <g key={i}>
          <path className={styles.opening} d={d} />
          <path className={styles.door} d={d} />
        </g>
      ))}
      <text className={styles.size} x={MARGIN + w / 2} y={MARGIN + h + 18}>
        {num(room.length, 2)} м
      </text>
      <text className={styles.size} transform={`translate(${MARGIN - 14} ${MARGIN + h / 2}) rotate(-90)`}>
        {num(room.width, 2)} м
      </text>
    </svg>
  );
}

interface DrawnBox {
  x: number;
  y: number;
  width: number;
  height: number;
}

const STRIPES: Hatch = { size: [8, 8], turn: 45 };

/** An aisle, striped line by line: browsers print patterns as large blurred pictures. */
function Aisle({ box }: { box: DrawnBox }) {
  const clip = useId();
  const { x, y, width: w, height: h } = box;
  return (
    <>
      <clipPath id={clip}>
        <rect {...box} />
      </clipPath>
      <rect className={styles.aisle} {...box} />
      <g clipPath={`url(#${clip})`}>
        <path
          className={styles.stripes}
          transform={`rotate(${STRIPES.turn})`}
          d={hatchPath(STRIPES, [[1.5, 0, 'v8']], { x, y, w, h })}
        />
      </g>
    </>
  );
}

interface LabelProps {
  box: DrawnBox;
  fontSize: number;
}

interface AisleLabelProps extends LabelProps {
  aisleM: number;
  /** Aisles that have their labels: where they cross this one there is no place for another. */
  others: readonly DrawnBox[];
}

function AisleLabel({ box, aisleM, others, fontSize }: AisleLabelProps) {
  const isUpright = box.height > box.width;
  const { w: width, h: height, ...at } = largestFree(sized(box), others.map(sized));
  const [along, across] = isUpright ? [height, width] : [width, height];
  if (along < 90 || across < fontSize + 2) return null;
  return (
    <g transform={middleOf({ ...at, width, height }, isUpright)}>
      <text className={styles.aisleLabel} fontSize={fontSize}>
        проход {num(aisleM, 1)} м
      </text>
    </g>
  );
}

function sized({ width: w, height: h, ...at }: DrawnBox): ScreenBox {
  return { ...at, w, h };
}

function BlockLabel({ box, text, fontSize }: LabelProps & { text: string }) {
  const { width, height } = box;
  if (Math.max(width, height) < 60 || Math.min(width, height) < fontSize + 4) return null;
  const [plateW, plateH] = [text.length * fontSize * 0.6 + 8, fontSize * 1.5];
  return (
    <g transform={middleOf(box, height > 1.2 * width)}>
      <rect className={styles.plate} x={-plateW / 2} y={-plateH / 2} width={plateW} height={plateH} rx={3} />
      <text className={styles.blockLabel} fontSize={fontSize}>
        {text}
      </text>
    </g>
  );
}

/** A room that stands among the goods, with its name where that fits. */
function InnerRoomBox({ box, name, fontSize }: LabelProps & { name: string }) {
  const { width, height } = box;
  const fits = name.length * fontSize * 0.6 < Math.max(width, height) && fontSize < Math.min(width, height);
  return (
    <>
      <rect className={styles.innerRoom} {...box} />
      {fits && (
        <g transform={middleOf(box, height > 1.2 * width)}>
          <text className={styles.blockLabel} fontSize={fontSize}>
            {name}
          </text>
        </g>
      )}
    </>
  );
}

function middleOf({ x, y, width, height }: DrawnBox, upright: boolean): string {
  return `translate(${x + width / 2} ${y + height / 2})${upright ? ' rotate(-90)' : ''}`;
}

function blockText({ rows, cols }: StorageBlock, { kind, sizeU, stackH, tiers }: StorageLayout): string {
  if (kind === 'bulk') return `навал h ${num(stackH, 1)} м`;
  if (kind === 'hanging') return `${rows} пут. × ${num(cols * sizeU, 1)} м`;
  return `${rows} × ${cols}${tiers > 1 ? ` × ${tiers} яр.` : ''}`;
}

function trackPath({ x, y, width, height }: DrawnBox, along: 'x' | 'y'): string {
  return along === 'x' ? `M${x} ${y + height / 2}h${width}` : `M${x + width / 2} ${y}v${height}`;
}

function doorPath(
  { wall = 'wallA', position = 0.5, width }: StorageLayoutDrawingProps['doors'][number],
  room: StorageLayoutDrawingProps['room'],
  at: (x: number, y: number) => { x: number; y: number },
): string {
  const { p0, p1, length } = wallLine(wall, room.length, room.width);
  const [dx, dy] = [(p1.x - p0.x) / length, (p1.y - p0.y) / length];
  const end = (u: number) => {
    const { x, y } = at(p0.x + dx * u, p0.y + dy * u);
    return `${x} ${y}`;
  };
  return `M${end(position * length - width / 2)}L${end(position * length + width / 2)}`;
}

function innerDoorPath(
  { x, y, length, width: depth }: InnerRoom,
  { wall, along, width }: InnerRoom['doors'][number],
  at: (x: number, y: number) => { x: number; y: number },
): string {
  const end = (u: number) => {
    const p = isAlongX(wall)
      ? at(x + u, wall === 'wallB' ? y : y + depth)
      : at(wall === 'wallA' ? x : x + length, y + u);
    return `${p.x} ${p.y}`;
  };
  return `M${end(along - width / 2)}L${end(along + width / 2)}`;
}

function keyOf({ x, y }: StorageAisle): string {
  return `${x} ${y}`;
}
