/*
 * Builds the legend as a list of entries, each a text with a small sign. The adjacencies and the
 * door are there for any room; the other entries depend on the room and its neighbours. The texts
 * serve as keys of the list and so have to differ.
 */
import type { ReactNode } from 'react';
import type { Adjacency, ChamberInput } from '../../core/records.ts';
import { ADJACENCY_TITLES } from '../../core/room/adjacency.ts';
import type { RoomAround } from '../../core/scene/roomModel.ts';
import styles from './Room3dLegend.module.css';
import { Room3dPatterns, useRoomFills } from './Room3dPatterns.tsx';

export interface Room3dLegendProps {
  input: ChamberInput;
  neighbors: readonly RoomAround[];
}

/** What the fills and outlines of a room's 3D view mean; only those that it can show. */
export function Room3dLegend({ input, neighbors }: Room3dLegendProps) {
  // The pattern ids belong to this legend, so it has to draw the patterns itself. That happens
  // once, in the sign of the first entry, and the other signs refer to them by id.
  const fills = useRoomFills();
  const entries: { text: string; sign: ReactNode }[] = [
    ...(Object.entries(ADJACENCY_TITLES) as [Adjacency, string][]).map(([adjacency, text]) => ({
      text,
      sign: <rect className={styles.sign} fill={fills.of(adjacency)} width={16} height={12} />,
    })),
    { text: 'Дверь', sign: <rect className={styles.sign} fill={fills.of('door')} width={16} height={12} /> },
  ];
  if (input.surfaces.some(({ noPanels }) => noPanels)) {
    const sign = <rect className={styles.sign} fill={fills.of('building')} width={16} height={12} />;
    entries.push({ text: 'Стена существующего здания', sign });
  }
  // One existing room is enough, be it the shown one or a neighbour.
  if (input.existingRoom || neighbors.some(({ existing }) => existing)) {
    const sign = <rect className={styles.existing} x={0.5} y={0.5} width={15} height={11} />;
    entries.push({ text: 'Существующее помещение (не в поставке)', sign });
  }
  // Existing neighbours have the entry above, so a room with no others gets no hint about
  // choosing.
  if (neighbors.some(({ existing }) => !existing)) {
    const sign = <rect className={styles.other} x={0.5} y={0.5} width={15} height={11} />;
    entries.push({ text: 'Другие камеры склада — контуром, щелчок — выбрать', sign });
  }
  return (
    <ul className={styles.legend}>
      {entries.map(({ text, sign }, i) => (
        <li key={text}>
          <svg width={16} height={12} aria-hidden="true">
            {i === 0 && <Room3dPatterns fills={fills} />}
            {sign}
          </svg>
          {text}
        </li>
      ))}
    </ul>
  );
}
