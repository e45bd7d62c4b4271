/*
 * Draws a surface's panels to fit a field of fixed size and writes a caption with its filler and
 * measures. The surface becomes an elevation in mm; scaleOf finds the scale, and elevationView
 * turns mm into drawing coordinates. The drawing becomes a button only if a click handler is
 * given. elevationHeight repeats the sum of the drawing's height, so a change to the margins or
 * the scale has to keep both in step.
 */
import type { MouseEvent } from 'react';
import type { PanelSurface } from '../../../core/construction/panels/panelCut.ts';
import {
  type Elevation,
  type ElevationPanel,
  type ElevationPoint,
  panelElevation,
} from '../../../core/construction/panels/panelElevation.ts';
import { numFixed } from '../../../core/text/numbers.ts';
import { tip } from '../../kit/tip.ts';
import { elevationView, toTenth } from './elevationView.ts';
import styles from './PanelElevation.module.css';

export interface PanelElevationProps {
  /**
   * Its run and length give the height reserved in advance, while the drawing itself is scaled by
   * the width and height of the elevation made from it.
   */
  surface: PanelSurface;
  /** The surface is the chosen one. */
  active?: boolean;
  /**
   * Without it the drawing is no button, and then neither `active` nor the hint has any effect.
   */
  onClick?: (() => void) | undefined;
  /**
   * Set on the whole figure, so it also answers over the caption and without `onClick`.
   */
  onMenu?: ((event: MouseEvent) => void) | undefined;
}

/**
 * In units of the viewBox, not pixels: the styles decide how large the drawing appears.
 */
const WIDTH = 340;
const MARGIN = 8;
/**
 * The largest space the surface itself may take: 324 by 220.
 */
const FIELD = { w: WIDTH - 2 * MARGIN, h: 220 };
/** Space under the drawing, for the widths of the panels. */
const FOOT = 14;

/** A surface cut into panels, seen from outside, with its caption. */
export function PanelElevation({ surface, active = false, onClick, onMenu }: PanelElevationProps) {
  const elevation = panelElevation(surface);
  // Also read for the caption: with trimmed panels the length given there is marked as the
  // largest, except on a roof.
  const { panels } = elevation;
  const drawing = <Drawing elevation={elevation} title={surface.title} />;
  // The part about the right button is added only when there is a menu to open.
  const hint = `Показать в свойствах слева${onMenu ? ' · правая кнопка — убрать из раскроя' : ''}`;
  return (
    <figure className={styles.figure} onContextMenu={onMenu}>
      {onClick ? (
        <button
          type="button"
          className={styles.press}
          aria-label={surface.title}
          aria-pressed={active}
          onClick={onClick}
          {...tip(hint)}
        >
          {drawing}
        </button>
      ) : (
        drawing
      )}
      <figcaption>
        {captionOf(surface)}
        {panels.some(({ trimmed }) => trimmed) && !surface.roof && ' (наибольшая)'}
        {surface.shared && <small> · {surface.shared}</small>}
      </figcaption>
    </figure>
  );
}

function captionOf({ title, filler, thicknessMm, runMm, lengthMm, roof }: PanelSurface): string {
  const panel = `${title} · ${filler} ${thicknessMm} мм`;
  // A plain surface is described by its run and length; a roof goes on below, with its length
  // along the slope in place of the plain one, and the pitch in percent and degrees.
  if (!roof) return `${panel} · ${runMm} × ${lengthMm} мм`;
  const slope = `уклон ${numFixed(roof.pct, 1)} % (${numFixed(roof.deg, 1)}°)`;
  return `${panel} · ${runMm} × ${roof.slopeMm} мм по скату, ${slope}`;
}

/** How high a drawing of a surface is, so that its place can be kept before it is drawn. */
export function elevationHeight({ runMm, lengthMm }: Pick<PanelSurface, 'runMm' | 'lengthMm'>): number {
  // The margins above and below and the foot add 30, as in the drawing's viewBox. A surface of
  // 6000 × 3000 mm gets the scale 0.054, so 162 + 30 = 192.
  return lengthMm * scaleOf(runMm, lengthMm) + 2 * MARGIN + FOOT;
}

function scaleOf(widthMm: number, heightMm: number): number {
  // The tighter side decides, and one scale for both keeps the proportions. For 6000 × 3000 mm it
  // is the width, 324 / 6000 = 0.054 against 0.073; for 2000 × 4000 mm the height, 220 / 4000 =
  // 0.055.
  return Math.min(FIELD.w / widthMm, FIELD.h / heightMm);
}

