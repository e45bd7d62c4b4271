import { splitLayers } from '../../../core/data/wallBases.ts';
import { editChamberInput } from '../../../core/project/edits/editInputs.ts';
import { fieldRange } from '../../../core/project/edits/fieldTable.ts';
import { setInsulationMm } from '../../../core/project/edits/surfaceSetters.ts';
import { FieldSection } from '../../kit/fields/Field.tsx';
import { NumberField } from '../../kit/fields/NumberField.tsx';
import { translate } from '../../kit/texts/translate.ts';
import { BuildNumber } from './BuildNumber.tsx';
import type { BuildPart } from './buildPart.ts';

export function FoundationsSection({ part }: { part: BuildPart }) {
  return (
    <FieldSection title={translate('build.foundations')}>
      <BuildNumber part={part} name="soilKPa" label="Расчётное сопротивление грунта" unit="кПа" />
      <BuildNumber part={part} name="rebarKgM3" label="Армирование" unit="кг/м³" />
    </FieldSection>
  );
}

/** The floors layer by layer; their insulation is that of each room's balance. */
export function FloorSection({ part }: { part: BuildPart }) {
  const { editor } = part;
  const rooms = editor.rooms.filter(({ input }) => !input.existingRoom && !input.existingBuilding);
  return (
    <FieldSection title={translate('build.floor')}>
      {rooms.map(({ id, name, input }) => {
        const index = input.surfaces.findIndex((surface) => surface.id === 'floor');
        const insulation = index >= 0 && splitLayers(input.surfaces[index]!).ins;
        return (
          insulation && (
            <NumberField
              key={id}
              label={`XPS пола${rooms.length > 1 ? ` · ${name}` : ''}`}
              unit="мм"
              hint={translate('build.xpsHint')}
              range={fieldRange('surface.insulationMm')}
              value={insulation.thicknessMm}
              onChange={(mm) =>
                editor.edit((now) =>
                  editChamberInput(now, id, (stored) => setInsulationMm(stored, index, mm)),
                )
              }
            />
          )
        );
      })}
      <BuildNumber part={part} name="slabMm" label="Плита пола" unit="мм" />
      <BuildNumber part={part} name="prepMm" label="Подбетонка" unit="мм" />
      <BuildNumber part={part} name="sandMm" label="Песчаная подушка" unit="мм" />
      <BuildNumber part={part} name="heatBelowC" label="Обогрев основания под камерами ниже" unit="°C" />
    </FieldSection>
  );
}

export function CeilingSection({ part }: { part: BuildPart }) {
  return (
    <FieldSection title={translate('build.ceiling')}>
      <BuildNumber part={part} name="maxCeilingSpanM" label="Пролёт потолка без подвесов" unit="м" />
      <BuildNumber part={part} name="ceilingKPa" label="Нагрузка на подвесной потолок" unit="кПа" />
    </FieldSection>
  );
}
