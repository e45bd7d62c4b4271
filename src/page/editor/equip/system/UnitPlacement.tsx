/*
 * Shows the planned placement of coolers and unit and lets the engineer override it figure by
 * figure. Values in force are read from the plan, the mount or a default; edits are patches to the
 * stored record, where undefined stands for automatic. The pipe length has two modes, taken from
 * the plan or typed. Remarks of the plan are listed below the fields.
 */
import { machineRoomOf, unitPlaceOf } from '../../../../core/placement/warehouse.ts';
import {
  coolerMount,
  DEFAULT_UNIT_OFFSET_M,
  DEFAULT_ZONE_M,
  type EquipmentPatch,
} from '../../../../core/refrigeration/equipment.ts';
import { decimalText, numFixed } from '../../../../core/text/numbers.ts';
import { LinkButton } from '../../../kit/Button.tsx';
import { FieldSection, FieldStack } from '../../../kit/fields/Field.tsx';
import { NumberField } from '../../../kit/fields/NumberField.tsx';
import { SelectField } from '../../../kit/fields/SelectField.tsx';
import { Note } from '../../../kit/Note.tsx';
import type { EditorProps } from '../../editor.ts';
import { Remark } from '../../Remark.tsx';
import { ScreenLink } from '../../ScreenLink.tsx';
import { atLeastZero, coolerCount, positive } from '../equipEdits.ts';
import { ShownValue } from '../ShownValue.tsx';
import styles from '../Specification.module.css';
import type { SystemPartProps } from './systemPartProps.ts';

/** Most that can be typed here; where the models are chosen it may be more. */
const MOST_COOLERS = 12;

/**
 * The patch keys that count as placement by hand. One of them being set is enough to show the link
 * that returns to the automatic layout, and that link clears them all in a single edit. The unit's
 * offset, its place and the pipe settings are not listed, so they survive the reset. The satisfies
 * clause makes a misspelt key a type error.
 */
const OWN_PLACES = [
  'evaporators',
  'coolers',
  'outdoorUnit',
  'condenserSpot',
  'throwM',
  'zoneM',
] as const satisfies readonly (keyof EquipmentPatch)[];

/** How many coolers there are, where the unit stands, and how long the pipes between them are. */
export function UnitPlacement({ editor, stored, plan, set }: SystemPartProps & EditorProps) {
  // These are the raw stored values, used to tell a typed figure from an automatic one. The onAuto
  // handlers write undefined back, not the current figure, so the field goes on following the plan
  // or the default. Edits of the throw or the zone also clear the stored coolers.
  const { throwM, zoneM, unitOffsetM, pipeAuto, pipeLength, evaporators, outdoorUnit } = stored;
  // Supplies the throw limit in force and whether the coolers hang from the ceiling, which decides
  // the labels and the explanation below.
  const mount = coolerMount(stored);
  // The fallback applies only when no zone is stored; the same figure goes into the field and both
  // texts.
  const step = zoneM ?? DEFAULT_ZONE_M;
  // Rounded to one decimal for display only. Switching to manual entry stores the unrounded
  // plan.routeM, so typing starts from the planned length.
  const routeText = numFixed(plan.routeM, 1);
  // Only an explicit false means a typed length; undefined, which the way back writes, means the
  // length of the plan.
  const isTyped = pipeAuto === false;
  // Shown only while the number of coolers is automatic. It sets the planned throw, plan.throwM,
  // against the limit, mount.throwM. The space at the end separates it from the text that follows
  // in the same note.
  const ceilingText = `Двухпоточные воздухоохладители — рядами под потолком по оси, по одному на ${decimalText(step)} м длины; продув ${numFixed(plan.throwM, 1)} м в каждую сторону (не больше ${decimalText(mount.throwM)} м). `;
  // The counterpart for coolers on a wall, where the step is the width of wall that one jet
  // serves.
  const wallText = `Воздухоохладителей — минимально необходимое число: продув ${numFixed(plan.throwM, 1)} м (не больше ${decimalText(mount.throwM)} м), одна струя на ${decimalText(step)} м стены. `;
  return (
    <FieldSection title="Расстановка блоков">
      <NumberField
        label="Воздухоохладителей в камере"
        unit="шт"
        value={plan.coolers.length}
        auto={plan.auto.coolers && evaporators === undefined}
        onAuto={() => set({ evaporators: undefined, coolers: undefined })}
        onChange={(typed) => set(coolerCount(typed, MOST_COOLERS))}
      />
      <NumberField
        label={mount.ceiling ? 'Продув в каждую сторону до' : 'Допустимый продув'}
        unit="м"
        value={mount.throwM}
        auto={throwM === undefined}
        onAuto={() => set({ throwM: undefined, coolers: undefined })}
        onChange={(typed) => set({ throwM: positive(typed), coolers: undefined })}
      />
      <NumberField
        label={mount.ceiling ? 'Шаг ВО вдоль оси' : 'Ширина струи одного ВО'}
        unit="м"
        value={step}
        auto={zoneM === undefined}
        onAuto={() => set({ zoneM: undefined, coolers: undefined })}
        onChange={(typed) => set({ zoneM: positive(typed), coolers: undefined })}
      />
      <UnitPlace editor={editor} stored={stored} plan={plan} set={set} />
      <NumberField
        label={plan.machine ? 'Конденсатор от стены' : 'Машинная площадка от стены'}
        unit="м"
        value={unitOffsetM ?? DEFAULT_UNIT_OFFSET_M}
        auto={unitOffsetM === undefined}
        onAuto={() => set({ unitOffsetM: undefined })}
        onChange={(typed) => set({ unitOffsetM: atLeastZero(typed) })}
      />
      {isTyped ? (
        <NumberField
          label="Длина трассы, м"
          value={pipeLength}
          onAuto={() => set({ pipeAuto: undefined })}
          auto={false}
          onChange={(typed) => set({ pipeLength: positive(typed) })}
        />
      ) : (
        <ShownValue label="Длина трассы, м">{routeText} — по плану</ShownValue>
      )}
      <Note>
        {plan.auto.coolers && evaporators === undefined && (mount.ceiling ? ceilingText : wallText)}
        {plan.machine
          ? 'Агрегат стоит в агрегатной, выносной конденсатор — снаружи у ближайшей наружной стены агрегатной или здания. Оба передвигаются на плане склада, трасса пересчитывается. '
          : plan.auto.outdoor &&
            outdoorUnit === undefined &&
            'Агрегат и стена с воздухоохладителями выбраны по самой короткой трассе среди наружных стен склада. Если так нельзя — перетащите агрегат или воздухоохладители: они двигаются независимо. Если между стеной и машинной площадкой есть другие помещения, задайте удалённость площадки. '}
        {OWN_PLACES.some((key) => stored[key] !== undefined) && (
          <>
            <LinkButton onClick={() => set(Object.fromEntries(OWN_PLACES.map((key) => [key, undefined])))}>
              вернуть автоматическую расстановку
            </LinkButton>{' '}
          </>
        )}
        {isTyped ? (
          <LinkButton onClick={() => set({ pipeAuto: undefined })}>считать трассу по плану</LinkButton>
        ) : (
          <LinkButton onClick={() => set({ pipeAuto: false, pipeLength: plan.routeM })}>
            задать длину трассы вручную
          </LinkButton>
        )}
      </Note>
      {plan.remarks.map(({ text }) => (
        <Remark key={text} kind="warn">
          {text}
        </Remark>
      ))}
      <Note>
        Агрегат, воздухоохладители и двери перетаскиваются на{' '}
        <ScreenLink editor={editor} to="plan">
          плане склада
        </ScreenLink>
        .
      </Note>
    </FieldSection>
  );
}

