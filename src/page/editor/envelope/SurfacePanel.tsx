/*
 * Puts together the details of one surface: materials, neighbour's name, notes on what lies
 * beyond, building wall, sun and floor heating. What `adjacencyOf` returns, together with the
 * surface id, decides which parts appear. The parts read the `surface` prop but write through
 * `editor.editRoom` to the room's record at `index`, so the two must refer to the same surface.
 */
import { useEffect, useRef } from 'react';
import {
  compassPoint,
  FINISH_TITLES,
  SUN_PROTECTION_TITLES,
  sunAllowance,
  wallAzimuth,
} from '../../../core/loads/solar.ts';
import { setBeyondT, setManualBeyond } from '../../../core/project/edits/surfaceSetters.ts';
import type { SunProtection, Surface, SurfaceFinish } from '../../../core/records.ts';
import { adjacencyOf } from '../../../core/room/adjacency.ts';
import { isWall } from '../../../core/room/surfaces.ts';
import { numFixed } from '../../../core/text/numbers.ts';
import { FieldStack } from '../../kit/fields/Field.tsx';
import { optionsOf, SelectField } from '../../kit/fields/SelectField.tsx';
import { CheckBox } from '../../kit/fields/Switches.tsx';
import { TextField } from '../../kit/fields/TextField.tsx';
import { Note } from '../../kit/Note.tsx';
import { ScreenLink } from '../ScreenLink.tsx';
import { BeyondNotes } from './BeyondNotes.tsx';
import { BuildingWall } from './BuildingWall.tsx';
import { SurfaceMaterials } from './SurfaceMaterials.tsx';
import { isFoundOnPlan, surfaceTitle } from './surfaceBeyond.ts';
import type { SurfaceProps } from './surfaceProps.ts';

/** Everything about one surface of the open room that its row in the table has no place for. */
export function SurfacePanel(props: SurfaceProps) {
  const { editor, surface } = props;
  const { input } = editor.room;
  const { id } = surface;
  // Stays undefined while the sun is switched off. The heading compares with undefined instead of
  // testing for truth, because an azimuth of 0 is a valid direction.
  const azimuth = input.sun.enabled ? wallAzimuth(id, input.sun) : undefined;
  const adjacency = adjacencyOf(surface);
  // Only these two kinds of neighbour get a field for the name.
  const isIndoors = adjacency === 'adjacentRoom' || adjacency === 'corridor';
  const section = useRef<HTMLElement>(null);
  // Runs once per mount, so the re-render after an edit does not scroll the page. For the same
  // reason another surface scrolls into view only if the panel is mounted anew for it.
  useEffect(() => {
    // Chosen in the table or the picture, the surface comes into sight; a door's wall named here moves nothing.
    const isNamedHere = section.current!.closest('aside')?.contains(document.activeElement);
    // Focus inside the same aside means the user is working there, and the page stays put. If no
    // aside surrounds the panel, the test yields undefined and the scroll takes place.
    if (!isNamedHere) section.current!.scrollIntoView();
  }, []);
  // The building-wall part is for walls without a linked chamber, and `isWall` also narrows the id
  // to the type that part requires. The sun skips the floor even when it is outdoors, and heating
  // needs a floor on the ground.
  return (
    <section ref={section}>
      <h4>
        {surfaceTitle(input, surface)}
        {azimuth !== undefined && ` · обращена на ${compassPoint(azimuth)}`}
      </h4>
      <SurfaceMaterials {...props} />
      {isIndoors && <NeighbourName {...props} />}
      <BeyondNotes {...props} />
      {isWall(id) && !surface.adjacentChamberId && <BuildingWall {...props} wall={id} />}
      {adjacency === 'outdoor' && id !== 'floor' && <Sun {...props} />}
      {adjacency === 'ground' && id === 'floor' && <GroundHeating {...props} />}
      {adjacency !== 'outdoor' && id !== 'floor' && (
        <Note>Солнце учитывается только для наружных стен и кровли.</Note>
      )}
    </section>
  );
}

/** Changes the stored record of the surface that is shown. */
function editSurface({ editor, index }: SurfaceProps, change: (stored: Surface) => void): void {
  // The change alters the stored record in place. The assertion takes for granted that `index`
  // lies within `input.surfaces`; it checks nothing at run time.
  editor.editRoom((input) => change(input.surfaces[index]!));
}

