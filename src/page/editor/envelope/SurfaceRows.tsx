/*
 * Draws the rows of the surfaces table and turns every change in them into an edit of the stored
 * room. SurfaceRows makes a SurfaceRow for each surface of the open room, and that row hands the
 * same props to Beyond, BeyondT and Construction. What they show is read from the surface as
 * shown; what they change goes through `update` to a setter, which gets the stored room and the
 * position of the surface. The setters for what lies beyond also get the shown surface. Clicks and
 * changes bubble up to the row, which selects its surface in the editor.
 */
import { isChamberPanel } from '../../../core/data/insulation.ts';
import { fieldRange } from '../../../core/project/edits/fieldTable.ts';
import {
  beyondTOf,
  setAdjacency,
  setBeyondT,
  setInsulationMaterial,
  setInsulationMm,
  setManualBeyond,
  setWallBase,
  setWallBaseMm,
} from '../../../core/project/edits/surfaceSetters.ts';
import type { Adjacency, ChamberInput, Surface } from '../../../core/records.ts';
import { ADJACENCY_TITLES, adjacencyOf } from '../../../core/room/adjacency.ts';
import { behindText } from '../../../core/room/behindText.ts';
import { followsSameInsulation } from '../../../core/room/sameInsulation.ts';
import { ByHand } from '../../kit/fields/Field.tsx';
import { NumberInput } from '../../kit/fields/NumberField.tsx';
import { SelectInput } from '../../kit/fields/SelectField.tsx';
import { translate } from '../../kit/texts/translate.ts';
import { tip } from '../../kit/tip.ts';
import type { EditorProps } from '../editor.ts';
import { BASES, EXTRA_INSULATION, INSULATION, unlisted } from '../materialOptions.ts';
import type { RoomInputProps } from '../roomInput.ts';
import styles from './Surfaces.module.css';
import {
  baseAndInsulation,
  cityText,
  isFoundOnPlan,
  isNeighbourWall,
  surfaceTitle,
} from './surfaceBeyond.ts';

/** One row a surface, in the order of the room. */
export function SurfaceRows({ editor }: EditorProps) {
  const { room } = editor;
  // The position in this list is what the setters receive, so filtering or sorting the surfaces
  // before the map would send edits to another surface.
  return room.input.surfaces.map((surface, index) => (
    <SurfaceRow
      // A room's fields belong to it: a new one gets new fields.
      key={`${room.id} ${surface.id}`}
      input={room.input}
      update={editor.editRoom}
      surface={surface}
      index={index}
      ofNeighbour={isNeighbourWall(editor, surface)}
      selected={editor.surface === surface.id}
      onSelect={() => editor.setSurface(surface.id)}
    />
  ));
}

interface SurfaceRowProps extends RoomInputProps {
  /** The surface as it is shown. */
  surface: Surface;
  /**
   * Position of the surface in `input.surfaces`, passed to each setter together with the stored
   * room.
   */
  index: number;
  /** An existing neighbour's own wall stands here in place of the room's panels. */
  ofNeighbour: boolean;
  selected: boolean;
  onSelect: () => void;
}

/**
 * The row holds the only select handlers. The title button has none of its own: its click, also
 * one made with the keyboard, bubbles up to the row. React's change events bubble too, so editing
 * a field in any cell selects the row as well.
 */
function SurfaceRow(props: SurfaceRowProps) {
  const { input, surface, ofNeighbour, selected, onSelect } = props;
  const wallOf = input.inside ? `это стена «${input.inside.name}»` : 'стена существующего помещения';
  // A building wall without panels takes precedence over a neighbour's wall, so only one remark is
  // shown. An empty string leaves the small line out.
  const about = surface.noPanels ? ' · здание, без панелей' : ofNeighbour ? ` · ${wallOf}` : '';
  return (
    <tr
      aria-selected={selected}
      onClick={({ target }) => {
        // A control selects its surface when it changes it, not when it is only looked at.
        if (!(target as Element).closest('input, select')) onSelect();
      }}
      onChange={onSelect}
    >
      <td>
        <button type="button" className={styles.surface}>
          <i className={styles.swatch} data-beyond={adjacencyOf(surface) ?? 'open'} />
          {surfaceTitle(input, surface)}
          {about && <small>{about}</small>}
        </button>
      </td>
      <td>
        <Beyond {...props} />
      </td>
      <td>
        <BeyondT {...props} />
      </td>
      <Construction {...props} />
    </tr>
  );
}

