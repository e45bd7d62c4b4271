import { useLayoutEffect, useRef } from 'react';
import type { CuttingNotes } from '../../../core/proposal/content/cuttingNotes.ts';
import type { WorkingChamber } from '../../../core/records.ts';
import { typographyRu } from '../../../core/text/typography.ts';
import { CuttingElevation } from '../../drawings/panels/CuttingElevation.tsx';
import { cuttingPicture } from '../../drawings/panels/cuttingPicture.ts';
import { WallKeyScheme } from '../../drawings/panels/WallKeyScheme.tsx';
import { PX_PER_MM } from './gostPaper.ts';
import styles from './tkp.module.css';

export interface CuttingProps {
  cut: CuttingNotes;
  /** All rooms: the key shows the neighbours. */
  chambers: readonly WorkingChamber[];
  text: string;
}

const COLUMNS = { least: 3, most: 8 };
/** Of a page, with room for a heading, the text and the caption. */
const MOST_HIGH = 215 * PX_PER_MM;

/** The surfaces of a room cut into panels, in as few columns as a page allows. */
export function Cutting({ cut: { chamber, draw }, chambers, text }: CuttingProps) {
  const grid = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => fitColumns(grid.current!));
  return (
    <>
      <div ref={grid} className={styles.cutting}>
        {draw.map((surface) => (
          <div key={surface.title} data-columns={cuttingPicture(surface).columns}>
            <CuttingElevation surface={surface} />
          </div>
        ))}
        <figure className="kpd-elev">
          <figcaption>
            <b>Схема стен (вид сверху)</b>
          </figcaption>
          <WallKeyScheme chambers={chambers} id={chamber.id} />
        </figure>
      </div>
      <p className={styles.tableNote}>{typographyRu(text)}</p>
    </>
  );
}

/** A long wall takes several columns, so that its figures can be read. */
function fitColumns(grid: HTMLElement): void {
  const drawings = [...grid.querySelectorAll<HTMLElement>('[data-columns]')];
  for (let columns = COLUMNS.least; columns <= COLUMNS.most; columns++) {
    grid.style.setProperty('--columns', String(columns));
    for (const { style, dataset } of drawings) {
      style.gridColumnEnd = `span ${Math.min(columns, Number(dataset.columns))}`;
    }
    if (grid.offsetHeight <= MOST_HIGH) break;
  }
}
