/*
 * Shows one insulation material and one thickness for the room and writes a change of either to
 * its insulated surfaces in a single edit. The shown values come from the first insulation layer
 * found; where other layers differ from it, a note says so, and the next change evens out the
 * field that was changed. Reading and writing pick surfaces by the same filter, so the floor,
 * surfaces marked noPanels and surfaces without layers stay out of both.
 */
import { splitLayers } from '../../../core/data/wallBases.ts';
import { fieldRange } from '../../../core/project/edits/fieldTable.ts';
import { setInsulationMaterial, setInsulationMm } from '../../../core/project/edits/surfaceSetters.ts';
import type { ChamberInput } from '../../../core/records.ts';
import { FieldSection, FieldStack } from '../../kit/fields/Field.tsx';
import { NumberField } from '../../kit/fields/NumberField.tsx';
import { SelectField } from '../../kit/fields/SelectField.tsx';
import { Note } from '../../kit/Note.tsx';
import type { EditorProps } from '../editor.ts';
import { INSULATION, unlisted } from '../materialOptions.ts';
import { ScreenLink } from '../ScreenLink.tsx';

/** What an existing room is insulated with, the same on all its walls and the ceiling. */
export function RoomInsulationCard({ editor }: EditorProps) {
  const insulated = insulatedSurfaces(editor.room.input);
  // A surface whose split yields no ins adds nothing here, so layers may be shorter than
  // insulated.
  const layers = insulated.flatMap(({ surface }) => splitLayers(surface).ins ?? []);
  const [first] = layers;
  if (!first) return null;
  // Comparing with the first layer is enough: 100, 100 and 150 mm differ, while layers that all
  // equal the first also equal one another.
  const differ = layers.some(
    ({ material, thicknessMm }) => material !== first.material || thicknessMm !== first.thicknessMm,
  );
  const setAll = (change: (input: ChamberInput, index: number) => void) =>
    editor.editRoom((input) => {
      // Surfaces are picked again from the input being edited, so each index fits the list that
      // the setters change.
      for (const { index } of insulatedSurfaces(input)) change(input, index);
    });
  return (
    <FieldSection title="Изоляция стен и потолка">
      <FieldStack>
        <SelectField
          label="Материал"
          value={first.material}
          options={[...unlisted(first, INSULATION), ...INSULATION]}
          onChange={(name) => setAll((input, index) => setInsulationMaterial(input, index, name))}
        />
      </FieldStack>
      <NumberField
        label="Толщина"
        unit="мм"
        range={fieldRange('surface.insulationMm')}
        value={first.thicknessMm}
        onChange={(mm) => setAll((input, index) => setInsulationMm(input, index, mm))}
      />
      <Note>
        Сразу для всех стен и потолка{differ && ' (сейчас у стен разная изоляция)'}. Общая стена с камерой
        считается по этой конструкции, панели камеры по ней не ставятся.
      </Note>
      <Note>
        Бетон, кирпич, стену здания и каждую стену по отдельности — на шаге{' '}
        <ScreenLink editor={editor} to="walls">
          «Ограждения и двери»
        </ScreenLink>
        .
      </Note>
    </FieldSection>
  );
}

/** Walls and ceiling of panels, with their place in the room's list. */
function insulatedSurfaces({ surfaces }: ChamberInput) {
  // The index is taken before filtering because the setters need the place in the full list: a
  // wall after a floor at 0 keeps 1.
  return surfaces
    .map((surface, index) => ({ surface, index }))
    .filter(({ surface }) => surface.id !== 'floor' && !surface.noPanels && surface.layers.length > 0);
}
