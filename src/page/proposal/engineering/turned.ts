interface Size {
  w: number;
  h: number;
}

/** A drawing is turned where that makes it larger by more than this. */
const WORTH_TURNING = 1.08;

/** Whether a drawing stands on its side in its space. */
export function isTurned(drawing: Size, space: Size): boolean {
  const upright = Math.min(space.w / drawing.w, space.h / drawing.h);
  const turned = Math.min(space.h / drawing.w, space.w / drawing.h);
  return turned > WORTH_TURNING * upright;
}
