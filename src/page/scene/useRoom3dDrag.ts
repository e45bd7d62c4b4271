// A drag on the 3D view of a room turns it, or moves one of its doors along the wall.
import { type PointerEvent, type RefObject, useRef, useState } from 'react';
import { keepDoorOnWall } from '../../core/placement/wallRuns.ts';
import { clamp, roundTo } from '../../core/text/numbers.ts';
import { pointIn } from '../kit/gestures.ts';
import type { RoomView } from './room3dPicture.ts';

const START: RoomView = { yaw: 35, pitch: 30 };
const PITCH = { least: 5, greatest: 80 };
/** A press that went further was a drag, px along both sides. */
const CLICK_PX = 3;

/** What a door is dragged by. */
export interface DoorGrip {
  index: number;
  width: number;
  position: number;
  /** Length of its wall, and how a metre of it runs on the picture. */
  run: number;
  perMetre: { x: number; y: number };
}

export interface MovedDoor {
  index: number;
  position: number;
}

interface Press {
  x: number;
  y: number;
  view: RoomView;
  door: DoorGrip | undefined;
}

export interface Room3dDrag {
  view: RoomView;
  /** The door that is being dragged. */
  moved: MovedDoor | undefined;
  /** Whether the last press was a drag: then its click means nothing. */
  wasDrag: RefObject<boolean>;
  press: (event: PointerEvent, door: DoorGrip | undefined) => void;
  move: (event: PointerEvent) => void;
  release: () => void;
}

export function useRoom3dDrag(
  frame: RefObject<HTMLElement | null>,
  onDoorMove: ((index: number, position: number) => void) | undefined,
): Room3dDrag {
  const [view, setView] = useState(START);
  const [moved, setMoved] = useState<MovedDoor>();
  const pressed = useRef<Press | undefined>(undefined);
  const wasDrag = useRef(false);

  return {
    view,
    moved,
    wasDrag,
    press(event, door) {
      wasDrag.current = false;
      pressed.current = { ...pointIn(frame.current!, event), view, door };
    },
    move(event) {
      const from = pressed.current;
      if (!from) return;
      if (event.buttons === 0) {
        pressed.current = undefined;
        return;
      }
      const { x, y } = pointIn(frame.current!, event);
      const [dx, dy] = [x - from.x, y - from.y];
      if (!wasDrag.current) {
        if (Math.abs(dx) + Math.abs(dy) <= CLICK_PX) return;
        wasDrag.current = true;
        frame.current!.setPointerCapture(event.pointerId);
      }
      if (!from.door) {
        const pitch = clamp(from.view.pitch + 0.4 * dy, PITCH.least, PITCH.greatest);
        setView({ yaw: from.view.yaw - 0.5 * dx, pitch });
        return;
      }
      const { index, width, position, run, perMetre } = from.door;
      const metres = (dx * perMetre.x + dy * perMetre.y) / (perMetre.x ** 2 + perMetre.y ** 2);
      setMoved({ index, position: keepDoorOnWall(position + metres / run, width, run) });
    },
    release() {
      const door = pressed.current?.door;
      pressed.current = undefined;
      if (!door || !moved) return;
      const position = roundTo(moved.position, 0.01);
      if (position !== door.position) onDoorMove?.(door.index, position);
      setMoved(undefined);
    },
  };
}
