// The editor as its screens and pictures see it: one record, made anew for every state.
import type { Prices } from '../../core/estimate/warehouseEstimate.ts';
import type { ElementRef } from '../../core/plan/elementRef.ts';
import type { RoomKind } from '../../core/plan/roomOperations.ts';
import type { SetMode } from '../../core/project/history.ts';
import type { StageId } from '../../core/project/objectTypes.ts';
import type { ViewId } from '../../core/project/workspace.ts';
import type { ChamberInput, ProjectState, SurfaceId, WorkingChamber } from '../../core/records.ts';
import type { ScreenId } from '../../core/screens.ts';

/** What the panel of properties is about: the whole object, its existing building, or the open room. */
export type Focus = 'object' | 'building' | 'room';

export interface Editor {
  /** The project as stored: what edits change. What is shown comes from the functions of `derived.ts`. */
  project: ProjectState;
  /** The rooms as they are shown, the site and their coolers applied. */
  rooms: readonly WorkingChamber[];
  /** The open room, as it is shown. */
  room: WorkingChamber;
  /** What the project is priced with. */
  prices: Prices;
  /** The project's file, relative to the projects folder; absent before its first save. */
  file?: string;

  /**
   * Every edit. The change gets the newest stored project and gives a new one; the very same means that nothing
   * changed. It runs at once, so that it may also tell its caller something.
   */
  edit: (change: (project: ProjectState) => ProjectState, mode?: SetMode) => void;
  /** Changes a copy of the stored input of `room`, in place. */
  editRoom: (change: (input: ChamberInput) => void, mode?: SetMode) => void;
  /** Changes a copy of the stored input of every room, in place. */
  editEveryRoom: (change: (input: ChamberInput) => void, mode?: SetMode) => void;

  stage: StageId;
  screen: ScreenId;
  view: ViewId;
  focus: Focus;
  /** The chosen surface of `room`, for its 3D view and the panel cut. */
  surface?: SurfaceId;
  /** The kind of room that the next press on the plan adds. */
  adding?: RoomKind;
  /** The layers that are switched off in the picture of this stage. */
  hidden: readonly string[];
  /** The table under the picture is open. */
  dockOpen: boolean;
  openDock: () => void;

  goTo: (screen: ScreenId) => void;
  goToStage: (stage: StageId) => void;
  /** Whether a screen can be opened: what leads to another one is plain text. */
  has: (screen: ScreenId) => boolean;
  setView: (view: ViewId) => void;
  setFocus: (focus: Focus) => void;
  /** Opens a room, on its screen when one is named. This is no step of undo. */
  selectRoom: (id: string, screen?: ScreenId) => void;
  /** Opens a room with one of its surfaces chosen. */
  selectSurface: (id: string, surface: SurfaceId) => void;
  /** Chooses a surface of the open room. */
  setSurface: (surface: SurfaceId | undefined) => void;
  setAdding: (kind: RoomKind | undefined) => void;

  /** Deletes an element as one step and says how to get it back; or says why not. */
  remove: (element: ElementRef) => void;
  renameRoom: (id: string, name: string) => void;
  /** Shows one line under the header, for a few seconds. */
  notify: (text: string) => void;
}

/** What every screen and picture gets. */
export interface EditorProps {
  editor: Editor;
}
