/*
 * Draws one elevation as an SVG, painting from back to front so that nearer things cover farther
 * ones. The picture made from the elevation turns metres into drawing units, and the helpers below
 * place their shapes through its x, y and scale. The second measure, px, is the number of drawing
 * units in a screen pixel; it follows the zoom and decides which texts have room. Rooms and units
 * come first in the order of partsInOrder, then the outline of the building, the texts and the
 * dimensions. Nothing is kept in state: a click on a room goes out through onPick.
 */
import { useId, useMemo } from 'react';
import { levelText } from '../../../core/construction/ground/groundLevels.ts';
import type { ChamberInput } from '../../../core/records.ts';
import { useUnitsPerPixel } from '../../kit/PanZoom.tsx';
import { AxisRow } from '../AxisRow.tsx';
import { axisMarks } from '../axisMarks.ts';
import { UnitsPlanPatterns, usePatterns } from '../units/UnitsPlanPatterns.tsx';
import styles from './ElevationDrawing.module.css';
import {
  type ElevationPicture,
  elevationPicture,
  elevationTexts,
  levelMarks,
  partsInOrder,
  UNIT_SIZE,
} from './elevationPicture.ts';
import {
  type Elevation,
  type ElevationRoom,
  type ElevationUnit,
  formatLevel,
  type ViewPoint,
} from './elevations.ts';

export interface ElevationDrawingProps {
  elevation: Elevation;
  label: string;
  /**
   * When undefined, no room is marked as active.
   */
  activeId: string | undefined;
  onPick: (id: string) => void;
}

/**
 * In drawing units. The spacing of the axis marks and the bubbles themselves both use it, so they
 * stay in step.
 */
const BUBBLE_RADIUS = 9;

/** One facade or cut, with its levels and its size. */
export function ElevationDrawing({ elevation, label, activeId, onPick }: ElevationDrawingProps) {
  const px = useUnitsPerPixel();
  // Depends on the elevation alone, not on px, so zooming does not lay the drawing out anew. The
  // memo in Texts relies on this object staying the same between renders.
  const picture = useMemo(() => elevationPicture(elevation), [elevation]);
  const { width, height, x, y } = picture;
  const ground = y(0);
  const patterns = usePatterns();
  // References such as url(#id) are looked up in the whole page, so the hatches need a prefix of
  // their own for each drawing shown.
  const hatch = useId();
  const { building } = elevation;
  return (
    <svg className={styles.elevation} viewBox={`0 0 ${width} ${height}`} role="img" aria-label={label}>
      <UnitsPlanPatterns patterns={patterns} />
      <defs>
        <Hatch id={`${hatch}ground`} size={8} className={styles.groundHatch} />
        <Hatch id={`${hatch}cut`} size={6} className={styles.cutHatch} />
      </defs>
      <rect x={0} y={ground} width={width} height={10} fill={`url(#${hatch}ground)`} />
      <line className={styles.ground} x1={0} y1={ground} x2={width} y2={ground} />
      {building && (
        <g data-layer="building">
          <AxisRow
            marks={axisMarks(
              building.axes.map(({ label, u }) => ({ label, at: u })),
              x,
              BUBBLE_RADIUS,
              px,
            )}
            lines="upright"
            bubblesAt={height - 20}
            end={y(building.b.height + 0.2)}
            radius={BUBBLE_RADIUS}
          />
        </g>
      )}
      {partsInOrder(elevation).map((part) => {
        if (part.kind === 'unit')
          return <Unit key={part.unit.key} unit={part.unit} picture={picture} px={px} />;
        // A cut room comes twice, as its inside and later as its walls, which is why the key holds
        // the kind as well as the id. Both groups carry the same handler, so a click on either
        // picks the room.
        const { room, kind } = part;
        const { id, name, input } = room.chamber;
        // Doors of an existing room get no pattern, which leaves their fill to the stylesheet.
        const doors = input.existingRoom ? undefined : patterns.door;
        return (
          // biome-ignore lint/a11y/noStaticElementInteractions: from the keyboard rooms are chosen in their list
          <g
            key={`${kind} ${id}`}
            className={styles.room}
            data-room={id}
            data-active={id === activeId || undefined}
            data-existing={input.existingRoom || undefined}
            data-beyond={room.state === 'beyond' || undefined}
            onClick={() => onPick(id)}
          >
            <title>{name}</title>
            {kind === 'room' && (
              <Outside room={room} picture={picture} doors={doors} existing={patterns.existing} />
            )}
            {kind === 'inside' && <path className={styles.inside} d={pathUnder(room.profile, 0, picture)} />}
            {kind === 'walls' && (
              <path
                className={styles.walls}
                fill={`url(#${hatch}cut)`}
                fillRule="evenodd"
                d={pathUnder(widened(room), room.ceilingM, picture) + pathUnder(room.profile, 0, picture)}
              />
            )}
          </g>
        );
      })}
      {building && (
        <g data-layer="building" className={styles.quiet}>
          <rect
            className={styles.building}
            x={x(building.u0 - building.wallM)}
            y={y(building.b.height)}
            width={x(building.u1 + building.wallM) - x(building.u0 - building.wallM)}
            height={ground - y(building.b.height)}
          />
          <text
            className={styles.caption}
            data-layer="labels"
            x={x(building.u0) + 6 * px}
            y={y(building.b.height) + 14 * px}
          >
            здание, до низа ферм {formatLevel(building.b.height)} м
          </text>
        </g>
      )}
      <Texts elevation={elevation} picture={picture} px={px} />
      <Dimensions elevation={elevation} picture={picture} px={px} />
    </svg>
  );
}

