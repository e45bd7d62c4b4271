import { Activity, type PointerEvent, Suspense, useRef } from 'react';
import {
  HIDDEN_LAYERS_DEFAULT,
  LAYER_TITLES,
  LAYER_VIEWS,
  VIEW_TITLES,
} from '../../core/project/workspace.ts';
import { endOpenField, isInField } from '../kit/keys.ts';
import { LayerList } from '../kit/LayerList.tsx';
import { TabBoundary } from '../kit/TabBoundary.tsx';
import { TableDock } from '../kit/TableDock.tsx';
import { Tabs } from '../kit/Tabs.tsx';
import styles from './CadCanvas.module.css';
import { PictureCorner, useCorner } from './pictureCorner.ts';
import { panelOf, type ViewRow, viewsOf } from './screens.tsx';
import type { Workspace } from './useEditor.ts';

/** The picture beside the panel of properties: its tabs, its layers, and the table under it. */
export function CadCanvas({ workspace }: { workspace: Workspace }) {
  const { editor } = workspace;
  const { stage, view } = editor;
  const views = viewsOf(stage);
  const shown = views.find((row) => row.view === view);
  const layers = useRef<HTMLDivElement>(null);
  const corner = useCorner(layers);
  return (
    <section className={styles.section} aria-label="Картинка">
      {(views.length > 1 || shown?.Tools) && (
        <Tabs
          label="Виды"
          on={view}
          onTab={editor.setView}
          tabs={views.map((row) => ({ id: row.view, title: VIEW_TITLES[row.view] }))}
        >
          {shown?.Tools && <shown.Tools editor={editor} />}
        </Tabs>
      )}
      {shown?.Head && <shown.Head editor={editor} />}
      <div
        className={styles.view}
        data-hidden={editor.hidden.join(' ')}
        onPointerDownCapture={endFieldBeside}
      >
        <PictureCorner value={corner}>
          {views
            .filter((row) => row === shown || row.keep)
            .map((row) => (
              // One picture for all its stages: drawn anew, a plan of many rooms would let the user wait.
              <Activity key={`${row.stages[0]} ${row.view}`} mode={row === shown ? 'visible' : 'hidden'}>
                <TabBoundary label={VIEW_TITLES[row.view]} resetKey={editor.room.id}>
                  <Suspense fallback={<p className={styles.loading}>Открывается…</p>}>
                    <row.Canvas editor={editor} />
                  </Suspense>
                </TabBoundary>
              </Activity>
            ))}
        </PictureCorner>
        <div ref={layers} className={styles.layers}>
          {shown && <Layers workspace={workspace} row={shown} />}
        </div>
      </div>
      <Dock workspace={workspace} />
    </section>
  );
}

/** Ends a field beside the plan: what is being typed counts before the press does something to the plan. */
function endFieldBeside({ target }: PointerEvent): void {
  if (!isInField(target)) endOpenField();
}

function Layers({ workspace, row }: { workspace: Workspace; row: ViewRow }) {
  const { editor, prefs, setPrefs } = workspace;
  const { stage, hidden } = editor;
  const hide = (layers: readonly string[]) => setPrefs({ hidden: { ...prefs.hidden, [stage]: layers } });
  const layers = (row.layers ?? []).filter((id) => LAYER_VIEWS[id].includes(row.view));
  return (
    <LayerList
      layers={layers.map((id) => ({ id, title: LAYER_TITLES[id], colour: `var(--layer-${id})` }))}
      hidden={hidden}
      onLayer={(id, shown) => hide(shown ? hidden.filter((one) => one !== id) : [...hidden, id])}
      onReset={() => hide(HIDDEN_LAYERS_DEFAULT[stage])}
    />
  );
}

function Dock({ workspace }: { workspace: Workspace }) {
  const { editor, prefs, setPrefs } = workspace;
  const { stage, screen, dockOpen } = editor;
  const dock = panelOf(screen)?.dock;
  const title = dock?.title(editor);
  if (!dock || !title) return null;
  return (
    <TableDock
      title={title}
      open={dockOpen}
      onToggle={() => setPrefs({ foldedDocks: { ...prefs.foldedDocks, [screen]: dockOpen } })}
      height={prefs.dockH?.[stage]}
      tall={dock.tall}
      onHeight={(height) => {
        const { [stage]: _, ...others } = prefs.dockH ?? {};
        setPrefs({ dockH: height === undefined ? others : { ...others, [stage]: height } });
      }}
    >
      <TabBoundary label={title} resetKey={editor.room.id}>
        <dock.Table editor={editor} />
      </TabBoundary>
    </TableDock>
  );
}
