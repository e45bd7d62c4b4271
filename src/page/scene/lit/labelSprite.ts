/*
 * Draws the name of a room on a canvas and wraps it in a three.js sprite. `labelText` supplies the
 * texts and widths in units of a label `LABEL_HEIGHT` high; the pen is scaled, so all drawing uses
 * those units whatever size the canvas has. The sprite is left unsized, with its proportion in
 * `userData.ratio` for whoever scales it.
 */
import { CanvasTexture, Sprite, SpriteMaterial, SRGBColorSpace } from 'three';
import type { SceneLabel } from '../../../core/scene/sceneLabels.ts';
import { LABEL_FONTS, LABEL_GAP, LABEL_HEIGHT, LABEL_INSET, labelText } from './labelText.ts';
import type { LabelStyle } from './sceneFrame.ts';

interface Tone {
  fill: string;
  line: string;
  title: string;
  sub: string;
}

const LIGHT: Record<SceneLabel['tone'], Tone> = {
  frozen: { fill: 'rgb(255 255 255 / 96%)', line: '#0072b2', title: '#0b2e45', sub: '#0072b2' },
  chilled: { fill: 'rgb(255 255 255 / 96%)', line: '#009e73', title: '#0b2e45', sub: '#00805c' },
  plain: { fill: 'rgb(255 255 255 / 85%)', line: '#b5bcc4', title: '#7b848f', sub: '#7b848f' },
};
const DARK: Record<SceneLabel['tone'], Tone> = {
  frozen: { fill: 'rgb(28 32 39 / 94%)', line: '#5b9bd5', title: '#e8ecf2', sub: '#8ec1f0' },
  chilled: { fill: 'rgb(28 32 39 / 94%)', line: '#3fb97a', title: '#e8ecf2', sub: '#6fd3a0' },
  plain: { fill: 'rgb(21 24 29 / 78%)', line: '#3a424e', title: '#9aa6b2', sub: '#9aa6b2' },
};
const LINE = 8;

/** The name of a room, standing on its place. */
export function labelSprite(label: SceneLabel, dark: boolean, { form, most, px }: LabelStyle): Sprite {
  const { title, titleWidth, sub, width } = labelText(label, form, most);
  // Twice as sharp as it is shown: a much larger image would lose its fine lines.
  const scale = Math.min(1, (2 * px) / LABEL_HEIGHT);
  // At `px` 45.5 the scale is 91 / 182 = 0.5, which makes the canvas 91 pixels high. Rounding up
  // keeps the last partial pixel.
  const canvas = document.createElement('canvas');
  canvas.width = Math.ceil(width * scale);
  canvas.height = Math.ceil(LABEL_HEIGHT * scale);
  const pen = canvas.getContext('2d')!;
  pen.scale(scale, scale);
  const tone = (dark ? DARK : LIGHT)[label.tone];
  pen.beginPath();
  // A stroke lies half on each side of its path, so the outline is moved in by half its width;
  // otherwise the canvas would cut it off.
  pen.roundRect(LINE / 2, LINE / 2, width - LINE, LABEL_HEIGHT - LINE, LABEL_HEIGHT / 2);
  pen.fillStyle = tone.fill;
  pen.fill();
  pen.lineWidth = LINE;
  pen.strokeStyle = tone.line;
  pen.stroke();
  const font = getComputedStyle(document.documentElement).getPropertyValue('--font') || 'sans-serif';
  const write = (text: string, x: number, size: number, colour: string) => {
    pen.font = `${LABEL_FONTS.weight} ${size}px ${font}`;
    pen.fillStyle = colour;
    pen.textBaseline = 'middle';
    pen.fillText(text, x, LABEL_HEIGHT / 2 + 4);
  };
  write(title, LABEL_INSET, LABEL_FONTS.title, tone.title);
  // Starts where the measured title ends, so the font here must match the one that `titleWidth`
  // was measured for.
  write(sub, LABEL_INSET + titleWidth + LABEL_GAP, LABEL_FONTS.sub, tone.sub);

  const texture = new CanvasTexture(canvas);
  // Canvas colours are sRGB; unmarked they would be taken as linear and come out too pale.
  texture.colorSpace = SRGBColorSpace;
  texture.anisotropy = 8;
  // A label is paper, not part of the lit scene: its white is the page's white.
  const material = new SpriteMaterial({ map: texture, depthTest: false, toneMapped: false });
  const sprite = new Sprite(material);
  // The sprite's position is its lower middle, so the label stands above its point.
  sprite.center.set(0.5, 0);
  // Drawn after objects of lower order and without a depth test, the label is not covered by them.
  sprite.renderOrder = 10;
  sprite.userData.ratio = width / LABEL_HEIGHT;
  return sprite;
}