/**
 * The tile is measured in drawing units, so the stripes keep their spacing whatever the size of
 * the shape they fill. The line is upright in the tile and becomes slanted by the rotation.
 */
function Hatch({ id, size, className }: { id: string; size: number; className: string | undefined }) {
  return (
    <pattern id={id} width={size} height={size} patternUnits="userSpaceOnUse" patternTransform="rotate(45)">
      <g className={className}>
        <rect width={size} height={size} />
        <line x1={0} y1={0} x2={0} y2={size} />
      </g>
    </pattern>
  );
}

/** How warm a room is, for its colour. */
function toneOf({ room: { tRoom } }: ChamberInput): string {
  // The limits belong to the outer tones: -5 is frozen, -4.9 and 7.9 are cold, 8 is warm.
  if (tRoom <= -5) return 'frozen';
  return tRoom < 8 ? 'cold' : 'warm';
}

interface OutsideProps {
  room: ElevationRoom;
  picture: ElevationPicture;
  /** Fill of an existing room, and of the doors to be built. */
  existing: string;
  doors: string | undefined;
}

/** A room as it is seen from outside; it hides what stands behind it. */
function Outside({ room, picture, existing, doors }: OutsideProps) {
  const { chamber, profile, ceilingM } = room;
  const { input } = chamber;
  // The profile is the underside of the ceiling, so the outline is raised by the ceiling's
  // thickness, and the profile is drawn again as a line of its own. The same outline is painted
  // twice, the screen first and the face over it. For an existing room the inline fill takes the
  // place of the colour chosen by tone.
  const outline = pathUnder(profile, ceilingM, picture);
  const { x, y, scale } = picture;
  return (
    <>
      <path className={styles.screen} d={outline} />
      <path
        className={styles.face}
        data-tone={toneOf(input)}
        style={input.existingRoom && { fill: existing }}
        d={outline}
      />
      <path className={styles.ceiling} d={lineOf(profile, 0, picture)} />
      <g data-layer="doors">
        {room.doors.map(({ name, u, width, height, isOpening }) => (
          <rect
            key={name}
            className={styles.door}
            data-opening={isOpening || undefined}
            style={!isOpening && doors ? { fill: doors } : undefined}
            x={x(u - width / 2)}
            y={y(height)}
            width={width * scale}
            height={height * scale}
          />
        ))}
      </g>
    </>
  );
}

interface UnitProps {
  unit: ElevationUnit;
  picture: ElevationPicture;
  px: number;
}

/**
 * Here z is the bottom of the unit, so its rectangle starts at z + height and hangs down from
 * there. The mark is left out when the unit is too narrow on the screen: at 40 units per metre a
 * width of 1.2 m gives 48 units, which holds the mark while px is below about 2.18.
 */
function Unit({ unit: { mark, u, z }, picture: { x, y, scale }, px }: UnitProps) {
  const { width, height } = UNIT_SIZE;
  return (
    <g data-layer="units" className={styles.unit} data-mark={mark}>
      <rect x={x(u - width / 2)} y={y(z + height)} width={width * scale} height={height * scale} />
      {width * scale > MARK_WIDTH * px && (
        <text x={x(u)} y={y(z + height / 2)} textAnchor="middle">
          {mark}
        </text>
      )}
    </g>
  );
}

