import { type RefObject, useLayoutEffect, useState } from 'react';

export interface FrameSize {
  width: number;
  height: number;
}

/** Frames that are only opening or closing do not count, px. */
const LEAST = 50;

/** Follows the size of the element that a picture is drawn for; `first` counts until it is known. */
export function useFrameSize(frame: RefObject<HTMLElement | null>, first: FrameSize): FrameSize {
  const [size, setSize] = useState(first);
  useLayoutEffect(() => {
    const element = frame.current;
    if (!element) return;
    const measure = () => {
      const { offsetWidth: width, offsetHeight: height } = element;
      if (width > LEAST && height > LEAST) setSize({ width, height });
    };
    measure(); // of what lies beside the window, the observer tells nothing
    const resized = new ResizeObserver(measure);
    resized.observe(element);
    return () => resized.disconnect();
  }, [frame]);
  return size;
}
