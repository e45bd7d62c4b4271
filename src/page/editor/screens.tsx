// What the editor shows: panels, pictures and documents.
//
// To add a screen: make a folder for it, write its component over `EditorProps` (`editor.ts`), and add it here. Its title
// stands in `core/screens.ts`, and the stage in which it is shown in `core/project/workspace.ts`.
//
//   export function ProductStep({ editor }: EditorProps) {
//     const { product } = editor.room.input;                            // shown: the working list, derived.ts
//     return <NumberField … onChange={(mass) => editor.editRoom((input) => { … })} />;   // changed: the stored one
//   }
//
// A picture that brings a heavy library loads when it is first opened: `Canvas: lazy(() => import('./…'))`, with the
// component as the default export of its file.
//
// Screens import types from `editor.ts`, never this file.
import { type ComponentType, lazy } from 'react';
import type { StageId } from '../../core/project/objectTypes.ts';
import { type LayerId, stageById, type ViewId } from '../../core/project/workspace.ts';
import type { ScreenId } from '../../core/screens.ts';
import { translate } from '../kit/texts/translate.ts';
import { downloadProject } from '../project/projectDraft.ts';
import { reportDocument } from './balance/reportDocument.ts';
import { BuildCanvas } from './build/BuildCanvas.tsx';
import { BuildInputs } from './build/BuildInputs.tsx';
import { buildDock } from './build/buildDock.ts';
import { buildDocument } from './build/printDrawings.tsx';
import { CostPanel } from './cost/CostPanel.tsx';
import { makeProposal } from './cost/makeProposal.ts';
import { printEstimate } from './cost/printEstimate.tsx';
import { PanelsScreen } from './cutting/PanelsScreen.tsx';
import { downloadEstimate } from './downloadEstimate.ts';
import type { Editor, EditorProps } from './editor.ts';
import { WallsStep } from './envelope/WallsStep.tsx';
import { WallsTable } from './envelope/WallsTable.tsx';
import { CoolersStep, coolersDock } from './equip/coolers/CoolersStep.tsx';
import { systemDock } from './equip/system/SystemDock.tsx';
import { SystemStep } from './equip/system/SystemStep.tsx';
import { LayoutActions } from './layout/LayoutActions.tsx';
import { LayoutPanel } from './layout/LayoutPanel.tsx';
import { PlanHints } from './layout/PlanHints.tsx';
import { RoomBuilder } from './layout/RoomBuilder.tsx';
import { OpsStep } from './mode/OpsStep.tsx';
import { ProductStep } from './mode/ProductStep.tsx';
import { ProjectProperties } from './object/ProjectProperties.tsx';
import { PickRoom } from './stepBody/PickRoom.tsx';
import { StorageStep } from './storage/StorageStep.tsx';
import { StorageSummary } from './storage/StorageSummary.tsx';
import { UnitsPlanHead } from './units/UnitsPlanHead.tsx';
import { UnitsPlanPanel } from './units/UnitsPlanPanel.tsx';
import { Elevations } from './views/Elevations.tsx';
import { PanelSeamsSwitch, Room3d } from './views/Room3d.tsx';
import { Warehouse3d } from './views/Warehouse3d.tsx';

/** A picture beside the panel of properties. */
export interface ViewRow {
  view: ViewId;
  stages: readonly StageId[];
  /** What it draws of the layers; each gets a switch. */
  layers?: readonly LayerId[];
  Canvas: ComponentType<EditorProps>;
  /** Stays in the page while its stage shows another picture, drawn with `hidden`: it keeps its zoom. */
  keep?: true;
  /** Switches of the picture, at the right end of the bar above it. */
  Tools?: ComponentType<EditorProps>;
  /** What stands between that bar and the picture: what there is to say of the open room, or what can be done on it. */
  Head?: ComponentType<EditorProps>;
}

/** What the panel of properties shows. "project" is the whole object: it stands wherever no room is chosen. */
export interface PanelRow {
  Panel: ComponentType<EditorProps>;
  /** Stands above the object's properties while this screen is open and no room is chosen. */
  Summary?: ComponentType<EditorProps>;
  /** A table under the picture; without a title there is none. */
  dock?: DockRow;
}

export interface DockRow {
  title: (editor: Editor) => string | undefined;
  Table: ComponentType<EditorProps>;
  /**
   * The table is what the screen is about: it may have, or always has, the larger part of the picture. "never": the
   * picture is.
   */
  tall?: 'ifNeeded' | 'always' | 'never';
}

