import {
  DirectionalLight,
  Group,
  HemisphereLight,
  InstancedMesh,
  type Material,
  type Mesh,
  NeutralToneMapping,
  type Object3D,
  PCFShadowMap,
  PerspectiveCamera,
  PMREMGenerator,
  type Sprite,
  Vector2,
  WebGLRenderer,
} from 'three';
import { RoomEnvironment } from 'three/addons/environments/RoomEnvironment.js';
import type { ModelPoint } from '../../../core/plan/modelElement.ts';
import type { ViewCamera } from '../../../core/records.ts';
import type { SceneDescription } from '../../../core/scene/sceneDescription.ts';
import { pause } from '../../kit/pause.ts';
import { type BuiltScene, buildScene } from './buildScene.ts';
import { labelSprite } from './labelSprite.ts';
import { type Pointed, pointedAt } from './pointedAt.ts';
import { roomMark } from './roomMark.ts';
import { sceneBounds } from './sceneBounds.ts';
import { autoCamera, centreOf, FIELD_OF_VIEW, frameHeight, type Standpoint, sizeOf } from './sceneCamera.ts';
import { type FrameOptions, frameScene, labelStyle, type SceneFrame, type SceneLook } from './sceneFrame.ts';

export interface SceneRendererOptions extends FrameOptions {
  /** Side of the shadow map, px. */
  shadow?: number;
  /** Colours for a dark page. */
  dark?: boolean;
}

/** A name as it was drawn last, px. */
export interface LabelBox {
  id: string;
  title: string;
  x0: number;
  x1: number;
  y0: number;
  y1: number;
  /** Way from where the name belongs to where it stands, m. */
  off: ModelPoint;
}

const LOOK_AGAIN_MS = 20;
/** A picture that takes longer cannot follow the pointer. */
const SLOW_MS = 100;
/** A slow picture is drawn at this share of its size, with its old shadows, until it has rested for so long. */
const COARSE = 0.5;
const RESTS_MS = 250;

/** Draws one scene, as often as its camera changes. Where there is no WebGL it cannot be made. */
export class SceneRenderer {
  readonly canvas: HTMLCanvasElement;
  /** The camera of a picture for which none was chosen. */
  readonly auto: ViewCamera;
  labelBoxes: LabelBox[] = [];

  readonly #description: SceneDescription;
  readonly #renderer: WebGLRenderer;
  readonly #built: BuiltScene;
  readonly #camera = new PerspectiveCamera(FIELD_OF_VIEW);
  readonly #sun = new DirectionalLight('#fff4e8', 2.2);
  readonly #labels: ReadonlyMap<string, Sprite>;
  #size: FrameOptions;
  #hidden: ReadonlySet<string> = new Set();
  #active: string | undefined;
  #mark = new Group();
  #frame: SceneFrame | undefined;
  #isSlow = false;

