import { Tooltip } from '@base-ui/react/tooltip';
import { useEffect, useState } from 'react';
import styles from './Tips.module.css';

const DELAY_MS = 450;
/** Moving on from one tip to the next shows it at once. */
const WARM_MS = 400;

/** Shows the tooltip of whatever the pointer rests on or the keyboard has reached; one for the whole page. */
export function Tips() {
  const [tip, setTip] = useState<{ anchor: Element; text: string }>();
  useEffect(() => {
    let anchor: Element | null = null;
    let timer = 0;
    let closedAt = -WARM_MS;

    const open = (next: Element | null, delay: number) => {
      if (next === anchor) return;
      clearTimeout(timer);
      if (anchor) closedAt = performance.now();
      anchor = next;
      setTip(undefined);
      if (!next) return;
      timer = window.setTimeout(
        () => {
          const text = next.isConnected ? next.getAttribute('data-tip') : null;
          if (text) setTip({ anchor: next, text });
        },
        performance.now() - closedAt < WARM_MS ? 0 : delay,
      );
    };
    const owner = (event: Event) => (event.target as Element).closest?.('[data-tip]') ?? null;
    const point = (event: PointerEvent) => event.buttons === 0 && open(owner(event), DELAY_MS);
    const focus = (event: FocusEvent) =>
      (event.target as Element).matches(':focus-visible:not(input, textarea, select)') &&
      open(owner(event), DELAY_MS);
    const close = () => {
      closedAt = -WARM_MS;
      clearTimeout(timer);
      setTip(undefined);
    };
    const leave = () => open(null, 0);
    // What comes under a resting pointer with a new screen was not asked about.
    const slide = (event: Event) => owner(event) !== anchor && leave();

    const listeners = new AbortController();
    const options = { signal: listeners.signal, capture: true, passive: true };
    document.addEventListener('pointermove', point, options);
    document.addEventListener('pointerover', slide, options);
    document.documentElement.addEventListener('pointerleave', leave, { signal: listeners.signal });
    document.addEventListener('focusin', focus, options);
    document.addEventListener('focusout', leave, options);
    for (const type of ['pointerdown', 'keydown', 'wheel', 'scroll']) {
      document.addEventListener(type, close, options);
    }
    return () => {
      listeners.abort();
      clearTimeout(timer);
    };
  }, []);

  if (!tip) return null;
  return (
    <Tooltip.Root open disableHoverablePopup>
      <Tooltip.Portal>
        <Tooltip.Positioner className={styles.positioner} anchor={tip.anchor} side="bottom" sideOffset={6}>
          <Tooltip.Popup className={styles.tip}>{tip.text}</Tooltip.Popup>
        </Tooltip.Positioner>
      </Tooltip.Portal>
    </Tooltip.Root>
  );
}
