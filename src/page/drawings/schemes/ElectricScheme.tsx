/*
 * Draws the single-line scheme of a control panel as one SVG: the supply and the busbar, a column
 * of devices for each feeder, and a table of ratings below. ElectricScheme settles the list of
 * feeders and the horizontal measures once and hands them down, so that ratings stand under their
 * symbols. Vertical levels are shared constants. FeederColumn stacks its devices downwards, and
 * lines join only as long as the length it reserves for a device equals the height of that symbol.
 */
import type {
  ElectricalScheme,
  Feeder,
  PanelInput,
} from '../../../core/refrigeration/electrical/electrical.ts';
import { num, numFixed, sumOf } from '../../../core/text/numbers.ts';
import { classes } from '../../kit/classes.ts';
import { gatheredFeeders } from './alikeFeeders.ts';
import styles from './ElectricScheme.module.css';
import { ELEC_TABLE_ROWS, feederCell } from './feederTable.ts';
import sheet from './schemes.module.css';

/** Levels of the picture, from its top. */
const PANEL = { top: 52, bottom: 300 };
/**
 * Feeders start here. With every device present they take 10 + 30 + 16 + 36 + 26 = 118 units and
 * end at 258, still inside the frame of the panel, which closes at 300.
 */
const BUSBAR = 140;
/**
 * Middle of the consumer symbols. The tallest reach 15 units up, to 311, and so stay outside the
 * panel.
 */
const CONSUMERS = 326;
const TABLE = 360;
/**
 * Follows from the rows, so a row added to the list lengthens the table and the whole drawing by
 * itself.
 */
const TABLE_HEIGHT = sumOf(ELEC_TABLE_ROWS.map(({ height }) => height));
const HEIGHT = TABLE + TABLE_HEIGHT + 6;
/** The supply of the panel. */
const INPUT_X = 40;
/**
 * Left edge of both the panel and the lines of the table.
 */
const FRAME_X = 14;

export interface ElectricSchemeProps {
  scheme: ElectricalScheme;
  label?: string;
  /** The scheme is printed on a sheet, where many columns would be too small. */
  isPrinted?: boolean;
}

/** Single-line scheme of the control panel of a room, with the ratings of every feeder under it. */
export function ElectricScheme({ scheme, label = 'ЩУ', isPrinted = false }: ElectricSchemeProps) {
  const { input } = scheme;
  // Columns, table and width all have to use this list and not that of the scheme, or they would
  // no longer match.
  const feeders = isPrinted ? gatheredFeeders(scheme.feeders) : scheme.feeders;
  // From six feeders on the columns are narrower: six take 120 + 6 × 88 + 12 = 660 units, where
  // the wide measures would need 752.
  const isDense = feeders.length > 5;
  const column = isDense ? 88 : 100;
  const x0 = isDense ? 120 : 140;
  const width = x0 + feeders.length * column + 12;
  // Middle of a column, counted from zero: 190 for the first of the wide ones. RatingsTable
  // repeats this formula for its cells.
  const centre = (i: number) => x0 + (i + 0.5) * column;
  return (
    <svg
      role="img"
      aria-label="Однолинейная схема щита управления камерой"
      className={classes('elec', sheet.sheet, styles.scheme)}
      width={width}
      height={HEIGHT}
      viewBox={`0 0 ${width} ${HEIGHT}`}
    >
      <rect
        className={sheet.outdoor}
        x={FRAME_X}
        y={PANEL.top}
        width={width - 22}
        height={PANEL.bottom - PANEL.top}
        rx={6}
      />
      <text className={sheet.title} x={INPUT_X + 12} y={67}>
        {label} — щит управления камерой
      </text>
      <Supply input={input} />
      <path className={styles.busbar} d={`M${INPUT_X} ${BUSBAR}H${width - 18}`} />
      <text className={classes(sheet.small, sheet.end)} x={width - 20} y={BUSBAR - 6}>
        L1 L2 L3 N PE
      </text>
      {feeders.map((feeder, i) => (
        <FeederColumn key={feeder.tag} feeder={feeder} x={centre(i)} />
      ))}
      <RatingsTable feeders={feeders} x0={x0} column={column} width={width} />
    </svg>
  );
}

