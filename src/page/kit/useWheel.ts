import { useEffect, useRef } from 'react';
import { pointIn } from './gestures.ts';

/** Gives the wheel over a drawing to it, with the pointer's place in the frame, instead of to the page. */
export function useWheel(
  frame: { current: HTMLElement | null },
  onTurn: (event: WheelEvent, at: { x: number; y: number }) => void,
): void {
  const latest = useRef(onTurn);
  latest.current = onTurn;
  useEffect(() => {
    const element = frame.current!;
    // React's own wheel listeners cannot stop the page from scrolling.
    const turn = (event: WheelEvent) => {
      event.preventDefault();
      latest.current(event, pointIn(element, event));
    };
    element.addEventListener('wheel', turn, { passive: false });
    return () => element.removeEventListener('wheel', turn);
  }, [frame]);
}
