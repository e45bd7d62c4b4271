// What the surfaces of one room are covered with, and the letters on them. The colours are the page's tokens.
import { CanvasTexture, RepeatWrapping, Sprite, SpriteMaterial, SRGBColorSpace } from 'three';
import type { RoomFill } from '../Room3dPatterns.tsx';

/**
 * The paths and dots of the patterns are written for this size, so it can't change without them.
 */
const SIZE = 64;

/**
 * Reads the style on every call, so a texture keeps the colours that held when it was drawn. A
 * property that is not set gives an empty string.
 */
export function token(name: string): string {
  return getComputedStyle(document.documentElement).getPropertyValue(name).trim();
}

type Pen = CanvasRenderingContext2D;

/** Ground colour with its strength, and what is drawn on it. */
const PATTERNS: Partial<Record<RoomFill, { ground: string; alpha: number; draw: (pen: Pen) => void }>> = {
  outdoor: {
    ground: '--beyond-outdoor',
    alpha: 0.35,
    draw: (pen) => stroke(pen, '--beyond-outdoor-line', 5, diagonals()),
  },
  corridor: {
    ground: '--beyond-corridor',
    alpha: 0.3,
    draw(pen) {
      pen.fillStyle = token('--beyond-corridor-dot');
      // 16 and 48 lie 32 apart, and so do 48 and the 16 of the next tile, which keeps the spacing
      // even across the seam.
      for (const x of [16, 48]) {
        for (const y of [16, 48]) {
          pen.beginPath();
          pen.arc(x, y, 4, 0, 2 * Math.PI);
          pen.fill();
        }
      }
    },
  },
  ground: {
    ground: '--beyond-ground',
    alpha: 0.3,
    draw: (pen) => stroke(pen, '--beyond-ground-line', 5, 'M0 16H64M0 48H64'),
  },
  building: {
    ground: '--beyond-building',
    alpha: 0.55,
    // Upright joints at 16 in the upper row and 48 in the lower shift the rows by half a block of
    // 64.
    draw: (pen) => stroke(pen, '--beyond-building-joint', 2, 'M0 0H64M0 32H64M16 0V32M48 32V64'),
  },
  existing: {
    ground: '--beyond-existing',
    alpha: 0.45,
    draw: (pen) => stroke(pen, '--beyond-existing-line', 1.5, diagonals()),
  },
  door: {
    ground: '--room3d-door',
    alpha: 1,
    draw: (pen) => stroke(pen, '--paper', 3, 'M0 0 64 64M64 0 0 64'),
  },
};

/** Diagonal lines, which meet those of the next tile. */
function diagonals(): string {
  // The line from 32 leaves the tile at the right at half its height, where the one from -32
  // enters the next. Those from -64 and 64 only touch corners, but fill in the width of the stroke
  // there.
  return [-64, -32, 0, 32, 64].map((x) => `M${x} 64l64 -64`).join('');
}

function stroke(pen: Pen, colour: string, width: number, path: string): void {
  pen.strokeStyle = token(colour);
  pen.lineWidth = width;
  pen.stroke(new Path2D(path));
}

/** The pattern of a fill, to be repeated over a surface; nothing for a plain colour. */
export function patternTexture(fill: RoomFill): CanvasTexture | undefined {
  const pattern = PATTERNS[fill];
  if (!pattern) return undefined;
  const { canvas, pen } = square(SIZE);
  // Paper goes under the ground colour because that is only partly opaque; the tile itself must
  // not let anything through.
  pen.fillStyle = token('--paper');
  pen.fillRect(0, 0, SIZE, SIZE);
  pen.globalAlpha = pattern.alpha;
  pen.fillStyle = token(pattern.ground);
  pen.fillRect(0, 0, SIZE, SIZE);
  // Back to full strength, or the lines of the pattern would be as faint as the ground.
  pen.globalAlpha = 1;
  pattern.draw(pen);
  const texture = new CanvasTexture(canvas);
  // Surfaces use coordinates beyond 1, and without repeating the edge of the tile would be smeared
  // over them.
  texture.wrapS = RepeatWrapping;
  texture.wrapT = RepeatWrapping;
  // Canvas colours are sRGB; without this three would take them as linear and show them too pale.
  texture.colorSpace = SRGBColorSpace;
  texture.anisotropy = 4;
  return texture;
}

/** The letter of a wall, or the mark of the north in its ring. */
export function textSprite(text: string, isCompass: boolean): Sprite {
  const { canvas, pen } = square(128);
  const font = token('--font') || 'sans-serif';
  pen.textAlign = 'center';
  pen.textBaseline = 'middle';
  if (isCompass) {
    pen.beginPath();
    // The ring reaches 56 + 3 = 59 px from the centre, within the 64 px at hand.
    pen.arc(64, 64, 56, 0, 2 * Math.PI);
    pen.fillStyle = token('--panel');
    pen.fill();
    pen.lineWidth = 6;
    pen.strokeStyle = token('--rooms-clash');
    pen.stroke();
  } else {
    // The font has to be set before the stroke too. The stroke makes a rim of 12 px around the
    // letter, and the fill has to follow it to stay on top.
    pen.font = `700 80px ${font}`;
    pen.lineWidth = 24;
    pen.lineJoin = 'round';
    pen.strokeStyle = token('--canvas');
    pen.strokeText(text, 64, 68);
  }
  pen.font = `700 ${isCompass ? 60 : 80}px ${font}`;
  pen.fillStyle = token(isCompass ? '--rooms-clash' : '--text');
  pen.fillText(text, 64, 68);
  const texture = new CanvasTexture(canvas);
  texture.colorSpace = SRGBColorSpace;
  // Without the depth test no wall in front hides the letter; whether it is shown is decided by
  // `isSeen`.
  const sprite = new Sprite(new SpriteMaterial({ map: texture, depthTest: false }));
  // Drawn after the faces, which keep the default order of 0.
  sprite.renderOrder = 20;
  return sprite;
}

function square(size: number): { canvas: HTMLCanvasElement; pen: Pen } {
  const canvas = document.createElement('canvas');
  canvas.width = size;
  canvas.height = size;
  return { canvas, pen: canvas.getContext('2d')! };
}