/** What "ККБ" takes on the screen, px. */
const MARK_WIDTH = 22;

interface MarksProps {
  elevation: Elevation;
  picture: ElevationPicture;
  px: number;
}

function Texts({ elevation, picture, px }: MarksProps) {
  // Zooming changes how many units a text takes, and with it which texts find a free place, so px
  // is among the dependencies. An entry without a temperature is the mark of a door; it stands
  // right at its point, while a room's two lines are set above and below theirs.
  const texts = useMemo(() => elevationTexts(elevation, picture, px), [elevation, picture, px]);
  return (
    <g data-layer="labels" className={styles.quiet}>
      {[...texts].map(([key, { x, y, name, temperature }]) => (
        <g key={key} data-keep-size textAnchor="middle">
          <text className={temperature ? styles.name : styles.doorName} x={x} y={temperature ? y - 6 : y}>
            {name}
          </text>
          {temperature && (
            <text x={x} y={y + 9}>
              {temperature}
            </text>
          )}
        </g>
      ))}
    </g>
  );
}

/** The levels at the right, the overall size under the ground. */
function Dimensions({ elevation, picture, px }: MarksProps) {
  const { x, y, right } = picture;
  // Without rooms these become Infinity and -Infinity, so the size may be drawn only behind the
  // check for rooms further down.
  const [u0, u1] = [
    Math.min(...elevation.rooms.map((room) => room.u0)),
    Math.max(...elevation.rooms.map((room) => room.u1)),
  ];
  const below = y(0) + 26;
  // A slanted stroke across the end of the size line: for 100 it runs from 96 to 104 while rising
  // by 8 units.
  const tick = (at: number) => `M${at - 4} ${below + 4}L${at + 4} ${below - 4}`;
  // Each level gets its line, but one without aside has no text. An aside of 0 puts the text next
  // to the drawing; 44 moves it out by that much, and the line grows from right + 54 to right + 98
  // to stay under it.
  return (
    <g data-layer="dims" className={styles.quiet}>
      {levelMarks(elevation, picture, px).map(({ z, y: at, aside }) => (
        <g key={z}>
          <line className={styles.level} x1={right - 6} y1={at} x2={right + 54 + (aside ?? 0)} y2={at} />
          {aside !== undefined && (
            <g transform={`translate(${right + aside} ${at})`}>
              <path className={styles.mark} d="M9 -7L14 0L19 -7Z" />
              <text x={22} y={-4}>
                {levelText(z)}
              </text>
            </g>
          )}
        </g>
      ))}
      {elevation.rooms.length > 0 && (
        <>
          <path
            className={styles.size}
            d={`M${x(u0)} ${below}H${x(u1)}M${x(u0)} ${below - 12}V${below + 4}M${x(u1)} ${below - 12}V${below + 4}${tick(x(u0))}${tick(x(u1))}`}
          />
          <text x={x((u0 + u1) / 2)} y={below - 4} textAnchor="middle">
            {formatLevel(u1 - u0)} м
          </text>
        </>
      )}
    </g>
  );
}

/** The profile of a room with the walls beside it. */
function widened({ profile, u0, u1, wallM }: ElevationRoom): ViewPoint[] {
  // Adds a point at either end, level with its neighbour, so the wall tops do not continue the
  // slope. With walls of 0.1 m, [0, 3], [6, 4] becomes [-0.1, 3], [0, 3], [6, 4], [6.1, 4]. Drawn
  // together with the plain profile under the evenodd rule, this leaves the room as a hole and
  // hatches just the walls and ceiling. The profile must have at least one point.
  return [[u0 - wallM, profile[0]![1]], ...profile, [u1 + wallM, profile.at(-1)![1]]];
}

/** The area from the floor up to a profile, raised by the thickness of what lies on it. */
function pathUnder(profile: readonly ViewPoint[], raised: number, picture: ElevationPicture): string {
  const { x, y } = picture;
  // After the profile the path drops to the floor below its last point, runs back below its first
  // and closes. Only the top is raised; the floor stays at 0.
  return `${lineOf(profile, raised, picture)}L${x(profile.at(-1)![0])} ${y(0)}L${x(profile[0]![0])} ${y(0)}Z`;
}

function lineOf(profile: readonly ViewPoint[], raised: number, { x, y }: ElevationPicture): string {
  // The thickness is added straight up, also on a slope. Each path opens with its own M, so two of
  // them can be joined into one.
  return `M${profile.map(([u, z]) => `${x(u)} ${y(z + raised)}`).join('L')}`;
}
