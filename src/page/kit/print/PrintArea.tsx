import { type ReactNode, Suspense, useLayoutEffect, useState } from 'react';
import { createPortal } from 'react-dom';
import { ErrorBoundary } from '../ErrorBoundary.tsx';
import './print.css';
import { BROKEN, PRINT_AREA, printout } from './printWhenReady.ts';

/** Where documents are drawn for printing. Stands once in the page, among what its documents need to know. */
export function PrintArea() {
  const wanted = printout.use();
  const [area] = useState(makeArea);
  useLayoutEffect(() => {
    // In front of the page's own root: of equal ids the first one counts, also where it is hidden.
    document.body.prepend(area);
    return () => area.remove();
  }, [area]);
  return createPortal(wanted && <Printed key={wanted.id} {...wanted} />, area);
}

function makeArea(): HTMLElement {
  const area = document.createElement('div');
  area.id = PRINT_AREA;
  area.className = BESIDE_WINDOW;
  area.inert = true;
  return area;
}

function Printed({ title, content }: { title: string; content: ReactNode }) {
  useLayoutEffect(() => {
    const before = document.title;
    document.title = title;
    return () => {
      document.title = before;
    };
  }, [title]);
  return (
    <ErrorBoundary instead={() => <p {...{ [BROKEN]: true }} />}>
      <Suspense fallback={<p aria-busy="true" />}>{content}</Suspense>
    </ErrorBoundary>
  );
}

const BESIDE_WINDOW = 'paper beside-window';

/** Lays a document out as on paper where nobody sees it, so that it can be measured. */
export function BesideWindow({ children }: { children: ReactNode }) {
  return (
    <div className={BESIDE_WINDOW} inert>
      {children}
    </div>
  );
}
