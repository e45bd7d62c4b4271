import { setManualBeyond } from '../../../core/project/edits/surfaceSetters.ts';
import { objectTypeId, objectTypeOf } from '../../../core/project/objectTypes.ts';
import type { Surface, SurfacePart } from '../../../core/records.ts';
import { ADJACENCY_TITLES } from '../../../core/room/adjacency.ts';
import { partName, restName } from '../../../core/room/behindText.ts';
import { isWall } from '../../../core/room/surfaces.ts';
import { num, numDisplay, sumOf, wholePercentages } from '../../../core/text/numbers.ts';
import { Button, LinkButton } from '../../kit/Button.tsx';
import { Note } from '../../kit/Note.tsx';
import type { Editor } from '../editor.ts';
import { isClosedByNeighbour } from './surfaceBeyond.ts';
import type { SurfaceProps } from './surfaceProps.ts';

/** How the plan or the engineer came to what lies beyond the surface, and what that means for its panels. */
export function BeyondNotes(props: SurfaceProps) {
  const { editor, surface } = props;
  const { room } = editor;
  const { id, manual, parts, adjacentChamberId, adjacentName, existingLayers, noPanels } = surface;
  if (manual) return <ByHandNote {...props} />;
  const isLinked = adjacentChamberId !== undefined;
  const isSkipped = isClosedByNeighbour(editor, surface);
  return (
    <>
      {isLinked && !parts && (
        <Note>
          За стеной по плану — «{adjacentName}», {numDisplay(surface.tOutside, 0)} °C{sharedText(surface)}.
          Соседей программа находит по плану сама; место камеры меняется на <ToPlan editor={editor} />.
        </Note>
      )}
      {isLinked && existingLayers && (
        <Note>
          За стеной — существующее помещение «{adjacentName}»:{' '}
          {isSkipped
            ? 'это его стена — теплоприток считается по её конструкции (задаётся у помещения), панели камеры здесь не ставятся.'
            : 'панели камеры по стене ставятся, на общей части к ним добавляется его стена; остальная часть — своя стена.'}
        </Note>
      )}
      {parts && <Note>{partsText(surface, parts)}</Note>}
      {isLinked && !room.input.existingRoom && (
        <Note>
          {isSkipped
            ? 'Панели по этой стене не ставятся: её закрывает стена соседа (более высокого, более длинного или первого по порядку).'
            : 'Панели по этой стене ставятся здесь; у соседа на общем участке своих панелей нет, если его стену целиком закрывает эта.'}
        </Note>
      )}
      {isWall(id) && !isLinked && !noPanels && !parts && <AddRoomNote editor={editor} />}
    </>
  );
}

function ByHandNote({ editor, surface, index }: SurfaceProps) {
  const { adjacency, adjacentName, tOutside } = surface.manual!;
  const name = adjacentName ? ` «${adjacentName}»` : '';
  return (
    <>
      <Note>
        Что за поверхностью, задано вручную: {ADJACENCY_TITLES[adjacency].toLowerCase()}
        {name}, {numDisplay(tOutside, 0)} °C — на всю поверхность; найденное по плану не используется.
      </Note>
      <Button onClick={() => editor.editRoom((room) => setManualBeyond(room, index, undefined, surface))}>
        Вернуть по плану
      </Button>
    </>
  );
}

/** A room can be added against this wall, where the object has more than one. */
function AddRoomNote({ editor }: { editor: Editor }) {
  const { single } = objectTypeOf(objectTypeId(editor.project.meta));
  if (single) return null;
  const add = () => {
    editor.goTo('rooms');
    editor.setAdding('chamber');
  };
  return (
    <Note>
      Пристроить камеру или существующее помещение к этой стене —{' '}
      <LinkButton onClick={add}>на плане «Планировка»</LinkButton>: новое помещение встаёт вплотную к стене,
      на которую укажете.
    </Note>
  );
}

function ToPlan({ editor }: { editor: Editor }) {
  return (
    <LinkButton onClick={() => editor.selectRoom(editor.room.id, 'rooms')}>плане «Планировка»</LinkButton>
  );
}

function sharedText({ linkShare = 1 }: Surface): string {
  if (linkShare >= 0.999) return '';
  return `: общая часть стены — ${num(linkShare * 100)} %, остальная считается наружной`;
}

function partsText({ rest }: Surface, parts: readonly SurfacePart[]): string {
  const covered = sumOf(parts.map(({ share }) => share));
  // Rounded together with the rest of the wall, they are the figures of the surface's row.
  const percent = wholePercentages([...parts.map(({ share }) => share), Math.max(0, 1 - covered)]);
  const known = parts.map((part, i) => {
    const via = part.via ? ' через стену здания' : '';
    return `${partName(part)}${via} ${numDisplay(part.tOutside, 0)} °C — ${percent[i]} %`;
  });
  const otherwise = restName(rest, rest?.layers && 'улица через стену здания');
  const left = covered < 0.999 ? `; остальная часть (вне соседей и над более низкими) — ${otherwise}` : '';
  return (
    `За стеной по плану: ${known.join(', ')} площади${left}. Соседи находятся по плану сами, ` +
    'сосед ниже камеры занимает часть стены по высоте; теплоприток считается по участкам.'
  );
}
