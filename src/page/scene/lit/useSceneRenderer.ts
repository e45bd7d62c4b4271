import { type RefObject, useEffect, useState } from 'react';
import type { SceneDescription } from '../../../core/scene/sceneDescription.ts';
import type { FrameSize } from '../useFrameSize.ts';
import type { SceneRenderer, SceneRendererOptions } from './SceneRenderer.ts';
import { type LiveRenderer, pixelRatio, pixels, useRenderer } from './useRenderer.ts';

/** Time for which the old picture stays while the object is being changed, ms. */
const SETTLED_MS = 250;
/** Height of a name, px of the screen. */
const VIEWER_LABEL_PX = 22;

/** Options for a view that fills its part of the dark window. */
function onScreen(size: FrameSize): SceneRendererOptions {
  return { ...pixels(size), labelPx: VIEWER_LABEL_PX * pixelRatio(), shadow: 2048, fill: true, dark: true };
}

/** A renderer for the scene, whose canvas stands in the frame. */
export function useSceneRenderer(
  frame: RefObject<HTMLElement | null>,
  scene: SceneDescription,
  size: FrameSize,
  optionsFor = onScreen,
): LiveRenderer<SceneRenderer> {
  const [settled, setSettled] = useState(scene);
  useEffect(() => {
    const timer = setTimeout(() => setSettled(scene), SETTLED_MS);
    return () => clearTimeout(timer);
  }, [scene]);
  return useRenderer(frame, size.width > 0, settled, async (subject) => {
    const { SceneRenderer } = await import('./SceneRenderer.ts');
    const renderer = new SceneRenderer(subject, optionsFor(size));
    // What it has prepared would hold up its first picture, and the page with it.
    await renderer.finish();
    return renderer;
  });
}
