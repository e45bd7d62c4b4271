import { Questions } from './ask.tsx';
import { PrintArea } from './print/PrintArea.tsx';
import { Tips } from './Tips.tsx';

/**
 * What the kit shows over the page by itself: tooltips, the questions of `ask` and `tell`, and beside it
 * what is being printed. Stands once.
 */
export function Overlays() {
  return (
    <>
      <Questions />
      <Tips />
      <PrintArea />
    </>
  );
}
