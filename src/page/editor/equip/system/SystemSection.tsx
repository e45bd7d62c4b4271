/*
 * Edits the design conditions of a room's refrigeration system and shows what follows from them.
 * Inputs go through `set` into the stored equipment, and the figures, notes and warnings are read
 * from the resulting design. Where a value can be automatic, undefined in storage means that
 * nobody has set it, and the field then shows the design's value. One action reaches beyond this
 * room: the condenser margin can be copied to the other cooled rooms.
 */
import { dtByHumidity } from '../../../../core/coolers/coolerDefaults.ts';
import type { Refrigerant } from '../../../../core/records.ts';
import {
  condenserMargin,
  DEFAULT_CONDENSER_MARGIN_PCT,
  editEquipment,
} from '../../../../core/refrigeration/equipment.ts';
import { REFRIGERANTS } from '../../../../core/refrigeration/refrigerants.ts';
import { isCooled } from '../../../../core/room/purpose.ts';
import { decimalText, numFixed, roundTo } from '../../../../core/text/numbers.ts';
import { upperFirst } from '../../../../core/text/words.ts';
import { LinkButton } from '../../../kit/Button.tsx';
import { FieldSection } from '../../../kit/fields/Field.tsx';
import { NumberField } from '../../../kit/fields/NumberField.tsx';
import { SelectField } from '../../../kit/fields/SelectField.tsx';
import { Note } from '../../../kit/Note.tsx';
import type { EditorProps } from '../../editor.ts';
import { type Figure, FigureCards } from '../../FigureCards.tsx';
import { Remark } from '../../Remark.tsx';
import { kelvins, positive } from '../equipEdits.ts';
import { CycleFigures } from './CycleFigures.tsx';
import type { SystemPartProps } from './systemPartProps.ts';

/** The refrigeration system of a room: what it is designed for, and what follows in figures. */
export function SystemSection({ editor, ...part }: SystemPartProps & EditorProps) {
  // Everything except `editor` is gathered in `part` so that it can be passed on whole to the
  // notes and to `systemFigures`.
  const { system, set } = part;
  const { equipment, design } = system;
  // `dtEvap` and `condenserMarginPct` may be undefined here, which marks their fields as
  // automatic; the numbers displayed are taken from `design`. `dtCond` has no automatic state and
  // is shown straight from the equipment.
  const { dtEvap, dtCond, refrigerant, condenserMarginPct } = equipment;
  // For the charge, `leak.byPassport` decides between automatic and typed, and also changes the
  // label of the field. The parts in `charge` explain the estimate in the hint, even when a typed
  // value is in effect.
  const { leak, charge, notes } = design;
  const chargeParts = charge.parts.map(({ what, kg }) => `${what} ${numFixed(kg, 1)}`).join(', ');
  return (
    <FieldSection title={`Холодильная система · ${editor.room.name}`}>
      <SelectField<Refrigerant>
        label="Хладагент"
        value={refrigerant}
        options={REFRIGERANTS.map(({ id, title }) => ({ value: id, title }))}
        onChange={(id) => set({ refrigerant: id })}
      />
      <NumberField
        label="ΔT воздухоохладителя"
        unit="К"
        value={design.dtEvap}
        auto={dtEvap === undefined}
        onAuto={() => set({ dtEvap: undefined })}
        onChange={(typed) => set({ dtEvap: kelvins(typed) })}
      />
      <NumberField
        label="Превышение tк над наружной"
        unit="К"
        value={dtCond}
        onChange={(typed) => set({ dtCond: positive(typed) })}
      />
      <NumberField
        label="Запас по конденсатору"
        unit="%"
        hint="Конденсатор подбирается на теплоотвод выбранного компрессора (холод в режиме камеры + мощность) плюс этот запас: вентиляторы конденсаторов (китайские) дают меньше воздуха, чем по каталогу"
        value={design.condMarginPct}
        auto={condenserMarginPct === undefined}
        onAuto={() => set({ condenserMarginPct: undefined })}
        onChange={(typed) => set({ condenserMarginPct: Math.max(0, typed) })}
      />
      <NumberField
        label={leak.byPassport ? 'Заправка по паспорту' : 'Заправка (оценка)'}
        unit="кг"
        hint={`Заправка системы хладагентом: по ней проверяется, нужен ли датчик утечки (ГОСТ 34891.3-2022). Оценка: ${chargeParts} кг. Задайте по паспорту агрегата, если он известен`}
        value={leak.chargeKg}
        auto={!leak.byPassport}
        onAuto={() => set({ chargeKg: undefined })}
        onChange={(typed) => set({ chargeKg: positive(typed) })}
      />
      <DifferenceNote {...part} />
      <CondenserNote editor={editor} {...part} />
      <FigureCards figures={systemFigures(part)} />
      {notes.map((note) => (
        <Remark key={note} kind="warn">
          {note}
        </Remark>
      ))}
      <CycleFigures refrigerant={refrigerant} exact={system.exact} />
    </FieldSection>
  );
}

