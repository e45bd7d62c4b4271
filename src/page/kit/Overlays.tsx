import { Questions } from './ask.tsx';
import { Tips } from './Tips.tsx';

/** What the kit shows over the page by itself: tooltips, and the questions of `ask` and `tell`. Stands once. */
export function Overlays() {
  return (
    <>
      <Questions />
      <Tips />
    </>
  );
}
