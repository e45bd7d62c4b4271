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
/** Largest height on a page, with room for a heading, the text and the caption; and where two rooms share it. */
const MOST_HIGH = 215 * PX_PER_MM;
const HALF_HIGH = 108 * PX_PER_MM;

/** The surfaces of a room cut into panels, in as few columns as a page allows, or in one more to share it. */
export function Cutting({ cut, chambers, text }: CuttingProps) {
  const { chamber, draw } = cut;
  const grid = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => fitColumns(grid.current!, cut), [cut]);
  return (
    <>
      <div ref={grid} className={styles.cutting}>
        {draw.map((surface) => (
          <div key={surface.title} data-columns={cuttingPicture(surface).columns}>
            <CuttingElevation surface={surface} />
          </div>
        ))}
        <WallKeyScheme chambers={chambers} id={chamber.id} />
      </div>
      <p className={styles.tableNote}>{typographyRu(text)}</p>
    </>
  );
}

/** Columns of the drawings, found where the room is measured: on its page it stands in the same ones. */
const fitted = new WeakMap<CuttingNotes, number>();

function fitColumns(grid: HTMLElement, cut: CuttingNotes): void {
  const columns = fitted.get(cut) ?? columnsOf(grid);
  fitted.set(cut, columns);
  setColumns(grid, columns);
}

function columnsOf(grid: HTMLElement): number {
  const isHigher = (columns: number, most: number) => {
    setColumns(grid, columns);
    return grid.offsetHeight > most;
  };
  let columns = COLUMNS.least;
  if (isHigher(columns, HALF_HIGH) && !isHigher(columns + 1, HALF_HIGH)) return columns + 1;
  while (columns < COLUMNS.most && isHigher(columns, MOST_HIGH)) columns++;
  return columns;
}

/** A long wall takes several columns, so that its figures can be read. */
function setColumns(grid: HTMLElement, columns: number): void {
  grid.style.setProperty('--columns', String(columns));
  for (const { style, dataset } of grid.querySelectorAll<HTMLElement>('[data-columns]')) {
    style.gridColumnEnd = `span ${Math.min(columns, Number(dataset.columns))}`;
  }
}