/** The line from the main switchboard of the building to the busbar. */
function Supply({ input }: Pick<ElectricalScheme, 'input'>) {
  // The supply line is broken between 78 and 106. The breaker, placed at 76 and 30 units high,
  // bridges the gap and ends exactly where the line goes on.
  const { cable, breakerText, kwMax, ib } = input;
  return (
    <>
      <text className={classes(sheet.small, sheet.muted)} x={50} y={14}>
        от ВРУ здания · 3/N/PE ~400/230 В 50 Гц
      </text>
      <text className={sheet.small} x={50} y={27}>
        {cable.mark} {cable.cores}×{num(cable.mm2, 1)} · до {num(cable.lengthM, 1)} м · ΔU{' '}
        {numFixed(cable.duPct)} %
      </text>
      <path className={styles.supply} d={`M${INPUT_X} 6V78M${INPUT_X} 106V${BUSBAR}`} />
      <PhaseMarks x={INPUT_X} y={38} n={3} />
      <SwitchSymbol x={INPUT_X} y={76} kind="breaker" />
      <text className={styles.tag} x={50} y={92}>
        QF1
      </text>
      <text className={sheet.small} x={50} y={104}>
        {breakerText}
      </text>
      <path d={`M${INPUT_X} 122H64`} />
      <rect className={sheet.body} x={64} y={113} width={30} height={18} />
      <text className={classes(styles.tag, sheet.middle)} x={79} y={125.5}>
        KV1
      </text>
      <text className={sheet.small} x={98} y={125.5}>
        контроль фаз
      </text>
      <text className={sheet.small} x={44} y={BUSBAR + 14}>
        Pр {num(kwMax, 1)} кВт
      </text>
      <text className={sheet.small} x={44} y={BUSBAR + 26}>
        Iр {num(ib, 1)} А
      </text>
      {modeTexts(input).map((text, i) => (
        <text className={classes(styles.tiny, sheet.muted)} x={44} y={BUSBAR + 37 + 10 * i} key={text}>
          {text}
        </text>
      ))}
    </>
  );
}

/** Text on the mode in which power and current are as high as printed: heaters take more power, motors more current. */
function modeTexts({ kwCool, kwDefrost, mode }: PanelInput): string[] {
  // Power and current can peak in different modes. This compares the power, equal values counting
  // as cooling, while mode decides for the current. With 6 kW in defrost, 4 kW in cooling and a
  // mode other than defrost, two lines are printed: «Pр: оттайка» and «Iр: охлаждение». Where both
  // agree, one line is enough.
  const isMostInDefrost = kwDefrost > kwCool;
  if (mode === 'defrost') return isMostInDefrost ? ['режим оттайки'] : ['Pр: охлаждение', 'Iр: оттайка'];
  return isMostInDefrost ? ['Pр: оттайка', 'Iр: охлаждение'] : ['режим охлаждения'];
}

