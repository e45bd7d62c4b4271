import { useState } from 'react';
import { readText, writeText } from '../kit/browserStorage.ts';

const KEY = 'kelvora:assistant-width';

/** The width of the panel, px; nothing for the width that it has by itself. */
export function usePanelWidth(): [width: number | undefined, set: (width: number | undefined) => void] {
  const [width, setWidth] = useState(() => Number(readText(KEY)) || undefined);
  const set = (next: number | undefined) => {
    writeText(KEY, next ? String(next) : '');
    setWidth(next);
  };
  return [width, set];
}