  constructor(description: SceneDescription, { shadow = 4096, dark = false, ...size }: SceneRendererOptions) {
    this.#description = description;
    this.#size = size;
    this.auto = autoCamera(description);
    this.#renderer = new WebGLRenderer({ antialias: true, alpha: true, preserveDrawingBuffer: true });
    this.canvas = this.#renderer.domElement;
    this.#renderer.setSize(size.width, size.height, false);
    this.#renderer.toneMapping = NeutralToneMapping;
    this.#renderer.shadowMap.enabled = true;
    this.#renderer.shadowMap.type = PCFShadowMap;
    this.#camera.up.set(0, 0, 1);

    this.#built = buildScene(description, dark);
    const { scene } = this.#built;
    const filter = new PMREMGenerator(this.#renderer);
    const surroundings = new RoomEnvironment();
    scene.environment = filter.fromScene(surroundings, 0.04).texture;
    scene.environmentIntensity = 0.4;
    surroundings.dispose();
    filter.dispose();
    scene.add(new HemisphereLight('#ffffff', '#c9d2db', 0.7));
    this.#addSun(shadow);

    const style = labelStyle(description, size);
    this.#labels = new Map(description.labels.map((label) => [label.id, labelSprite(label, dark, style)]));
    for (const sprite of this.#labels.values()) scene.add(sprite);
  }

  #addSun(shadow: number): void {
    const { box } = sceneBounds(this.#description);
    if (!box) return;
    const reach = sizeOf(box) / 2 + 6;
    const sun = this.#sun;
    sun.castShadow = true;
    sun.shadow.mapSize.set(shadow, shadow);
    Object.assign(sun.shadow.camera, {
      left: -reach,
      right: reach,
      top: reach,
      bottom: -reach,
      near: 0.1,
      far: 5 * reach,
    });
    sun.shadow.bias = -0.0004;
    sun.shadow.normalBias = 0.02;
    sun.shadow.radius = 4;
    sun.target.position.set(...centreOf(box));
    this.#built.scene.add(sun, sun.target);
  }

  /** Draws what changes under the pointer, without a graphics card coarsely at first. The answer stops what follows. */
  follow(look: SceneLook): () => void {
    let isWanted = true;
    const draw = async () => {
      if (this.#isSlow) {
        this.render(look, true);
        await this.finish();
        await pause(RESTS_MS);
        if (!isWanted) return;
      }
      const start = performance.now();
      this.render(look);
      await this.finish();
      this.#isSlow = performance.now() - start > SLOW_MS;
    };
    draw();
    return () => {
      isWanted = false;
    };
  }

  /** Draws a picture; it may be lower than asked for, as low as the object is. */
  render(look: SceneLook = {}, isCoarse = false): { width: number; height: number } {
    const { width } = this.#size;
    const frame = frameScene(this.#description, this.#size, look, !this.#hidden.has('labels'));
    this.#frame = frame;
    const height = frame?.height ?? this.#size.height;
    const ratio = isCoarse ? COARSE : 1;
    const size = this.#renderer.getSize(new Vector2());
    if (this.#renderer.getPixelRatio() !== ratio) this.#renderer.setPixelRatio(ratio);
    if (size.x !== width || size.y !== height) this.#renderer.setSize(width, height, false);
    this.#renderer.shadowMap.autoUpdate = !isCoarse;
    for (const sprite of this.#labels.values()) sprite.visible = false;
    for (const { label, at, height: high } of frame?.labels ?? []) {
      const sprite = this.#labels.get(label.id)!;
      sprite.visible = true;
      sprite.position.set(...at);
      sprite.scale.set(high * sprite.userData.ratio, high, 1);
    }
    this.labelBoxes = (frame?.labels ?? []).map(({ label: { id, title, at: home }, at, x0, x1, y0, y1 }) => ({
      id,
      title,
      x0,
      x1,
      y0,
      y1,
      off: at.map((value, axis) => value - home[axis]!) as ModelPoint,
    }));
    if (frame) this.#aim(frame.camera);
    if (frame && !isCoarse) this.#lightFrom(frame.camera);
    this.#renderer.render(this.#built.scene, this.#camera);
    return { width, height };
  }

  #aim({ target, back, distance, aspect }: Standpoint): void {
    const camera = this.#camera;
    const { box } = sceneBounds(this.#description);
    // Near and far ends close to the object: between distant ones joints would flicker on their walls.
    const reach = 3 * sizeOf(box!) + 30;
    camera.near = Math.max(0.1, distance - reach);
    camera.far = distance + reach;
    camera.aspect = aspect;
    camera.position.set(...along(target, back, distance));
    camera.lookAt(...target);
    camera.updateProjectionMatrix();
  }

  /** Lets the sun stand over the viewer's shoulder. */
  #lightFrom({ back }: Standpoint): void {
    const { box } = sceneBounds(this.#description);
    const turn = (-40 * Math.PI) / 180;
    const x = back[0] * Math.cos(turn) - back[1] * Math.sin(turn);
    const y = back[0] * Math.sin(turn) + back[1] * Math.cos(turn);
    const length = Math.hypot(x, y, 1.3);
    const away = 2 * (sizeOf(box!) / 2 + 6);
    this.#sun.position.set(...along(centreOf(box!), [x / length, y / length, 1.3 / length], away));
  }

  /**
   * Waits until the last picture is drawn: the page would stand still if it were read earlier. False: the context was
   * lost meanwhile.
   */
  async finish(): Promise<boolean> {
    const gl = this.#renderer.getContext() as WebGL2RenderingContext;
    const fence = gl.fenceSync(gl.SYNC_GPU_COMMANDS_COMPLETE, 0);
    gl.flush();
    while (fence && gl.getSyncParameter(fence, gl.SYNC_STATUS) === gl.UNSIGNALED) await pause(LOOK_AGAIN_MS);
    gl.deleteSync(fence);
    return !gl.isContextLost();
  }

  /** Width of the picture, px; the canvas of a coarse one has fewer. */
  get width(): number {
    return this.#size.width;
  }

  resize(width: number, height: number): void {
    this.#size = { ...this.#size, width, height };
  }

  /** Hides layers of the scene; names are the layer "labels". */
  setHidden(layers: ReadonlySet<string>): void {
    this.#hidden = layers;
    for (const object of [...this.#built.root.children, ...this.#mark.children]) {
      object.visible = !layers.has(object.userData.layer);
    }
  }

  /** Lets one room stand out with its equipment. */
  setActive(id: string | undefined): void {
    if (id === this.#active) return;
    this.#active = id;
    this.#built.setActive(id);
    this.#mark.removeFromParent();
    this.#mark.traverse(disposeObject);
    this.#mark = id === undefined ? new Group() : roomMark(this.#description, id);
    this.#built.scene.add(this.#mark);
    this.setHidden(this.#hidden);
  }

  /** What lies under a pixel of the last picture. */
  pick(x: number, y: number): Pointed | undefined {
    const frame = this.#frame;
    return frame && pointedAt(this.#description, frame, { x, y, width: this.#size.width }, this.#hidden);
  }

  /** A way on the picture, px, as one in the scene, m. */
  screenToWorld(dx: number, dy: number): ModelPoint {
    if (!this.#frame) return [0, 0, 0];
    const { camera, height } = this.#frame;
    const metres = frameHeight(camera, camera.distance) / height;
    return [0, 1, 2].map((i) => metres * (camera.right[i]! * dx - camera.up[i]! * dy)) as ModelPoint;
  }

  /** Gives up the context at once: a page has few of them. */
  dispose(): void {
    const { scene } = this.#built;
    scene.environment?.dispose();
    scene.traverse(disposeObject);
    this.#sun.dispose();
    this.#renderer.dispose();
    this.#renderer.forceContextLoss();
  }
}

function along(from: ModelPoint, way: ModelPoint, metres: number): ModelPoint {
  return from.map((value, i) => value + way[i]! * metres) as ModelPoint;
}

/** Frees what an object keeps on the graphics card. */
export function disposeObject(object: Object3D): void {
  const { geometry, material } = object as Partial<Pick<Mesh, 'geometry' | 'material'>>;
  geometry?.dispose();
  if (object instanceof InstancedMesh) object.dispose();
  for (const one of [material].flat() as (Material & { map?: { dispose(): void } | null })[]) {
    one?.map?.dispose();
    one?.dispose();
  }
}
