// The one way to paper. A document is drawn beside the window, and goes there when it is whole.
//
//   printWhenReady({ title: 'Смета', content: <EstimatePrint … />, save: () => savePdfToKpFolder(…) })
//
// A sheet names its paper (`page: a3-wide`, see `print.css`). What is still being made, such as a picture or the
// pages of a long text, carries `aria-busy="true"` from its first drawing on: printing waits for it.
import type { ReactNode } from 'react';
import { tell } from '../ask.tsx';
import { say } from '../notice.ts';
import { pageState } from '../pageState.ts';
import { pause } from '../pause.ts';

export interface Printout {
  /** Title of the window while it prints: the print dialog proposes it as a file name. */
  title: string;
  content: ReactNode;
  /** Tried before the print dialog; true when nothing is left to print. */
  save?: () => Promise<boolean>;
}

/** Where `PrintArea` draws the document. */
export const PRINT_AREA = 'print-area';
/** Marks a document that could not be drawn. */
export const BROKEN = 'data-broken';
/** Marks the area once its document is whole. What comes later, such as a picture, must not change it any more. */
export const WHOLE = 'data-whole';

/** The document on its way to paper; each has an id of its own. */
export const printout = pageState<(Printout & { id: number }) | undefined>(undefined);

const NOTICE_AFTER_MS = 600;
const NOTICE_AGAIN_MS = 3000;
/** A font or a picture that has not come by then is missing on paper. */
const LOADED_MS = 8000;
/** A document that is not whole by then is not printed: its page numbers would be wrong. */
const READY_MS = 60_000;
const LOOK_MS = 50;

let count = 0;
/** A document is being prepared. Another call then does nothing: a button is easily pressed twice. */
let isPreparing = false;

/** Done when the document is saved, or the print dialog closed. */
export async function printWhenReady(wanted: Printout): Promise<void> {
  if (isPreparing) return;
  isPreparing = true;
  const id = ++count;
  printArea()?.removeAttribute(WHOLE);
  printout.set({ ...wanted, id });
  try {
    const isWaiting = await waitsForDialog(wanted).finally(() => {
      isPreparing = false;
    });
    if (isWaiting) await openDialog();
  } finally {
    // A browser that does not say when its dialog closed leaves the last document to the next one.
    if (printout.get()?.id === id) printout.set(undefined);
  }
}

/** Whether the document is whole and still has to be printed. */
async function waitsForDialog({ save }: Printout): Promise<boolean> {
  if (await becomesReady().finally(tellOfWaiting())) {
    printArea()!.setAttribute(WHOLE, '');
    return !(await save?.());
  }
  tell('Документ не удалось подготовить к печати.');
  return false;
}

/**
 * Whether the document is whole in time. Timers, since a minimised window draws no frames. What has just been made
 * may bring new fonts and pictures: then it is looked at once more.
 */
async function becomesReady(): Promise<boolean> {
  const latest = performance.now() + READY_MS;
  const known = new Set<HTMLImageElement>();
  while (performance.now() < latest) {
    await pause(LOOK_MS);
    const area = printArea();
    if (area?.querySelector(`[${BROKEN}]`)) return false;
    if (!area || area.querySelector('[aria-busy=true]')) continue;
    const pictures = [...area.querySelectorAll('img')].filter((picture) => !known.has(picture));
    area.getBoundingClientRect(); // fonts are fetched once a text is laid out with them
    if (pictures.length === 0 && document.fonts.status === 'loaded') return true;
    await Promise.race([Promise.all([document.fonts.ready, ...pictures.map(decoded)]), pause(LOADED_MS)]);
    for (const picture of pictures) known.add(picture);
  }
  return false;
}

/** Nothing while the page itself is not drawn yet. */
function printArea(): HTMLElement | null {
  return document.getElementById(PRINT_AREA);
}

async function decoded(picture: HTMLImageElement): Promise<void> {
  picture.loading = 'eager';
  await picture.decode().catch(() => {}); // a damaged one stays empty, as on the screen
}

/** The document stays until "afterprint": the dialog draws it anew for each of its settings. */
function openDialog(): Promise<void> {
  return new Promise((closed) => {
    window.addEventListener('afterprint', () => closed(), { once: true });
    window.print();
  });
}

/** Says that it takes a while, for as long as it does; gives the way to end that. */
function tellOfWaiting(): () => void {
  const tellNow = () => {
    say('Готовлю документ к печати…');
    timer = setTimeout(tellNow, NOTICE_AGAIN_MS);
  };
  let timer = setTimeout(tellNow, NOTICE_AFTER_MS);
  return () => clearTimeout(timer);
}
