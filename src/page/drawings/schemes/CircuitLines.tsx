/*
 * Draws the pipes of a refrigeration circuit with arrows, a legend of the flows and, where known,
 * the pipe sizes. It returns bare SVG elements, so it has to stand inside an svg whose devices fit
 * the fixed coordinates of the tables below. One list of flows, chosen by hotGas, both filters the
 * courses and fills the legend, which keeps the two in agreement.
 */
import type { PipeLine } from '../../../core/refrigeration/pipeSizing.ts';
import { classes } from '../../kit/classes.ts';
import styles from './RefrigerationScheme.module.css';
import sheet from './schemes.module.css';

/** What flows, told apart by colour, by the stroke and by its arrows: filled for liquid, open for gas. */
type Flow = 'discharge' | 'liquid' | 'suction' | 'hotGas';

/**
 * The order of the keys is the order of the legend.
 */
const TITLES: Readonly<Record<Flow, string>> = {
  discharge: 'нагнетание',
  liquid: 'жидкость',
  suction: 'всасывание',
  hotGas: 'горячий газ',
};

interface Course {
  flow: Flow;
  d: string;
  /** Arrows in the middle of straight pieces, turned clockwise from pointing right. */
  arrows: readonly (readonly [x: number, y: number, turn: number])[];
}

/**
 * Points are absolute, so whoever moves a pipe has to move its arrows and its size too. A turn of
 * 90 points down, −90 up and 180 left. The path also serves as the React key and must differ
 * between courses.
 */
const COURSES: readonly Course[] = [
  {
    flow: 'hotGas',
    d: 'M90 127V62H600V118',
    arrows: [
      [300, 62, 0],
      [520, 62, 0],
    ],
  },
  {
    flow: 'discharge',
    d: 'M90 274V127H200',
    arrows: [
      [90, 152, -90],
      [190, 127, 0],
    ],
  },
  { flow: 'liquid', d: 'M320 127H386V196', arrows: [[386, 168, 90]] },
  {
    flow: 'liquid',
    d: 'M386 256V290H546V146H578',
    arrows: [
      [445, 290, 0],
      [546, 178, -90],
    ],
  },
  {
    flow: 'suction',
    d: 'M698 146H726V372H150V300H116',
    arrows: [
      [726, 260, 90],
      [445, 372, 180],
      [300, 372, 180],
    ],
  },
];

/** Where the size of a pipe stands: beside the line, clear of the devices. */
const SIZES: readonly { line: PipeLine['line']; x: number; y: number }[] = [
  { line: 'Нагнетательная', x: 99, y: 164 },
  { line: 'Жидкостная', x: 556, y: 296 },
  { line: 'Всасывающая', x: 556, y: 365 },
];

export interface CircuitLinesProps {
  hotGas: boolean;
  /** Pipes whose sizes stand beside the lines. */
  pipes?: readonly PipeLine[] | undefined;
}

/** The refrigerant's way round, with a legend above it. */
export function CircuitLines({ hotGas, pipes = [] }: CircuitLinesProps) {
  // Legend entries are placed by their index in this list, 122 units apart from x = 20, so leaving
  // out the hot gas opens no gap.
  const flows = (Object.keys(TITLES) as Flow[]).filter((flow) => hotGas || flow !== 'hotGas');
  return (
    <>
      {COURSES.filter(({ flow }) => flows.includes(flow)).map(({ flow, d, arrows }) => (
        <g key={d} className={styles[flow]}>
          <path d={d} />
          {arrows.map(([x, y, turn]) => (
            <Arrow key={`${x} ${y}`} flow={flow} x={x} y={y} turn={turn} />
          ))}
        </g>
      ))}
      {flows.map((flow, i) => (
        <g key={flow} transform={`translate(${20 + 122 * i} 18)`}>
          <g className={styles[flow]}>
            <path d="M0 0h40" />
            <Arrow flow={flow} x={20} y={0} turn={0} />
          </g>
          <text className={sheet.small} x={46} y={3.5}>
            {TITLES[flow]}
          </text>
        </g>
      ))}
      {SIZES.map(({ line, x, y }) => {
        // Matched by the exact name of the line; one without a pipe gets no text. A size beyond
        // the range loses its « и больше» and gets a > in front instead.
        const pipe = pipes.find((one) => one.line === line);
        return (
          pipe && (
            <text key={line} className={classes(sheet.small, sheet.muted)} x={x} y={y}>
              {pipe.beyond ? `> ${pipe.size.replace(' и больше', '')}` : pipe.size}
            </text>
          )
        );
      })}
    </>
  );
}

/**
 * The triangle is drawn around the origin and turned before it is moved, so x and y stay its
 * middle at any turn.
 */
function Arrow({ flow, x, y, turn }: { flow: Flow; x: number; y: number; turn: number }) {
  return (
    <path
      className={flow === 'liquid' ? styles.liquidArrow : styles.gasArrow}
      transform={`translate(${x} ${y}) rotate(${turn})`}
      d="M-5 -4.5L5 0L-5 4.5Z"
    />
  );
}