/** Where the unit stands: in the machine room or outside, and there on the roof or where the plan puts it. */
function UnitPlace({ editor, stored, plan, set }: Omit<SystemPartProps, 'input' | 'system'> & EditorProps) {
  // Undefined leaves the spot to the plan, 'roof' is a fixed choice, and other values are a
  // position set by hand. Changing between machine room and outdoors clears this and the
  // condenser's spot, so a position from one arrangement is not carried into the other.
  const { outdoorUnit } = stored;
  // Decides whether the list has a 'manual' entry. Without a stored position the entry is left
  // out, since this list has no coordinates to give.
  const isPlaced = outdoorUnit !== undefined && outdoorUnit !== 'roof';
  return (
    <FieldStack className={styles.choices}>
      {machineRoomOf(editor.rooms) && (
        <SelectField
          label="Где агрегат"
          value={unitPlaceOf(editor.rooms, stored)}
          options={[
            { value: 'machineRoom', title: 'в агрегатной, конденсатор выносной' },
            { value: 'outdoor', title: 'снаружи (компрессорно-конденсаторный агрегат)' },
          ]}
          onChange={(place) =>
            set({
              unitPlace: place === 'outdoor' ? place : undefined,
              outdoorUnit: undefined,
              condenserSpot: undefined,
            })
          }
        />
      )}
      {plan.machine ? (
        <ShownValue label="Трасса до конденсатора, м">
          {numFixed(plan.machine.routeM, 1)} — по плану
        </ShownValue>
      ) : (
        <SelectField<'auto' | 'roof' | 'manual'>
          label="Агрегат (ККБ)"
          hint="Агрегат и воздухоохладители двигаются на плане независимо друг от друга"
          value={isPlaced ? 'manual' : (outdoorUnit ?? 'auto')}
          options={[
            { value: 'auto', title: 'авто: кратчайшая трасса' },
            { value: 'roof', title: 'на кровле' },
            ...(isPlaced ? [{ value: 'manual', title: 'вручную на плане' } as const] : []),
          ]}
          onChange={(place) => {
            // Choosing 'manual' changes nothing, because the position is already stored. 'roof' is
            // saved as it is, and 'auto' becomes undefined, which also drops a position set by
            // hand.
            if (place !== 'manual') set({ outdoorUnit: place === 'roof' ? place : undefined });
          }}
        />
      )}
    </FieldStack>
  );
}
