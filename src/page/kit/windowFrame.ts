// The desktop window around the page: whether there is one, and the colour of its title bar.
import { type RefObject, useEffect } from 'react';

/** The window's title bar takes no lower header than this. */
const MIN_HEADER_PX = 28;

let asked: Promise<boolean> | undefined;

/** Whether the page stands in the program's own window. Asked once; without an answer it does not. */
export function isDesktop(): Promise<boolean> {
  asked ??= fetch('/api/projects/app')
    .then((answer) => answer.json())
    .then((app: { desktop?: unknown }) => app.desktop === true)
    .catch(() => false);
  return asked;
}

/** Paints the window's title bar like the page's header, and follows it. */
export function useTitleBarColor(header: RefObject<HTMLElement | null>): void {
  useEffect(() => {
    const element = header.current!;
    let sent = '';
    const paint = () => {
      const color = cssColorToHex(getComputedStyle(element).backgroundColor);
      const height = Math.round(element.getBoundingClientRect().height);
      const body = JSON.stringify({ color, height });
      if (!color || height < MIN_HEADER_PX || body === sent) return;
      sent = body;
      fetch('/api/projects/app/titlebar', {
        method: 'POST',
        headers: { 'content-type': 'application/json' },
        body,
      }).catch(() => {}); // the title bar then keeps its colour
    };
    const resized = new ResizeObserver(paint); // calls at once, too
    let shown = true;
    isDesktop().then((desktop) => {
      if (desktop && shown) resized.observe(element);
    });
    return () => {
      shown = false;
      resized.disconnect();
    };
  }, [header]);
}

/** "#0d1014" for a colour as browsers compute plain ones, "rgb(13, 16, 20)"; nothing for other notations. */
export function cssColorToHex(colour: string): string | undefined {
  const channels = /^rgba?\((\d+)[,\s]+(\d+)[,\s]+(\d+)/.exec(colour)?.slice(1);
  return channels && `#${channels.map((channel) => Number(channel).toString(16).padStart(2, '0')).join('')}`;
}
