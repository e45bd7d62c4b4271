import '@fontsource/pt-serif/400.css';
import { type CSSProperties, useEffect, useState } from 'react';
import { Note } from '../Note.tsx';

const DRAWN_MS = 1000;

/** For the gallery: a document that is hard to print. Its last sheet is made late, and brings a picture. */
export function SamplePrintout() {
  const [isDrawn, setDrawn] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setDrawn(true), DRAWN_MS);
    return () => clearTimeout(timer);
  }, []);
  return (
    <>
      <Sheet page="a4" width="210mm" height="297mm">
        <h2 style={{ fontFamily: 'PT Serif' }}>Склад фруктов «Кубань»</h2>
        <Note kind="warn">Дверь выше камеры: 3,2 м при высоте 3 м.</Note>
      </Sheet>
      <Sheet page="a4-wide" width="297mm" height="210mm">
        <h2>Раскрой панелей</h2>
      </Sheet>
      <div aria-busy={!isDrawn}>
        {isDrawn && (
          <Sheet page="a3-wide" width="420mm" height="297mm">
            <h2>План склада</h2>
            <img alt="План" loading="lazy" src={PLAN} />
          </Sheet>
        )}
      </div>
    </>
  );
}

/** A page whose frame touches the edges of the paper. */
function Sheet({ children, ...size }: CSSProperties & { children: React.ReactNode }) {
  return (
    <section
      style={{ ...size, padding: '20mm', border: '1mm solid', breakAfter: 'page', overflow: 'hidden' }}
    >
      {children}
    </section>
  );
}

const PLAN = `data:image/svg+xml,${encodeURIComponent(
  '<svg xmlns="http://www.w3.org/2000/svg" width="900" height="600"><rect width="900" height="600" fill="#4fb3ea"/></svg>',
)}`;
