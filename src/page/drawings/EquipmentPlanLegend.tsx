import { classes } from '../kit/classes.ts';
import styles from './EquipmentPlanLegend.module.css';

const ENTRIES = [
  { sign: 'cooler', text: 'воздухоохладитель, стрелка: продув' },
  { sign: 'unit', text: 'агрегат, цифра — номер камеры' },
  { sign: 'condenser', text: 'К1, К2… — выносной конденсатор камеры' },
  { sign: 'route', text: 'трасса' },
  { sign: 'door', text: 'дверной проём' },
] as const;

/** What the signs of the equipment plan mean. `machine`: there is a machine room with remote condensers. */
export function EquipmentPlanLegend({ machine }: { machine: boolean }) {
  return (
    <div className={classes('kpd-lgd', styles.legend)}>
      {ENTRIES.filter(({ sign }) => machine || sign !== 'condenser').map(({ sign, text }) => (
        <span key={sign}>
          <i className={styles[sign]} aria-hidden="true" />
          {text}
        </span>
      ))}
      <span>размеры в мм</span>
    </div>
  );
}
