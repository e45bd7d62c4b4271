import { canopyChambers } from '../../../core/construction/buildItems.ts';
import { editChamberInput } from '../../../core/project/edits/editInputs.ts';
import type { BuildSettings, WorkingChamber } from '../../../core/records.ts';
import { hasPanelRoof } from '../../../core/room/roof.ts';
import { FieldSection, FieldStack } from '../../kit/fields/Field.tsx';
import { SelectField } from '../../kit/fields/SelectField.tsx';
import { CheckBox } from '../../kit/fields/Switches.tsx';
import { Note } from '../../kit/Note.tsx';
import { translate } from '../../kit/texts/translate.ts';
import styles from './Build.module.css';
import { BuildNumber } from './BuildNumber.tsx';
import type { BuildPart } from './buildPart.ts';
import { CeilingMode } from './CeilingMode.tsx';

/** Whether a canopy over the room is a question at all: what stands inside another room lies under its ceiling. */
export function couldHaveCanopy({ input }: WorkingChamber): boolean {
  return !input.existingRoom && !input.inside && !hasPanelRoof(input);
}

/** A longer list would push the settings out of sight. */
const IN_ONE_COLUMN = 8;

/** Which rooms stand under the canopy, and its shape. */
export function CanopySection({ part }: { part: BuildPart }) {
  const { editor, designs } = part;
  const candidates = editor.rooms.filter(couldHaveCanopy);
  return (
    <FieldSection title={translate('build.canopy')}>
      <div className={candidates.length > IN_ONE_COLUMN ? styles.rooms : undefined}>
        {candidates.map((room) => (
          <UnderCanopy key={room.id} part={part} room={room} />
        ))}
      </div>
      {designs.r ? (
        <>
          <CeilingMode part={part} />
          <CanopyShape part={part} />
        </>
      ) : (
        <Note>{translate('build.noCanopy')}</Note>
      )}
    </FieldSection>
  );
}

function UnderCanopy({ part: { editor }, room }: { part: BuildPart; room: WorkingChamber }) {
  const { id, name, input, inBuilding } = room;
  const isMarked = input.existingBuilding === true;
  const place = inBuilding ? translate('build.inHall') : isMarked && translate('build.inExisting');
  return (
    <CheckBox
      label={place ? `${name} — ${place}` : name}
      hint={translate(inBuilding ? 'build.inHallTitle' : 'build.underTitle')}
      checked={!inBuilding && !isMarked}
      disabled={inBuilding === true}
      onChange={(under) =>
        editor.edit((now) =>
          editChamberInput(now, id, (stored) => {
            if (under) delete stored.existingBuilding;
            else stored.existingBuilding = true;
          }),
        )
      }
    />
  );
}

function CanopyShape({ part }: { part: BuildPart }) {
  const { build, set, designs } = part;
  return (
    <>
      <h4 className={styles.heading}>{translate('build.roof')}</h4>
      <SelectField
        label="Тип кровли"
        value={build.roof}
        onChange={(roof) => set({ roof })}
        options={[
          { value: 'gable', title: 'Двускатная' },
          { value: 'shed', title: 'Односкатная' },
        ]}
      />
      <BuildNumber part={part} name="slopePct" label="Уклон" unit="%" />
      <BuildNumber part={part} name="overhangM" label="Вылет за оси колонн" unit="м" />
      <BuildNumber part={part} name="roofingKPa" label="Вес кровли" unit="кПа" />

      <h4 className={styles.heading}>{translate('build.columns')}</h4>
      <BuildNumber part={part} name="offsetM" label="От камер до оси колонн" unit="м" />
      <BuildNumber
        part={part}
        name="stepM"
        label="Шаг колонн, не более"
        unit="м"
        hint={designs.pb && translate('build.sharedStep')}
      />
      <BuildNumber
        part={part}
        name="maxSpanM"
        label="Пролёт фермы, не более"
        unit="м"
        hint={designs.pb && translate('build.sharedSpan')}
      />
      <FieldStack>
        <MiddleColumns part={part} />
      </FieldStack>
      <BuildNumber part={part} name="clearanceM" label="От верха камер до низа ферм" unit="м" />
      <BuildNumber part={part} name="trussEndM" label="Высота фермы на опоре" unit="м" />
      <BuildNumber part={part} name="purlinStepM" label="Шаг прогонов" unit="м" />
      <BuildNumber part={part} name="bracingPct" label="Связи, фасонки, метизы" unit="% каркаса" />
      <CheckBox
        label="Стены навеса обшиты (ветер на всю высоту)"
        checked={build.cladWalls}
        onChange={(cladWalls) => set({ cladWalls })}
      />
    </>
  );
}

function MiddleColumns({ part: { editor, build, set } }: { part: BuildPart }) {
  const { colRoom = '' } = build;
  return (
    <SelectField
      label={translate('build.colRoom')}
      hint={translate('build.colRoomHint')}
      value={colRoom}
      onChange={(id) => set({ colRoom: id || undefined })}
      options={[
        { value: '', title: translate('build.colRoomEven') },
        ...corridors(editor.rooms, build).map(({ id, name }) => ({
          value: id,
          title: translate('build.colRoomAlong', { name }),
        })),
      ]}
    />
  );
}

/** The rooms under the canopy, and the chosen one wherever it stands: it is what the warning speaks of. */
function corridors(rooms: readonly WorkingChamber[], { colRoom }: BuildSettings) {
  const under = canopyChambers(rooms);
  return rooms.filter((room) => under.includes(room) || room.id === colRoom);
}