/** A feeder from the busbar through its devices to the consumer. */
function FeederColumn({ feeder, x }: { feeder: Feeder; x: number }) {
  const { tag, kind, load, phases, device, contactor, drive } = feeder;
  // Runs down the line as devices are placed, after 10 units of plain line below the busbar. The
  // markup reads its last value to draw the rest of the line, so every device has to be taken
  // before that.
  let y = BUSBAR + 10;
  /** The top of the next device, which takes up so much of the line. */
  const take = (length: number) => {
    const top = y;
    y += length;
    return top;
  };
  // The order of these calls is the order of the devices on the line. A feeder with a release and
  // a contactor but no drive has them at 150, 180 and 196, and the plain line goes on from 232.
  const breakerY = take(30);
  // The release is a symbol of its own, 14 units of box and 2 of line, and is drawn for this type
  // of device alone.
  const releaseY = device.type === 'mpcb' ? take(16) : undefined;
  // 30 units for the symbol and 6 of line below it, which the markup adds; the drive is likewise
  // 20 and 6.
  const contactorY = contactor && take(36);
  const driveY = drive && take(26);
  // Half the height of the consumer symbol, so that the line stops at its edge. These numbers have
  // to change together with the shapes in ConsumerSymbol.
  const reach = kind === 'lighting' ? 11 : kind === 'control' ? 13 : 15;
  return (
    <>
      <circle className={sheet.solid} cx={x} cy={BUSBAR} r={2.6} />
      <path className={styles.line} d={`M${x} ${BUSBAR}v10M${x} ${y}V${CONSUMERS - reach}`} />
      <SwitchSymbol x={x} y={breakerY} kind="breaker" />
      <text className={styles.tag} x={x + 6} y={breakerY + 14}>
        {tag}
      </text>
      {releaseY !== undefined && <ThermalReleaseSymbol x={x} y={releaseY} />}
      {contactor && contactorY !== undefined && (
        <>
          <path className={styles.line} d={`M${x} ${contactorY + 30}v6`} />
          <SwitchSymbol x={x} y={contactorY} kind="contactor" />
          <text className={styles.tag} x={x + 6} y={contactorY + 14}>
            {contactor.tag}
          </text>
        </>
      )}
      {drive && driveY !== undefined && (
        <>
          <path className={styles.line} d={`M${x} ${driveY + 20}v6`} />
          <rect className={classes(sheet.body, styles.drive)} x={x - 17} y={driveY} width={34} height={20} />
          <text className={classes(sheet.middle, styles.tag)} x={x} y={driveY + 13.5}>
            {drive.short}
          </text>
          <text className={styles.tag} x={x + 20} y={driveY + 13.5}>
            {drive.tag}
          </text>
        </>
      )}
      <PhaseMarks x={x} y={310 - 4 * phases} n={phases} />
      <ConsumerSymbol feeder={feeder} x={x} y={CONSUMERS} />
      <text className={classes(sheet.middle, styles.tag)} x={x} y={CONSUMERS + 28}>
        {load}
      </text>
    </>
  );
}

interface RatingsTableProps {
  feeders: readonly Feeder[];
  /**
   * Left edge of the first column; the titles of the rows stand to the left of it.
   */
  x0: number;
  column: number;
  /**
   * Width of the whole drawing, not of the table.
   */
  width: number;
}

/**
 * A cell may have several lines, set 11 units apart, the first larger than the rest. Nothing is
 * measured here, so the height of a row has to allow for its longest cell.
 */
function RatingsTable({ feeders, x0, column, width }: RatingsTableProps) {
  // Adds up the heights while the rows are mapped, which gives each row its upper edge.
  let top = TABLE;
  const rows = ELEC_TABLE_ROWS.map((row) => {
    const y = top;
    top += row.height;
    return { ...row, y };
  });
  // The drawing is 12 units wider than its columns, so this is the right edge of the last one.
  const right = width - 12;
  return (
    <g className={styles.table}>
      <path d={`M${FRAME_X} ${TABLE}H${right}`} />
      {rows.map(({ key, title, height, y }) => (
        <g key={key}>
          <text className={styles.rowTitle} x={20} y={y + 12}>
            {title}
          </text>
          {feeders.map((feeder, i) =>
            feederCell(feeder, key).map((line, n) => (
              <text
                key={`${feeder.tag} ${n}`}
                className={classes(sheet.middle, n === 0 ? styles.cell : styles.tiny)}
                x={x0 + (i + 0.5) * column}
                y={y + 12 + 11 * n}
              >
                {line}
              </text>
            )),
          )}
          <path d={`M${FRAME_X} ${y + height}H${right}`} />
        </g>
      ))}
      {feeders.map(({ tag }, i) => (
        <path key={tag} d={`M${x0 + i * column} ${TABLE}v${TABLE_HEIGHT}`} />
      ))}
    </g>
  );
}

