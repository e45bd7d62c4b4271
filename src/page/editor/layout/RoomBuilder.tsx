/*
 * Joins the view, the pointer, the keys and the wheel into one working plan and passes their
 * combined state to the picture and the status line. The project, the selection and the kind being
 * added belong to the editor; the projection, the gesture and the pointed place come from the
 * hooks. Keys and mouse share one path for placing a room: arrows move the same point that the
 * pointer sets, and the same click confirms it. An exact entry field lies over the picture while a
 * dimension is open.
 */
import { type MouseEvent, useEffect, useMemo, useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import type { RoomKind } from '../../../core/plan/roomOperations.ts';
import { objectTypeId, objectTypeOf } from '../../../core/project/objectTypes.ts';
import { placementPreview, planOf, roomOf, topRoomAt } from '../../../core/project/planSpace.ts';
import { wheelZoomFactor, ZOOM_STEP } from '../../kit/gestures.ts';
import { endOpenField } from '../../kit/keys.ts';
import { useWheel } from '../../kit/useWheel.ts';
import { ZoomButtons } from '../../kit/ZoomButtons.tsx';
import { useContextMenu } from '../../project/contextMenu.ts';
import type { EditorProps } from '../editor.ts';
import { deleteRoom } from './deleteRoom.ts';
import type { Dimension } from './dimensions.ts';
import { ExactEntryField } from './ExactEntryField.tsx';
import { middleOf, pointBeside } from './keyPlacing.ts';
import { PlanPicture } from './PlanPicture.tsx';
import { planCursor } from './planCursor.ts';
import { editPlan, focusPlan, PLAN_MARK } from './planStatus.ts';
import styles from './RoomBuilder.module.css';
import { focusRoomName } from './RoomName.tsx';
import { addKindTitle } from './roomKinds.ts';
import { StartPanel } from './StartPanel.tsx';
import { StatusLine } from './StatusLine.tsx';
import { useNewRoomSize } from './useNewRoomSize.ts';
import { usePlanKeys } from './usePlanKeys.ts';
import { usePlanPointer } from './usePlanPointer.ts';
import { usePlanView } from './usePlanView.ts';

/** The plan on which the engineer draws, moves and sizes the rooms and the building around them. */
export function RoomBuilder({ editor }: EditorProps) {
  const { project, rooms, room, focus, adding } = editor;
  const type = objectTypeOf(objectTypeId(project.meta));
  const plan = planOf(project);
  const picture = useRef<HTMLDivElement>(null);
  const view = usePlanView(plan, picture);
  const { projection } = view;
  const menuOf = useContextMenu();
  // The dimension as it was when clicked. Its box does not follow later zooming, so the field has
  // to end before the view changes.
  const [entry, setEntry] = useState<Dimension>();

  // Undefined while the building or the object has the focus, so no room is offered to the keys as
  // selected.
  const inHand = focus === 'room' ? room : undefined;
  const { sizeLike, sizeAt, turn } = useNewRoomSize({ plan, adding, inHand, type, s: projection.s });
  const stopAdding = () => editor.setAdding(undefined);
  const pointer = usePlanPointer({
    editor,
    view,
    picture,
    selected: inHand?.id,
    sizeAt,
    onAdded: stopAdding,
  });
  const { gesture, hover, at, isByKeys } = pointer;
  // A pointed place can decide the size of a new room; without one the size follows the room in
  // hand.
  const newSize = adding && at ? sizeAt(at) : sizeLike(inHand);
  // Taken apart so that the memo below depends on two numbers and not on the identity of the size
  // object.
  const { length, width } = newSize;
  // No preview exists during a gesture, so a frame being drawn and a ghost are not shown together.
  const preview = useMemo(
    () =>
      adding && at && !gesture ? placementPreview(plan, at, { length, width }, projection.s) : undefined,
    [adding, at, gesture, plan, length, width, projection.s],
  );

  // Falls back to the first room when none is in hand. This relies on the plan holding at least
  // one room.
  const startRoom = roomOf(plan, inHand?.id) ?? plan.rooms[0]!;
  usePlanKeys({
    editor,
    selected: inHand?.id,
    isBusy: gesture !== undefined,
    cancel: pointer.cancel,
    stopAdding,
    turn,
    shift(direction) {
      // The way starts at the room that is pointed at, else where the new one is shown.
      const from = (at && topRoomAt(plan, at)) ?? preview?.r ?? startRoom;
      // Sets the point as a pointer would, so preview, size and status line follow without code of
      // their own for the keys.
      pointer.pointAt(pointBeside(plan, from, direction, sizeLike(inHand), projection));
    },
    place: pointer.click,
    remove: (id) => deleteRoom(editor, id),
  });
  useWheel(picture, (event, point) => {
    // A wheel that is held down to pan turns by itself.
    if (gesture || pointer.isPanning) return;
    // Zooming moves the dimension away from under an open field, so what is typed is settled
    // first.
    endOpenField();
    view.zoom(wheelZoomFactor(event), point);
  });
  // A point that is already known is kept; otherwise placing by keys begins in the middle of the
  // start room.
  useFocusOnAdding(picture, adding, () => at || pointer.pointAt(middleOf(startRoom)));

  const openMenu = (event: MouseEvent) => {
    event.preventDefault();
    // While a room is being added, a right click just ends the adding and opens no menu.
    if (adding) return stopAdding();
    const hit = pointer.hitAt(event);
    if (!hit || hit.kind === 'bedge') return;
    // Selecting comes first, so that the card beside the plan shows the room the menu speaks of.
    editor.selectRoom(hit.id);
    menuOf({ kind: 'chamber', id: hit.id })?.(event);
  };
  const openName = (event: MouseEvent) => {
    const hit = adding ? undefined : pointer.hitAt(event);
    if (!hit || hit.kind === 'bedge') return;
    // At once: the first letters may come before the next picture.
    flushSync(() => editor.selectRoom(hit.id));
    // Works because the selection has been rendered by now: the name field already belongs to the
    // room that was double-clicked.
    focusRoomName();
  };
  /** The arrows go on working after a press on a button. */
  const show = (change: () => void) => {
    change();
    focusPlan();
  };
  const title = adding && addKindTitle(adding, type).long;
  // Memoised because the picture is: a new ghost object on each render would redraw the whole
  // plan.
  const ghost = useMemo(() => preview && title && { r: preview.r, ok: preview.ok, title }, [preview, title]);

  return (
    <div className={styles.builder}>
      <div
        ref={picture}
        {...{ [PLAN_MARK]: '' }}
        className={styles.plan}
        // biome-ignore lint/a11y/noNoninteractiveTabindex: the arrows move the chosen room
        tabIndex={0}
        role="application"
        aria-label="План помещений"
        style={{ cursor: planCursor(pointer.isPanning, gesture, adding, hover) }}
        {...pointer.handlers}
        onMouseDown={(event) => event.button === 1 && event.preventDefault()}
        onDoubleClick={openName}
        onContextMenu={openMenu}
      >
        <PlanPicture
          plan={plan}
          rooms={rooms}
          projection={projection}
          selected={inHand?.id}
          isAdding={adding !== undefined}
          isBuildingSelected={focus === 'building'}
          gesture={gesture}
          hover={hover}
          ghost={ghost || undefined}
          hidden={editor.hidden}
          onDimension={adding || gesture ? undefined : setEntry}
        />
      </div>
      <ZoomButtons
        className={styles.zoom}
        onOut={() => show(() => view.zoom(1 / ZOOM_STEP))}
        onIn={() => show(() => view.zoom(ZOOM_STEP))}
        onFit={() => show(view.showAll)}
      />
      {entry?.entry && (
        <ExactEntryField
          key={entry.key}
          entry={entry.entry}
          box={entry.box}
          onValue={(value) => editPlan(editor, (now) => entry.entry!.edit(now, value))}
          onClose={() => setEntry(undefined)}
        />
      )}
      {!project.site && project.chambers.length === 1 && !adding && <StartPanel editor={editor} />}
      <StatusLine
        s={projection.s}
        at={at}
        project={project}
        gesture={gesture}
        preview={preview}
        hover={hover}
        isBuildingSelected={focus === 'building'}
        adding={adding && { kind: adding, size: newSize, isByKeys }}
      />
    </div>
  );
}

/**
 * The keys belong to the plan once a new room is to be placed: space turns it, and on the button that has begun the
 * placing it would end it. Whoever came here by the keys sees at once what the arrows will move.
 */
function useFocusOnAdding(
  picture: { current: HTMLElement | null },
  adding: RoomKind | undefined,
  beginByKeys: () => void,
): void {
  // The effect runs when the kind changes, yet its callback needs the point known at the latest
  // render. The ref supplies that without restarting the effect.
  const latest = useRef(beginByKeys);
  latest.current = beginByKeys;
  useEffect(() => {
    if (!adding) return;
    const later = requestAnimationFrame(() => {
      focusPlan();
      // A browser matches this as a rule when the focus was reached by keyboard. After a mouse
      // press the ghost waits for the pointer to come over the plan.
      if (picture.current?.matches(':focus-visible')) latest.current();
    });
    // Drops a focus still pending when the adding ends or the kind changes within the same frame.
    return () => cancelAnimationFrame(later);
  }, [picture, adding]);
}
