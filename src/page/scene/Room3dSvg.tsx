/*
 * Draws one room as an SVG and turns pointer events on it into selections, menus and door moves.
 * The drag hook supplies the view and the door in motion; from these come the projected picture
 * and the doors, which the surfaces, outlines and texts are drawn from. Events are handled once on
 * the frame: data attributes on the drawn elements tell `elementAt` what was hit, so the markup
 * and that lookup must change together. A finished door move leaves through `onDoorMove`.
 */
import { type MouseEvent, type PointerEvent, useMemo, useRef } from 'react';
import type { ElementRef } from '../../core/plan/elementRef.ts';
import type { SurfaceId } from '../../core/records.ts';
import { dimensionsText, type Point3, pointsOf } from '../../core/room/roof.ts';
import { wallLen } from '../../core/room/surfaces.ts';
import { panelJointLines, type WallDoor, wallDoors } from '../../core/scene/roomModel.ts';
import { roundTo } from '../../core/text/numbers.ts';
import { classes } from '../kit/classes.ts';
import { translate } from '../kit/texts/translate.ts';
import model from './Model3dView.module.css';
import { fillOf, Room3dPatterns, type RoomFills, useRoomFills } from './Room3dPatterns.tsx';
import styles from './Room3dSvg.module.css';
import { FIRST_SIZE, type PlacedFace, type Room3dPicture, room3dPicture } from './room3dPicture.ts';
import type { Room3dProps } from './room3dProps.ts';
import { useFrameSize } from './useFrameSize.ts';
import { type DoorGrip, type MovedDoor, useRoom3dDrag } from './useRoom3dDrag.ts';

/** One room with what lies behind its surfaces; its doors can be dragged along their walls. */
export function Room3dSvg(props: Room3dProps) {
  const {
    input,
    chamberId,
    chamberName = translate('cad.room3d.chamber'),
    selected,
    panels,
    neighbors,
  } = props;
  // Without `onDoorMove` no door gets a grip, and without `onNeighbor` a click on another room
  // does nothing.
  const { onSelect, onNeighbor, onDoorMove, onMenu } = props;
  const frame = useRef<HTMLDivElement>(null);
  const size = useFrameSize(frame, FIRST_SIZE);
  const fills = useRoomFills();
  const { view, moved, wasDrag, ...drag } = useRoom3dDrag(frame, onDoorMove);
  // A new view or frame size calls for a new projection; a door that moves along its wall does
  // not, as the doors are worked out apart from the picture.
  const picture = useMemo(
    () => room3dPicture(input, neighbors, view, size, { id: chamberId, name: chamberName }),
    [input, neighbors, view, size, chamberId, chamberName],
  );
  const doors = useMemo(() => wallDoors(input, moved), [input, moved]);

  // Chooses between dragging a door and an ordinary press: a grip is passed when the door is
  // known, its wall faces the viewer, moves are wanted and the main button is down. Otherwise the
  // hook gets `undefined`.
  const press = (event: PointerEvent) => {
    const element = elementAt(event.target, chamberId);
    const door = element?.kind === 'door' && doors.find(({ index }) => index === element.i);
    // A wall turned away is still drawn and can be hit, so its doors have to be ruled out here.
    const isSeen = door && picture.faces.some(({ id, isFacing }) => id === door.wall && isFacing);
    const canMove = onDoorMove && isSeen && event.button === 0;
    drag.press(event, canMove ? gripOf(door, picture) : undefined);
  };
  const click = ({ target }: MouseEvent) => {
    // The browser also sends a click when a drag ends; without this check, turning the room would
    // select whatever lies under the pointer.
    if (wasDrag.current) return;
    const element = elementAt(target, chamberId);
    if (element?.kind === 'chamber') onNeighbor?.(element.id);
    // A press on a door is one on its wall.
    const surface = (target as Element).closest<SVGElement>('[data-surface]')?.dataset.surface;
    // A neighbour's outline lies outside the surface groups, so a click on it selects no surface.
    if (surface) onSelect(surface as SurfaceId);
  };
  const menu = (event: MouseEvent) => {
    // Stands before the drag check, so that the browser's own menu stays away after a drag too.
    event.preventDefault();
    // Some systems ask for the menu when the button is released, also after a drag.
    if (wasDrag.current) return;
    const element = elementAt(event.target, chamberId);
    // Surfaces of an existing room have no menu, while its doors and the neighbours keep theirs.
    if (element && !(element.kind === 'surface' && input.existingRoom)) onMenu?.(event, element);
  };

  return (
    <div className={model.view}>
      {/* biome-ignore lint/a11y/useKeyWithClickEvents: from the keyboard surfaces are chosen in their table */}
      {/* biome-ignore lint/a11y/noStaticElementInteractions: the same */}
      <div
        ref={frame}
        className={model.frame}
        onPointerDown={press}
        onPointerMove={drag.move}
        onPointerUp={drag.release}
        onPointerCancel={drag.release}
        onClick={click}
        onContextMenu={menu}
      >
        <svg
          className={classes(model.picture, styles.room)}
          viewBox={`0 0 ${size.width} ${size.height}`}
          role="img"
          aria-label={translate('cad.room3d.aria')}
          data-existing={input.existingRoom || undefined}
        >
          <Room3dPatterns fills={fills} />
          {picture.compass.map(({ text, x, y }) => (
            <g key={text} className={styles.compass}>
              <circle cx={x} cy={y} r={13} />
              <text x={x} y={y}>
                {text}
              </text>
            </g>
          ))}
          {picture.around.map(({ room: { id, name, existing }, faces }) => (
            <g key={id} className={styles.neighbour} data-room={id} data-existing={existing || undefined}>
              <title>
                {`«${name}»${existing ? ' — существующее' : ''}${onNeighbor ? ' — щелчок: выбрать' : ''}`}
              </title>
              <path d={outlines(faces, picture)} />
            </g>
          ))}
          {picture.faces.map((face) => (
            <Surface
              key={face.key}
              {...{ face, picture, input, fills, panels, moved }}
              doors={doors.filter(({ wall }) => wall === face.id)}
              isSelected={face.id === selected}
              canMove={onDoorMove !== undefined && face.isFacing}
            />
          ))}
          <Texts picture={picture} ownId={chamberId} />
        </svg>
      </div>
      <p className={model.hint}>
        {dimensionsText(input, 2).replaceAll(' ', '')} · перетащите, чтобы повернуть · щелчок по стене — её
        свойства{onDoorMove && ' · дверь тянется вдоль стены'}
      </p>
    </div>
  );
}

