/*
 * Describes, without any fields to edit, the doors that neighbouring rooms have into this one. A
 * cooled room gets one paragraph per door with its size, traffic and the effect of the air beyond
 * it; an uncooled room gets a single sentence that names them. With no such doors nothing is
 * rendered.
 */
import { WALL_NAMES_LOWER } from '../../../core/project/edits/fieldTable.ts';
import type { ChamberInput, SharedDoor } from '../../../core/records.ts';
import { isCooled } from '../../../core/room/purpose.ts';
import { SURFACE_LABELS } from '../../../core/room/surfaces.ts';
import { fmtMetres, num, numDisplay } from '../../../core/text/numbers.ts';
import { Note } from '../../kit/Note.tsx';
import styles from './Doors.module.css';

/** Doors of other rooms that open into this one: they are edited, priced and counted there. */
export function NeighbourDoors({ input }: { input: ChamberInput }) {
  const { sharedDoors = [] } = input;
  if (sharedDoors.length === 0) return null;
  // No air exchange is described for an uncooled room, so the doors are merely named here and the
  // temperature comparison below is never reached.
  if (!isCooled(input)) {
    return (
      <section className={styles.card}>
        <h4>Сюда открываются двери соседних помещений</h4>
        <Note>
          {sharedDoors.map(doorName).join(', ')}. Каждая учтена в своём помещении: там её размер, проходы,
          смета и КП. Здесь это только проёмы в стенах.
        </Note>
      </section>
    );
  }
  // The key joins room and door number, as doors from two rooms can share the same `fromIndex`.
  return (
    <section className={styles.card}>
      <h4>Проёмы соседних камер</h4>
      {sharedDoors.map((door) => (
        <Note key={`${door.fromId} ${door.fromIndex}`}>{exchangeText(door, input.room.tRoom)}</Note>
      ))}
    </section>
  );
}

/**
 * `fromIndex` counts from 0 and the text from 1, so index 1 reads «дверь 2». A door without a wall
 * is named as standing on wallA.
 */
function doorName({ fromIndex, fromName, wall = 'wallA', via }: SharedDoor): string {
  return `дверь ${fromIndex + 1} «${fromName}» (${WALL_NAMES_LOWER[wall]}${via ? ', сквозь стену здания' : ''})`;
}

function exchangeText(door: SharedDoor, tRoom: number): string {
  // An unknown temperature beyond the door falls back to the room's own, which leads to the text
  // about no heat being carried. In a room at −18 °C, 5 °C beyond gives the warm-air text, and −25
  // °C gives the cold-air text with its negative item.
  const { wall = 'wallA', fromIndex, fromName, via, width, height, passesPerDay, tBeyond = tRoom } = door;
  const effect =
    tBeyond > tRoom
      ? 'тёплый воздух через неё — в инфильтрации этой камеры'
      : tBeyond < tRoom
        ? 'холодный воздух через неё — отрицательная статья этой камеры'
        : 'температура та же, воздухообмен тепла не несёт';
  return (
    `${SURFACE_LABELS[wall]}: дверь ${fromIndex + 1} камеры «${fromName}»${via ? ' (сквозь стену здания)' : ''}, ` +
    `${fmtMetres(width)} × ${fmtMetres(height)} м, ${num(passesPerDay)} проходов в сутки. ` +
    `За ней ${numDisplay(tBeyond, 1)} °C: ${effect}. ` +
    `Размер, проходы и защиту меняйте в камере «${fromName}»; в смете дверь одна.`
  );
}
