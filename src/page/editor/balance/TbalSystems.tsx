import { catalog, pickTbalSystems, tbalRoomClass } from '../../../core/data/tbal/systems.ts';
import { numFixed, roundTo } from '../../../core/text/numbers.ts';
import { DataTable } from '../../kit/DataTable.tsx';
import { FieldSection } from '../../kit/fields/Field.tsx';
import { NumberField } from '../../kit/fields/NumberField.tsx';
import { Note } from '../../kit/Note.tsx';
import { pageState } from '../../kit/pageState.ts';

export interface TbalSystemsProps {
  q0Kw: number;
  tRoom: number;
  tOutside: number;
}

/** How many systems share the load, and what they may have to spare: for all rooms until the page is closed. */
const wanted = pageState({ systems: 1, margin: 0.3 });
const SHOWN = 8;

/** Condensing units of the old catalogue that would carry the room: a cross-check, not a choice. */
export function TbalSystems({ q0Kw, tRoom, tOutside }: TbalSystemsProps) {
  const { systems, margin } = wanted.use();
  const picks = pickTbalSystems(q0Kw, tRoom, tOutside, systems, margin);
  const ofClass = catalog.filter(({ roomTemp }) => roomTemp === tbalRoomClass(tRoom));
  const known = ofClass.filter(({ q }) => q).length;
  return (
    <FieldSection title="Подбор по каталогу TBAL 2002 (только для сверки)">
      <NumberField
        label="Систем"
        value={systems}
        onChange={(entry) => wanted.set({ margin, systems: Math.max(1, roundTo(entry, 1)) })}
      />
      <NumberField
        label="Допуск превышения"
        unit="%"
        value={roundTo(margin * 100, 1)}
        onChange={(entry) => wanted.set({ systems, margin: entry / 100 })}
      />
      {picks.length > 0 && (
        <DataTable
          head={['Агрегат', 'ВО', 'кВт', 'Запас']}
          align="llrr"
          rows={picks
            .slice(0, SHOWN)
            .map(({ item, capacityKw, excess }) => [
              item.unit,
              item.cooler,
              numFixed(capacityKw),
              `+${numFixed(excess * 100, 0)}%`,
            ])}
        />
      )}
      {(picks.length === 0 || known < ofClass.length) && (
        <Note>
          {picks.length === 0 && 'Нет систем в заданном интервале. '}
          {known < ofClass.length && `Мощности известны у ${known} из ${ofClass.length} систем этого класса.`}
        </Note>
      )}
    </FieldSection>
  );
}
