/*
 * Edits the existing building of a project through four sections: sizes, columns, materials and
 * the hall around the rooms. The sections keep no state; they get the building and one setter, and
 * each edit goes out as a partial change applied to the plan. What they show next comes from the
 * updated project.
 */
import { wallBaseByName } from '../../../core/data/wallBases.ts';
import { axisLabel, gridSpans, spansText } from '../../../core/plan/building.ts';
import { fieldRange } from '../../../core/project/edits/fieldTable.ts';
import { BUILDING_SIZE_RANGE, setBuilding } from '../../../core/project/edits/planEdits.ts';
import { planOf } from '../../../core/project/planSpace.ts';
import type { BuildingPart, SiteBuilding } from '../../../core/records.ts';
import { FieldSection, FieldStack } from '../../kit/fields/Field.tsx';
import { NumberField } from '../../kit/fields/NumberField.tsx';
import { SelectField } from '../../kit/fields/SelectField.tsx';
import { Note } from '../../kit/Note.tsx';
import type { EditorProps } from '../editor.ts';
import { BUILDING_BASES, unlisted } from '../materialOptions.ts';
import { editPlan } from './planStatus.ts';
import { ROOM_HEIGHT_RANGE } from './RoomSizes.tsx';

/** Side of a column, mm. */
const COLUMN_RANGE = [0, 3000] as const;

/** The existing building of a reconstruction. Its rooms stay where they are, whatever is typed here. */
export function BuildingCard({ editor }: EditorProps) {
  const { building } = planOf(editor.project);
  // A project without an existing building has nothing to edit, so the card stays away.
  if (!building) return null;
  const part = {
    building,
    // The change is applied to the plan handed in as now, not to the building captured at render,
    // so fields outside the change keep their current values.
    set: (change: Partial<SiteBuilding>) => editPlan(editor, (now) => setBuilding(now, change)),
  };
  // A project with a single room still counts as empty, and the hall section then adds the hint on
  // what to draw next.
  return (
    <>
      <Sizes {...part} />
      <Columns {...part} />
      <Materials {...part} />
      <Hall {...part} isEmpty={editor.rooms.length <= 1} />
    </>
  );
}

interface CardPartProps {
  building: SiteBuilding;
  /**
   * Takes only the fields that change.
   */
  set: (change: Partial<SiteBuilding>) => void;
}

/**
 * Length and width are inner sizes, measured between the outermost axes, so the walls come on top
 * of them.
 */
function Sizes({ building: { length, width, height, columnMm }, set }: CardPartProps) {
  return (
    <FieldSection title="Здание" extra="реконструкция">
      <NumberField
        label="Длина, по горизонтали"
        unit="м"
        hint="Внутренний размер от оси 1 до последней цифровой оси"
        range={BUILDING_SIZE_RANGE}
        value={length}
        onChange={(v) => set({ length: v })}
      />
      <NumberField
        label="Ширина, по вертикали"
        unit="м"
        hint="Внутренний размер от оси А до последней буквенной оси"
        range={BUILDING_SIZE_RANGE}
        value={width}
        onChange={(v) => set({ width: v })}
      />
      <NumberField
        label="Высота до низа ферм"
        unit="м"
        range={ROOM_HEIGHT_RANGE}
        value={height}
        onChange={(v) => set({ height: v })}
      />
      <NumberField
        label="Сечение колонны"
        unit="мм"
        range={COLUMN_RANGE}
        value={columnMm}
        onChange={(v) => set({ columnMm: v })}
      />
    </FieldSection>
  );
}

