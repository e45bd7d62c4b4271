import { useDeferredValue } from 'react';
import type { ModelElement, ModelLayer } from '../../../core/plan/modelElement.ts';
import type { LayerId } from '../../../core/project/workspace.ts';
import { useContextMenu } from '../../project/contextMenu.ts';
import { WarehouseModelView } from '../../scene/WarehouseModelView.tsx';
import type { EditorProps } from '../editor.ts';

/** The whole object in 3D; a click takes a room in hand. */
export function Warehouse3d({ editor }: EditorProps) {
  const { rooms, room, focus, stage } = editor;
  const menuOf = useContextMenu();
  // What is typed and its totals are shown first: thousands of shapes follow.
  const shown = useDeferredValue(rooms);
  return (
    <WarehouseModelView
      chambers={shown}
      activeId={room.id}
      isolate={stage === 'equip' && focus === 'room'}
      onPick={(id) => {
        if (id !== room.id || focus !== 'room') editor.selectRoom(id);
      }}
      onMenu={(event, element) => menuOf(element)?.(event)}
      outerLayer={layerOf}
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
