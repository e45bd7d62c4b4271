/*
 * Draws each placed label as an SVG group, its lines stacked around the centre of the box that was
 * found for it. Turned labels rotate about that same centre, so they stay on their spot.
 */
import { sumOf } from '../../../core/text/numbers.ts';
import { lineHeight, type PlacedPlanLabel, TEXT_GAP } from './planNames.ts';
import styles from './RoomNames.module.css';

/** The names and temperatures of the rooms, where they have found a place. */
export function RoomNames({ labels }: { labels: readonly [id: string, label: PlacedPlanLabel][] }) {
  return (
    <g data-layer="labels" className={styles.names}>
      {labels.map(([id, { box, data }]) => {
        const [x, y] = [box.x + box.w / 2, box.y + box.h / 2];
        const heights = data.lines.map(lineHeight);
        // Half the total height above the centre. With y = 100 and line heights 12 and 10, top is
        // 89 and the lines get y = 95 and 106.
        const top = y - sumOf(heights) / 2;
        return (
          <g key={id} transform={data.isTurned ? `rotate(-90 ${x} ${y})` : undefined}>
            {data.lines.map((line, i) => (
              <text key={line[0]!.text} x={x} y={top + sumOf(heights.slice(0, i)) + heights[i]! / 2}>
                {line.map(({ text, font, isName }, j) => (
                  <tspan
                    key={text}
                    fontSize={font}
                    className={isName ? styles.name : undefined}
                    dx={j && TEXT_GAP}
                  >
                    {text}
                  </tspan>
                ))}
              </text>
            ))}
          </g>
        );
      })}
    </g>
  );
}