/** What lies beyond: by the plan, or by the engineer with the way back. */
function Beyond({ input, update, surface, index }: SurfaceRowProps) {
  const { id, manual } = surface;
  // Found on the plan and set by hand are separate states. Either one removes the empty option
  // below, since the surface then has something beyond it to show; only a surface with neither can
  // go back to "—".
  const isFound = isFoundOnPlan(surface);
  // Ground is offered for the floor alone; the other kinds are offered for every surface.
  const kinds = (Object.keys(ADJACENCY_TITLES) as Adjacency[]).filter(
    (kind) => kind !== 'ground' || id === 'floor',
  );
  const choose = (adjacency: Adjacency | '') =>
    update((room) => {
      // Over a found or already manual surface the choice is kept as a manual override, which "по
      // плану" later removes by passing undefined. Otherwise it is written as the plain adjacency.
      // For example, picking `outdoor` on a surface found on the plan stores a manual `{
      // adjacency: 'outdoor' }`, while the same pick on an unfound one calls setAdjacency. The
      // empty value becomes undefined, not an empty string.
      if (adjacency && (isFound || manual)) setManualBeyond(room, index, { adjacency }, surface);
      else setAdjacency(room, index, adjacency || undefined);
    });
  return (
    <div className={styles.beyond}>
      <SelectInput<Adjacency | ''>
        aria-label="За ней"
        value={adjacencyOf(surface) ?? ''}
        title={
          manual
            ? 'Задано вручную поверх плана. Вернуть найденное по плану — «по плану» под списком.'
            : isFound
              ? 'Найдено на плане «Планировка». Выберите другое — для этой поверхности будет задано вручную.'
              : undefined
        }
        options={[
          ...(isFound || manual ? [] : [{ value: '' as const, title: '—' }]),
          ...kinds.map((kind) => ({ value: kind, title: ADJACENCY_TITLES[kind] })),
        ]}
        onChange={choose}
      />
      {manual ? (
        <ByHand
          back="по плану"
          title="Что за поверхностью — снова по плану и зданию"
          onAuto={() => update((room) => setManualBeyond(room, index, undefined, surface))}
        />
      ) : (
        <Behind input={input} surface={surface} />
      )}
    </div>
  );
}

/**
 * Stands under the list only while nothing is set by hand; a manual surface shows the way back in
 * the same place.
 */
function Behind({ input, surface }: Pick<SurfaceRowProps, 'input' | 'surface'>) {
  const byPlan = behindText(surface);
  // The text of the plan wins. The city's air is the fallback for outdoor surfaces only, and any
  // other surface without a plan text shows nothing.
  const text = byPlan || (surface.adjacency === 'outdoor' ? cityText(input, surface) : '');
  if (!text) return null;
  // The tip must name the same source as the text, so it is chosen by the same `byPlan`.
  const source = byPlan
    ? 'Найдено на плане «Планировка»; подробнее — щёлкните строку'
    : 'Наружный воздух — по городу объекта (свойства объекта)';
  return (
    <div className={styles.behind} {...tip(source)}>
      {text}
    </div>
  );
}

function BeyondT({ input, update, surface, index }: SurfaceRowProps) {
  return (
    <NumberInput
      aria-label="t за ней, °C"
      range={fieldRange('surface.tOutside')}
      value={beyondTOf(input, surface)}
      title={beyondTHint(input, surface)}
      onChange={(t) => update((room) => setBeyondT(room, index, t, surface))}
    />
  );
}

/**
 * Explains where the shown temperature comes from. The order of the checks matters: a manual value
 * overrides all the others, and a partly shared wall also has an adjacentChamberId, so it must be
 * caught before the plain neighbour case.
 */
