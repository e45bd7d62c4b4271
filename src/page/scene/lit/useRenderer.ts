import { type RefObject, useEffect, useRef, useState } from 'react';
import type { FrameSize } from '../useFrameSize.ts';

/** Draws into a canvas of its own. */
export interface CanvasRenderer {
  canvas: HTMLCanvasElement;
  dispose: () => void;
}

export interface LiveRenderer<Renderer> {
  /** The renderer; absent until the first picture can be drawn. */
  renderer: Renderer | undefined;
  /** There is no WebGL here, or no more. */
  hasFailed: boolean;
}

/**
 * A renderer whose canvas stands in the frame, made anew for another subject. A context that was lost, as after a
 * sleep of the computer, is replaced once.
 */
export function useRenderer<Renderer extends CanvasRenderer, Subject>(
  frame: RefObject<HTMLElement | null>,
  isReady: boolean,
  subject: Subject,
  make: (subject: Subject) => Promise<Renderer>,
): LiveRenderer<Renderer> {
  const [renderer, setRenderer] = useState<Renderer>();
  const [lost, setLost] = useState(0);
  const [hasFailed, setFailed] = useState(false);
  const latest = useRef(make);
  latest.current = make;
  /** Gives up the renderer that is shown: it stays until the next one can take its place. */
  const giveUp = useRef(() => {});
  useEffect(() => () => giveUp.current(), []);
  useEffect(() => {
    if (!isReady) return;
    if (lost > 1) {
      setFailed(true);
      return;
    }
    let isWanted = true;
    const loseContext = (event: Event) => {
      event.preventDefault();
      setLost((times) => times + 1);
    };
    latest.current(subject).then(
      (made) => {
        if (!isWanted) return made.dispose();
        giveUp.current();
        giveUp.current = () => {
          made.canvas.removeEventListener('webglcontextlost', loseContext);
          made.canvas.remove();
          made.dispose();
        };
        made.canvas.addEventListener('webglcontextlost', loseContext);
        frame.current!.append(made.canvas);
        setRenderer(made);
      },
      () => isWanted && setFailed(true),
    );
    return () => {
      isWanted = false;
    };
  }, [frame, isReady, subject, lost]);
  return { renderer, hasFailed };
}

/** Pixels of a canvas for one of the page. */
export function pixelRatio(): number {
  return Math.min(2, window.devicePixelRatio || 1);
}

export function pixels({ width, height }: FrameSize): FrameSize {
  const ratio = pixelRatio();
  return { width: Math.round(width * ratio), height: Math.round(height * ratio) };
}
