// Still pictures of a scene. They are drawn one after another while the page is idle, each once: the graphics card has
// few contexts to give, and a picture takes a second; without a graphics card several, in which the page stays alive.
import type { SceneDescription } from '../../../core/scene/sceneDescription.ts';
import { dataUrlOf } from '../../kit/dataUrl.ts';
import { LABEL_FONTS } from './labelText.ts';
import type { SceneLook } from './sceneFrame.ts';

export interface SceneImageData {
  /** The picture itself, as a data URL. */
  url: string;
  width: number;
  height: number;
}

export interface ImageSize {
  width: number;
  /** Largest height: a low object gets a lower picture. */
  height: number;
}

let queue: Promise<unknown> = Promise.resolve();

/** A picture of the scene; nothing where there is no page or no WebGL. */
export function renderSceneImage(
  scene: SceneDescription,
  size: ImageSize,
  look?: SceneLook,
  type = 'image/png',
): Promise<SceneImageData | undefined> {
  const image = queue.then(() => draw(scene, size, look, type)).catch(() => undefined);
  queue = image;
  return image;
}

async function draw(scene: SceneDescription, size: ImageSize, look: SceneLook | undefined, type: string) {
  if (typeof document === 'undefined') return undefined;
  const font = getComputedStyle(document.documentElement).getPropertyValue('--font') || 'sans-serif';
  const [{ SceneRenderer }] = await Promise.all([
    import('./SceneRenderer.ts'),
    document.fonts.load(`${LABEL_FONTS.weight} ${LABEL_FONTS.title}px ${font}`, 'Камера 1'),
  ]);
  await idle();
  const renderer = new SceneRenderer(scene, size);
  try {
    await renderer.finish();
    const drawn = renderer.render(look);
    if (!(await renderer.finish())) return undefined;
    const file = await new Promise<Blob | null>((resolve) => renderer.canvas.toBlob(resolve, type, 0.86));
    return { url: await dataUrlOf(file!), ...drawn };
  } finally {
    renderer.dispose();
  }
}

function idle(): Promise<void> {
  return new Promise((resolve) => {
    if ('requestIdleCallback' in window) requestIdleCallback(() => resolve(), { timeout: 500 });
    else setTimeout(resolve);
  });
}
