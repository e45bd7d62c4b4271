import type { KeyboardEvent } from 'react';
import { NODE } from '../../core/refrigeration/nodeNumbers.ts';
import type { SystemDesign } from '../../core/refrigeration/systemDesign.ts';
import { unitT } from '../../core/refrigeration/unitWords.ts';
import { numFixed } from '../../core/text/numbers.ts';
import { classes } from '../kit/classes.ts';
import { tip } from '../kit/tip.ts';
import { compressorCaption, condenserCaption, NODE_MARKERS, SCHEME_COLOURS } from './circuitCaptions.ts';
import styles from './RefrigerationScheme.module.css';
import sheet from './schemes.module.css';

export interface RefrigerationSchemeProps {
  eq: SystemDesign;
  /** The node whose number is marked. */
  selected?: number | undefined;
  /** Without it the numbers are no buttons. */
  onPick?: ((n: number) => void) | undefined;
  /** Numbers to show in place of the design's own. */
  nodes?: readonly number[] | undefined;
  /** Without the figures: one picture for several equal systems. */
  plain?: boolean;
}

/** The refrigerant circuit of a room, its devices numbered as in the specification. */
export function RefrigerationScheme({
  eq,
  selected,
  onPick,
  nodes,
  plain = false,
}: RefrigerationSchemeProps) {
  const shown = new Set(nodes ?? eq.nodes.map(({ n }) => n));
  const inMachineRoom = eq.nodes.some(
    ({ n, remoteLineM }) => n === NODE.condenser && remoteLineM !== undefined,
  );
  const kw = (value: number) => (plain ? '' : ` ${numFixed(value, 1)} кВт`);
  const hasElectronicValve = eq.nodes.some(
    ({ n, title }) => n === NODE.expansionValve && title.includes('Электрон'),
  );
  return (
    <svg
      role={onPick ? 'group' : 'img'}
      aria-label="Гидравлическая схема холодильной системы"
      className={classes('hydro', sheet.sheet, styles.scheme)}
      viewBox="0 0 760 440"
    >
      <rect className={sheet.outdoor} x={10} y={30} width={420} height={400} rx={10} />
      <text className={sheet.title} x={22} y={50}>
        {inMachineRoom ? 'Агрегат в агрегатной' : 'Компрессорно-конденсаторный агрегат (улица)'}
      </text>
      {inMachineRoom && (
        <>
          <rect className={sheet.frame} x={178} y={46} width={144} height={128} rx={8} />
          <text className={classes(sheet.small, sheet.muted, sheet.end)} x={316} y={60}>
            улица
          </text>
        </>
      )}
      <rect className={sheet.room} x={460} y={30} width={290} height={400} rx={10} />
      <text className={sheet.title} x={472} y={50}>
        Холодильная камера{!plain && ` · кипение ${unitT(eq.t0)}`}
      </text>

      <g className={styles.line}>
        <path stroke={SCHEME_COLOURS.discharge} d="M90 270V110H190M310 110H360V170" />
        <path stroke={SCHEME_COLOURS.liquid} d="M360 230V280H600V170" />
        <path stroke={SCHEME_COLOURS.suction} d="M690 150H720V370H120V295H110" />
        {shown.has(NODE.hotGasDefrost) && (
          <path stroke={SCHEME_COLOURS.hotGas} strokeDasharray="6 4" d="M90 110V70H660V120" />
        )}
      </g>
      <Legend hotGas={shown.has(NODE.hotGasDefrost)} />

      <CompressorSide eq={eq} shown={shown} />

      <g className={styles.device}>
        <rect className={styles.thick} x={190} y={84} width={120} height={52} rx={4} />
        <path
          className={styles.zigzag}
          stroke={SCHEME_COLOURS.discharge}
          d="M198 110l10 -12l10 24l10 -24l10 24l10 -24l10 24l10 -24l10 24l10 -24l10 12"
        />
        <Fan x={250} y={66} />
      </g>
      <text className={classes(sheet.middle, styles.overUnit)} x={250} y={152}>
        конденсатор{kw(eq.qkSel)}
      </text>
      {!plain && (
        <text className={classes(sheet.small, sheet.middle, styles.overUnit)} x={250} y={165}>
          {condenserCaption(eq)}
        </text>
      )}

      <rect className={classes(styles.device, styles.thick)} x={334} y={170} width={52} height={60} rx={16} />
      <text className={classes(sheet.small, sheet.middle)} x={360} y={204}>
        ресивер
      </text>

      <LiquidLine />
      <text x={624} y={244}>
        {hasElectronicValve ? 'ЭРВ' : 'ТРВ'}
      </text>

      <g className={styles.device}>
        <rect className={styles.thick} x={560} y={110} width={130} height={60} rx={4} />
        <path
          className={styles.coil}
          stroke={SCHEME_COLOURS.suction}
          d="M570 130H680M570 140H680M570 150H680"
        />
        <Fan x={625} y={96} />
      </g>
      <text className={classes(sheet.middle, styles.overRoom)} x={625} y={186}>
        воздухоохладитель{kw(eq.q0)}
      </text>

      {shown.has(NODE.leakDetector) && (
        <>
          <circle className={styles.alarm} cx={500} cy={400} r={10} />
          <text className={classes(sheet.middle, sheet.strong)} x={500} y={404}>
            !
          </text>
        </>
      )}

      {NODE_MARKERS.filter(([n]) => shown.has(n)).map(([n, x, y]) => (
        <SchemeNode
          key={n}
          number={n}
          x={x}
          y={y}
          active={n === selected}
          title={eq.nodes.find((node) => node.n === n)?.title}
          onPick={onPick}
        />
      ))}
    </svg>
  );
}