/** The refrigerant in words, and where the temperature difference comes from while nobody sets it. */
function DifferenceNote({ input, system, set }: SystemPartProps) {
  const { equipment, coolers } = system;
  // The assertion relies on the stored refrigerant being in `REFRIGERANTS`, the list that also
  // fills the select field. An id outside it would make this destructuring throw.
  const { note, gwp } = REFRIGERANTS.find(({ id }) => id === equipment.refrigerant)!;
  // A purpose with its own `dt` takes precedence; only without one does the default follow the
  // humidity of the room. The sentence describes the default even after the user has set a
  // difference, and the link back then appears next to it.
  const { purpose } = coolers.r;
  const { rhRoom } = input.room;
  return (
    <Note>
      {upperFirst(note)}; GWP {gwp}.{' '}
      {purpose.dt === undefined
        ? `ΔT по умолчанию — по влажности в камере (${decimalText(rhRoom)} % → ${decimalText(dtByHumidity(rhRoom))} К).`
        : `ΔT по умолчанию — по назначению «${purpose.title}»: ${decimalText(purpose.dt)} К.`}{' '}
      {equipment.dtEvap !== undefined && (
        <LinkButton onClick={() => set({ dtEvap: undefined })}>
          вернуть по {purpose.dt === undefined ? 'влажности' : 'назначению'}
        </LinkButton>
      )}
    </Note>
  );
}

/** What the condenser has to reject, and the margin that it is chosen with. */
function CondenserNote({ editor, system, set }: SystemPartProps & EditorProps) {
  // `qkBasis` has two forms, told apart by `by`. The compressor form carries the label, capacity
  // and power; the other carries `why`, so those fields may be read only after the check. With 10
  // kW of cold and 4 kW of power, the text presents the sum of 14 kW as the heat to reject.
  const { qkBasis, qk, qkNeed, condMarginPct: margin } = system.design;
  // Expects kilowatts and only formats them, unlike the compressor tables, which divide watts by
  // 1000.
  const kw = (value: number) => `${numFixed(value, 1)} кВт`;
  // Compares the margin in effect, so a typed value equal to the default also counts as usual and
  // hides the link back.
  const isUsual = margin === DEFAULT_CONDENSER_MARGIN_PCT;
  // Decides whether copying the margin would change anything. The current room and uncooled rooms
  // are skipped, and a room without stored equipment is compared through an empty object. If the
  // other cooled rooms all have the same margin, the link stays hidden.
  const isOtherElsewhere = editor.rooms.some(
    ({ id, input }) =>
      id !== editor.room.id && isCooled(input) && condenserMargin(input.equipment ?? {}) !== margin,
  );
  const setEverywhere = () =>
    editor.editEveryRoom((input) => {
      // Leaves uncooled rooms as they are; without this check they would be given equipment data
      // too.
      if (!isCooled(input)) return;
      // Edits the room input in place. The usual margin is written as undefined, not as a number,
      // so that the rooms go back to automatic; any other margin, say 25 where that is not the
      // default, is stored as 25.
      input.equipment = editEquipment(input.equipment, { condenserMarginPct: isUsual ? undefined : margin });
    });
  return (
    <Note>
      {qkBasis.by === 'compressor'
        ? `Теплоотвод конденсатора — по выбранному компрессору ${qkBasis.label}: ${kw(qkBasis.capKw)} холода в режиме камеры + ${kw(qkBasis.powerKw)} мощности = ${kw(qk)} (по требуемой производительности было бы ${kw(qkNeed)}): конденсатор снимает всё, что даёт компрессор.`
        : `Теплоотвод конденсатора — по требуемой производительности: ${qkBasis.why}. С выбранной моделью (раздел «Компрессор») он пересчитается по компрессору.`}{' '}
      {margin > 0
        ? `Конденсатор подбирается с запасом ${percent(margin)} к теплоотводу: вентиляторы конденсаторов (китайские) дают меньше воздуха, чем по каталогу. Режим, tк и мощность компрессора от запаса не меняются.`
        : 'Конденсатор подбирается ровно на теплоотвод, без запаса на недобор воздуха вентиляторами.'}{' '}
      {!isUsual && (
        <LinkButton onClick={() => set({ condenserMarginPct: undefined })}>
          вернуть {DEFAULT_CONDENSER_MARGIN_PCT} %
        </LinkButton>
      )}{' '}
      {isOtherElsewhere && (
        <LinkButton onClick={setEverywhere}>задать {percent(margin)} во всех камерах</LinkButton>
      )}
    </Note>
  );
}

