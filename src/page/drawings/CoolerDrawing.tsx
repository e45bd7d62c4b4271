import {
  coolerDimensions,
  type DimLetter,
  dimLabel,
  fanRow,
  hangers,
} from '../../core/coolers/dimensions.ts';
import type { CoolerModel } from '../../core/data/coolerModels.ts';
import { classes } from '../kit/classes.ts';
import styles from './CoolerDrawing.module.css';
import sheet from './schemes/schemes.module.css';

const WIDTH = 640;
const HEIGHT = 300;
/** Space around the views, and between them. */
const MARGIN = 46;
const GAP = 70;
const TOP = 52;
/** What the model may take up: both views side by side, and the higher one. */
const ROOM = { width: WIDTH - 2 * MARGIN - GAP, height: 208 };

/** A view of the model in the picture. */
interface View {
  x: number;
  y: number;
  w: number;
  h: number;
}

/** A catalogue cooler in two views with its dimensions; estimated ones carry "≈". */
export function CoolerDrawing({ model }: { model: CoolerModel }) {
  const { d, exact } = coolerDimensions(model);
  const isTwoWay = model.kind === 'twoWay';
  const firstHeight = isTwoWay ? d.B : d.H;
  const scale = Math.min(ROOM.width / (d.L + d.B), ROOM.height / Math.max(firstHeight, d.H));
  const first = { x: MARGIN, y: TOP, w: d.L * scale, h: firstHeight * scale };
  const second = { x: first.x + first.w + GAP, y: TOP, w: d.B * scale, h: d.H * scale };

  const fans = fanRow(model);
  const pitch = first.w / fans.count;
  const r = Math.min((fans.diameter * scale) / 2, (isTwoWay ? 0.36 : 0.42) * first.h, 0.42 * pitch);
  const label = (letter: DimLetter) => dimLabel(letter, d[letter], exact.has(letter));
  // The upper edge line of the views from the front, which the lengths are measured along.
  const edge = TOP - 6;
  const blocks = hangers(d, fans.count).map((at) => first.x + at * scale);
  const [blockA, blockE] = blocks as [number, number];
  const [right, bottom] = [first.x + first.w, TOP + first.h];
  const secondRight = second.x + second.w;
  const secondBottom = TOP + second.h;

  return (
    <svg
      role="img"
      aria-label={`Чертёж ${model.brand} ${model.model}`}
      className={classes(sheet.sheet, styles.drawing)}
      viewBox={`0 0 ${WIDTH} ${HEIGHT}`}
    >
      <text x={first.x} y={14}>
        {isTwoWay ? 'Вид снизу' : 'Вид спереди'}
      </text>
      <text x={second.x} y={14}>
        {isTwoWay ? 'Вид с торца' : 'Вид сбоку'}
      </text>

      <rect className={sheet.body} x={first.x} y={TOP} width={first.w} height={first.h} />
      {Array.from({ length: fans.count }, (_, i) => (
        <CoolerFan key={i} cx={first.x + (i + 0.5) * pitch} cy={TOP + first.h / 2} r={r} />
      ))}
      {isTwoWay ? <BottomDetails {...first} /> : <FrontDetails {...first} blocks={blocks} />}
      {isTwoWay ? <EndView {...second} r={r} /> : <SideView {...second} r={r} bar={d.C * scale} />}

      <CoolerDimLine x1={first.x} y1={edge} x2={right} y2={edge} off={-24} text={label('L')} />
      <CoolerDimLine
        x1={first.x}
        y1={TOP}
        x2={first.x}
        y2={bottom}
        off={-16}
        text={label(isTwoWay ? 'B' : 'H')}
        vertical
      />
      {!isTwoWay && (
        <>
          <CoolerDimLine x1={first.x} y1={edge} x2={blockA} y2={edge} off={-8} text={label('A')} />
          <CoolerDimLine x1={blockA} y1={edge} x2={blockE} y2={edge} off={-8} text={label('E')} />
          <CoolerDimLine {...barEnds(second, d.C * scale)} y1={edge} y2={edge} off={-12} text={label('C')} />
        </>
      )}
      <CoolerDimLine
        x1={second.x}
        y1={secondBottom}
        x2={secondRight}
        y2={secondBottom}
        off={26}
        text={label('B')}
      />
      <CoolerDimLine
        x1={secondRight}
        y1={TOP}
        x2={secondRight}
        y2={secondBottom}
        off={isTwoWay ? 30 : 28}
        text={label('H')}
        vertical
      />
    </svg>
  );
}

/**
 * Details seen from the front: the blocks that it hangs on, the tray with its drain, at its end the box of terminals.
 */
