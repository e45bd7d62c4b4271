/*
 * Builds the model of all the given chambers and shows it in `Model3dView`. This component keeps
 * just the flag whether one room is isolated; which room that is comes from `activeId`, so a
 * picked id must return from the caller through that prop.
 */
import { useState } from 'react';
import type { ModelSpan } from '../../core/plan/modelElement.ts';
import type { WorkingChamber } from '../../core/records.ts';
import { warehouseModel } from '../../core/scene/warehouseModel.ts';
import { Model3dView, type Model3dViewProps } from './Model3dView.tsx';

export interface WarehouseModelViewProps extends Pick<Model3dViewProps, 'onMenu' | 'outerLayer' | 'still'> {
  chambers: readonly WorkingChamber[];
  /** What fills the picture; absent: everything. */
  frame?: ModelSpan | undefined;
  /** The open room, which stands out. */
  activeId?: string;
  /** The view opens with that room alone drawn in full. */
  isolate?: boolean;
  onPick?: (id: string) => void;
}

const PICK_HINT =
  'Щелчок по камере — она выбрана, остальные контурами; по пустому месту — снова весь склад. Наведите на воздухоохладитель, агрегат или трассу — подсказка.';
const LOOK_HINT =
  'Наведите на воздухоохладитель, агрегат или трассу — подсказка; щелчок подсвечивает всё оборудование камеры.';

/** The whole object with its equipment and goods. */
export function WarehouseModelView(props: WarehouseModelViewProps) {
  const { chambers, frame, activeId = '', isolate = false, onPick, ...viewer } = props;
  // `isolate` sets the first state alone; changing it later has no effect on a mounted view.
  const [isolated, setIsolated] = useState(isolate);
  const { els, box } = warehouseModel(chambers, activeId);
  // An `undefined` id ends the isolation without a call to `onPick`, so the caller's active room
  // stays as it is.
  const pick = (id: string | undefined) => {
    setIsolated(id !== undefined);
    if (id !== undefined) onPick?.(id);
  };
  return (
    <Model3dView
      {...viewer}
      compact
      model={els}
      box={frame ?? box}
      label="Объёмная модель склада с агрегатами"
      hint={onPick ? PICK_HINT : LOOK_HINT}
      focus={isolated ? activeId : undefined}
      onPick={onPick && pick}
    />
  );
}