function systemFigures({ system: { design, equipment, exact } }: SystemPartProps): Figure[] {
  // `qk` is the heat to reject and `qkSel` the capacity to choose the condenser by. Their cards
  // stand next to each other, and the second changes its title and note when the margin is zero.
  const { t0, tk, qComp, q0, power, cop, qk, qkBasis, condMarginPct: margin, qkSel } = design;
  // Marks the power as approximate when there is no exact cycle; the COP note names its source by
  // the same test, so the two agree.
  const rounded = exact ? '' : '≈ ';
  return [
    { title: 'Кипение t0', value: `${numFixed(t0, 1)} °C` },
    { title: 'Конденсация tк', value: `${numFixed(tk, 1)} °C` },
    {
      title: 'Холодо\u00adпроизводительность',
      value: `${numFixed(qComp, 1)} кВт`,
      note: `Q0 ${numFixed(q0)} кВт + 3 % на всасывание`,
    },
    {
      title: 'Потребляемая мощность',
      value: `${rounded}${numFixed(power, 1)} кВт`,
      note: `COP ${numFixed(cop)} (${exact ? 'CoolProp' : 'оценка'})`,
    },
    {
      title: 'Теплоотвод конденсатора',
      value: `${numFixed(qk, 1)} кВт`,
      note:
        qkBasis.by === 'compressor'
          ? `по компрессору: ${numFixed(qkBasis.capKw, 1)} холода + ${numFixed(qkBasis.powerKw, 1)} мощности`
          : `по требуемой: ${qkBasis.why}`,
    },
    {
      title: margin > 0 ? 'Конденсатор с запасом' : 'Конденсатор к подбору',
      value: `${numFixed(qkSel, 1)} кВт`,
      note: `${margin > 0 ? `+${percent(margin)} к теплоотводу` : 'без запаса'}, при ΔT ${short(equipment.dtCond)} К`,
    },
  ];
}

/** A number without decimals where it has none, else with one. */
function short(value: number): string {
  // The value is rounded to a billionth before the test so that floating-point noise does not add
  // a decimal to a whole number. So 10 is shown without decimals, 7.5 with one, and 7.25 is also
  // cut to one.
  return numFixed(value, Number.isInteger(roundTo(value, 1e-9)) ? 0 : 1);
}

/**
 * Takes a value already in percent, not a fraction: 15 gives "15 %".
 */
function percent(value: number): string {
  return `${short(value)} %`;
}
