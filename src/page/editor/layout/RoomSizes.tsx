/*
 * Edits the size and roof of the open room and shows the volume and warnings that follow from
 * them. Length and width are applied on commit through editPlan, since they move walls on the
 * plan; height and roof fields go straight through editRoom. The geometry computed from room and
 * roof decides which fields appear: a pitched roof brings its own block and the mean height, a
 * flat one the choice of standing in an existing building. Existing rooms get neither the choice
 * of roof kind nor that of building.
 */
import { balanceRemarks } from '../../../core/loads/projectLoads.ts';
import { ROOM_SIZE_RANGE } from '../../../core/plan/roomOperations.ts';
import { planFaults } from '../../../core/project/checks/planFaults.ts';
import { fieldRange } from '../../../core/project/edits/fieldTable.ts';
import { setRoomSize } from '../../../core/project/edits/planEdits.ts';
import { setRoofKind } from '../../../core/project/edits/surfaceSetters.ts';
import { planOf } from '../../../core/project/planSpace.ts';
import type { RoofInput, RoofKind, WallId } from '../../../core/records.ts';
import { REMARK_SCREENS } from '../../../core/remark.ts';
import { ROOF_KIND_TITLES, roofGeom } from '../../../core/room/roof.ts';
import { isAlongX, WALL_LETTERS, WALLS } from '../../../core/room/surfaces.ts';
import { numFixed } from '../../../core/text/numbers.ts';
import { CommitNumberField } from '../../kit/fields/CommitNumberField.tsx';
import { FieldSection } from '../../kit/fields/Field.tsx';
import { NumberField } from '../../kit/fields/NumberField.tsx';
import { optionsOf, SelectField } from '../../kit/fields/SelectField.tsx';
import { CheckBox } from '../../kit/fields/Switches.tsx';
import { Note } from '../../kit/Note.tsx';
import { translate } from '../../kit/texts/translate.ts';
import type { EditorProps } from '../editor.ts';
import { Remark } from '../Remark.tsx';
import { editPlan } from './planStatus.ts';

/**
 * Metres, lowest and highest. The same limits serve the room's height and the upper height of a
 * pitched roof; nothing here compares the two with each other.
 */
export const ROOM_HEIGHT_RANGE = [1, 40] as const;

/**
 * Record over RoofKind makes the compiler demand a name for each kind, so a new kind can't be left
 * out of the select.
 */
const ROOF_KIND_NAMES: Readonly<Record<RoofKind, string>> = {
  flat: 'плоская',
  shed: 'односкатная',
  gable: 'двухскатная',
};

