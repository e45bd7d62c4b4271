/*
 * Edits one door of the room in a card: wall, position, size, traffic, construction and
 * protection. Values are read from the `door` prop, while changes go through `update` to the door
 * stored at `index`, either as a plain merge of fields or through a function of doorEdits. A door
 * that counts as always open shows a note in place of the three traffic fields. The construction
 * part gets the same `change` function, so its edits take the same path as those made here.
 */
import { fieldRange } from '../../../core/project/edits/fieldTable.ts';
import { editDoor } from '../../../core/project/edits/surfaceSetters.ts';
import type { Door, DoorProtection, SharedDoor, WallId } from '../../../core/records.ts';
import { removeDoor, setDoorHeight } from '../../../core/room/doorEdits.ts';
import { alwaysOpen } from '../../../core/room/doorTypes.ts';
import { SURFACE_LABELS, WALLS } from '../../../core/room/surfaces.ts';
import { type NumberRange, roundTo } from '../../../core/text/numbers.ts';
import { LinkButton } from '../../kit/Button.tsx';
import { NumberField } from '../../kit/fields/NumberField.tsx';
import { optionsOf, SelectField } from '../../kit/fields/SelectField.tsx';
import { Slider } from '../../kit/fields/Switches.tsx';
import { Note } from '../../kit/Note.tsx';
import { translate } from '../../kit/texts/translate.ts';
import { Remark } from '../Remark.tsx';
import { DoorConstruction } from './DoorConstruction.tsx';
import styles from './Doors.module.css';
import type { DoorsEditorProps } from './doorsEditorProps.ts';

/**
 * `door` is what the card shows and `index` is where it writes, so the two must belong together; a
 * mismatched pair would show one door and change another.
 */
export interface DoorCardProps extends DoorsEditorProps {
  door: Door;
  /** Number among the room's own doors, from 0. */
  index: number;
  /**
   * Changes only the tooltip of the delete link; the last door can be removed like the others.
   */
  isOnly: boolean;
  /** The same opening as it was entered in a neighbour. */
  twin: SharedDoor | undefined;
}

/** A door without a size would have no air and no heat that can be reckoned with. */
const DOOR_SIZE: NumberRange = [0.01, 100];

/**
 * The Record type makes the compiler ask for a title as soon as DoorProtection gets a new member.
 */
const PROTECTIONS: Readonly<Record<DoorProtection, string>> = {
  none: 'Нет',
  stripCurtain: 'ПВХ-завеса',
  airCurtain: 'Воздушная завеса',
};

/** One of the room's own doors: its place, size, traffic, construction and protection. */
export function DoorCard({ input, update, onWall, door, index, isOnly, twin }: DoorCardProps) {
  // The edit receives the stored door and has to change it in place, as its return value is not
  // used. Changing the `door` prop instead would bypass `update`.
  const change = (edit: (stored: Door) => void) => update((room) => editDoor(room, index, edit));
  // A shallow merge: fields that are not named keep their values. It serves the fields that stand
  // alone, while the height goes through `setDoorHeight` and must not be set here.
  const set = (values: Partial<Door>) => change((stored) => Object.assign(stored, values));
  // The position is stored as a share of the wall and shown in percent: 0.25 appears as 25, and
  // moving the slider to 40 stores 0.4. A door without a position is shown in the middle, at 50.
  // Rounding hides floating-point noise, since 0.07 * 100 gives 7.000000000000001.
  const percent = roundTo((door.position ?? 0.5) * 100, 1);
  return (
    <section className={styles.card} aria-label={titleOf(door, index + 1)}>
      <div className={styles.head}>
        <h4>{titleOf(door, index + 1)}</h4>
        <LinkButton
          title={isOnly ? 'Последняя: своих дверей у помещения не останется (коридор, тамбур)' : undefined}
          onClick={() => update((room) => removeDoor(room, index))}
        >
          удалить
        </LinkButton>
      </div>
      {twin && (
        <Remark kind="warn">
          Тот же проём введён и в помещении «{twin.fromName}» (там это дверь {twin.fromIndex + 1}): одна дверь
          записана дважды. Оставьте её в одном помещении — удалите здесь или там.
        </Remark>
      )}
      <SelectField<WallId>
        label="На стене"
        className={styles.wall}
        value={door.wall ?? 'wallA'}
        options={WALLS.map((wall) => ({ value: wall, title: SURFACE_LABELS[wall] }))}
        onChange={(wall) => {
          // A door with no wall is shown on wallA, but nothing is stored until a wall is picked.
          // The pick is written to the door and then reported through `onWall`, so the parent
          // learns which wall the door now names.
          set({ wall });
          onWall(wall);
        }}
      />
      <Slider
        label="Положение вдоль стены"
        unit="%"
        min={0}
        max={100}
        step={1}
        value={percent}
        text={`${percent} %`}
        onChange={(value) => set({ position: value / 100 })}
      />
      <NumberField
        label="Высота"
        unit="м"
        range={DOOR_SIZE}
        value={door.height}
        onChange={(height) => change((stored) => setDoorHeight(stored, height))}
      />
      <NumberField
        label="Ширина"
        unit="м"
        range={DOOR_SIZE}
        value={door.width}
        onChange={(width) => set({ width })}
      />
      {alwaysOpen(door) ? (
        <Note>{translate('doors.alwaysOpenTitle')}.</Note>
      ) : (
        <>
          <NumberField
            label="Проходов"
            unit="в сутки"
            range={fieldRange('door.passesPerDay')}
            value={door.passesPerDay}
            onChange={(passesPerDay) => set({ passesPerDay })}
          />
          <NumberField
            label="Время на проход"
            unit="с"
            range={fieldRange('door.secondsPerPass')}
            value={door.secondsPerPass}
            onChange={(secondsPerPass) => set({ secondsPerPass })}
          />
          <NumberField
            label="Открыта без прохода"
            unit="мин/сут"
            range={fieldRange('door.openMinutesPerDay')}
            value={door.openMinutesPerDay}
            onChange={(openMinutesPerDay) => set({ openMinutesPerDay })}
          />
        </>
      )}
      <DoorConstruction input={input} door={door} change={change} />
      <SelectField<DoorProtection>
        label="Защита проёма"
        value={door.protection}
        options={optionsOf(PROTECTIONS)}
        onChange={(protection) => set({ protection })}
      />
    </section>
  );
}

/**
 * Looks at the stored kind alone, so a door whose kind is left to the program is called «Дверь».
 * The number counts from 1: the caller passes `index + 1`, and the first door becomes «Дверь 1».
 */
function titleOf({ kind }: Door, n: number): string {
  if (kind === 'СВ') return `Ворота ${n}`;
  return kind === 'ПР' ? translate('doors.opening', { n }) : `Дверь ${n}`;
}
