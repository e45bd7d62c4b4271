// Where the user is in the open project, and what he can do there: the record that every screen gets.
import { useContext, useState, useSyncExternalStore } from 'react';
import { setChamberName } from '../../core/plan/names.ts';
import type { RoomKind } from '../../core/plan/roomOperations.ts';
import { activeRoom } from '../../core/project/derived.ts';
import { applyDelete } from '../../core/project/edits/deletes.ts';
import { editChamberInput, editInputs } from '../../core/project/edits/editInputs.ts';
import { objectTypeId, objectTypeOf, type StageId } from '../../core/project/objectTypes.ts';
import { workingRooms } from '../../core/project/workingRooms.ts';
import { stageOfScreen, type ViewId } from '../../core/project/workspace.ts';
import type { ProjectState, SurfaceId } from '../../core/records.ts';
import type { ScreenId } from '../../core/screens.ts';
import { setRegion } from '../../core/text/region.ts';
import { usePrices } from '../company/prices.ts';
import { endOpenField } from '../kit/keys.ts';
import type { ProjectHistory } from '../project/projectHistory.ts';
import { type CadPrefs, hiddenLayersOf, type PrefsChange, useCadPrefs } from './cadPrefs.ts';
import type { Editor, Focus } from './editor.ts';
import { LinkedFileContext } from './linkedFileContext.ts';
import { screensOf, viewsOf } from './screens.tsx';

interface Place {
  stage: StageId;
  /** The screen last open in each stage. */
  screens: Partial<Record<StageId, ScreenId>>;
  /** What was chosen while `room` was the active one. */
  focus: { on: Focus; room: string };
  surface?: { room: string; id: SurfaceId } | undefined;
  adding?: RoomKind | undefined;
}

/** What the frame itself needs beside the editor's record. */
export interface Workspace {
  editor: Editor;
  stages: readonly StageId[];
  prefs: CadPrefs;
  setPrefs: (change: PrefsChange) => void;
}

export function useEditor(history: ProjectHistory, notify: (text: string) => void, focus: Focus): Workspace {
  const { present: project } = useSyncExternalStore(history.subscribe, history.get);
  // Every text drawn from here on has the money of this project.
  setRegion(project.meta);
  const focusNow = (on: Focus) => ({ on, room: history.get().present.activeId });
  const [place, setPlace] = useState<Place>(() => ({
    stage: 'layout',
    screens: {},
    focus: focusNow(focus),
  }));
  const [prefs, setPrefs] = useCadPrefs();
  const file = useContext(LinkedFileContext);
  const go = (change: Partial<Place>) => setPlace((now) => ({ ...now, ...change }));

  const type = objectTypeOf(objectTypeId(project.meta));
  const { stages } = type;
  const stage = stages.includes(place.stage) ? place.stage : 'layout';
  const screens = screensOf(stage);
  const screen = screens.find((one) => one === place.screens[stage]) ?? screens[0]!;
  const views = viewsOf(stage).map((row) => row.view);
  const view = views.find((one) => one === prefs.views[stage]) ?? views[0]!;
  const room = activeRoom(project);

  const setViewOf = (ofStage: StageId, next: ViewId) =>
    setPrefs({ views: { ...prefs.views, [ofStage]: next } });
  const open = (next: ScreenId, change: Partial<Place> = {}) => {
    const ofStage = stageOfScreen(next);
    setPlace((now) => ({
      ...now,
      stage: ofStage,
      screens: { ...now.screens, [ofStage]: next },
      ...change,
    }));
  };
  const goTo = (next: ScreenId, change: Partial<Place> = {}) => {
    endOpenField();
    if (next === 'project') go({ stage: 'layout', focus: focusNow('object'), ...change });
    else if (next === 'plan') {
      open(screen === 'equipment' ? 'equipment' : 'coolers', change);
      setViewOf('equip', 'plan');
    } else if (next === 'panels') {
      open('walls', change);
      setViewOf('envelope', 'cut');
    } else open(next, change);
  };

  const editor: Editor = {
    project,
    rooms: workingRooms(project),
    room,
    prices: usePrices(),
    ...(file !== undefined && { file }),

    edit: history.set,
    editRoom: (change, mode) => history.set((now) => editChamberInput(now, room.id, change), mode),
    editEveryRoom: (change, mode) =>
      history.set((now) => ({ ...now, chambers: editInputs(now.chambers, () => true, change) }), mode),

    stage,
    screen,
    view,
    focus: focusOn(project, place, stage),
    ...(place.surface?.room === room.id && { surface: place.surface.id }),
    ...(place.adding && type.add.includes(place.adding) && { adding: place.adding }),
    hidden: hiddenLayersOf(prefs, stage),
    dockOpen: !prefs.foldedDocks?.[screen],
    openDock: () => setPrefs({ foldedDocks: { ...prefs.foldedDocks, [screen]: false } }),

    goTo,
    goToStage(next) {
      endOpenField();
      go({ stage: next, adding: undefined });
    },
    has: (one) => stages.includes(stageOfScreen(one)),
    setView: (next) => setViewOf(stage, next),
    setFocus: (on) => go({ focus: focusNow(on) }),
    selectRoom(id, next) {
      // What is being typed belongs to the room that was open.
      endOpenField();
      history.set((now) => (now.activeId === id ? now : { ...now, activeId: id }));
      const change = { focus: focusNow('room'), surface: undefined };
      if (next) goTo(next, change);
      else go(change);
    },
    selectSurface(id, surface) {
      endOpenField();
      history.set((now) => (now.activeId === id ? now : { ...now, activeId: id }));
      go({ focus: focusNow('room'), surface: { room: id, id: surface } });
    },
    setSurface: (id) => go({ surface: id && { room: room.id, id } }),
    setAdding: (adding) => go({ adding }),

    remove(element) {
      history.set((now) => {
        const result = applyDelete(now, element);
        if ('error' in result) {
          notify(result.error);
          return now;
        }
        notify(`${result.note} Вернуть — Ctrl+Z или ↶ в шапке.`);
        return result.state;
      }, 'push');
      if (element.kind !== 'chamber') return;
      // After a room is deleted the object is chosen, not another room.
      const isGone = history.get().present.chambers.every(({ id }) => id !== element.id);
      if (isGone) go({ focus: focusNow('object') });
    },
    renameRoom: (id, name) =>
      history.set((now) => ({ ...now, chambers: setChamberName(now.chambers, id, name) })),
    notify,
  };
  return { editor, stages, prefs, setPrefs };
}

/**
 * A room that became the active one by itself, by an undo for example, counts as chosen. The building has properties
 * of its own only where the rooms are laid out in it.
 */
function focusOn({ activeId, site }: ProjectState, { focus }: Place, stage: StageId): Focus {
  if (focus.room !== activeId) return 'room';
  const hasBuilding = site?.kind === 'reconstruction' && stage === 'layout';
  return focus.on === 'building' && !hasBuilding ? 'object' : focus.on;
}
