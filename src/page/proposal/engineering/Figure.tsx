/*
 * Draws one numbered figure: the drawing picked by `drawing.drawing`, its caption, and a note if
 * there is one. The same markup serves for measuring and for the page. Without `fill` the figure
 * has its own height; with it the figure gets the `filling` class, and the equipment plan also
 * uses the number to decide whether to turn.
 */
import type { CSSProperties } from 'react';
import { typographyRu } from '../../../core/text/typography.ts';
import { EquipmentPlan } from '../../drawings/equipment/EquipmentPlan.tsx';
import { EquipmentPlanLegend } from '../../drawings/equipment/EquipmentPlanLegend.tsx';
import { equipmentDrawing } from '../../drawings/equipment/equipmentDrawing.ts';
import { StorageLayoutDrawing } from '../../drawings/StorageLayoutDrawing.tsx';
import { ElectricScheme } from '../../drawings/schemes/ElectricScheme.tsx';
import { RefrigerationScheme } from '../../drawings/schemes/RefrigerationScheme.tsx';
import { classes } from '../../kit/classes.ts';
import { ObjectImage } from '../../scene/lit/ObjectImage.tsx';
import { Cutting } from './Cutting.tsx';
import { BLOCK_SPACING_MM, contentBox, PX_PER_MM } from './gostPaper.ts';
import styles from './tkp.module.css';
import type { TkpDrawing, TkpFigure } from './tkpBlock.ts';
import { isTurned } from './turned.ts';

export interface FigureProps {
  figure: TkpFigure;
  /** Height that it takes on its page, px; without it the drawing is as high as it is. */
  fill?: number | undefined;
  /** Only the size of the drawing counts. */
  measuring?: boolean;
}

/** A drawing with its number and title. */
export function Figure({ figure: { no, title, drawing, note }, fill, measuring = false }: FigureProps) {
  return (
    <figure className={classes(styles.figure, fill !== undefined && styles.filling)}>
      <Drawing drawing={drawing} fill={fill} measuring={measuring} />
      <figcaption>{typographyRu(`Рисунок ${no} — ${title}`)}</figcaption>
      {note && <p className={styles.note}>{typographyRu(note)}</p>}
    </figure>
  );
}

/** Pixels for its place on the page, 175 × 92 mm. */
const VIEW_PX = { width: 1800, height: 946 };
const STORAGE = { maxW: 900, maxH: 1000 };

/**
 * The prop is renamed to `what`, because the kind of the drawing is itself a field called
 * `drawing`.
 */
function Drawing({
  drawing: what,
  fill,
  measuring,
}: Pick<FigureProps, 'fill' | 'measuring'> & { drawing: TkpDrawing }) {
  // There is no default case, so a new kind in `TkpDrawing` needs a case of its own here.
  switch (what.drawing) {
    // While measuring, the box stands without its picture, which spares the rendering. The size of
    // the box must therefore not depend on the image.
    case 'view3d':
      return (
        <div className={styles.view3d}>
          {!measuring && <ObjectImage {...what} {...VIEW_PX} alt="Общий вид склада" />}
        </div>
      );
    case 'equipmentPlan': {
      // Called for the bounds alone; `EquipmentPlan` does the drawing. There may be none, and then
      // the plan is not turned.
      const bounds = equipmentDrawing(what.chambers, what.maxH, false)?.bounds;
      // The turn is decided only where `fill` is known. The measuring copy passes none, so there
      // the plan is measured unturned.
      const turned = bounds !== undefined && fill !== undefined && isTurned(bounds, spaceOf(fill));
      return (
        <>
          <div className={classes(styles.drawing, turned && styles.turned)} style={mostHigh(190)}>
            <EquipmentPlan {...what} isTurned={turned} />
          </div>
          <EquipmentPlanLegend chambers={what.chambers} maxH={what.maxH} />
        </>
      );
    }
    case 'storage':
      return (
        <div className={styles.drawing} style={mostHigh(190)}>
          <StorageLayoutDrawing {...what.group} {...STORAGE} />
        </div>
      );
    case 'refrigeration':
      return (
        <div className={styles.drawing} style={mostHigh(92)}>
          <RefrigerationScheme eq={what.eq} nodes={what.nodes} plain={what.plain} />
        </div>
      );
    case 'electric':
      return (
        <div className={styles.drawing} style={mostHigh(150)}>
          <ElectricScheme scheme={what.scheme} isPrinted />
        </div>
      );
    // Gets neither `fill` nor a height from `mostHigh`: `Cutting` keeps to the page by choosing
    // its number of columns, and remembers that number for each `cut` object.
    case 'cutting':
      return <Cutting {...what} />;
  }
}

/** What a drawing that takes the rest of its page has for itself. */
function spaceOf(fill: number) {
  // Both sides are in pixels. The width is that of the content of an A4 page; the height is `fill`
  // less one spacing between blocks, which is converted from millimetres first.
  return { w: contentBox('a4', '2a').w * PX_PER_MM, h: fill - BLOCK_SPACING_MM * PX_PER_MM };
}

function mostHigh(mm: number): CSSProperties {
  // The limit reaches the stylesheet as a custom property, 190 as `--most-high: 190mm`.
  // `CSSProperties` has no key for custom properties, hence the cast.
  return { '--most-high': `${mm}mm` } as CSSProperties;
}
