// What a condensing unit or a remote condenser outside is in the way of, as the engineer reads it.
import type { PlanPoint } from '../records.ts';
import { type Remark, type RemarkCode, remark } from '../remark.ts';
import type { RoomToPlan } from './placedUnit.ts';
import { isClear, isFree } from './unitSpots.ts';

export function unitClashes(
  name: 'Агрегат' | 'Выносной конденсатор',
  spot: PlanPoint,
  isAuto: boolean,
  { taken, warehouse }: Pick<RoomToPlan, 'taken' | 'warehouse'>,
): Remark[] {
  const { places, doorways, building, besideSteel } = warehouse;
  const remedy = isAuto ? 'перетащите его' : 'перетащите его или выберите «авто»';
  const clashes: [RemarkCode, isThere: boolean, text: string][] = [
    ['unitInRoom', !isClear(spot, places), 'внутри камеры на плане — перетащите его наружу'],
    ['unitBeforeDoor', !isClear(spot, doorways), 'перед дверью — перетащите его в сторону'],
    [
      'unitInOldBuilding',
      building !== undefined && !isClear(spot, [building.hall]),
      'внутри здания — перетащите его за стену здания или выберите «авто»',
    ],
    [
      'unitAtSteel',
      !isClear(spot, besideSteel),
      'на месте колонны или связи навеса — перетащите его вдоль стены',
    ],
    [
      'unitAtUnit',
      !isFree(spot, taken),
      `на месте агрегата другой камеры. У каждой камеры свой агрегат — ${remedy}`,
    ],
  ];
  return clashes.flatMap(([code, isThere, where]) =>
    isThere ? [remark(code, `${name} стоит ${where}.`)] : [],
  );
}
