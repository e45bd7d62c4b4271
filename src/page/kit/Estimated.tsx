import styles from './Estimated.module.css';
import { tip } from './tip.ts';

/** The one mark of figures that no manufacturer gives; `sign` replaces the word where there is no room. */
export function Estimated({ sign = 'оценка' }: { sign?: string }) {
  return (
    <span
      className={styles.mark}
      {...tip('Оценка по ряду, не данные производителя: до заказа сверьте с каталогом.')}
    >
      {sign}
    </span>
  );
}
