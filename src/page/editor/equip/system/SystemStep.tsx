/*
 * Builds the shared props once from the editor and spreads them over the panels, so they all read
 * the same record, plan and system. The advice is worked out here too: one kind from the load of
 * this room, the other from a comparison of the project's rooms.
 */
import { planOfRoom, systemOf, systemsOf } from '../../../../core/project/derived.ts';
import { equipmentOf } from '../../../../core/refrigeration/equipment.ts';
import {
  type AdvicePeer,
  centralAdvice,
  monoblockAdvice,
} from '../../../../core/refrigeration/unit/unitAdvice.ts';
import { DockNote } from '../../DockNote.tsx';
import type { Editor, EditorProps } from '../../editor.ts';
import { equipEdits } from '../equipEdits.ts';
import { CompressorPanel } from './CompressorPanel.tsx';
import { SystemOptions } from './SystemOptions.tsx';
import { SystemSection } from './SystemSection.tsx';
import type { SystemPartProps } from './systemPartProps.ts';
import { UnitPlacement } from './UnitPlacement.tsx';

/** The step "Агрегат и трасса" of a cooled room. Its models, schemes and specification stand under the picture. */
export function SystemStep({ editor }: EditorProps) {
  const part = systemPart(editor);
  const { design } = part.system;
  // Either function may return undefined for no advice, and such entries are filtered out before
  // the panel gets the list. The open room can be among the peers itself, so its id is passed
  // along.
  const advice = [monoblockAdvice(design.q0, design.t0), centralAdvice(peersOf(editor), editor.room.id)];
  return (
    <>
      <CompressorPanel {...part} advice={advice.filter((one) => one !== undefined)}>
        <DockNote editor={editor} table="Окно подбора свёрнуто." />
      </CompressorPanel>
      <SystemSection editor={editor} {...part} />
      <UnitPlacement editor={editor} {...part} />
      <SystemOptions {...part} />
    </>
  );
}

/**
 * The stored record comes from the room's input, while plan and system are derived from the
 * project; set writes through editRoom.
 */
export function systemPart({ room, project, editRoom }: Editor): SystemPartProps {
  const { input } = room;
  return {
    input,
    stored: equipmentOf(input.equipment),
    plan: planOfRoom(project, room.id),
    system: systemOf(project, room.id),
    set: equipEdits(editRoom).setEq,
  };
}

/** The cooled rooms of the project, for the advice on a unit that several of them could share. */
function peersOf({ project, rooms }: Editor): AdvicePeer[] {
  const systems = systemsOf(project);
  return rooms.flatMap(({ id, name }) => {
    const system = systems.get(id);
    // A room without a system contributes nothing to the list.
    if (!system) return [];
    const { design, equipment } = system;
    return [{ id, name, t0: design.t0, q0Kw: design.q0, refrigerant: equipment.refrigerant }];
  });
}
