import { useLayoutEffect, useRef } from 'react';
import type { CuttingNotes } from '../../../core/proposal/content/cuttingNotes.ts';
import { typographyRu } from '../../../core/text/typography.ts';
import { PanelElevation } from '../../drawings/panels/PanelElevation.tsx';
import styles from './tkp.module.css';

const COLUMNS = { least: 3, most: 8 };

/** The surfaces of a room cut into panels, in as few columns as their place on the page allows. */
export function Cutting({ cut: { draw }, text }: { cut: CuttingNotes; text: string }) {
  const grid = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    const { style } = grid.current!;
    for (let columns = COLUMNS.least; columns <= COLUMNS.most; columns++) {
      style.setProperty('--columns', String(columns));
      if (grid.current!.scrollHeight <= grid.current!.clientHeight + 1) break;
    }
  });
  return (
    <>
      <div ref={grid} className={styles.cutting}>
        {draw.map((surface) => (
          <PanelElevation key={surface.title} surface={surface} />
        ))}
      </div>
      <p className={styles.tableNote}>{typographyRu(text)}</p>
    </>
  );
}