function FrontDetails({ x, y, w, h, blocks }: View & { blocks: readonly number[] }) {
  return (
    <>
      {blocks.map((block) => (
        <rect key={block} className={sheet.solid} x={block - 4} y={y - 6} width={8} height={6} />
      ))}
      <path d={`M${blocks[0]! - 14} ${y - 6}H${blocks.at(-1)! + 14}`} />
      <path className={styles.thin} d={`M${x - 3} ${y + h - 6}H${x + w + 3}`} />
      <path d={`M${x + w / 2} ${y + h}v8`} />
      <rect className={sheet.body} x={x + w} y={y + 5} width={8} height={Math.min(18, 0.4 * h)} />
    </>
  );
}

/** Details seen from below: the edges of the tray between the two rows of fins. */
function BottomDetails({ x, y, w, h }: View) {
  return <path className={styles.dashed} d={`M${x} ${y + 0.18 * h}h${w}M${x} ${y + 0.82 * h}h${w}`} />;
}

/** A one-way cooler from its side: the fan ring on the right, the pipes on the left. */
function SideView({ x, y, w, h, r, bar }: View & { r: number; bar: number }) {
  const body = w - RING;
  const { x1 } = barEnds({ x, w }, bar);
  return (
    <>
      <rect className={sheet.body} x={x} y={y} width={body} height={h} />
      <rect className={sheet.body} x={x + body} y={y + h / 2 - r} width={RING} height={2 * r} />
      <rect className={sheet.solid} x={x1} y={y - 6} width={bar} height={6} />
      <path className={styles.thin} d={`M${x} ${y + h - 6}L${x + body} ${y + h - 14}`} />
      <path className={styles.pipe} d={`M${x} ${y + 0.62 * h}h-14M${x} ${y + 0.8 * h}h-14`} />
    </>
  );
}

/** A two-way cooler from its end: air enters from below and leaves to both sides. */
function EndView({ x, y, w, h, r }: View & { r: number }) {
  const airY = y + 0.55 * h;
  return (
    <>
      <rect className={sheet.body} x={x} y={y} width={w} height={h} />
      <path className={styles.pipe} d={`M${x + w / 2 - r} ${y + h}h${2 * r}`} />
      <path d={`M${x + 6} ${airY}h-18m5 -4l-5 4l5 4`} />
      <path d={`M${x + w - 6} ${airY}h18m-5 -4l5 4l-5 4`} />
    </>
  );
}

/** Depth of the fan ring on the side view. */
const RING = 10;

function barEnds({ x, w }: Pick<View, 'x' | 'w'>, bar: number): { x1: number; x2: number } {
  const x1 = x + (w - RING - bar) / 2;
  return { x1, x2: x1 + bar };
}

interface CoolerDimLineProps {
  x1: number;
  y1: number;
  x2: number;
  y2: number;
  text: string;
  /** Distance from the measured edge to the dimension line; negative upwards or to the left. */
  off: number;
  vertical?: boolean;
}

function CoolerDimLine({ x1, y1, x2, y2, text, off, vertical = false }: CoolerDimLineProps) {
  const over = off + 4 * Math.sign(off);
  const tick = (x: number, y: number) => `M${x - 3} ${y + 3}l6 -6`;
  const line = vertical
    ? `M${x1} ${y1}h${over}M${x2} ${y2}h${over}M${x1 + off} ${y1}V${y2}${tick(x1 + off, y1)}${tick(x1 + off, y2)}`
    : `M${x1} ${y1}v${over}M${x2} ${y2}v${over}M${x1} ${y1 + off}H${x2}${tick(x1, y1 + off)}${tick(x2, y1 + off)}`;
  const at = vertical
    ? `translate(${x1 + off - 4} ${(y1 + y2) / 2}) rotate(-90)`
    : `translate(${(x1 + x2) / 2} ${y1 + off - 4})`;
  return (
    <>
      <path className={styles.thin} d={line} />
      <text className={classes(sheet.middle, styles.size)} transform={at}>
        {text}
      </text>
    </>
  );
}

const SPOKES = 10;

function CoolerFan({ cx, cy, r }: { cx: number; cy: number; r: number }) {
  const spokes = Array.from({ length: SPOKES }, (_, i) => {
    const angle = (2 * Math.PI * i) / SPOKES;
    const at = (radius: number) => `${cx + radius * Math.cos(angle)} ${cy + radius * Math.sin(angle)}`;
    return `M${at(0.16 * r)}L${at(r)}`;
  });
  return (
    <>
      <circle className={sheet.body} cx={cx} cy={cy} r={r} />
      <circle className={styles.thin} cx={cx} cy={cy} r={0.72 * r} />
      <circle className={styles.thin} cx={cx} cy={cy} r={0.45 * r} />
      <path className={styles.thin} d={spokes.join('')} />
      <circle className={styles.hub} cx={cx} cy={cy} r={0.16 * r} />
    </>
  );
}
