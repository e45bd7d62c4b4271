/*
 * Draws the rooms of a project digest as a small SVG plan. It finds the rectangle around all rooms
 * and the building, scales it to fit inside the margins, centres it and draws one path for each
 * class of room. Without rooms and building it shows a notice instead.
 */
import { memo, useId } from 'react';
import type { DigestRoom, ProjectDigest, RoomClass } from '../../core/records.ts';
import styles from './PlanThumb.module.css';

/** Rooms that were there before are hatched; a class of a newer version is drawn as warm. */
const THUMB_FILLS: Record<Exclude<RoomClass, 'existing'>, string> = {
  frozen: 'var(--thumb-frozen)',
  cold: 'var(--thumb-cold)',
  warm: 'var(--thumb-warm)',
  machine: 'var(--thumb-machine)',
};

/**
 * Free space on each side, in units of the view box.
 */
const MARGIN = 12;

export interface PlanThumbProps {
  digest: ProjectDigest | undefined;
  width?: number;
  height?: number;
}

/** The plan of a saved project, as small as a stamp. */
export const PlanThumb = memo(function PlanThumb({ digest, width = 240, height = 120 }: PlanThumbProps) {
  // Ids are shared by the whole page, so each thumbnail needs its own for its hatching.
  const hatch = useId();
  const { rooms = [], building } = digest?.plan ?? {};
  // The building is a rectangle from the origin, in the same form as a room, so that it counts for
  // the frame and can be outlined by the same function.
  const hall: DigestRoom[] = building ? [[0, 0, ...building, 'existing']] : [];
  const all = [...rooms, ...hall];
  const frame = { className: styles.thumb, viewBox: `0 0 ${width} ${height}`, role: 'img' };
  if (all.length === 0) {
    return (
      <svg {...frame} aria-label="План не сохранён">
        <text x={width / 2} y={height / 2}>
          план появится после сохранения
        </text>
      </svg>
    );
  }

  const x0 = Math.min(...all.map(([x]) => x));
  const y0 = Math.min(...all.map(([, y]) => y));
  const across = Math.max(...all.map(([x, , length]) => x + length)) - x0;
  const up = Math.max(...all.map(([, y, , depth]) => y + depth)) - y0;
  // The tighter direction decides. For 36 by 24 in the default size that is min(216 / 36, 96 / 24)
  // = 4, which leaves 48 at the left and 12 below. The lower limit of 1 prevents a division by
  // zero.
  const scale = Math.min((width - 2 * MARGIN) / Math.max(1, across), (height - 2 * MARGIN) / Math.max(1, up));
  const left = (width - across * scale) / 2;
  const below = (height - up * scale) / 2;
  // The plan counts upwards and SVG downwards, so the top edge is taken from the height. In the
  // example above a room at the lowest edge with a depth of 6 starts at 120 - (12 + 24) = 84 and
  // ends at 108. Rounding to tenths keeps the paths short.
  const outline = ([x, y, length, depth]: DigestRoom) => {
    const [px, py, w, h] = [
      left + (x - x0) * scale,
      height - (below + (y + depth - y0) * scale),
      length * scale,
      depth * scale,
    ].map((value) => Math.round(value * 10) / 10);
    return `M${px} ${py}h${w}v${h}h${-w!}z`;
  };

  // One path a class: hundreds of plans are on the screen at once.
  const byClass = Map.groupBy(rooms, (room) => room[4]);
  // The building comes before the rooms, as SVG paints later shapes over earlier ones.
  return (
    <svg {...frame} aria-label="План склада">
      {byClass.has('existing') && (
        <pattern id={hatch} width="5" height="5" patternUnits="userSpaceOnUse" patternTransform="rotate(45)">
          <path className={styles.hatch} d="M0 0V5" />
        </pattern>
      )}
      {hall.map((room) => (
        <path key="hall" className={styles.hall} d={outline(room)} />
      ))}
      {Array.from(byClass, ([roomClass, list]) => (
        <path
          key={roomClass}
          className={styles.room}
          fill={roomClass === 'existing' ? `url(#${hatch})` : (THUMB_FILLS[roomClass] ?? THUMB_FILLS.warm)}
          d={list.map(outline).join('')}
        />
      ))}
    </svg>
  );
});
