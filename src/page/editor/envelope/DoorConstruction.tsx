/*
 * Shows what a door is made of and lets the engineer overrule the program field by field.
 * `doorSpec` works out the values in force, while the door itself stores only the choices made by
 * hand; a field absent from the door is displayed as automatic. The kind in force selects the
 * layout: a bare opening, a gate with its size, series and lift, or a leaf with its thickness and
 * gas tightness. Edits go out through `change`, and the next render works out the spec afresh from
 * the changed door.
 */
import type { ChamberInput, Door, DoorKind, DoorTemp, GateSeries } from '../../../core/records.ts';
import { setDoorKind, setGateLift, setGateSize } from '../../../core/room/doorEdits.ts';
import { doorAir, opensToLinked, viaBuildingChamber } from '../../../core/room/doorSides.ts';
import {
  DOOR_KINDS,
  DOOR_TEMPS,
  DOOR_THICKNESSES,
  type DoorSpec,
  GATE_SERIES,
  GATE_SIZES,
} from '../../../core/room/doorTypes.ts';
import { numFixed } from '../../../core/text/numbers.ts';
import { FieldStack } from '../../kit/fields/Field.tsx';
import { SelectField } from '../../kit/fields/SelectField.tsx';
import { CheckBox } from '../../kit/fields/Switches.tsx';
import { Note } from '../../kit/Note.tsx';
import { translate } from '../../kit/texts/translate.ts';
import { Remark } from '../Remark.tsx';
import styles from './Doors.module.css';
import { doorRemarks, doorSpec } from './doorNotes.ts';

interface DoorConstructionProps {
  input: ChamberInput;
  door: Door;
  /**
   * Takes a function that alters the stored door in place; the `door` prop is for reading only.
   */
  change: (edit: (stored: Door) => void) => void;
}

/**
 * Fields compare two records: `door` tells whether a choice was made by hand, `spec` tells what
 * holds at the moment, whoever chose it.
 */
interface FieldProps extends Omit<DoorConstructionProps, 'input'> {
  spec: DoorSpec;
}

/** What the door is made of: chosen by the program, or kind by kind by the engineer. */
export function DoorConstruction({ input, door, change }: DoorConstructionProps) {
  // Worked out once and shared, so the fields below and the choice of layout rest on the same
  // result.
  const spec = doorSpec(input, door);
  const field = { door, change, spec };
  // Built ahead of the branch because both layouts show it. Without it in the opening layout the
  // engineer could not turn an opening back into a door.
  const kind = <Kind {...field} roomHeight={input.room.height} />;
  // An opening has no leaf, so temperature, thickness, gate fields and remarks are skipped. The
  // test uses the kind in force, not the stored one. Unticking the checkbox removes `byOthers`
  // from the door instead of storing false.
  if (spec.kind === 'ПР') {
    return (
      <>
        <FieldStack>{kind}</FieldStack>
        <CheckBox
          label={translate('doors.byOthers')}
          hint={translate('doors.byOthersTitle')}
          checked={door.byOthers === true}
          onChange={(on) => change((stored) => setChoice(stored, 'byOthers', on || undefined))}
        />
        <Note>{translate(door.byOthers ? 'doors.openingHintOthers' : 'doors.openingHint')}</Note>
      </>
    );
  }
  // Gate fields and leaf fields exclude each other, depending on whether the spec carries a gate.
  // The remarks use their own text as the React key, so two remarks of one door must not read the
  // same.
  return (
    <>
      <FieldStack className={styles.construction}>
        <Temp {...field} />
        {kind}
        {spec.gate ? <Gate {...field} gate={spec.gate} /> : <Leaf {...field} />}
      </FieldStack>
      {doorRemarks(input, door).map(({ text, warn }) => (
        <Remark key={text} kind={warn && 'warn'}>
          {text}
        </Remark>
      ))}
      <LeadsTo input={input} door={door} />
    </>
  );
}

/** The first entry names the program's choice while it holds, afterwards the way back to it. */
function autoOption(isAuto: boolean, value: string, back: string) {
  // With no thickness stored and 80 mm in the spec the entry reads «Авто: 80 мм»; once a thickness
  // is picked by hand it reads «Авто: по исполнению», as the spec then repeats the manual value
  // and no longer tells the program's own.
  return { value: '' as const, title: `Авто: ${isAuto ? value : back}` };
}

/**
 * The select holds the stored temperature class, and the automatic entry shows the one from the
 * spec. Both the auto control and that entry delete the stored class.
 */
function Temp({ door, change, spec }: FieldProps) {
  return (
    <SelectField<DoorTemp | ''>
      label="По температуре"
      value={door.temp ?? ''}
      auto={!door.temp}
      onAuto={() => change((stored) => setChoice(stored, 'temp', undefined))}
      options={[
        autoOption(!door.temp, spec.temp, 'по t камеры'),
        ...(Object.keys(DOOR_TEMPS) as DoorTemp[]).map((id) => ({
          value: id,
          title: `${id} — ${DOOR_TEMPS[id]}`,
        })),
      ]}
      onChange={(temp) => change((stored) => setChoice(stored, 'temp', temp || undefined))}
    />
  );
}

/**
 * The kind is written by `setDoorKind`, which also takes the room height, and not by `setChoice`,
 * whose key type leaves `kind` out on purpose of type checking: a direct write does not compile.
 */
function Kind({ door, change, spec, roomHeight }: FieldProps & { roomHeight: number }) {
  return (
    <SelectField<DoorKind | ''>
      label="Конструкция"
      value={door.kind ?? ''}
      auto={!door.kind}
      onAuto={() => change((stored) => setDoorKind(stored, undefined, roomHeight))}
      options={[
        autoOption(!door.kind, spec.kind, 'по размеру проёма'),
        ...(Object.keys(DOOR_KINDS) as DoorKind[]).map((id) => ({
          value: id,
          title: `${id} — ${DOOR_KINDS[id]}`,
        })),
      ]}
      onChange={(kind) => change((stored) => setDoorKind(stored, kind || undefined, roomHeight))}
    />
  );
}

