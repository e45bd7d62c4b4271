// Pictures drawn since the page was opened: two sheets with the same one share it.
import { memoByRef } from '../../../core/memo.ts';
import type { SceneDescription } from '../../../core/scene/sceneDescription.ts';
import { type ImageSize, renderSceneImage, type SceneImageData } from './renderSceneImage.ts';
import { frameScene, type SceneLook } from './sceneFrame.ts';

const KEPT = 12;
/** Pictures that were drawn, the oldest first. */
const sceneImageCache = new Map<string, SceneImageData>();
const waiting = new Map<string, Promise<SceneImageData | undefined>>();

/** Numbers of the scenes seen last by their texts, which are long: equal scenes have one. */
const numbers = new Map<string, number>();
let lastNumber = 0;

const numberOf = memoByRef((scene: SceneDescription): number => {
  const text = JSON.stringify(scene);
  const number = numbers.get(text) ?? ++lastNumber;
  numbers.set(text, number);
  dropOldest(numbers);
  return number;
});

export function sceneImageKey(
  scene: SceneDescription,
  { width, height }: ImageSize,
  look?: SceneLook,
): string {
  return `${numberOf(scene)} ${width} ${height} ${JSON.stringify(look ?? null)}`;
}

/** The picture of a scene; nothing while it is not drawn yet. */
export function knownSceneImage(key: string): SceneImageData | undefined {
  return sceneImageCache.get(key);
}

const sizes = new Map<string, ImageSize | undefined>();

/**
 * The size of a picture. It is known before the picture is drawn, so that pages are counted right at once. Nothing:
 * there is nothing to draw.
 */
export function sceneImageSize(
  key: string,
  scene: SceneDescription,
  size: ImageSize,
  look?: SceneLook,
): ImageSize | undefined {
  if (!sizes.has(key)) {
    const frame = frameScene(scene, size, look);
    sizes.set(key, frame && { width: size.width, height: frame.height });
    dropOldest(sizes);
  }
  return sizes.get(key);
}

/** Draws the picture of a scene; nothing where it cannot be drawn. */
export function sceneImage(
  key: string,
  scene: SceneDescription,
  size: ImageSize,
  look?: SceneLook,
): Promise<SceneImageData | undefined> {
  const known = sceneImageCache.get(key);
  if (known) return Promise.resolve(known);
  const image =
    waiting.get(key) ??
    renderSceneImage(scene, size, look).then((result) => {
      waiting.delete(key);
      // What failed once, as after a sleep of the computer, may go well the next time.
      if (result) remember(key, result);
      return result;
    });
  waiting.set(key, image);
  return image;
}

function remember(key: string, image: SceneImageData): void {
  sceneImageCache.set(key, image);
  dropOldest(sceneImageCache);
}

function dropOldest(kept: Map<string, unknown>): void {
  if (kept.size > KEPT) kept.delete(kept.keys().next().value!);
}