/** Length, width and height of the open room, and its roof. */
export function RoomSizes({ editor }: EditorProps) {
  const { project, room: shown } = editor;
  const { id, input, inBuilding } = shown;
  const { room, roof, existingRoom } = input;
  const geometry = roofGeom(room, roof);
  // Set only for a roof whose geometry is not flat, so it serves both as the test for a pitched
  // roof and as the data for its fields. The kind from the geometry decides, not the mere presence
  // of a roof record.
  const pitched = geometry.kind === 'flat' ? undefined : roof;
  // The check runs over the whole plan, so its faults are narrowed to this room and this one code;
  // the first match gives the text.
  const tooHigh = planFaults(planOf(project), project.chambers).find(
    ({ chamberId, code }) => chamberId === id && code === 'roomOverOldTrusses',
  );
  // Load remarks belong to different screens; only those that REMARK_SCREENS assigns to 'rooms'
  // are shown here.
  const remarks = balanceRemarks(input).filter(({ code }) => REMARK_SCREENS[code] === 'rooms');
  // The roof select also stays for a pitched roof inside a building, so that its kind can still be
  // changed there; a flat roof in a building has no select, only the note.
  return (
    <FieldSection title="Габариты">
      <CommitNumberField
        label="Длина (стены Б, Г)"
        unit="м"
        hint="Enter — применить. Растёт в сторону стены В; если там сосед — в сторону стены А"
        range={ROOM_SIZE_RANGE}
        value={room.length}
        onCommit={(length) => editPlan(editor, (now) => setRoomSize(now, id, 'x', length))}
      />
      <CommitNumberField
        label="Ширина (стены А, В)"
        unit="м"
        hint="Enter — применить. Растёт в сторону стены Г; если там сосед — в сторону стены Б"
        range={ROOM_SIZE_RANGE}
        value={room.width}
        onCommit={(width) => editPlan(editor, (now) => setRoomSize(now, id, 'y', width))}
      />
      <NumberField
        label={pitched ? 'Высота внизу' : 'Высота'}
        unit="м"
        range={ROOM_HEIGHT_RANGE}
        value={room.height}
        onChange={(height) => editor.editRoom((changed) => Object.assign(changed.room, { height }))}
      />
      {!existingRoom && (pitched || !inBuilding) && (
        <SelectField<RoofKind>
          label="Кровля"
          hint={ROOF_KIND_TITLES[geometry.kind]}
          value={geometry.kind}
          options={optionsOf(ROOF_KIND_NAMES)}
          onChange={(kind) => editor.editRoom((changed) => setRoofKind(changed, kind))}
        />
      )}
      {pitched && <PitchedRoof editor={editor} roof={pitched} isOurs={!existingRoom} />}
      <Note>
        Объём {numFixed(geometry.volume, 1)} м³
        {pitched && `, средняя высота ${numFixed(geometry.meanH, 1)} м. ${translate('rooms.panelRoofNote')}`}
      </Note>
      {tooHigh && <Remark kind="warn">{tooHigh.text}</Remark>}
      {remarks.map(({ text }) => (
        <Remark key={text} kind="warn">
          {text}
        </Remark>
      ))}
      {!existingRoom &&
        !pitched &&
        (inBuilding ? (
          <Note>Стоит в здании: без навеса и строительной части, потолок — в зал здания.</Note>
        ) : (
          <CheckBox
            label="В существующем здании (без навеса и строительной части)"
            checked={input.existingBuilding === true}
            onChange={(on) =>
              editor.editRoom((changed) => {
                // Off is stored as a missing key rather than false, and the box counts as checked
                // only for an exact true.
                if (on) changed.existingBuilding = true;
                else delete changed.existingBuilding;
              })
            }
          />
        ))}
    </FieldSection>
  );
}

/**
 * Fields for a shed or gable roof. An existing room gets only the upper height; the direction and
 * the overhangs are offered when isOurs is true.
 */
function PitchedRoof({ editor, roof, isOurs }: EditorProps & { roof: RoofInput; isOurs: boolean }) {
  const set = (change: Partial<RoofInput>) =>
    editor.editRoom((changed) => {
      // The roof is looked up in the input being edited, not taken from the props; if it is absent
      // there, the change is dropped.
      if (changed.roof) Object.assign(changed.roof, change);
    });
  const isGable = roof.kind === 'gable';
  // A gable is low on two opposite walls, so only its direction matters: a low wall along x is
  // shown as wallB, any other as wallA. Without this mapping, a low wall outside those two would
  // match no option of the select.
  const slope: WallId = isGable ? (isAlongX(roof.lowWall) ? 'wallB' : 'wallA') : roof.lowWall;
  // A gable has two possible ridge directions, while a shed roof may fall towards any of the
  // WALLS.
  const slopes = isGable
    ? [
        { value: 'wallB' as const, title: 'вдоль длины' },
        { value: 'wallA' as const, title: 'вдоль ширины' },
      ]
    : WALLS.map((value) => ({ value, title: WALL_LETTERS[value] }));
  return (
    <>
      <NumberField
        label={isGable ? 'Высота в коньке' : 'Высота вверху'}
        unit="м"
        range={ROOM_HEIGHT_RANGE}
        value={roof.highM}
        onChange={(highM) => set({ highM })}
      />
      {isOurs && (
        <>
          <SelectField<WallId>
            label={isGable ? 'Конёк' : 'Скат к стене'}
            value={slope}
            options={slopes}
            onChange={(lowWall) => set({ lowWall })}
          />
          <NumberField
            label="Свес у карниза"
            unit="м"
            range={fieldRange('roof.eaveM')}
            value={roof.eaveM}
            onChange={(eaveM) => set({ eaveM })}
          />
          <NumberField
            label="Свес у торцов"
            unit="м"
            range={fieldRange('roof.vergeM')}
            value={roof.vergeM}
            onChange={(vergeM) => set({ vergeM })}
          />
        </>
      )}
    </>
  );
}