function Leaf({ door, change, spec }: FieldProps) {
  // `gasTight` has three states. While it is undefined the spec decides, and a suffix on the label
  // marks a tick that came from there. A click stores true or false, and from then on the suffix
  // is gone, even if the value is the same.
  const byApples = door.gasTight === undefined && spec.gasTight;
  return (
    <>
      <CheckBox
        label={`${translate('doors.gasTight')}${byApples ? ` ${translate('doors.gasTightAuto')}` : ''}`}
        hint={translate('doors.gasTightTitle')}
        checked={spec.gasTight}
        onChange={(gasTight) => change((stored) => Object.assign(stored, { gasTight }))}
      />
      <SelectField
        label="Толщина полотна"
        value={String(door.thicknessMm ?? '')}
        auto={door.thicknessMm === undefined}
        onAuto={() => change((stored) => setChoice(stored, 'thicknessMm', undefined))}
        options={[
          autoOption(door.thicknessMm === undefined, `${spec.thicknessMm} мм`, 'по исполнению'),
          ...DOOR_THICKNESSES.map((mm) => ({ value: String(mm), title: `${mm} мм` })),
        ]}
        onChange={(mm) => change((stored) => setChoice(stored, 'thicknessMm', mm ? Number(mm) : undefined))}
      />
    </>
  );
}

/**
 * `gate` comes as a separate, non-null prop because the parent has already checked `spec.gate`.
 * Unlike the other automatic entries, the one for the series names the title in the spec at all
 * times, also after a manual choice.
 */
function Gate({ door, change, gate }: FieldProps & { gate: NonNullable<DoorSpec['gate']> }) {
  const { width, height } = door;
  // Width and height must both equal a standard size exactly. The third size in the list gives 2;
  // any other pair gives -1, and an extra entry «свой размер» is added so that the select has
  // something to show.
  const size = GATE_SIZES.findIndex(([w, h]) => w === width && h === height);
  return (
    <>
      <SelectField
        label="Типовой проём ворот"
        value={String(size)}
        options={[
          ...(size < 0 ? [{ value: '-1', title: 'свой размер' }] : []),
          ...GATE_SIZES.map(([w, h], i) => ({
            value: String(i),
            title: `${numFixed(w, 1)} × ${numFixed(h, 1)} м`,
          })),
        ]}
        onChange={(i) => {
          // Picking «свой размер» looks up index -1, finds nothing and leaves the door as it is. A
          // standard size passes its width and height together, so the door never holds half of a
          // new pair.
          const chosen = GATE_SIZES[Number(i)];
          if (chosen) change((stored) => setGateSize(stored, ...chosen));
        }}
      />
      <SelectField<GateSeries | ''>
        label="Серия ворот"
        value={door.gateSeries ?? ''}
        auto={!door.gateSeries}
        onAuto={() => change((stored) => setChoice(stored, 'gateSeries', undefined))}
        options={[
          { value: '', title: `Авто: ${gate.spec.title}` },
          ...Object.values(GATE_SERIES).map(({ id, title, panelMm }) => ({
            value: id,
            title: `${title} — ${panelMm} мм`,
          })),
        ]}
        onChange={(series) => change((stored) => setChoice(stored, 'gateSeries', series || undefined))}
      />
      <SelectField<'drive' | 'manual'>
        label="Подъём"
        value={door.gateManual ? 'manual' : 'drive'}
        options={[
          { value: 'drive', title: `Электропривод${gate.drive ? ` (${gate.drive.model})` : ''}` },
          { value: 'manual', title: 'Ручной' },
        ]}
        onChange={(lift) => change((stored) => setGateLift(stored, lift === 'manual'))}
      />
    </>
  );
}

/** Says where the door leads: a door between two rooms belongs to one of them. */
function LeadsTo({ input, door }: Omit<DoorConstructionProps, 'change'>) {
  // The way through a building wall takes precedence over a directly linked chamber. `doorAir` is
  // asked only when the door opens to a linked room, and with neither case the note is left out.
  const through = viaBuildingChamber(input, door);
  const room = opensToLinked(input, door) && doorAir(input, door, 'modern').chamber;
  if (!through && !room) return null;
  // The sentence is assembled from parts that must agree in Russian grammar: «помещение» is neuter
  // and takes «оно» and «само», «камера» is feminine and takes «та» and «сама». Change the three
  // parts of a row together.
  const [where, sees, panels] = through
    ? [`сквозь стену здания в помещение «${through}»: оно`, 'видит этот проём само', 'в своих панелях']
    : [`в камеру «${room}»: та камера`, 'видит этот проём сама', 'в панелях'];
  return (
    <Note>
      Дверь ведёт {where} {sees} — считает по нему свой теплообмен, вырезает его {panels}. Второй раз дверь
      там не вводите: в смете она одна. Исполнение — по более холодной стороне.
    </Note>
  );
}

/** Sets a value of the door; without one the program chooses again. */
function setChoice<Key extends 'temp' | 'thicknessMm' | 'gateSeries' | 'byOthers'>(
  door: Door,
  key: Key,
  value: Door[Key] | undefined,
): void {
  // The key is deleted, not set to undefined, so the stored door lists only real choices. Going
  // back to automatic thickness passes undefined, `thicknessMm` disappears, and the fields read
  // the door as automatic again.
  if (value === undefined) delete door[key];
  else door[key] = value;
}
