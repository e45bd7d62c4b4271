/*
 * Draws one surface cut into panels as a figure with its size, picture and caption. All measuring
 * is done by cuttingPicture; the components here only turn its result into markup. Drawing paints
 * in layers, and a later shape lies over an earlier one: bought panels, whole and sawn pieces,
 * openings, roof joints, then figures.
 */
import type { PanelSurface } from '../../../core/construction/panels/panelCut.ts';
import type { ElevationPanel } from '../../../core/construction/panels/panelElevation.ts';
import { typographyRu } from '../../../core/text/typography.ts';
import { lowerFirst, plural } from '../../../core/text/words.ts';
import styles from './cutting.module.css';
import { CUTTING_WIDTH, type CuttingPicture, cuttingPicture } from './cuttingPicture.ts';

/** A surface cut into panels, for the fitter who has only the printed sheet. */
export function CuttingElevation({ surface }: { surface: PanelSurface }) {
  // Worked out once and handed down, so the size, the caption and the drawing come from the same
  // result.
  const picture = cuttingPicture(surface);
  const { size, caption } = picture;
  return (
    <figure className="kpd-elev">
      <figcaption>
        <b>{typographyRu(surface.title)}</b> {size}
      </figcaption>
      <Drawing picture={picture} title={surface.title} />
      <p className="kpd-ecap">{typographyRu(caption)}</p>
    </figure>
  );
}

function Drawing({ picture, title }: { picture: CuttingPicture; title: string }) {
  const { view, height, elevation, fontSize, figures } = picture;
  const { panels, openings, roof, widthMm } = elevation;
  // `x` and `y` turn positions in mm into those of the picture; a width or height has no origin
  // and is only multiplied by `scale`.
  const { x, y, scale, outline } = view;
  // Joins the outlines of the chosen panels into the data of a single path. The two calls below
  // ask for `full` and its opposite, so each panel is painted once, in one of the two styles.
  const outlines = (of: (panel: ElevationPanel) => boolean) =>
    panels
      .filter(of)
      .map((panel) => outline(panel.outline))
      .join('');
  // The count is read out in the drawing's label, where Russian needs one of three word forms: 1
  // панель, 2 панели, 5 панелей.
  const n = panels.length;
  // Bought panels come first as full rectangles, so that the real outlines lie on top and what is
  // sawn off shows beyond them. An SVG rectangle starts at its top edge, hence `y(high)` for an
  // opening. Openings are keyed by their offset and figures by their x, so these must differ
  // within a surface.
  return (
    <svg
      role="img"
      aria-label={`Раскрой: ${lowerFirst(title)}, ${n} ${plural(n, 'панель', 'панели', 'панелей')}`}
      className={styles.drawing}
      viewBox={`0 0 ${CUTTING_WIDTH} ${height}`}
    >
      <path
        className={styles.bought}
        d={panels
          .filter(({ trimmed }) => trimmed)
          .map(({ piece: { offsetMm, widthMm: wide }, lengthMm }) =>
            outline([
              [offsetMm, 0],
              [offsetMm + wide, 0],
              [offsetMm + wide, lengthMm],
              [offsetMm, lengthMm],
            ]),
          )
          .join('')}
      />
      <path className={styles.whole} d={outlines(({ piece }) => piece.full)} />
      <path className={styles.sawn} d={outlines(({ piece }) => !piece.full)} />
      {openings.map(({ offsetMm, widthMm: wide, heightMm: high }) => (
        <rect
          key={offsetMm}
          className={styles.opening}
          x={x(offsetMm)}
          y={y(high)}
          width={wide * scale}
          height={high * scale}
        />
      ))}
      {roof && (
        <path
          className={styles.joint}
          d={roof.joints.map((up) => `M${x(0)} ${y(up)}H${x(widthMm)}`).join('')}
        />
      )}
      {figures.map((figure) => (
        <text key={figure.x} fontSize={fontSize} transform={`translate(${figure.x} ${figure.y}) rotate(-90)`}>
          {figure.text}
        </text>
      ))}
    </svg>
  );
}
