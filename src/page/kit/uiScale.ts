// The scale of the whole interface: the engineer's choice, or one that suits the window.
import { useCallback, useEffect, useLayoutEffect, useState } from 'react';
import { clamp } from '../../core/text/numbers.ts';
import { readText, writeText } from './browserStorage.ts';

export const UI_SCALE_KEY = 'nivalo-calc:ui-scale';
export const UI_SCALE_EVENT = 'kelvora:ui-scale';
/** What the settings offer beside "auto". */
export const UI_SCALE_STEPS = [0.8, 0.9, 1, 1.1, 1.25, 1.4, 1.6, 1.8, 2] as const;

export type UiScaleSetting = 'auto' | number;

/** The scale for a window: 1 up to full HD, then growing with the window. */
export function autoUiScale(width: number, height: number): number {
  if (!(width > 0 && height > 0)) return 1;
  // 110 px of the height belong to the window's frame and the header, which do not grow.
  const fit = Math.min(width / 2200, Math.max(1, height - 110) / (1240 - 110));
  return Math.round(clamp(fit, 1, 2.2) * 20) / 20;
}

export function readUiScale(): UiScaleSetting {
  const scale = Number(readText(UI_SCALE_KEY));
  return scale >= 0.5 && scale <= 3 ? scale : 'auto';
}

export function applyUiScale(scale: number): void {
  const { style } = document.documentElement;
  style.setProperty('--z', String(scale));
  style.zoom = String(scale);
}

/** How much larger the page is shown than it is laid out: pointer travel is divided by it. */
export function documentZoom(): number {
  return Number(document.documentElement.style.zoom) || 1;
}

export interface UiScale {
  setting: UiScaleSetting;
  /** The scale in force. */
  scale: number;
  /** What "auto" gives in this window. */
  auto: number;
  set: (setting: UiScaleSetting) => void;
}

/** Keeps the page at its scale. Several parts of the page may use it at once, they follow each other. */
export function useUiScale(): UiScale {
  const [setting, setSetting] = useState(readUiScale);
  const [auto, setAuto] = useState(windowScale);
  const scale = setting === 'auto' ? auto : setting;

  useEffect(() => {
    const resized = () => setAuto(windowScale());
    const chosen = (event: Event) =>
      setSetting(event instanceof CustomEvent && event.detail ? event.detail : readUiScale());
    window.addEventListener('resize', resized);
    window.addEventListener(UI_SCALE_EVENT, chosen);
    return () => {
      window.removeEventListener('resize', resized);
      window.removeEventListener(UI_SCALE_EVENT, chosen);
    };
  }, []);

  // Before the first picture, which would jump else.
  useLayoutEffect(() => {
    applyUiScale(scale);
    const toPaper = () => applyUiScale(1);
    const toScreen = () => applyUiScale(scale);
    window.addEventListener('beforeprint', toPaper);
    window.addEventListener('afterprint', toScreen);
    return () => {
      window.removeEventListener('beforeprint', toPaper);
      window.removeEventListener('afterprint', toScreen);
    };
  }, [scale]);

  const set = useCallback((value: UiScaleSetting) => {
    writeText(UI_SCALE_KEY, String(value));
    // The event carries the choice, which holds for this page also when it could not be stored.
    window.dispatchEvent(new CustomEvent(UI_SCALE_EVENT, { detail: value }));
  }, []);
  return { setting, scale, auto, set };
}

function windowScale(): number {
  return autoUiScale(window.outerWidth || window.innerWidth, window.outerHeight || window.innerHeight);
}