/**
 * The name lives in one of two places. If the surface has `manual`, the field shows and edits the
 * name kept there; otherwise it uses the surface's own `adjacentName`. A neighbour found on the
 * plan locks the field until there is a `manual` record.
 */
function NeighbourName(props: SurfaceProps) {
  const { editor, surface, index } = props;
  const { manual, adjacentName } = surface;
  const rename = (name: string) => {
    if (manual) editor.editRoom((room) => setManualBeyond(room, index, { adjacentName: name }, surface));
    else {
      editSurface(props, (stored) => {
        // Clearing the field removes the key, so no blank name stays in the record.
        if (name) stored.adjacentName = name;
        else delete stored.adjacentName;
      });
    }
  };
  return (
    <FieldStack>
      <TextField
        label="Название соседнего помещения"
        disabled={isFoundOnPlan(surface) && !manual}
        value={manual ? manual.adjacentName : adjacentName}
        onChange={rename}
      />
    </FieldStack>
  );
}

/** What the sun makes of an outdoor surface. */
function Sun(props: SurfaceProps) {
  const { editor, surface } = props;
  const { sun } = editor.room.input;
  // These defaults only fill the two selects; nothing is stored until the engineer picks a value.
  const { finish = 'medium', sunProtection = 'none' } = surface;
  // The adjacency is set explicitly because the panel shows this part on the word of
  // `adjacencyOf`, and the surface's own field need not say the same. The result is displayed only
  // while the sun is enabled.
  const allowance = sunAllowance({ ...surface, adjacency: 'outdoor' }, sun);
  return (
    <>
      <FieldStack>
        <SelectField<SurfaceFinish>
          label="Цвет наружной поверхности"
          value={finish}
          options={optionsOf(FINISH_TITLES)}
          onChange={(value) => editSurface(props, (stored) => Object.assign(stored, { finish: value }))}
        />
        <SelectField<SunProtection>
          label="Защита от прямых лучей"
          value={sunProtection}
          options={optionsOf(SUN_PROTECTION_TITLES)}
          onChange={(value) =>
            editSurface(props, (stored) => Object.assign(stored, { sunProtection: value }))
          }
        />
      </FieldStack>
      <Note>
        {sun.enabled ? (
          `Солнечная поправка: +${numFixed(allowance, 1)} К к Δt.`
        ) : (
          <>
            Включите «Учитывать солнце» в{' '}
            <ScreenLink editor={editor} to="project">
              свойствах объекта
            </ScreenLink>
            , чтобы цвет и защита влияли на расчёт.
          </>
        )}
        {sunProtection === 'cladding' &&
          ' Профлист с вентзазором: к стене доходит около 25 % солнечной поправки (инженерная оценка).'}
      </Note>
    </>
  );
}

/** Temperature of the heated base under a floor, and of the ground under another one, °C. */
const UNDER_FLOOR_T = { heated: 5, plain: 16 };

/**
 * One checkbox governs two stored things, the heating flag and the temperature under the floor,
 * and the note explains that temperature column according to the flag.
 */
function GroundHeating({ editor, surface, index }: SurfaceProps) {
  const { baseHeating = false } = surface;
  // Both changes sit in a single `editRoom` call, so no edit leaves the flag switched while the
  // temperature still belongs to the other state.
  const heat = (on: boolean) =>
    editor.editRoom((room) => {
      const stored = room.surfaces[index]!;
      // Heating switched off is stored as a missing key, which the default of false above reads
      // back.
      if (on) stored.baseHeating = true;
      else delete stored.baseHeating;
      // Ticking sends 5 °C and unticking sends 16 °C, the upper ends of the usual ranges quoted in
      // the notes. Because it runs on every toggle, switching on and off again ends at 16 and not
      // at an earlier value.
      setBeyondT(room, index, on ? UNDER_FLOOR_T.heated : UNDER_FLOOR_T.plain, surface);
    });
  return (
    <>
      <CheckBox label="Обогрев основания пола" checked={baseHeating} onChange={heat} />
      <Note>
        {baseHeating
          ? 'В столбце «t за ней» — температура обогреваемого основания (обычно +2…+5 °C).'
          : 'В столбце «t за ней» — температура грунта под зданием (обычно +10…+16 °C на юге).'}{' '}
        СП 109.13330 требует обогрев под камерами с отрицательной температурой.
      </Note>
    </>
  );
}
