// How wide a text is before it is drawn.

const KEPT = 4000;
const textWidthCache = new Map<string, number>();
/** What texts are measured with. Absent: not asked for yet; null: there is none here. */
let context: CanvasRenderingContext2D | null | undefined;
let family = '';

/** Width in pixels in the font of the interface or in `font`; estimated where nothing can be measured. */
export function textWidth(text: string, size: number, weight = 400, font = ''): number {
  const key = `${font}|${weight}|${size}|${text}`;
  const known = textWidthCache.get(key);
  if (known !== undefined) return known;
  if (context === undefined) context = measuringContext();
  let width = text.length * size * 0.56;
  if (context) {
    context.font = `${weight} ${size}px ${font || family}`;
    width = context.measureText(text).width;
  }
  if (textWidthCache.size > KEPT) textWidthCache.clear();
  textWidthCache.set(key, width);
  return width;
}

/** A rough width that is the same everywhere. */
export function approxTextWidth(text: string, size: number): number {
  return text.length * size * 0.6;
}

/** The text, or as much of its beginning as fits with "…"; nothing when not even three letters do. */
export function fitText(text: string, width: number, size: number, weight = 400): string | undefined {
  if (textWidth(text, size, weight) <= width) return text;
  for (let i = text.length - 1; i >= 3; i--) {
    const cut = `${text.slice(0, i).trimEnd()}…`;
    if (textWidth(cut, size, weight) <= width) return cut;
  }
  return undefined;
}

/** Shortens a name to the width. The number at its end stays: it tells things of one kind apart. */
export function fitName(name: string, width: number, size: number, weight = 400): string | undefined {
  const number = /\d+$/.exec(name)?.[0];
  if (!number || textWidth(name, size, weight) <= width) return fitText(name, width, size, weight);
  const tail = ` ${number}`;
  const start = name.slice(0, -number.length).trimEnd();
  const head = fitText(start, width - textWidth(tail, size, weight), size, weight);
  return head ? head + tail : fitText(number, width, size, weight);
}

function measuringContext(): CanvasRenderingContext2D | null {
  if (typeof document === 'undefined') return null;
  family = getComputedStyle(document.documentElement).getPropertyValue('--font') || 'sans-serif';
  // What was measured before the font had come was measured in another one.
  const forget = () => textWidthCache.clear();
  document.fonts?.ready.then(forget);
  document.fonts?.addEventListener('loadingdone', forget);
  try {
    return document.createElement('canvas').getContext('2d');
  } catch {
    return null;
  }
}