function Legend({ hotGas }: { hotGas: boolean }) {
  const lines = [
    { x: 0, title: 'нагнетание', colour: SCHEME_COLOURS.discharge },
    { x: 110, title: 'жидкость', colour: SCHEME_COLOURS.liquid },
    { x: 210, title: 'всасывание', colour: SCHEME_COLOURS.suction },
    ...(hotGas ? [{ x: 320, title: 'горячий газ', colour: SCHEME_COLOURS.hotGas, dashes: '6 4' }] : []),
  ];
  return lines.map(({ x, title, colour, ...line }) => (
    <g key={title} transform={`translate(${20 + x} 18)`}>
      <path
        className={styles.line}
        stroke={colour}
        strokeDasharray={'dashes' in line ? line.dashes : undefined}
        d="M0 0h22"
      />
      <text className={sheet.small} x={28} y={3.5}>
        {title}
      </text>
    </g>
  ));
}

/** The compressor with what stands before and behind it. */
function CompressorSide({ eq, shown }: { eq: SystemDesign; shown: ReadonlySet<number> }) {
  return (
    <>
      <g className={styles.device}>
        <circle className={styles.compressor} cx={90} cy={295} r={26} />
        <path className={styles.thick} d="M72 305L90 280L108 305" />
        {shown.has(NODE.oilSeparator) && (
          <rect className={styles.thick} x={78} y={170} width={24} height={46} rx={10} />
        )}
        <circle cx={60} cy={232} r={8} />
        <path d="M60 232L64 227" />
        {shown.has(NODE.heatRecovery) && (
          <rect stroke={SCHEME_COLOURS.discharge} x={150} y={128} width={34} height={22} rx={4} />
        )}
        <rect x={136} y={98} width={18} height={14} />
        <rect x={148} y={362} width={18} height={14} />
        {shown.has(NODE.accumulator) && <rect x={200} y={352} width={50} height={36} rx={12} />}
        {shown.has(NODE.frequencyConverter) && <rect x={24} y={384} width={56} height={26} rx={4} />}
      </g>
      {compressorCaption(eq).map((line, i) => (
        <text key={line} className={classes(sheet.middle, styles.overUnit)} x={84} y={342 + 13 * i}>
          {line}
        </text>
      ))}
      <text className={classes(sheet.small, sheet.middle)} x={145} y={92}>
        HP
      </text>
      <text className={classes(sheet.small, sheet.middle)} x={157} y={392}>
        LP
      </text>
      {shown.has(NODE.frequencyConverter) && (
        <text className={sheet.middle} x={52} y={401}>
          ПЧ
        </text>
      )}
    </>
  );
}

/** From the receiver to the air cooler: shut-off valve, filter, sight glass, solenoid and expansion valve. */
function LiquidLine() {
  return (
    <g className={styles.device}>
      <path d="M392 272V288L404 280ZM416 272V288L404 280Z" />
      <rect x={480} y={272} width={26} height={16} rx={3} />
      <circle cx={530} cy={280} r={8} />
      <circle className={styles.drop} cx={530} cy={280} r={3} />
      <path d="M552 271h18v18h-18ZM552 271l18 18M570 271l-18 18" />
      <path d="M588 240L600 232L612 240L600 248Z" />
    </g>
  );
}

function Fan({ x, y }: { x: number; y: number }) {
  return (
    <>
      <circle cx={x} cy={y} r={12} />
      <path d={`M${x - 6} ${y}h12M${x} ${y - 6}v12`} />
    </>
  );
}

interface SchemeNodeProps {
  number: number;
  x: number;
  y: number;
  active: boolean;
  title?: string | undefined;
  onPick?: ((n: number) => void) | undefined;
}

/** The number of a device, as in the specification. */
function SchemeNode({ number, x, y, active, title, onPick }: SchemeNodeProps) {
  const content = (
    <>
      <circle cx={x} cy={y} r={10} />
      <text className={classes(sheet.middle, sheet.strong)} x={x} y={y + 4}>
        {number}
      </text>
    </>
  );
  if (!onPick) return <g className={classes(styles.node, active && styles.active)}>{content}</g>;
  const press = (event: KeyboardEvent) => {
    if (event.key !== 'Enter' && event.key !== ' ') return;
    event.preventDefault();
    onPick(number);
  };
  return (
    // biome-ignore lint/a11y/useSemanticElements: a picture has no buttons of its own
    <g
      role="button"
      tabIndex={0}
      aria-label={title ? `Узел ${number}: ${title}` : `Узел ${number}`}
      aria-pressed={active}
      className={classes(styles.node, styles.button, active && styles.active)}
      onClick={() => onPick(number)}
      onKeyDown={press}
      {...tip(title)}
    >
      {content}
    </g>
  );
}
