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
  const isInRoom = !isClear(spot, places);
  const isInBuilding = building !== undefined && !isClear(spot, [building.hall]);
  const isAtUnit = !isFree(spot, taken);
  const remedy = isAuto ? 'перетащите его' : 'перетащите его или выберите «авто»';
  const ofUnit: Clash[] = [
    ['unitInRoom', isInRoom, 'внутри камеры на плане — перетащите его наружу'],
    ['unitInOldBuilding', isInBuilding, 'внутри здания — перетащите его за стену здания или выберите «авто»'],
    ['unitAtUnit', isAtUnit, `на месте агрегата другой камеры. У каждой камеры свой агрегат — ${remedy}`],
  ];
  const ofCondenser: Clash[] = [
    ['unitInRoom', isInRoom || isInBuilding, 'внутри здания или помещения — перетащите его наружу'],
    ['unitAtUnit', isAtUnit, 'на месте другого агрегата или конденсатора — перетащите его'],
  ];
  const clashes: Clash[] = [
    ...(name === 'Агрегат' ? ofUnit : ofCondenser),
    ['unitBeforeDoor', !isClear(spot, doorways), 'перед дверью — перетащите его в сторону'],
    [
      'unitAtSteel',
      !isClear(spot, besideSteel),
      'на месте колонны или связи навеса — перетащите его вдоль стены',
    ],
  ];
  return clashes.flatMap(([code, isThere, where]) =>
    isThere ? [remark(code, `${name} стоит ${where}.`)] : [],
  );
}

type Clash = [code: RemarkCode, isThere: boolean, where: string];