/** An entry of the menu "Документы". */
export interface DocumentRow {
  label: (editor: Editor) => string;
  hint?: (editor: Editor) => string;
  /** Why it cannot be made now. */
  blocked?: (editor: Editor) => string | undefined;
  run: (editor: Editor) => void;
}

/** The entries of the menu "Документы". */
export const DOCUMENTS: readonly DocumentRow[] = [
  reportDocument,
  {
    label: () => translate('docs.kpShort'),
    hint: () => translate('docs.kpShortHint'),
    run: (editor) => makeProposal(editor, 'short'),
  },
  {
    label: () => translate('docs.kpFull'),
    hint: () => translate('docs.kpFullHint'),
    run: (editor) => makeProposal(editor, 'full'),
  },
  buildDocument,
  {
    label: () => translate('docs.estimate'),
    hint: () => translate('docs.estimateHint'),
    run: printEstimate,
  },
  {
    label: () => translate('docs.csv'),
    hint: () => 'Excel (CSV)',
    run: downloadEstimate,
  },
  {
    label: () => translate('file.download'),
    hint: () => translate('file.downloadHint'),
    run({ project, notify }) {
      downloadProject(project);
      notify('Файл проекта сохранён в папку загрузок.');
    },
  },
];

const VIEWS: readonly ViewRow[] = [
  {
    view: 'plan',
    stages: ['layout'],
    layers: ['building', 'grid', 'dims', 'labels'],
    Canvas: RoomBuilder,
    keep: true,
    Head: LayoutActions,
  },
  {
    view: 'plan',
    stages: ['mode', 'storage', 'envelope', 'equip'],
    layers: [
      'building',
      'grid',
      'doors',
      'storage',
      'coolers',
      'jets',
      'units',
      'routes',
      'outwall',
      'labels',
    ],
    Canvas: UnitsPlanPanel,
    Head: UnitsPlanHead,
  },
  {
    view: 'elev',
    stages: ['layout', 'mode', 'envelope', 'equip'],
    layers: ['building', 'doors', 'units', 'dims', 'labels'],
    Canvas: Elevations,
  },
  {
    view: 'room3d',
    stages: ['mode', 'envelope', 'equip'],
    Canvas: Room3d,
    Tools: PanelSeamsSwitch,
  },
  {
    view: 'wh3d',
    stages: ['layout', 'mode', 'storage', 'envelope', 'equip'],
    layers: ['building', 'doors', 'storage', 'coolers', 'units', 'routes', 'labels'],
    Canvas: Warehouse3d,
  },
  { view: 'cut', stages: ['envelope'], Canvas: PanelsScreen },
  { view: 'doc', stages: ['build'], Canvas: BuildCanvas },
  { view: 'doc', stages: ['cost'], Canvas: lazy(() => import('./cost/ProposalScreen.tsx')) },
];

/** The pictures of a stage in the order of its tabs; the first one opens with the stage. */
export function viewsOf(stage: StageId): ViewRow[] {
  return stageById(stage).views.flatMap(
    (view) => VIEWS.find((row) => row.view === view && row.stages.includes(stage)) ?? [],
  );
}

/** "plan" and "panels" are pictures beside other panels. */
export const PANELS: Readonly<Record<Exclude<ScreenId, 'plan' | 'panels'>, PanelRow>> = {
  rooms: { Panel: LayoutPanel, Summary: PlanHints },
  project: { Panel: ProjectProperties },
  product: { Panel: ProductStep, Summary: PickRoom },
  ops: { Panel: OpsStep, Summary: PickRoom },
  storage: { Panel: StorageStep, Summary: StorageSummary },
  walls: {
    Panel: WallsStep,
    Summary: PickRoom,
    dock: {
      title: ({ focus, view, room }) =>
        focus === 'room' && view !== 'cut' ? `Ограждения · ${room.name}` : undefined,
      Table: WallsTable,
    },
  },
  build: { Panel: BuildInputs, dock: buildDock },
  cost: { Panel: CostPanel },
  coolers: { Panel: CoolersStep, Summary: PickRoom, dock: coolersDock },
  equipment: { Panel: SystemStep, Summary: PickRoom, dock: systemDock },
};

export function panelOf(screen: ScreenId): PanelRow | undefined {
  return screen === 'plan' || screen === 'panels' ? undefined : PANELS[screen];
}

export function screensOf(stage: StageId): ScreenId[] {
  return stageById(stage).screens.filter(panelOf);
}
