/*
 * Lists the room's own doors as editable cards, followed by the doors that open into it from
 * neighbours and the buttons for adding or clearing. Cards, duplicates and edits are all tied
 * together by a door's position in the list. Every change is a function passed to `update`, and
 * this component holds nothing but a ref to its section. A room without own doors gets an
 * explanation in place of the cards, which depends on cooling and on neighbours' doors.
 */
import { useRef } from 'react';
import type { ChamberInput } from '../../../core/records.ts';
import { addDoor, clearDoors } from '../../../core/room/doorEdits.ts';
import { exchangeDoors } from '../../../core/room/doorSides.ts';
import { doorsOf } from '../../../core/room/doorTypes.ts';
import { isCooled } from '../../../core/room/purpose.ts';
import { Button } from '../../kit/Button.tsx';
import { FieldSection } from '../../kit/fields/Field.tsx';
import { Note } from '../../kit/Note.tsx';
import { translate } from '../../kit/texts/translate.ts';
import { useFocusHeir } from '../../kit/useFocusHeir.ts';
import { Remark } from '../Remark.tsx';
import { DoorCard } from './DoorCard.tsx';
import styles from './Doors.module.css';
import type { DoorsEditorProps } from './doorsEditorProps.ts';
import { NeighbourDoors } from './NeighbourDoors.tsx';

/** The room's own doors, gates and openings, and what opens into it from other rooms. */
export function DoorsEditor({ input, update, onWall }: DoorsEditorProps) {
  // The position in this list is what a card writes with and what duplicates are matched by, so
  // sorting or filtering the list here would send edits to the wrong door.
  const own = doorsOf(input);
  // A duplicate pairs the position of an own door with the same opening as entered in a neighbour.
  // The card gets that record as `twin` and warns; the other cards get undefined. A room without a
  // method is treated as 'modern'.
  const { duplicates } = exchangeDoors(input, input.method ?? 'modern');
  // An existing room is left out, so the note about the estimate appears only for an uncooled room
  // that is not an existing one and has at least one door.
  const isWarm = !isCooled(input) && !input.existingRoom;
  // Cards are keyed by position. Removing the first of three doors unmounts the third card and
  // gives the other two new props, so a pressed delete button may stay on screen and belong to the
  // next door; it vanishes only when the last card goes.
  const section = useRef<HTMLDivElement>(null);
  useFocusHeir(section, 'button');
  return (
    <div ref={section}>
      <FieldSection title="Двери">
        {isWarm && own.length > 0 && (
          <Note>
            Помещение без холода: его двери идут в смету и КП (дверь в камеру с холодом — у той камеры, один
            раз). Коридору или тамбуру между камерами свои двери не нужны: двери камер, которые в него
            открываются, учтены в самих камерах.
          </Note>
        )}
        {own.length === 0 && <NoDoors input={input} />}
        {own.map((door, index) => (
          <DoorCard
            key={index}
            input={input}
            update={update}
            onWall={onWall}
            door={door}
            index={index}
            isOnly={own.length === 1}
            twin={duplicates.find((one) => one.own === index)?.shared}
          />
        ))}
        <NeighbourDoors input={input} />
        <div className={styles.actions}>
          <Button onClick={() => update((room) => addDoor(room))}>+ Добавить дверь</Button>
          <Button
            title={translate('doors.addOpeningTitle')}
            onClick={() => update((room) => addDoor(room, true))}
          >
            {translate('doors.addOpening')}
          </Button>
          {own.length > 1 && (
            <Button look="quiet" onClick={() => update(clearDoors)}>
              Удалить все свои двери
            </Button>
          )}
        </div>
        <Note>
          Двери можно двигать мышью на объёмной модели (вдоль стены) и на плане склада во вкладке «Агрегаты»
          (в том числе на другую стену). Инфильтрация считается по каждой двери и складывается. Типы и толщины
          — по каталогу Вельмар: РДО — распашная одностворчатая, РДД — двустворчатая, ОД — откатная; СВ —
          секционные ворота DoorHan (ISD thermalpro 80 мм для холода, ISD01 40 мм для тёплых помещений),
          только вручную; НТ — с ПЭН рамы и порога 40 Вт/м (ниже −25 °C ещё уплотнителя 20 Вт/м). Обогрев и
          полотно идут в баланс статьёй «Двери», тип и толщина — в смету и КП.
        </Note>
      </FieldSection>
    </div>
  );
}

/**
 * The order of the tests matters. Neighbours' doors are checked first, so a cooled room reached
 * through them gets a plain note; the warning is for a cooled room with no door of either sort. A
 * missing list and an empty one count alike.
 */
function NoDoors({ input }: { input: ChamberInput }) {
  // Starts with a space because it is appended directly to the sentence before it.
  const back = ' Вернуть дверь — «+ Добавить дверь».';
  return (
    <section className={styles.card}>
      <h4>Своих дверей нет</h4>
      {input.sharedDoors?.length ? (
        <Note>Проход — через двери соседних помещений (ниже): каждая учтена в своём помещении.{back}</Note>
      ) : isCooled(input) ? (
        <Remark kind="warn">
          У камеры нет ни своей двери, ни проёма соседа: воздухообмен через двери в балансе не считается.
          {back}
        </Remark>
      ) : (
        <Note>На планах, в 3D, раскрое, смете и КП дверей у помещения нет.{back}</Note>
      )}
    </section>
  );
}
