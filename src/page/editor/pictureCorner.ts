// The list of layers lies over the upper left corner of every picture. What is fitted into the picture can keep
// clear of it.
import { createContext, type RefObject, useEffect, useState } from 'react';

/** Width and height of the covered corner, px. */
export interface Corner {
  w: number;
  h: number;
}

const NOTHING: Corner = { w: 0, h: 0 };

export const PictureCorner = createContext(NOTHING);

/** How far the element reaches from the upper left corner of the picture around it. */
export function useCorner(element: RefObject<HTMLElement | null>): Corner {
  const [corner, setCorner] = useState(NOTHING);
  useEffect(() => {
    const list = element.current;
    if (!list) return;
    const measure = () => {
      const { offsetLeft, offsetTop, offsetWidth, offsetHeight } = list;
      setCorner(offsetHeight ? { w: offsetLeft + offsetWidth, h: offsetTop + offsetHeight } : NOTHING);
    };
    const resized = new ResizeObserver(measure);
    resized.observe(list);
    return () => resized.disconnect();
  }, [element]);
  return corner;
}
