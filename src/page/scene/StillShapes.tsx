import { memoByRef } from '../../core/memo.ts';
import tokens from '../kit/tokens.css?inline';
import type { ModelShape } from './elementShapes.ts';
import { PICTURE_HEIGHT } from './modelCamera.ts';

export interface StillShapesProps {
  /** The farthest first. */
  shapes: readonly ModelShape[];
  /** Width of the picture. */
  width: number;
}

/**
 * The shapes of a model as one image, where nobody points at them. As elements of the page, thousands would be styled
 * and laid out with every copy of the sheet.
 */
export function StillShapes({ shapes, width }: StillShapesProps) {
  return <image {...placeOf(width)} href={imageOf(shapes, width)} />;
}

/** A frame of other proportions also shows what lies around the picture. */
function placeOf(width: number) {
  return { x: -width, y: -PICTURE_HEIGHT, width: 3 * width, height: 3 * PICTURE_HEIGHT };
}

/** The address of the image. It sees nothing of the page, and so brings the colours along. */
const imageOf = memoByRef((shapes: readonly ModelShape[], pictureWidth: number): string => {
  const classes = new Map<string, string>();
  const drawn = shapes.map(({ points, look, isDashed }) => {
    const name = classes.get(look) ?? `a${classes.size}`;
    classes.set(look, name);
    return `<${isDashed ? 'polyline' : 'polygon'} class="${name}" points="${points}"/>`;
  });
  const looks = [...classes].map(([look, name]) => `.${name}{${look}}`);
  const { x, y, width, height } = placeOf(pictureWidth);
  const size = `width="${width}" height="${height}" viewBox="${x} ${y} ${width} ${height}"`;
  const style = `<style>${tokens}svg{stroke-linejoin:round}${looks.join('')}</style>`;
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" ${size}>${style}${drawn.join('')}</svg>`;
  return `data:image/svg+xml,${encodeURIComponent(svg)}`;
});