function beyondTHint(input: ChamberInput, surface: Surface): string | undefined {
  const { manual, parts, adjacentChamberId, linkShare = 1, adjacency, byBuilding } = surface;
  if (manual) return 'Задано вручную';
  // A missing share counts as 1, the whole wall. A share of 0.99 is reported as several sections,
  // while 0.997 passes as a single neighbour.
  if (parts || (adjacentChamberId && linkShare < 0.995)) {
    return 'За стеной несколько участков (под списком «За ней»): число задаст одну t на всю стену вручную';
  }
  if (adjacentChamberId) return 'Из режима смежной камеры; другое число — вручную';
  if (byBuilding) return 'Зал или улица — по зданию на плане; другое число — вручную';
  // The city explains outdoor air only; for other kinds, or none chosen, there is no hint.
  if (adjacency !== 'outdoor') return undefined;
  return `Улица — по городу объекта (${cityText(input, surface)}), меняется вместе с ним в свойствах объекта; другое число — вручную`;
}

/** The layers of the surface; those of an existing neighbour's wall are only shown. */
function Construction({ input, update, surface, index, ofNeighbour }: SurfaceRowProps) {
  const { noPanels } = surface;
  // Either part may be missing: its thickness then shows 0 and is locked until a material is
  // chosen. For a neighbour's wall the layers are the neighbour's own, so all four controls are
  // disabled and no edit can write them into this room.
  const { base, ins } = baseAndInsulation(surface, ofNeighbour);
  // Panels of a cold room are no wall of a building: its material is still to be said.
  const isUnknown = noPanels === true && isChamberPanel(base?.material);
  // Locks only the insulation thickness; the material of this surface can still be chosen.
  const follows = followsSameInsulation(input, surface);
  return (
    <>
      <td>
        <SelectInput
          aria-label="Основа"
          disabled={ofNeighbour}
          value={isUnknown ? '' : (base?.material ?? '')}
          title={
            ofNeighbour
              ? 'Конструкция существующего помещения — задаётся у него'
              : noPanels
                ? 'Конструкция стены существующего здания'
                : 'Слой под панелью или изоляцией (бетонная плита пола, стена здания и т. п.)'
          }
          options={[
            noPanels
              ? { value: '', title: '— выберите стену здания —', disabled: true }
              : { value: '', title: '—' },
            ...BASES,
            ...unlisted(isUnknown ? undefined : base, BASES),
          ]}
          onChange={(name) => update((room) => setWallBase(room, index, name))}
        />
      </td>
      <td>
        <NumberInput
          aria-label="Основа, мм"
          disabled={!base || isUnknown || ofNeighbour}
          range={fieldRange('surface.baseMm')}
          value={base?.thicknessMm ?? 0}
          onChange={(mm) => update((room) => setWallBaseMm(room, index, mm))}
        />
      </td>
      <td>
        <SelectInput
          aria-label="Изоляция"
          disabled={ofNeighbour}
          value={ins?.material ?? ''}
          title={
            ofNeighbour
              ? 'Изоляция существующего помещения — задаётся у него'
              : noPanels
                ? 'Дополнительное утепление стены здания со стороны камеры'
                : undefined
          }
          options={[
            ...(noPanels ? [{ value: '', title: '— без утепления —' }] : []),
            ...(noPanels ? EXTRA_INSULATION : INSULATION),
            ...unlisted(ins, noPanels ? EXTRA_INSULATION : INSULATION),
          ]}
          onChange={(name) => update((room) => setInsulationMaterial(room, index, name))}
        />
      </td>
      <td>
        <NumberInput
          aria-label="Изоляция, мм"
          disabled={!ins || ofNeighbour || follows}
          title={follows ? translate('walls.sameInsRow') : undefined}
          range={fieldRange('surface.insulationMm')}
          value={ins?.thicknessMm ?? 0}
          onChange={(mm) => update((room) => setInsulationMm(room, index, mm))}
        />
      </td>
    </>
  );
}
