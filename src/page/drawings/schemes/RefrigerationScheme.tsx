/*
 * Draws the refrigerant circuit of one system as a single SVG picture on a fixed field of 760 by
 * 440 units. RefrigerationScheme reads the design, settles which node numbers are shown, and hands
 * the result to the parts below it as a set or as flags. Those parts hold no state and place their
 * shapes by fixed coordinates, so a device, its caption, its pipes and its entry in NODE_MARKERS
 * have to be moved together. The numbers are drawn last, and a pick on one goes straight back to
 * the caller through onPick.
 */
import type { KeyboardEvent } from 'react';
import { NODE } from '../../../core/refrigeration/nodeNumbers.ts';
import type { SystemDesign } from '../../../core/refrigeration/systemDesign.ts';
import { unitT } from '../../../core/refrigeration/unit/unitWords.ts';
import { numFixed } from '../../../core/text/numbers.ts';
import { classes } from '../../kit/classes.ts';
import { tip } from '../../kit/tip.ts';
import { CircuitLines } from './CircuitLines.tsx';
import { compressorCaption, condenserCaption, NODE_MARKERS, timesSymbol } from './circuitCaptions.ts';
import styles from './RefrigerationScheme.module.css';
import sheet from './schemes.module.css';

export interface RefrigerationSchemeProps {
  eq: SystemDesign;
  /** The node whose number is marked. */
  selected?: number | undefined;
  /** Called when a number is picked; without it the numbers are no buttons. */
  onPick?: ((n: number) => void) | undefined;
  /** Numbers to show in place of the design's own. */
  nodes?: readonly number[] | undefined;
  /** Leaves the figures out: one picture for several equal systems. */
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
  // This set rules both the numbers and the optional devices. A given `nodes` replaces the
  // design's list completely, and an empty array counts as given, so it leaves no number at all. A
  // number without an entry in NODE_MARKERS gets no marker.
  const shown = new Set(nodes ?? eq.nodes.map(({ n }) => n));
  // The condenser stands apart from the unit as soon as its node has a remote line, even one of 0
  // m, since only undefined is excluded. This reads the design and not `shown`, so passing `nodes`
  // does not change where the devices stand.
  const inMachineRoom = eq.nodes.some(
    ({ n, remoteLineM }) => n === NODE.condenser && remoteLineM !== undefined,
  );
  // The kind of valve is known only from the wording of its title. The match minds the capital
  // letter, so rewording the title in the design would turn the label from ЭРВ to ТРВ.
  const hasElectronicValve = eq.nodes.some(
    ({ n, title }) => n === NODE.expansionValve && title.includes('Электрон'),
  );
  // SVG paints in document order: grounds first, then pipes, then devices over the pipe ends, then
  // numbers on top. The role becomes "group" with onPick because the content of an "img" is hidden
  // from assistive technology, and the buttons inside would be lost.
  return (
    <svg
      role={onPick ? 'group' : 'img'}
      aria-label="Гидравлическая схема холодильной системы"
      className={classes('hydro', sheet.sheet, styles.scheme)}
      viewBox="0 0 760 440"
    >
      <Grounds title={plain ? undefined : `кипение ${unitT(eq.t0)}`} inMachineRoom={inMachineRoom} />
      <CircuitLines hotGas={shown.has(NODE.hotGasDefrost)} pipes={plain ? undefined : eq.pipes} />

      <CompressorSide eq={eq} shown={shown} />

      <Condenser eq={eq} plain={plain} />
      <rect className={classes(styles.device, styles.thick)} x={360} y={196} width={52} height={60} rx={16} />
      <text className={classes(sheet.small, sheet.middle)} x={386} y={230}>
        ресивер
      </text>

      <LiquidLine />
      <text x={564} y={220}>
        {hasElectronicValve ? 'ЭРВ' : 'ТРВ'}
        {!plain && timesSymbol(eq, NODE.expansionValve)}
      </text>

      <AirCooler eq={eq} plain={plain} hasHotGas={shown.has(NODE.hotGasDefrost)} />
      {shown.has(NODE.leakDetector) && (
        <>
          <circle className={styles.alarm} cx={500} cy={404} r={10} />
          <text className={classes(sheet.middle, sheet.strong)} x={500} y={408}>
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

/** Where the devices stand: outdoors, perhaps in a machine room, and in the cold room. */
function Grounds({ title, inMachineRoom }: { title: string | undefined; inMachineRoom: boolean }) {
  // The inner frame marks the part that stays outdoors when the unit is in a machine room. It
  // spans x 174 to 356 and y 70 to 190, which encloses the condenser, its fan and both captions.
  // The gap between the two grounds, x 430 to 460, holds the number of the pipes at x 445.
  return (
    <>
      <rect className={sheet.outdoor} x={10} y={30} width={420} height={400} rx={10} />
      <text className={sheet.title} x={22} y={50}>
        {inMachineRoom ? 'Агрегат в агрегатной' : 'Компрессорно-конденсаторный агрегат (улица)'}
      </text>
      {inMachineRoom && (
        <>
          <rect className={sheet.frame} x={174} y={70} width={182} height={120} rx={8} />
          <text className={classes(sheet.small, sheet.muted, sheet.end)} x={350} y={82}>
            улица
          </text>
        </>
      )}
      <rect className={sheet.room} x={460} y={30} width={290} height={400} rx={10} />
      <text className={sheet.title} x={472} y={50}>
        Холодильная камера{title && ` · ${title}`}
      </text>
    </>
  );
}

interface DeviceProps {
  eq: SystemDesign;
  /**
   * Required here, as RefrigerationScheme has already put in the default.
   */
  plain: boolean;
}

function Condenser({ eq, plain }: DeviceProps) {
  // The fan has a radius of 12 and its centre at y 92, so it just touches the casing's top edge at
  // 104. The zigzag runs from x 208 to 308 and ends at its starting height, 127, the middle of the
  // casing.
  return (
    <>
      <g className={styles.device}>
        <rect className={styles.thick} x={200} y={104} width={120} height={46} rx={4} />
        <path
          className={styles.zigzag}
          d="M208 127l10 -12l10 24l10 -24l10 24l10 -24l10 24l10 -24l10 24l10 -24l10 12"
        />
        <Fan x={260} y={92} />
      </g>
      <text className={sheet.middle} x={265} y={166}>
        конденсатор{!plain && ` ${numFixed(eq.qkSel, 1)} кВт`}
      </text>
      {!plain && (
        <text className={classes(sheet.small, sheet.middle)} x={265} y={180}>
          {condenserCaption(eq)}
        </text>
      )}
    </>
  );
}

/**
 * The hot gas valve follows the shown numbers, while the quantity and the duty come from the
 * design.
 */
function AirCooler({ eq, plain, hasHotGas }: DeviceProps & { hasHotGas: boolean }) {
  // Empty for a single cooler too, so it also decides on the word "вместе": with 3 coolers the
  // name ends in " × 3" and the duty below is marked as that of all together.
  const times = plain ? '' : timesSymbol(eq, NODE.cooler);
  return (
    <>
      <g className={styles.device}>
        <rect className={styles.thick} x={578} y={118} width={120} height={56} rx={4} />
        <path className={styles.coil} d="M588 136H688M588 146H688M588 156H688" />
        <Fan x={648} y={106} />
        {hasHotGas && <path d="M592 84H608L592 100H608Z" />}
      </g>
      <text className={sheet.middle} x={638} y={190}>
        воздухоохладитель{times}
      </text>
      {!plain && (
        <text className={classes(sheet.small, sheet.middle)} x={638} y={203}>
          {times && 'вместе '}
          {numFixed(eq.q0, 1)} кВт
        </text>
      )}
    </>
  );
}

/** The compressor with what stands before and behind it. */
function CompressorSide({ eq, shown }: { eq: SystemDesign; shown: ReadonlySet<number> }) {
  // Compressor, gauge and both pressure switches are drawn for every system; the other devices
  // need their number in `shown`. Caption lines lie 13 units apart, at y 344 and 357, and serve as
  // their own keys, so no two may be equal.
  return (
    <>
      <g className={styles.device}>
        <circle className={styles.compressor} cx={90} cy={300} r={26} />
        <path className={styles.thick} d="M72 310L90 285L108 310" />
        {shown.has(NODE.vibrationDampers) && (
          <path d="M82 256h16M82 260h16M82 264h16M130 292v16M134 292v16M138 292v16" />
        )}
        {shown.has(NODE.oilSeparator) && (
          <rect className={styles.thick} x={78} y={176} width={24} height={46} rx={10} />
        )}
        <path d="M68 240H90" />
        <circle cx={60} cy={240} r={8} />
        <path d="M60 240L64 235" />
        {shown.has(NODE.heatRecovery) && (
          <rect className={styles.recovery} x={138} y={116} width={30} height={22} rx={4} />
        )}
        <path d="M120 127V110M180 372V390" />
        <rect x={108} y={96} width={24} height={14} />
        <rect x={168} y={390} width={24} height={14} />
        {shown.has(NODE.accumulator) && <rect x={215} y={350} width={50} height={44} rx={12} />}
        {shown.has(NODE.frequencyConverter) && <rect x={24} y={384} width={56} height={26} rx={4} />}
      </g>
      {compressorCaption(eq).map((line, i) => (
        <text key={line} className={sheet.middle} x={86} y={344 + 13 * i}>
          {line}
        </text>
      ))}
      <text className={classes(sheet.small, sheet.middle)} x={120} y={106.5}>
        HP
      </text>
      <text className={classes(sheet.small, sheet.middle)} x={180} y={400.5}>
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

/** The line from the receiver to the air cooler: shut-off valve, filter, sight glass, solenoid and expansion valve. */
function LiquidLine() {
  // These shapes are drawn whatever `shown` holds; only their numbers can be absent. The first
  // three sit on the level run at y 290, and the solenoid and expansion valves share the centre x
  // 546 on the upright one.
  return (
    <g className={styles.device}>
      <path d="M396 282V298L408 290ZM420 282V298L408 290Z" />
      <rect x={470} y={282} width={26} height={16} rx={3} />
      <circle cx={514} cy={290} r={8} />
      <circle className={styles.drop} cx={514} cy={290} r={3} />
      <path d="M537 249h18v18h-18ZM537 249l18 18M555 249l-18 18" />
      <path d="M534 216L546 208L558 216L546 224Z" />
    </g>
  );
}

function Fan({ x, y }: { x: number; y: number }) {
  // The blades are a cross 12 long about the centre: for the condenser's fan at 260, 92 they run
  // from x 254 to 266 and from y 86 to 98.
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
  /**
   * Undefined when `nodes` names a number that the design lacks.
   */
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
  // Without a handler the number gets no role and no tab stop, so the keyboard passes over it.
  if (!onPick) return <g className={classes(styles.node, active && styles.active)}>{content}</g>;
  // A `g` with the role of a button gets no key handling from the browser, unlike a real button,
  // so Enter and Space are handled here. Other keys, such as Tab, must pass untouched.
  const press = (event: KeyboardEvent) => {
    if (event.key !== 'Enter' && event.key !== ' ') return;
    // Keeps Space from scrolling the page.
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
