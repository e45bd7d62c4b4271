/*
 * Draws the geometry that wallKey computes as an SVG figure with a caption. Neighbours come first,
 * then the room, its doors and the letters, because later shapes are painted over earlier ones.
 * All coordinates are taken as they come, in units of the viewBox; nothing is laid out here.
 * Without a key there is no figure.
 */
import type { WorkingChamber } from '../../../core/records.ts';
import { WALL_LETTERS } from '../../../core/room/surfaces.ts';
import { typographyRu } from '../../../core/text/typography.ts';
import { roomInText } from '../../../core/text/words.ts';
import { classes } from '../../kit/classes.ts';
import { rectOf } from '../units/unitsPlanShapes.ts';
import styles from './cutting.module.css';
import { LETTER_RADIUS, WALL_KEY_FONT, WALL_KEY_WIDTH, wallKey } from './wallKey.ts';

export interface WallKeySchemeProps {
  chambers: readonly WorkingChamber[];
  /**
   * Has to be the id of one of the chambers, or nothing is drawn.
   */
  id: string;
}

/** Which wall of a room is which. */
export function WallKeyScheme({ chambers, id }: WallKeySchemeProps) {
  const key = wallKey(chambers, id);
  if (!key) return null;
  const { height, room, neighbours, doors, letters, caption } = key;
  // The assertion holds because wallKey gives a key only if a chamber with this id is in the list;
  // the lookup has to stay behind the early return.
  const { name } = chambers.find((chamber) => chamber.id === id)!;
  return (
    <figure className="kpd-elev kpd-elev-key">
      <figcaption>
        <b>Схема стен (вид сверху)</b>
      </figcaption>
      <svg
        role="img"
        aria-label={`Схема стен: ${roomInText(name)}, вид сверху. А слева, Б снизу, В справа, Г сверху`}
        className={classes('kpd-wkey', styles.drawing)}
        viewBox={`0 0 ${WALL_KEY_WIDTH} ${height}`}
        fontSize={WALL_KEY_FONT}
      >
        {neighbours.map(({ id: other, box, existing, label }) => (
          <g key={other} className={styles.neighbour} data-existing={existing || undefined}>
            <rect {...rectOf(box)} />
            {label && (
              <text x={label.x} y={label.y}>
                {label.text}
              </text>
            )}
          </g>
        ))}
        <rect className={styles.room} {...rectOf(room)} />
        {doors.map((door) => (
          <rect key={`${door.x} ${door.y}`} className={styles.door} {...rectOf(door)} />
        ))}
        {letters.map(({ wall, x, y }) => (
          <g key={wall} className={styles.letter}>
            <circle cx={x} cy={y} r={LETTER_RADIUS} />
            <text x={x} y={y}>
              {WALL_LETTERS[wall]}
            </text>
          </g>
        ))}
      </svg>
      <p className="kpd-ecap">{typographyRu(caption)}</p>
    </figure>
  );
}
