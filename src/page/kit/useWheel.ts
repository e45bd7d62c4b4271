import { useEffect, useRef } from 'react';
import { pointIn } from './gestures.ts';

/**
 * Gives the wheel over a drawing to it, with the pointer's place in the frame, instead of to the page; only those
 * turns that are the drawing's, where `isOurs` tells.
 */
export function useWheel(
  frame: { current: HTMLElement | null },
  onTurn: (event: WheelEvent, at: { x: number; y: number }) => void,
  isOurs: (event: WheelEvent) => boolean = () => true,
): void {
  const latest = useRef({ onTurn, isOurs });
  latest.current = { onTurn, isOurs };
  useEffect(() => {
    const element = frame.current!;
    // React's own wheel listeners cannot stop the page from scrolling.
    const turn = (event: WheelEvent) => {
      if (!latest.current.isOurs(event)) return;
      event.preventDefault();
      latest.current.onTurn(event, pointIn(element, event));
    };
    element.addEventListener('wheel', turn, { passive: false });
    return () => element.removeEventListener('wheel', turn);
  }, [frame]);
}
