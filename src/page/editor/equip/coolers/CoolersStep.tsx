/*
 * Builds the cooler step of the room editor in two places: the sections of the step itself and the
 * picker docked under the picture. Both derive the design with coolersOf from the project and the
 * room id instead of keeping a copy, so an edit made in one place reaches the other through the
 * project. Edits go through the editRoom of the editor, and toRegime gives both places the same
 * link to the room's regime.
 */
import { balanceOf, coolersOf, planOfRoom } from '../../../../core/project/derived.ts';
import { isCooled } from '../../../../core/room/purpose.ts';
import { FieldSection } from '../../../kit/fields/Field.tsx';
import { DockNote } from '../../DockNote.tsx';
import type { Editor, EditorProps } from '../../editor.ts';
import { FansAndDefrost } from '../../mode/FansAndDefrost.tsx';
import { equipEdits } from '../equipEdits.ts';
import { BalanceByCoolers } from './BalanceByCoolers.tsx';
import { CoolerExecution } from './CoolerExecution.tsx';
import { CoolerLimits } from './CoolerLimits.tsx';
import { CoolerPicker } from './CoolerPicker.tsx';
import { CoolerRequirements } from './CoolerRequirements.tsx';
import { CoolerStatusLine } from './PickerStatus.tsx';

/** The step "Воздухоохладители" of a cooled room. The models of the catalogues stand under the picture. */
export function CoolersStep({ editor }: EditorProps) {
  const { room, project, editRoom: update } = editor;
  const { input } = room;
  const dsg = coolersOf(project, room.id);
  // The input, the design and the edit functions that the execution and limits sections share. The
  // sections further down take the plain update instead.
  const part = { input, dsg, ...equipEdits(update) };
  return (
    <>
      <FieldSection title={`Подбор воздухоохладителей · ${room.name}`}>
        <CoolerStatusLine dsg={dsg} />
        <DockNote editor={editor} table="Окно подбора свёрнуто." />
      </FieldSection>
      <CoolerExecution {...part} onOpenRegime={toRegime(editor)} />
      <CoolerLimits {...part} plan={planOfRoom(project, room.id)} editor={editor} />
      <CoolerRequirements input={input} dsg={dsg} />
      <BalanceByCoolers input={input} dsg={dsg} update={update} />
      <FansAndDefrost input={input} update={update} />
    </>
  );
}

/** The picker under the picture, for the open room. */
export const coolersDock = {
  // Gives a title only while a room is in focus and that room is cooled. PickerDock does not
  // repeat this check.
  title: ({ focus, room }: Editor) =>
    focus === 'room' && isCooled(room.input) ? `Подбор воздухоохладителей · ${room.name}` : undefined,
  Table: PickerDock,
  tall: 'always' as const,
};

function PickerDock({ editor }: EditorProps) {
  const { room, rooms, project } = editor;
  return (
    <CoolerPicker
      input={room.input}
      result={balanceOf(project, room.id)}
      dsg={coolersOf(project, room.id)}
      chambers={rooms}
      activeId={room.id}
      count={planOfRoom(project, room.id).coolers.length}
      onOpenRegime={toRegime(editor)}
      {...equipEdits(editor.editRoom)}
    />
  );
}

/** The way to the temperature and the purpose of the room, where the editor has one. */
function toRegime(editor: Editor): (() => void) | undefined {
  // Returns undefined rather than an idle function, so that the receiver can leave the link out
  // when the editor has no 'product' step.
  return editor.has('product') ? () => editor.goTo('product') : undefined;
}
