/*
 * Shows and edits the open room, taking it from the editor on every render. The kind is derived
 * from the room's records and not stored here; it decides which sections appear, which note is
 * shown and which step comes next. Changes of place go through the plan edits, while kind and air
 * are written to the room records. Edits are passed as functions of the current project, so they
 * build on its latest state and not on the one last drawn.
 */
import { takesWalls } from '../../../core/plan/standingRooms.ts';
import { planFaults } from '../../../core/project/checks/planFaults.ts';
import { balanceOf } from '../../../core/project/derived.ts';
import { fieldRange } from '../../../core/project/edits/fieldTable.ts';
import { copyRoom, moveRoomTo } from '../../../core/project/edits/planEdits.ts';
import { type RoomType, setHumidity, setRoomType } from '../../../core/project/edits/regimeSetters.ts';
import { objectTypeId, objectTypeOf } from '../../../core/project/objectTypes.ts';
import { misplacedRooms, planOf, roomOf } from '../../../core/project/planSpace.ts';
import type { ChamberInput } from '../../../core/records.ts';
import { isCooled } from '../../../core/room/purpose.ts';
import { numFixed } from '../../../core/text/numbers.ts';
import { Button, IconButton } from '../../kit/Button.tsx';
import { CommitNumberField } from '../../kit/fields/CommitNumberField.tsx';
import { FieldSection, FieldStack } from '../../kit/fields/Field.tsx';
import { NumberField } from '../../kit/fields/NumberField.tsx';
import { SelectField } from '../../kit/fields/SelectField.tsx';
import { Note } from '../../kit/Note.tsx';
import { tip } from '../../kit/tip.ts';
import type { Editor, EditorProps } from '../editor.ts';
import { Remark } from '../Remark.tsx';
import { RoomTemperature } from '../RoomTemperature.tsx';
import { ScreenLink } from '../ScreenLink.tsx';
import { BehindWallsList } from './BehindWallsList.tsx';
import { deleteRoom } from './deleteRoom.ts';
import { editPlan, focusPlan } from './planStatus.ts';
import styles from './RoomCard.module.css';
import { RoomInsulationCard } from './RoomInsulationCard.tsx';
import { RoomName } from './RoomName.tsx';
import { RoomSizes } from './RoomSizes.tsx';

/**
 * The long names fill the selection list and the short ones stand under the room's name. The
 * record type demands an entry here for any kind added to RoomType.
 */
const ROOM_KIND_NAMES: Readonly<Record<RoomType, { long: string; short: string }>> = {
  chamber: { long: 'новая камера (наша поставка)', short: 'новая камера' },
  plain: { long: 'без холода (наши панели)', short: 'без холода' },
  existing: { long: 'существующее помещение, коридор', short: 'существующее' },
  machine: { long: 'агрегатная (машинное отделение)', short: 'агрегатная' },
};

/** Everything about the open room that belongs to the plan. */
export function RoomCard({ editor }: EditorProps) {
  const { project, room } = editor;
  const { id, input } = room;
  const type = objectTypeOf(objectTypeId(project.meta));
  const kind = kindOf(input);
  // The balance is asked for cooled rooms only. For the rest the value stays undefined and the
  // power is not shown, which keeps it distinct from a computed zero.
  const kw = isCooled(input) ? balanceOf(project, id).q0 : undefined;
  // A chamber goes on to its product and regime, the other kinds straight to walls and doors. The
  // button appears only if the editor has that step.
  const next = kind === 'chamber' ? 'product' : 'walls';
  return (
    <>
      <div className={styles.head}>
        <RoomName editor={editor} />
        {!type.single && (
          <IconButton
            icon="copy"
            title="Копия рядом: такое же помещение вплотную"
            onClick={() => {
              // The copy is made from the project at the moment of the edit; the focus then
              // returns to the plan so that its keys work at once.
              editPlan(editor, (now) => copyRoom(now, id));
              focusPlan();
            }}
          />
        )}
        <IconButton
          icon="trash"
          title="Удалить (Delete)"
          disabled={project.chambers.length < 2}
          onClick={() => deleteRoom(editor, id)}
        />
      </div>
      <p className={styles.about}>
        {ROOM_KIND_NAMES[kind].short}
        {kw !== undefined && (
          <span {...tip('Требуемая холодопроизводительность камеры')}> · {numFixed(kw, 1)} кВт</span>
        )}
      </p>
      <Kind editor={editor} kind={kind} />
      <RoomSizes editor={editor} />
      <Place editor={editor} />
      {kind !== 'chamber' && <Air editor={editor} />}
      {input.existingRoom && <RoomInsulationCard editor={editor} />}
      {editor.has(next) && (
        <Button className={styles.next} onClick={() => editor.goTo(next)}>
          Дальше: {next === 'product' ? 'Продукт и режим' : 'Ограждения и двери'} →
        </Button>
      )}
    </>
  );
}

/**
 * The order decides when several marks are present: a room with both a machine room and an
 * existing room record counts as a machine room. Cooling is looked at last, so it matters just for
 * rooms with neither.
 */
function kindOf(input: ChamberInput): RoomType {
  if (input.machineRoom) return 'machine';
  if (input.existingRoom) return 'existing';
  return isCooled(input) ? 'chamber' : 'plain';
}