interface SurfaceProps extends Pick<Room3dProps, 'input' | 'panels'> {
  face: PlacedFace;
  picture: Room3dPicture;
  fills: RoomFills;
  doors: readonly WallDoor[];
  /**
   * The door in motion; it is matched by `index`, so just that door is marked as moving.
   */
  moved: MovedDoor | undefined;
  isSelected: boolean;
  /** The doors of the surface can be dragged. */
  canMove: boolean;
}

/** A wall, the floor or a part of the roof, with the joints of its panels and its doors. */
function Surface(props: SurfaceProps) {
  // SVG paints in document order: the ground lies under the fill, the joints above both, and the
  // doors come last, so a press on a door reaches the door and not its wall.
  const { face, picture, input, fills, panels, doors, moved, isSelected, canMove } = props;
  return (
    <g
      className={styles.face}
      data-surface={face.id}
      data-hidden={!face.isFacing || undefined}
      data-selected={isSelected || undefined}
    >
      <path className={styles.ground} d={outlines([face.c], picture)} />
      <path className={styles.fill} fill={fills.of(fillOf(input, face.id))} d={outlines([face.c], picture)} />
      {panels && (
        <path
          className={styles.joints}
          d={outlines(panelJointLines(panels, picture.geometry, face.id, face.key), picture)}
        />
      )}
      {doors.map(({ index, c, sections }) => (
        <path
          key={index}
          className={styles.door}
          data-door={index}
          data-own={index >= 0 || undefined}
          data-moves={canMove || undefined}
          data-moving={moved?.index === index || undefined}
          fill={fills.of('door')}
          d={outlines([c, ...sections], picture)}
        />
      ))}
    </g>
  );
}

/** The letters of the walls that are seen, and the names of the rooms. */
function Texts({ picture, ownId }: { picture: Room3dPicture; ownId: string }) {
  // The temperature stands below the name, 15 units for the shown room and 13 for the others.
  return (
    <g className={styles.texts}>
      {picture.letters.map(({ text, x, y }) => (
        <text key={text} className={styles.letter} x={x} y={y}>
          {text}
        </text>
      ))}
      {picture.labels.map(({ id, x, y, name, temperature }) => (
        <g key={id} data-own={id === ownId || undefined}>
          <text x={x} y={y}>
            {name}
          </text>
          <text className={styles.temperature} x={x} y={y + (id === ownId ? 15 : 13)}>
            {temperature}
          </text>
        </g>
      ))}
    </g>
  );
}

/** What stands under the pointer; `roomId` is the room that is shown. */
function elementAt(target: EventTarget, roomId: string): ElementRef | undefined {
  // `closest` stops at the innermost mark: a door inside a surface group is found as the door. The
  // values are strings, so door 0 arrives as "0" and passes the test below.
  const marked = (target as Element).closest<SVGElement>('[data-door], [data-surface], [data-room]');
  const { door, surface, room } = marked?.dataset ?? {};
  if (door) return { kind: 'door', id: roomId, i: Number(door) };
  if (surface) return { kind: 'surface', id: roomId, s: surface as SurfaceId };
  return room ? { kind: 'chamber', id: room } : undefined;
}

/**
 * Gathers what the drag needs to turn pointer movement into a place along the wall. A door without
 * a position starts from 0.5.
 */
function gripOf({ index, door, wall }: WallDoor, { geometry, at }: Room3dPicture): DoorGrip {
  const pointAt = pointsOf(geometry, wall);
  const onPicture = (along: number) => {
    const { x, y } = pointAt(along);
    return at([x, y, 0]);
  };
  // Two points at the foot of the wall, one unit apart, show how far and which way that unit runs
  // on the picture: from (100, 200) to (140, 190) gives 40 across and 10 up, as y runs downwards.
  const [from, to] = [onPicture(0), onPicture(1)];
  return {
    index,
    width: door.width,
    position: door.position ?? 0.5,
    run: wallLen(wall, { length: geometry.L, width: geometry.W }),
    perMetre: { x: to.x - from.x, y: to.y - from.y },
  };
}

/** Lines and closed polygons as one path. */
function outlines(shapes: readonly (readonly Point3[])[], { at }: Room3dPicture): string {
  // Rounding to a tenth keeps the path text short.
  const cornerAt = (point: Point3) => {
    const { x, y } = at(point);
    return `${roundTo(x, 0.1)} ${roundTo(y, 0.1)}`;
  };
  // Two points stay an open line, as "M10 20L30 40"; from three on, "Z" closes the polygon. The
  // pieces follow each other in one path, and no shapes give an empty string.
  return shapes.map((points) => `M${points.map(cornerAt).join('L')}${points.length > 2 ? 'Z' : ''}`).join('');
}