function Drawing({ elevation, title }: { elevation: Elevation; title: string }) {
  const { widthMm, heightMm, panels, openings, roof } = elevation;
  const scale = scaleOf(widthMm, heightMm);
  const height = heightMm * scale;
  // Centres a surface that does not fill the width: 2000 mm at 0.055 take 110 of 324, so it starts
  // at 8 + 107 = 115.
  const left = MARGIN + (FIELD.w - widthMm * scale) / 2;
  // The line the panels stand on. SVG counts downwards, so heights are taken off it, and the
  // widths of the panels are written below it.
  const bottom = MARGIN + height;
  const { x, y, outline } = elevationView(scale, left, bottom);
  // One path for all panels that match; when none does, its data is an empty string and nothing is
  // painted.
  const outlines = (of: (panel: ElevationPanel) => boolean) =>
    panels
      .filter(of)
      .map((panel) => outline(panel.outline))
      .join('');
  // Used twice: for the rectangles as bought, and for the lengths written up the panels.
  const trimmed = panels.filter((panel) => panel.trimmed);
  // Later shapes cover earlier ones, so the bought rectangles must come first and the texts last.
  // Panels with an opening get a group of their own to be styled apart. Figures are left out where
  // they would not fit: at a scale of 0.054 a piece of 400 mm is 21.6 units wide, too narrow for
  // its width, which needs more than 22, but wide enough for a turned length, which needs more
  // than 9.
  return (
    <svg
      role="img"
      aria-label={`Раскрой: ${title}`}
      className={styles.drawing}
      viewBox={`0 0 ${WIDTH} ${toTenth(bottom + MARGIN + FOOT)}`}
    >
      <path className={styles.bought} d={trimmed.map((panel) => outline(asBought(panel))).join('')} />
      <path className={styles.whole} d={outlines(({ piece }) => piece.full && !piece.opening)} />
      <path className={styles.sawn} d={outlines(({ piece }) => !piece.full && !piece.opening)} />
      <g className={styles.cutOut}>
        <path className={styles.whole} d={outlines(({ piece }) => piece.full && piece.opening)} />
        <path className={styles.sawn} d={outlines(({ piece }) => !piece.full && piece.opening)} />
      </g>
      {roof && (
        <>
          <path
            className={styles.joint}
            d={roof.joints.map((up) => `M${x(0)} ${y(up)}H${x(widthMm)}`).join('')}
          />
          <rect
            className={styles.inner}
            x={x(roof.inner.x)}
            y={y(roof.inner.z + roof.inner.heightMm)}
            width={toTenth(roof.inner.widthMm * scale)}
            height={toTenth(roof.inner.heightMm * scale)}
          />
        </>
      )}
      {openings.map(({ offsetMm, widthMm: wide, heightMm: high }) => (
        <rect
          key={offsetMm}
          className={styles.door}
          x={x(offsetMm)}
          y={y(high)}
          width={toTenth(wide * scale)}
          height={toTenth(high * scale)}
        />
      ))}
      {height > 40 &&
        trimmed
          .filter(({ piece }) => piece.widthMm * scale > 9)
          .map(({ piece, lengthMm }) => (
            <text
              key={piece.offsetMm}
              className={styles.length}
              transform={`translate(${x(piece.offsetMm + piece.widthMm / 2) + 3} ${bottom - 4}) rotate(-90)`}
            >
              {lengthMm}
            </text>
          ))}
      {panels
        .filter(({ piece }) => piece.widthMm * scale > 22)
        .map(({ piece }) => (
          <text key={piece.offsetMm} x={x(piece.offsetMm + piece.widthMm / 2)} y={bottom + 11}>
            {piece.widthMm}
          </text>
        ))}
      {roof && height > 30 && (
        <g className={styles.edge}>
          <text x={WIDTH / 2} y={bottom - 4}>
            {roof.bottom}
          </text>
          <text x={WIDTH / 2} y={MARGIN + 10}>
            {roof.top}
          </text>
        </g>
      )}
    </svg>
  );
}

/**
 * The panel before its end was sawn to shape: a rectangle of the full length over the piece's own
 * width. The corners go round in order; with two of them swapped the sides would cross.
 */
function asBought({ piece: { offsetMm, widthMm }, lengthMm }: ElevationPanel): ElevationPoint[] {
  const right = offsetMm + widthMm;
  return [
    [offsetMm, 0],
    [right, 0],
    [right, lengthMm],
    [offsetMm, lengthMm],
  ];
}
