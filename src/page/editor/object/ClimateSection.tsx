import { compassPoint } from '../../../core/loads/solar.ts';
import { fieldRange } from '../../../core/project/edits/fieldTable.ts';
import { setProjectCity } from '../../../core/project/edits/projectCity.ts';
import type { ClimateInput } from '../../../core/records.ts';
import { ROOF_EXTRA_K, setOutdoorAir } from '../../../core/room/outdoorAir.ts';
import { roundTo } from '../../../core/text/numbers.ts';
import { FieldSection } from '../../kit/fields/Field.tsx';
import { NumberField } from '../../kit/fields/NumberField.tsx';
import { SelectField } from '../../kit/fields/SelectField.tsx';
import { CheckBox } from '../../kit/fields/Switches.tsx';
import { Note } from '../../kit/Note.tsx';
import { CityField } from '../../project/CityField.tsx';
import type { EditorProps } from '../editor.ts';

const DIRECTIONS = [0, 45, 90, 135, 180, 225, 270, 315];

/** The place of the object: one outdoor air and one sun for all rooms, shown from the open room. */
export function ClimateSection({ editor }: EditorProps) {
  const { climate, sun } = editor.room.input;
  const setAir = (air: Partial<ClimateInput>) =>
    editor.edit((now) => ({ ...now, chambers: setOutdoorAir(now.chambers, air) }));
  const azimuth = (roundTo(sun.wallAAzimuth, 45) + 360) % 360;

  return (
    <FieldSection title="Место и климат">
      <CityField
        value={climate.region}
        onChange={(name) => editor.edit((now) => setProjectCity(now, name))}
      />
      <NumberField
        label="Расчётная t снаружи"
        unit="°C"
        range={fieldRange('surface.tOutside')}
        value={climate.tOutside}
        onChange={(tOutside) => setAir({ tOutside })}
      />
      <NumberField
        label="Влажность снаружи"
        unit="%"
        range={[0, 100]}
        value={climate.rhOutside}
        onChange={(rhOutside) => setAir({ rhOutside })}
      />
      <CheckBox
        label="Учитывать солнце (ASHRAE: поправка к Δt для наружных стен и кровли; в TBAL нет)"
        checked={sun.enabled}
        onChange={(enabled) =>
          editor.editEveryRoom((input) => {
            input.sun = { ...input.sun, enabled };
          })
        }
      />
      {sun.enabled && (
        <SelectField
          label="Стена А обращена на"
          value={String(azimuth)}
          onChange={(degrees) =>
            editor.editEveryRoom((input) => {
              input.sun = { enabled: true, wallAAzimuth: Number(degrees) };
            })
          }
          options={DIRECTIONS.map((degrees) => ({ value: String(degrees), title: compassPoint(degrees) }))}
        />
      )}
      <Note>
        Город и климат общие для всех камер склада: этот воздух — за всеми стенами «Улица» (над кровлей на{' '}
        {ROOF_EXTRA_K} К теплее), у дверей на улицу, в вентиляции и у конденсатора; снеговой и ветровой районы
        навеса — по этому же городу. Своя t у стены задаётся вручную на шаге «Ограждения и двери» и при смене
        города сдвигается вместе с наружной.
      </Note>
    </FieldSection>
  );
}
