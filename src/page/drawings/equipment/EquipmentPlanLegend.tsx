import type { WorkingChamber } from '../../../core/records.ts';
import { typographyRu } from '../../../core/text/typography.ts';
import { classes } from '../../kit/classes.ts';
import { numberInName } from '../units/unitsPlanShapes.ts';
import styles from './EquipmentPlanLegend.module.css';
import { type EquipmentDrawing, equipmentDrawing } from './equipmentDrawing.ts';
import type { RoomSigns } from './equipmentSigns.ts';

export interface EquipmentPlanLegendProps {
  /** The rooms as the plan shows them. */
  chambers: readonly WorkingChamber[];
  maxH: number;
}

/** What the signs and numbers of the equipment plan mean, as far as the plan has them. */
export function EquipmentPlanLegend({ chambers, maxH }: EquipmentPlanLegendProps) {
  const drawing = equipmentDrawing(chambers, maxH, false);
  if (!drawing) return null;
  const names = numberedRooms(drawing.signs, chambers);
  return (
    <div className={classes('kpd-lgd', styles.legend)}>
      {entriesFor(drawing).map(([sign, text]) => (
        <span key={text}>
          {sign && <i className={styles[sign]} aria-hidden="true" />}
          {text}
        </span>
      ))}
      <span>размеры в мм</span>
      {names.length > 0 && <p>{typographyRu(`Номера камер: ${names.join(', ')}`)}</p>}
    </div>
  );
}

type Sign = 'cooler' | 'unit' | 'condenser' | 'roof' | 'route' | 'door' | 'column' | '';
type Entry = readonly [sign: Sign, text: string];

function entriesFor({ signs, picture }: EquipmentDrawing): Entry[] {
  const machines = signs.flatMap(({ machine }) => machine ?? []);
  const isOnRoof = signs.some(({ unit, machine }) => unit.isOnRoof || machine?.condenser?.isOnRoof);
  return [
    ['cooler', 'воздухоохладитель, стрелка: продув'],
    ['unit', 'агрегат, цифра — номер камеры'],
    ...(machines.some(({ condenser }) => condenser)
      ? [['condenser', 'К1, К2… — выносной конденсатор камеры'] as const]
      : []),
    // Over units that stand close there is no room to draw them.
    ...(machines.some(({ condenser }) => !condenser)
      ? [['', 'выносные конденсаторы — на кровле над агрегатами'] as const]
      : []),
    ...(isOnRoof ? [['roof', 'на кровле'] as const] : []),
    ['route', 'трасса'],
    ['door', 'дверной проём'],
    ...(picture.columns.length > 0 ? [['column', 'колонна'] as const] : []),
  ];
}

/** "2 — Склад": rooms whose names do not say their number. */
function numberedRooms(signs: readonly RoomSigns[], chambers: readonly WorkingChamber[]): string[] {
  const names = new Map(chambers.map(({ id, name }) => [id, name]));
  return signs.flatMap(({ chamberId, number }) => {
    const name = names.get(chamberId)!;
    return numberInName(name) === undefined ? [`${number} — ${name}`] : [];
  });
}
