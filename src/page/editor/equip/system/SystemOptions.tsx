/*
 * Lists the optional equipment of the system as check boxes and explains how the leak detector is
 * determined. Whether a box is checked comes from the design, while a click writes to the stored
 * options. The two links at the end drop the stored options or the stored charge, and each is
 * shown only while there is something to drop.
 */
import { LinkButton } from '../../../kit/Button.tsx';
import { FieldSection } from '../../../kit/fields/Field.tsx';
import { CheckBox } from '../../../kit/fields/Switches.tsx';
import { Note } from '../../../kit/Note.tsx';
import styles from '../Specification.module.css';
import type { SystemPartProps } from './systemPartProps.ts';

/** What the system can have beyond its bare circuit. */
export function SystemOptions({ system, stored, set }: SystemPartProps) {
  // `on` is the state in effect, and `stored.options` holds only explicit choices. A click copies
  // those and adds its own, so turning off one option while another is stored keeps both entries.
  // An unchecked box is stored as false, not removed; only the reset to an empty object removes
  // entries.
  const { options, leak } = system.design;
  return (
    <FieldSection title="Опции">
      {options.map(({ id, title, why, recommended, on }) => (
        <CheckBox
          key={id}
          className={styles.option}
          checked={on}
          // What agrees with the recommendation is a choice too: it stays when the recommendation changes.
          onChange={(wanted) => set({ options: { ...stored.options, [id]: wanted } })}
          label={
            <>
              <b>{title}</b>
              {recommended && ' рекомендуется'}
              <small>{why}</small>
            </>
          }
        />
      ))}
      {Object.keys(stored.options).length > 0 && (
        <LinkButton onClick={() => set({ options: {} })}>вернуть рекомендованный набор опций</LinkButton>
      )}
      <Note>
        Датчик утечки — по {leak.byPassport ? 'заправке из паспорта' : 'оценке заправки'} и объёму камеры
        (ГОСТ 34891.3-2022, п. 9.1–9.2): один на 100 м² пола, не больше числа ВО, внизу, в обратном потоке
        воздуха; цена — по магазинам на 08.12.2026 (датчик со светозвуковым оповещателем). Агрегатная
        проверяется так же по каждой системе, агрегат которой в ней стоит; датчики агрегатной — в смете своей
        строкой.{' '}
        {stored.chargeKg !== undefined && (
          <LinkButton onClick={() => set({ chargeKg: undefined })}>вернуть оценку заправки</LinkButton>
        )}
      </Note>
    </FieldSection>
  );
}