/**
 * Offers the kinds that suit the object type and explains the present one. Choosing another
 * rewrites the list of chambers through the room type setter, and the card then derives its
 * sections anew.
 */
function Kind({ editor, kind }: { editor: Editor; kind: RoomType }) {
  const { project, room } = editor;
  const type = objectTypeOf(objectTypeId(project.meta));
  // A single object offers just a chamber, one without cold the two uncooled kinds, and the rest
  // all four.
  const offered: readonly RoomType[] = type.single
    ? ['chamber']
    : type.noCold
      ? ['plain', 'existing']
      : ['chamber', 'plain', 'existing', 'machine'];
  // The present kind stays in the list even if the object type does not offer it, since the
  // selection would otherwise have no matching option. A machine room in an object without cold
  // gives machine, plain, existing; a plain room in a single object gives plain, chamber, so the
  // list appears there too.
  const kinds = offered.includes(kind) ? offered : [kind, ...offered];
  return (
    <div className={styles.kind}>
      {kinds.length > 1 && (
        <FieldStack>
          <SelectField<RoomType>
            label="Что это"
            value={kind}
            options={kinds.map((value) => ({ value, title: ROOM_KIND_NAMES[value].long }))}
            onChange={(next) =>
              editor.edit((now) => ({ ...now, chambers: setRoomType(now.chambers, room.id, next) }))
            }
          />
        </FieldStack>
      )}
      <Note>
        {kind === 'machine' &&
          'В агрегатной стоят компрессорные агрегаты камер, конденсаторы выносятся наружу.'}
        {kind === 'existing' && existingText(takesWalls(room.id, project.chambers))}
        {kind === 'plain' && 'Офис, тех. помещение: холод не ставим, в смету идут только его панели.'}
        {kind === 'chamber' && (
          <>
            Считается, подбирается оборудование, входит в смету и КП. Назначение, температура и продукт — на
            шаге{' '}
            <ScreenLink editor={editor} to="product">
              «Продукт и режим»
            </ScreenLink>
          </>
        )}
      </Note>
    </div>
  );
}

/**
 * The flag says whether the room takes walls with it; just then does the text add that the walls
 * towards it are left out of the estimate as well.
 */
function existingText(withWalls: boolean): string {
  const unsold = 'Уже построено: в смету и КП не входит';
  return withWalls
    ? `${unsold}, как и стены к нему. Его температура идёт в расчёт соседних камер.`
    : `${unsold}, его температура идёт в расчёт соседних камер.`;
}

/**
 * Edits the room's position by two separate coordinates and shows remarks on what stands in its
 * way. Both fields commit through the same move, so each has to leave the other coordinate as it
 * was.
 */
function Place({ editor }: EditorProps) {
  const { project, room } = editor;
  const plan = planOf(project);
  const r = roomOf(plan, room.id);
  // A room without a place in the plan has no coordinates to edit, so the whole section is left
  // out.
  if (!r) return null;
  // The axes exist only with a building, so the labels name them as the origin only then.
  const origin = plan.building ? ' от оси 1 / А' : '';
  const moveTo = (place: { x?: number; y?: number }) =>
    editPlan(editor, (now) => {
      // The axis that was not typed is read from the project being edited. For a room at x 12, y
      // 3, typing 15 for X gives 15 and 3. The room must still be in the plan at that moment.
      const { x, y } = { ...roomOf(planOf(now), room.id)!, ...place };
      return moveRoomTo(now, room.id, x, y);
    });
  // Picks the first fault of this code that belongs to this room; faults of other rooms are passed
  // over, and with none found no remark appears.
  const columns = planFaults(plan, project.chambers).find(
    ({ chamberId, code }) => chamberId === room.id && code === 'oldColumnsInRoom',
  );
  return (
    <FieldSection title="Место на плане">
      <CommitNumberField
        label={`X${origin}`}
        unit="м"
        hint="Enter — применить. Где стена А помещения"
        value={r.x}
        onCommit={(x) => moveTo({ x })}
      />
      <CommitNumberField
        label={`Y${origin}`}
        unit="м"
        hint="Enter — применить. Где стена Б помещения"
        value={r.y}
        onCommit={(y) => moveTo({ y })}
      />
      <BehindWallsList editor={editor} />
      {misplacedRooms(plan).has(room.id) && (
        <Remark kind="warn">Стоит поверх другого помещения или стены здания — передвиньте его.</Remark>
      )}
      {columns && <Remark kind="warn">{columns.text}</Remark>}
    </FieldSection>
  );
}

/** The air of a room that no equipment of ours keeps. */
function Air({ editor }: EditorProps) {
  // Temperature and humidity are both written through the editor's room update. The humidity
  // setter receives the stored room and not the one drawn here, so a change made in between is
  // kept.
  const { input } = editor.room;
  return (
    <FieldSection title="Воздух в помещении">
      <RoomTemperature label="Температура" input={input} update={editor.editRoom} />
      <NumberField
        label="Влажность"
        unit="%"
        range={fieldRange('room.rhRoom')}
        value={input.room.rhRoom}
        onChange={(rh) => editor.editRoom((stored) => setHumidity(stored, rh))}
      />
      <Note>Нужны для расчёта соседних камер: теплоприток через общие стены и воздух через двери.</Note>
    </FieldSection>
  );
}
