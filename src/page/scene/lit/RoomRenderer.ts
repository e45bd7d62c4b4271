import { PerspectiveCamera, Plane, Raycaster, Vector2, Vector3, WebGLRenderer } from 'three';
import type { ModelPoint } from '../../../core/plan/modelElement.ts';
import type { ViewCamera, WallId } from '../../../core/records.ts';
import { OUT, wallLine } from '../../../core/room/surfaces.ts';
import { boxAround, boxesOverlap, type ScreenBox } from '../../drawings/boxes.ts';
import { buildRoom3dScene, type Room3dScene, type Room3dSceneInput, type RoomHit } from './room3dScene.ts';
import { disposeObject } from './SceneRenderer.ts';
import {
  axesOf,
  fitCamera,
  frameHeight,
  halfHeight,
  moved,
  project,
  type Standpoint,
} from './sceneCamera.ts';

/** Field of view from the lower to the upper edge, degrees. */
const CHAMBER_FOV = 26;

/** Draws one room, and tells what lies under the pointer. */
export class RoomRenderer {
  readonly canvas: HTMLCanvasElement;
  readonly #renderer = new WebGLRenderer({ antialias: true, alpha: true });
  readonly #camera = new PerspectiveCamera(CHAMBER_FOV);
  readonly #ray = new Raycaster();
  #room: Room3dScene | undefined;

  constructor(ratio: number) {
    this.canvas = this.#renderer.domElement;
    this.#renderer.setPixelRatio(ratio);
    this.#camera.up.set(0, 0, 1);
  }

  /** Shows another state of the room. */
  show(room: Room3dSceneInput): void {
    this.#free();
    this.#room = buildRoom3dScene(room);
  }

  #free(): void {
    this.#room?.scene.traverse(disposeObject);
    for (const { front, back } of this.#room?.faces ?? []) {
      front.dispose();
      back.dispose();
    }
  }

  render(cam: ViewCamera, width: number, height: number): void {
    const room = this.#room;
    if (!room) return;
    const standpoint = standpointOf(cam, room.points, width / height);
    this.#renderer.setSize(width, height, false);
    this.#aim(standpoint);
    const eye = placeOf(standpoint);
    for (const face of room.faces) {
      const { normal, centre, mesh, front, back, onFront, doors } = face;
      const isFront = normal.reduce((sum, n, i) => sum + n * (eye[i]! - centre[i]!), 0) > 0;
      face.isFront = isFront;
      mesh.material = isFront ? front : back;
      mesh.renderOrder = isFront ? 2 : 1;
      for (const joints of onFront) joints.visible = isFront;
      // Doors of a wall on the far side shine through the near walls.
      for (const door of doors) door.renderOrder = isFront ? 6 : 0;
    }
    placeSprites(room, standpoint, { width, height });
    this.#renderer.render(room.scene, this.#camera);
  }

  #aim({ target, distance, aspect, ...axes }: Standpoint): void {
    const camera = this.#camera;
    camera.near = Math.max(0.05, distance / 100);
    camera.far = 20 * distance;
    camera.aspect = aspect;
    camera.position.set(...placeOf({ target, distance, aspect, ...axes }));
    camera.lookAt(...target);
    camera.updateProjectionMatrix();
    camera.updateMatrixWorld();
  }

  /**
   * What lies under a point of the frame, in shares of its width and height; a door wins over the wall right behind it.
   */
  hit(x: number, y: number): RoomHit | undefined {
    if (!this.#room) return undefined;
    this.#ray.setFromCamera(new Vector2(2 * x - 1, 1 - 2 * y), this.#camera);
    const hits = this.#ray
      .intersectObjects(this.#room.scene.children, false)
      .map(({ object }) => object.userData as Partial<RoomHit>)
      .filter((hit): hit is RoomHit => 'face' in hit || 'door' in hit || 'neighbor' in hit);
    return hits.slice(0, 2).find((hit) => 'door' in hit) ?? hits[0];
  }

  /** Where the pointer meets the plane of a wall, m along its run. */
  alongWall(wall: WallId, size: { length: number; width: number }, x: number, y: number): number | undefined {
    this.#ray.setFromCamera(new Vector2(2 * x - 1, 1 - 2 * y), this.#camera);
    const { p0, p1, length } = wallLine(wall, size.length, size.width);
    const normal = new Vector3(OUT[wall].x, OUT[wall].y, 0);
    const plane = new Plane().setFromNormalAndCoplanarPoint(normal, new Vector3(p0.x, p0.y, 0));
    const at = this.#ray.ray.intersectPlane(plane, new Vector3());
    return at ? ((at.x - p0.x) * (p1.x - p0.x) + (at.y - p0.y) * (p1.y - p0.y)) / length : undefined;
  }

  dispose(): void {
    this.#free();
    this.#renderer.dispose();
    this.#renderer.forceContextLoss();
  }
}

const MARGINS = { x: 0.94, y: 0.86 };

function standpointOf(cam: ViewCamera, points: readonly ModelPoint[], aspect: number): Standpoint {
  const { zoom = 1, panX = 0, panY = 0 } = cam;
  const fitted = fitCamera(
    axesOf(cam),
    points.map((at) => ({ at })),
    aspect,
    MARGINS,
    halfHeight(CHAMBER_FOV),
  );
  const distance = fitted.distance / zoom;
  const high = frameHeight(fitted, distance);
  return { ...fitted, distance, target: moved(fitted.target, fitted, -panX * high * aspect, -panY * high) };
}

function placeOf({ target, back, distance }: Standpoint): ModelPoint {
  return target.map((value, i) => value + distance * back[i]!) as ModelPoint;
}

/** Places the names: the room's own first, the others where they find a place. */
function placeSprites(
  { sprites }: Room3dScene,
  camera: Standpoint,
  frame: { width: number; height: number },
): void {
  const taken: ScreenBox[] = [];
  for (const { sprite, px, anchors, isFixed, isSeen } of sprites) {
    const ratio = sprite.userData.ratio ?? 1;
    const boxAt = (point: ModelPoint) => {
      const { x, y } = project(camera, point);
      const middle = ((1 - y) / 2) * frame.height + (0.5 - sprite.center.y) * -px;
      return boxAround(((1 + x) / 2) * frame.width, middle, px * ratio, px);
    };
    const isFree = (point: ModelPoint) => !taken.some((other) => boxesOverlap(boxAt(point), other));
    const at = isFixed ? anchors[0] : anchors.find(isFree);
    sprite.visible = at !== undefined && isSeen();
    if (!at || !sprite.visible) continue;
    if (!isFixed) taken.push(boxAt(at));
    sprite.position.set(...at);
    const high = (frameHeight(camera, Math.max(0.3, project(camera, at).depth)) * px) / frame.height;
    sprite.scale.set(high * ratio, high, 1);
  }
}
