/*
 * Shows a button that unfolds a list of the plan's signs, each a small drawing with its meaning.
 * Most signs borrow their classes from the stylesheet of the plan itself, so a new colour there
 * shows here too.
 */
import { type ReactNode, useState } from 'react';
import signs from './UnitsPlan.module.css';
import styles from './UnitsPlanLegend.module.css';

/**
 * Each sign has to fit the 28 by 14 field it is drawn in, and each text must be unique, as it is
 * the key of its entry. The door has a class of the legend's own, because the plan fills its doors
 * with a pattern that the legend is not given.
 */
const ENTRIES: readonly { text: string; sign: ReactNode }[] = [
  {
    text: 'ВО — воздухоохладитель, пунктир — продув',
    sign: (
      <>
        <rect className={signs.cooler} x={1} y={4} width={8} height={6} rx={2} />
        <line className={signs.throw} x1={10} y1={7} x2={27} y2={7} />
      </>
    ),
  },
  {
    text: 'ККБ — агрегат; в агрегатной — номер камеры',
    sign: <rect className={signs.unit} x={8} y={1} width={12} height={12} />,
  },
  {
    text: 'К1 — выносной конденсатор камеры 1',
    sign: <rect className={signs.condenser} x={8} y={1} width={12} height={12} />,
  },
  { text: 'Трасса', sign: <line className={signs.route} x1={1} y1={7} x2={27} y2={7} /> },
  { text: 'Д — дверь', sign: <rect className={styles.door} x={3} y={4} width={22} height={6} /> },
  { text: 'Наружная стена', sign: <line className={signs.outdoor} x1={1} y1={7} x2={27} y2={7} /> },
];

/** What the signs of the plan of units mean; folded until it is asked for. */
export function UnitsPlanLegend() {
  // The state lives in the component, so the legend is folded again whenever it is mounted anew.
  const [open, setOpen] = useState(false);
  return (
    <div className={styles.legend}>
      {open && (
        <ul className={styles.list}>
          {ENTRIES.map(({ text, sign }) => (
            <li key={text}>
              <svg width={28} height={14} aria-hidden="true">
                {sign}
              </svg>
              {text}
            </li>
          ))}
        </ul>
      )}
      <button type="button" className={styles.toggle} aria-expanded={open} onClick={() => setOpen(!open)}>
        Легенда {open ? '▾' : '▴'}
      </button>
    </div>
  );
}
