/*
 * Lets the engineer say that a wall of an existing building stands on this surface in place of
 * panels, and what that wall is made of. The first checkbox governs the rest: the bearing
 * question, the wall chips and the note show only while `noPanels` is true. The component keeps no
 * state; it reads `surface` and sends each change through `editor.editRoom` to a setter. Two
 * setters find the surface by `wall` and one by `index`, so both props must name the same surface.
 */
import { setExistingWall, setWallBase, setWallBearing } from '../../../core/project/edits/surfaceSetters.ts';
import type { WallId } from '../../../core/records.ts';
import { hasPanelRoof } from '../../../core/room/roof.ts';
import { CheckBox } from '../../kit/fields/Switches.tsx';
import { Note } from '../../kit/Note.tsx';
import { Chip } from '../Chip.tsx';
import styles from './Surfaces.module.css';
import type { SurfaceProps } from './surfaceProps.ts';

/** The walls that old warehouses mostly have. */
const USUAL_WALLS = [
  { label: 'ПИР 100', material: 'Сэндвич-панель здания ПИР', mm: 100 },
  { label: 'ПИР 150', material: 'Сэндвич-панель здания ПИР', mm: 150 },
  { label: 'минвата 120', material: 'Сэндвич-панель здания минвата', mm: 120 },
  { label: 'минвата 150', material: 'Сэндвич-панель здания минвата', mm: 150 },
  { label: 'кирпич 380', material: 'Кирпич керамический полнотелый', mm: 380 },
  { label: 'газобетон D500 300', material: 'Газобетон D500', mm: 300 },
  { label: 'ж/б 200', material: 'Железобетон', mm: 200 },
];

/** Whether the wall of an existing building stands here in place of panels, and which wall that is. */
export function BuildingWall({ editor, surface, index, wall }: SurfaceProps & { wall: WallId }) {
  const { input } = editor.room;
  // Only an explicit true counts, so a surface without the flag is treated as a panel wall.
  const isBuilding = surface.noPanels === true;
  // Bearing is the default for a building wall: a missing `bearing` ticks the second checkbox, and
  // only a stored false clears it. On a panel wall the result is false whatever is stored.
  const isBearing = isBuilding && surface.bearing !== false;
  // Without a panel roof there is no frame to rest on the wall, so both the bearing checkbox and
  // the last sentence of the note are left out.
  const roof = hasPanelRoof(input);
  // The chips compare themselves with the first layer alone, and both material and thickness must
  // match. Железобетон at 200 mm lights «ж/б 200», at 180 mm it lights none; a surface without
  // layers lights none either.
  const [first] = surface.layers;
  return (
    <>
      <CheckBox
        label="Стена существующего здания — сэндвич-панели по ней не ставим"
        checked={isBuilding}
        onChange={(on) => editor.editRoom((room) => setExistingWall(room, wall, on))}
      />
      {isBuilding && (
        <>
          {roof && (
            <CheckBox
              label="Каркас кровли опирается на эту стену: ряд колонн и фундаментов у неё не ставим"
              checked={isBearing}
              onChange={(on) => editor.editRoom((room) => setWallBearing(room, wall, on))}
            />
          )}
          <div className={styles.sizes}>
            Стена здания:
            {USUAL_WALLS.map(({ label, material, mm }) => (
              <Chip
                key={label}
                on={first?.material === material && first.thicknessMm === mm}
                onClick={() => editor.editRoom((room) => setWallBase(room, index, material, mm))}
              >
                {label}
              </Chip>
            ))}{' '}
            или любая другая в колонке «Основа»
          </div>
          <Note>
            Теплоприток через стену здания считается по её конструкции (колонка «Основа») и по дополнительному
            утеплению со стороны камеры, если оно есть (колонка «Изоляция»). Камера примыкает к стене
            вплотную: панели соседних стен и кровли доходят до неё без свеса, примыкание — нащельником с
            герметиком.
            {roof &&
              (isBearing
                ? ' Ригели или прогоны опираются на опорные столики на химических анкерах — нужна проверка стены (обследование здания).'
                : ' Каркас у этой стены — на своих колоннах и фундаментах.')}
          </Note>
        </>
      )}
    </>
  );
}
