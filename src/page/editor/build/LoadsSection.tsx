import { BUILD_RANGES } from '../../../core/construction/buildSettings.ts';
import { SNOW_KPA, snowLoad, TERRAINS, WIND_KPA } from '../../../core/construction/siteLoads.ts';
import { findCity } from '../../../core/data/ru/climate.ts';
import { setProjectCity } from '../../../core/project/edits/projectCity.ts';
import type { SnowDistrict, TerrainId, WindDistrict } from '../../../core/records.ts';
import { numFixed } from '../../../core/text/numbers.ts';
import { FieldSection, FieldStack } from '../../kit/fields/Field.tsx';
import { NumberField } from '../../kit/fields/NumberField.tsx';
import { SelectField } from '../../kit/fields/SelectField.tsx';
import { Note } from '../../kit/Note.tsx';
import { translate } from '../../kit/texts/translate.ts';
import { tip } from '../../kit/tip.ts';
import { CityField } from '../../project/CityField.tsx';
import type { BuildPart } from './buildPart.ts';

/** Snow and wind on the roofs. */
export function LoadsSection({ part: { editor, build, set } }: { part: BuildPart }) {
  const { snow, sgKPa, wind, w0KPa, terrain } = build;
  const city = findCity(build.city);
  // Some places have a snow weight of their own within their district.
  const citySgKPa = city?.snow === snow ? city.sgKPa : undefined;
  return (
    <FieldSection title={translate('build.loads')}>
      <CityField
        value={build.city}
        hint={translate('build.cityTitle')}
        onChange={(name) => editor.edit((now) => setProjectCity(now, name))}
      />
      <SelectField
        label="Снеговой район"
        value={snow}
        onChange={(district) => set({ snow: district, sgKPa: undefined })}
        options={(Object.keys(SNOW_KPA) as SnowDistrict[]).map((district) => ({
          value: district,
          title: `${district} — ${numFixed(SNOW_KPA[district], 1)} кПа`,
        }))}
      />
      <NumberField
        label="Вес снега Sg"
        unit="кПа"
        range={BUILD_RANGES.sgKPa}
        value={snowLoad(build)}
        auto={sgKPa === undefined || sgKPa === citySgKPa}
        onAuto={() => set({ sgKPa: citySgKPa })}
        onChange={(value) => set({ sgKPa: value })}
      />
      <SelectField
        label="Ветровой район"
        value={wind}
        onChange={(district) => set({ wind: district, w0KPa: undefined })}
        options={(Object.keys(WIND_KPA) as WindDistrict[]).map((district) => ({
          value: district,
          title: `${district} — ${numFixed(WIND_KPA[district])} кПа`,
        }))}
      />
      <NumberField
        label="Давление ветра w0"
        unit="кПа"
        range={BUILD_RANGES.w0KPa}
        value={w0KPa ?? WIND_KPA[wind]}
        auto={w0KPa === undefined}
        onAuto={() => set({ w0KPa: undefined })}
        onChange={(value) => set({ w0KPa: value })}
      />
      <FieldStack>
        <SelectField
          label="Тип местности"
          value={terrain}
          onChange={(next) => set({ terrain: next })}
          options={(Object.keys(TERRAINS) as TerrainId[]).map((id) => ({
            value: id,
            title: TERRAINS[id].label,
          }))}
        />
      </FieldStack>
      <Note>{translate('build.wind')}</Note>
      {city && (
        <Note>
          <span {...tip(city.source)}>{translate('build.source')}</span>
        </Note>
      )}
    </FieldSection>
  );
}
