// What the editor can show. A stage has a tab when one of its screens and one of its pictures stand here;
// whatever leads to a screen without a row is plain text.
//
// To add a screen: make a folder for it, write its component over `EditorProps` (`editor.ts`), and add a row here.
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
import { type ComponentType, lazy, type ReactNode } from 'react';
import type { StageId } from '../../core/project/objectTypes.ts';
import type { LayerId, ScreenId, ViewId } from '../../core/project/workspace.ts';
import { AssistantPanel } from '../assistant/AssistantPanel.tsx';
import { ASSISTANT_PANEL } from '../assistant/askAssistant.ts';
import type { IconName } from '../kit/icons.ts';
import { translate } from '../kit/texts/translate.ts';
import { downloadProject } from '../project/projectDraft.ts';
import { BalanceDrawer } from './balance/BalanceDrawer.tsx';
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
import { CoolersStep, coolersDock } from './equip/CoolersStep.tsx';
import { systemDock } from './equip/SystemDock.tsx';
import { SystemStep } from './equip/SystemStep.tsx';
import { LayoutActions } from './layout/LayoutActions.tsx';
import { LayoutPanel } from './layout/LayoutPanel.tsx';
import { PlanHints } from './layout/PlanHints.tsx';
import { RoomBuilder } from './layout/RoomBuilder.tsx';
import { OpsStep } from './mode/OpsStep.tsx';
import { ProductStep } from './mode/ProductStep.tsx';
import { ProjectProperties } from './object/ProjectProperties.tsx';
import { ChamberStepBody } from './stepBody/ChamberStepBody.tsx';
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
  /** Its switches, at the right end of the bar above it. */
  Tools?: ComponentType<EditorProps>;
  /** Between that bar and the picture: what it says of the room in hand, or what can be done on it. */
  Head?: ComponentType<EditorProps>;
}

/** What the panel of properties shows. "project" is the whole object: it stands wherever no room is in hand. */
export interface ScreenRow {
  screen: ScreenId;
  Panel: ComponentType<EditorProps>;
  /** Stands above the object's properties while this screen is open and no room in hand. */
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

/** Stands around the panel of every step of a room: its head, the way to the next step. */
export interface StepFrameRow {
  around: 'steps';
  Frame: ComponentType<EditorProps & { children: ReactNode }>;
}

/** A drawer at the foot of the panel while a room to be built is in hand. */
export interface FooterRow {
  footer: 'balance';
  Panel: ComponentType<EditorProps & { open: boolean; onOpen: (open: boolean) => void }>;
}

/** An entry of the menu "Документы". */
export interface DocumentRow {
  document: string;
  label: (editor: Editor) => string;
  hint?: (editor: Editor) => string;
  /** Why it cannot be made now. */
  blocked?: (editor: Editor) => string | undefined;
  run: (editor: Editor) => void;
}

/** A panel at the right edge, with its button in the header. */
export interface SideRow {
  side: string;
  title: () => string;
  icon: IconName;
  Panel: ComponentType<EditorProps & { onClose: () => void }>;
}

export type EditorRow = ViewRow | ScreenRow | StepFrameRow | FooterRow | DocumentRow | SideRow;

export const SCREENS: readonly EditorRow[] = [
  reportDocument,
  {
    document: 'kpShort',
    label: () => translate('docs.kpShort'),
    hint: () => translate('docs.kpShortHint'),
    run: (editor) => makeProposal(editor, 'short'),
  },
  {
    document: 'kpFull',
    label: () => translate('docs.kpFull'),
    hint: () => translate('docs.kpFullHint'),
    run: (editor) => makeProposal(editor, 'full'),
  },
  buildDocument,
  {
    document: 'estimate',
    label: () => translate('docs.estimate'),
    hint: () => translate('docs.estimateHint'),
    run: printEstimate,
  },
  {
    document: 'csv',
    label: () => translate('docs.csv'),
    hint: () => 'Excel (CSV)',
    run: downloadEstimate,
  },
  {
    document: 'file',
    label: () => translate('file.download'),
    hint: () => translate('file.downloadHint'),
    run({ project, notify }) {
      downloadProject(project);
      notify('Файл проекта сохранён в папку загрузок.');
    },
  },
  {
    view: 'plan',
    stages: ['layout'],
    layers: ['building', 'grid', 'dims', 'labels'],
    Canvas: RoomBuilder,
    keep: true,
    Head: LayoutActions,
  },
  { screen: 'rooms', Panel: LayoutPanel, Summary: PlanHints },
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
  { footer: 'balance', Panel: BalanceDrawer },
  { around: 'steps', Frame: ChamberStepBody },
  { screen: 'project', Panel: ProjectProperties },
  { screen: 'product', Panel: ProductStep },
  { screen: 'ops', Panel: OpsStep },
  { screen: 'storage', Panel: StorageStep, Summary: StorageSummary },
  {
    screen: 'walls',
    Panel: WallsStep,
    dock: {
      title: ({ focus, view, room }) =>
        focus === 'room' && view !== 'cut' ? `Ограждения · ${room.name}` : undefined,
      Table: WallsTable,
    },
  },
  { screen: 'build', Panel: BuildInputs, dock: buildDock },
  { view: 'doc', stages: ['build'], Canvas: BuildCanvas },
  { screen: 'cost', Panel: CostPanel },
  { view: 'doc', stages: ['cost'], Canvas: lazy(() => import('./cost/ProposalScreen.tsx')) },
  { screen: 'coolers', Panel: CoolersStep, dock: coolersDock },
  { screen: 'equipment', Panel: SystemStep, dock: systemDock },
  { side: ASSISTANT_PANEL, title: () => translate('ai.title'), icon: 'spark', Panel: AssistantPanel },
];
