import { type MouseEvent, useDeferredValue } from 'react';
import type { ElementRef } from '../../../core/plan/elementRef.ts';
import type { ModelElement, ModelLayer } from '../../../core/plan/modelElement.ts';
import { editKp } from '../../../core/project/edits/costEdits.ts';
import type { LayerId } from '../../../core/project/workspace.ts';
import { kpView3dLook } from '../../../core/proposal/view3d.ts';
import { objectScene } from '../../../core/scene/objectScene.ts';
import { warehouseModel } from '../../../core/scene/warehouseModel.ts';
import { useContextMenu } from '../../project/contextMenu.ts';
import { Scene3dViewer } from '../../scene/lit/Scene3dViewer.tsx';
import { WarehouseModelView } from '../../scene/WarehouseModelView.tsx';
import type { EditorProps } from '../editor.ts';

/** The whole object in 3D; a click opens a room. */
export function Warehouse3d({ editor }: EditorProps) {
  const { project, rooms, room, focus, stage, hidden } = editor;
  const menuOf = useContextMenu();
  // What is typed and its totals are shown first: thousands of shapes follow.
  const shown = useDeferredValue(rooms);
  const build = useDeferredValue(project.build);
  const scene = objectScene(shown, build);
  const pick = (id: string) => {
    if (id !== room.id || focus !== 'room') editor.selectRoom(id);
  };
  const openMenu = (event: MouseEvent, element: ElementRef) => menuOf(element)?.(event);
  return (
    <Scene3dViewer
      scene={scene}
      describeRoom={(id) =>
        warehouseModel(shown, room.id).els.find(({ item }) => item?.kind === 'chamber' && item.id === id)
      }
      look={kpView3dLook(project.cost?.kp?.view3d, scene.canopy)}
      activeId={focus === 'room' ? room.id : undefined}
      hidden={hidden}
      onPick={pick}
      onEmpty={() => editor.setFocus('object')}
      onMenu={openMenu}
      onToKp={(cam) =>
        editor.edit((stored) =>
          editKp(stored, (kp) => ({
            ...kp,
            view3d: { ...kp.view3d, cam, canopy: scene.canopy, by: 'engineer' },
          })),
        )
      }
      fallback={
        <WarehouseModelView
          chambers={shown}
          activeId={room.id}
          isolate={stage === 'equip' && focus === 'room'}
          onPick={pick}
          onMenu={openMenu}
          outerLayer={layerOf}
        />
      }
    />
  );
}

const LAYERS: Partial<Record<ModelLayer, LayerId>> = {
  storage: 'storage',
  coolers: 'coolers',
  units: 'units',
  route: 'routes',
};

/** The switch in the list of layers that hides an element. */
function layerOf({ layer, tone, item }: ModelElement): LayerId | undefined {
  // Walls and columns of the old building stand for nothing in the editor.
  return layer === 'chambers' && tone === 'existing' && !item ? 'building' : LAYERS[layer];
}