function Columns({ building: { length, width, stepX, stepY }, set }: CardPartProps) {
  // Spans are derived from size and step, not stored. By the rule in the note below, 20 m at a
  // step of 6 m leaves 2 m, less than half a step, so the spans are 6, 6 and 8 m. There is one
  // axis more than there are spans: here 1–4. For the lettered axes the number of spans is the
  // index of the last one, counted from zero.
  const [acrossX, acrossY] = [gridSpans(length, stepX), gridSpans(width, stepY)];
  return (
    <FieldSection title="Колонны">
      <NumberField
        label="Шаг по горизонтали"
        unit="м"
        hint="Расстояние между цифровыми осями 1, 2, 3…; 0 — колонн внутри нет"
        value={stepX}
        onChange={(v) => set({ stepX: v })}
      />
      <NumberField
        label="Шаг по вертикали"
        unit="м"
        hint="Расстояние между буквенными осями А, Б, В…; 0 — колонн внутри нет"
        value={stepY}
        onChange={(v) => set({ stepY: v })}
      />
      <p>
        Оси 1–{acrossX.length + 1}: {spansText(acrossX)} м
      </p>
      <p>
        Оси А–{axisLabel(acrossY.length)}: {spansText(acrossY)} м
      </p>
      <Note>
        Оси строятся сами от угла у осей 1 и А. Последний пролёт — остаток; если он меньше половины шага, он
        прибавляется к предыдущему.
      </Note>
    </FieldSection>
  );
}

/**
 * Each picker hands back a whole part, so wall, roof and floor are replaced one at a time.
 */
function Materials({ building, set }: CardPartProps) {
  return (
    <FieldSection title="Конструкции">
      <MaterialPicker label="Наружные стены" part={building.wall} onChange={(wall) => set({ wall })} />
      <MaterialPicker label="Кровля / перекрытие" part={building.roof} onChange={(roof) => set({ roof })} />
      <MaterialPicker label="Пол (плита)" part={building.floor} onChange={(floor) => set({ floor })} />
    </FieldSection>
  );
}

/** What is around the rooms. `isEmpty`: they are still to be drawn. */
function Hall({ building: { tHall, rhHall }, set, isEmpty }: CardPartProps & { isEmpty: boolean }) {
  // The limits are those of a room's own temperature and humidity fields, looked up in the shared
  // table.
  return (
    <FieldSection title="Зал (вне помещений)">
      <NumberField
        label="Температура"
        unit="°C"
        range={fieldRange('room.tRoom')}
        value={tHall}
        onChange={(v) => set({ tHall: v })}
      />
      <NumberField
        label="Влажность"
        unit="%"
        range={fieldRange('room.rhRoom')}
        value={rhHall}
        onChange={(v) => set({ rhHall: v })}
      />
      <Note>
        Стены камер в зале считаются к температуре зала, стены на наружной стене здания — на улицу через стену
        здания, потолок — к залу.
      </Note>
      {isEmpty && (
        <Note>
          Дальше: нарисуйте существующие помещения, коридоры и агрегатную (кнопки над планом), затем поставьте
          камеры и прилепите их к стенам.
        </Note>
      )}
    </FieldSection>
  );
}

interface MaterialPickerProps {
  label: string;
  part: BuildingPart;
  /**
   * Receives material and thickness together, also when only one of them was edited.
   */
  onChange: (part: BuildingPart) => void;
}

function MaterialPicker({ label, part, onChange }: MaterialPickerProps) {
  const { material, thicknessMm } = part;
  // The current material in the shape that unlisted takes; lambda is a constant here, not a
  // property read from the part. The result goes before the standard bases in the list of options.
  const known = { material, thicknessMm, lambda: 0 };
  // Picking a material also sets its default thickness. If the name has no base or the base has no
  // default, the present thickness stays: 250 mm remains 250 mm. Editing the thickness leaves the
  // material alone.
  return (
    <>
      <FieldStack>
        <SelectField
          label={label}
          value={material}
          options={[...unlisted(known, BUILDING_BASES), ...BUILDING_BASES]}
          onChange={(name) =>
            onChange({ material: name, thicknessMm: wallBaseByName.get(name)?.defaultMm ?? thicknessMm })
          }
        />
      </FieldStack>
      <NumberField
        label="Толщина"
        unit="мм"
        range={fieldRange('surface.baseMm')}
        value={thicknessMm}
        onChange={(mm) => onChange({ material, thicknessMm: mm })}
      />
    </>
  );
}