/**
 * The upper end of a device on its line, but the middle of a consumer.
 */
interface SymbolAt {
  x: number;
  y: number;
}

/**
 * Takes up 30 units: a lead of 8, the open blade, which starts at 24 and leans to the left, and a
 * lead of 6. A cross at the upper contact marks a breaker, a half circle a contactor.
 */
function SwitchSymbol({ x, y, kind }: SymbolAt & { kind: 'breaker' | 'contactor' }) {
  const mark =
    kind === 'breaker' ? `M${x - 3} ${y + 2}l6 6M${x + 3} ${y + 2}l-6 6` : `M${x - 4} ${y + 8}a4 4 0 0 0 8 0`;
  return (
    <path
      className={styles.symbol}
      d={`M${x} ${y}v8M${x} ${y + 24}L${x - 10} ${y + 9}M${x} ${y + 24}v6${mark}`}
    />
  );
}

function ThermalReleaseSymbol({ x, y }: SymbolAt) {
  return (
    <>
      <path className={styles.line} d={`M${x} ${y + 14}v2`} />
      <rect className={sheet.body} x={x - 6} y={y} width={12} height={14} />
      <path className={styles.release} d={`M${x} ${y}v4h-3v6h3v4`} />
    </>
  );
}

/** A stroke across the line for each phase. */
function PhaseMarks({ x, y, n }: SymbolAt & { n: number }) {
  // Strokes are 4 units apart. The caller for feeders starts at 310 − 4n, so the lowest stroke
  // begins at 309 for any number of phases, just above the consumer.
  const strokes = Array.from({ length: n }, (_, i) => `M${x - 5} ${y + 3 + 4 * i}l10 -6`);
  return <path d={strokes.join('')} />;
}

/**
 * Shapes are centred on the point, and their upper edges are what reach in FeederColumn counts on:
 * 15, 11 or 13 units.
 */
function ConsumerSymbol({ feeder: { kind }, x, y }: SymbolAt & { feeder: Pick<Feeder, 'kind'> }) {
  switch (kind) {
    // Both kinds are heaters and share one hatched box.
    case 'defrost':
    case 'doorHeat':
      return (
        <>
          <rect className={sheet.body} x={x - 6} y={y - 15} width={12} height={30} />
          <path
            className={styles.slant}
            d={`M${x - 6} ${y - 5}l12 -6M${x - 6} ${y + 3}l12 -6M${x - 6} ${y + 11}l12 -6`}
          />
        </>
      );
    case 'lighting':
      return (
        <>
          <circle className={sheet.body} cx={x} cy={y} r={11} />
          <path d={`M${x - 7.8} ${y - 7.8}l15.6 15.6M${x + 7.8} ${y - 7.8}l-15.6 15.6`} />
        </>
      );
    case 'control':
      return (
        <>
          <rect className={sheet.body} x={x - 18} y={y - 13} width={36} height={26} />
          <text className={sheet.middle} x={x} y={y + 4}>
            t° ⚙
          </text>
        </>
      );
    // Any kind not named above is drawn as a motor, so a new kind of consumer that is none needs
    // its own case. The sign ~ is left out for compressors.
    default:
      return (
        <>
          <circle className={sheet.body} cx={x} cy={y} r={15} />
          <text className={classes(sheet.middle, sheet.strong)} x={x} y={y + 4}>
            M
          </text>
          {kind !== 'compressor' && (
            <text className={classes(sheet.middle, sheet.small)} x={x} y={y + 12}>
              ~
            </text>
          )}
        </>
      );
  }
}
