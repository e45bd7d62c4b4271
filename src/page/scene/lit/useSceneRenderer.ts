import { type RefObject, useEffect, useState } from 'react';
import type { SceneDescription } from '../../../core/scene/sceneDescription.ts';
import type { FrameSize } from '../useFrameSize.ts';
import type { SceneRenderer, SceneRendererOptions } from './SceneRenderer.ts';

/** While the object is being changed its old picture stays, ms. */
const SETTLED_MS = 250;
/** Height of a name, px of the screen. */
const LABEL_PX = 22;

export interface LiveRenderer {
  /** Absent until the first picture can be drawn. */
  renderer: SceneRenderer | undefined;
  /** There is no WebGL here, or no more. */
  hasFailed: boolean;
}

/** For a view that fills its part of the dark window. */
function onScreen(size: FrameSize): SceneRendererOptions {
  return { ...pixels(size), labelPx: LABEL_PX * pixelRatio(), shadow: 2048, fill: true, dark: true };
}

/** A renderer for the scene, whose canvas stands in the frame. A context that was lost is replaced once. */
export function useSceneRenderer(
  frame: RefObject<HTMLElement | null>,
  scene: SceneDescription,
  size: FrameSize,
  optionsFor = onScreen,
): LiveRenderer {
  const [settled, setSettled] = useState(scene);
  const [renderer, setRenderer] = useState<SceneRenderer>();
  const [lost, setLost] = useState(0);
  const [hasFailed, setFailed] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setSettled(scene), SETTLED_MS);
    return () => clearTimeout(timer);
  }, [scene]);

  const hasSize = size.width > 0;
  useEffect(() => {
    if (!hasSize) return;
    if (lost > 1) {
      setFailed(true);
      return;
    }
    let made: SceneRenderer | undefined;
    let isWanted = true;
    const fail = () => isWanted && setFailed(true);
    const loseContext = (event: Event) => {
      event.preventDefault();
      setLost((times) => times + 1);
    };
    import('./SceneRenderer.ts')
      .then(({ SceneRenderer }) => {
        if (!isWanted) return;
        made = new SceneRenderer(settled, optionsFor(size));
        made.canvas.addEventListener('webglcontextlost', loseContext);
        frame.current!.append(made.canvas);
        setRenderer(made);
      })
      .catch(fail);
    return () => {
      isWanted = false;
      made?.canvas.removeEventListener('webglcontextlost', loseContext);
      made?.canvas.remove();
      made?.dispose();
    };
  }, [frame, settled, hasSize, lost]);
  return { renderer, hasFailed };
}

export function pixelRatio(): number {
  return Math.min(2, window.devicePixelRatio || 1);
}

export function pixels({ width, height }: FrameSize): FrameSize {
  const ratio = pixelRatio();
  return { width: Math.round(width * ratio), height: Math.round(height * ratio) };
}
