/*
 * Lays out the whole step for one refrigeration system: system, compressor, placement of units,
 * scheme, panel, options and specification. The design is derived from the project, while edits go
 * through `set` to the equipment of the open room, after which the parts show what is derived
 * anew. The scheme and the specification share one selected number.
 */
import { useState } from 'react';
import type { UnitPlan } from '../../../core/placement/units.ts';
import type { ChamberInput } from '../../../core/records.ts';
import { type Equipment, equipmentOf } from '../../../core/refrigeration/equipment.ts';
import { type AdvicePeer, centralAdvice, monoblockAdvice } from '../../../core/refrigeration/unitAdvice.ts';
import { RefrigerationScheme } from '../../drawings/RefrigerationScheme.tsx';
import { FieldSection } from '../../kit/Field.tsx';
import { Note } from '../../kit/Note.tsx';
import { type DetailedSystem, planOfRoom, systemOf, systemsOf } from '../derived.ts';
import type { Editor, EditorProps } from '../editor.ts';
import { CompressorPanel } from './CompressorPanel.tsx';
import { type EquipEdits, equipEdits } from './equipEdits.ts';
import { PanelSection } from './PanelSection.tsx';
import styles from './Specification.module.css';
import { SystemOptions } from './SystemOptions.tsx';
import { SystemSection } from './SystemSection.tsx';
import { SystemSpecification } from './SystemSpecification.tsx';
import { UnitPlacement } from './UnitPlacement.tsx';

/** What a part of the system's step gets. Every edit goes to the stored record, never to the planned one. */
export interface SystemPartProps {
  input: ChamberInput;
  /** The engineer's record, over the defaults. */
  stored: Equipment;
  plan: UnitPlan;
  system: DetailedSystem;
  /**
   * The single way for a part to save a change of the equipment.
   */
  set: EquipEdits['setEq'];
}

/** The step "Агрегат и трасса" of a cooled room: its refrigeration system from the regime to the specification. */
export function SystemStep({ editor }: EditorProps) {
  const { room, project } = editor;
  const { input } = room;
  // Number of the node marked in both the scheme and the specification. Picking the marked number
  // again in the scheme clears it; the specification sets it directly.
  const [selected, setSelected] = useState<number>();
  // The design is read straight from the result, so this step may be opened only for a room that
  // has a system.
  const system = systemOf(project, room.id);
  const { design, equipment } = system;
  // Kept apart from `system.equipment`: this is the engineer's record over the defaults, and edits
  // must start from it so that planned values do not end up in the record.
  const stored = equipmentOf(input.equipment);
  const set = equipEdits(editor.editRoom).setEq;
  const part = { input, stored, plan: planOfRoom(project, room.id), system, set };
  // Either advice may be undefined when there is nothing to say; such entries are filtered out
  // before the panel gets the list. The central advice receives the open room among its peers and
  // is told its id.
  const advice = [monoblockAdvice(design.q0, design.t0), centralAdvice(peersOf(editor), room.id)];
  return (
    <>
      <SystemSection editor={editor} {...part} />
      <CompressorPanel
        eqUser={stored}
        t0={design.t0}
        tk={design.tk}
        qComp={design.qComp}
        refrigerant={equipment.refrigerant}
        set={set}
        unit={design.unit}
        advice={advice.filter((one) => one !== undefined)}
      />
      <UnitPlacement editor={editor} {...part} />
      <FieldSection title="Гидравлическая схема">
        <div className={styles.wide}>
          <RefrigerationScheme
            eq={design}
            selected={selected}
            onPick={(n) => setSelected(n === selected ? undefined : n)}
          />
        </div>
        <Note>
          Щёлкните номер на схеме, чтобы найти узел в спецификации. Узлы опций появляются на схеме, когда
          опция включена.
        </Note>
      </FieldSection>
      <PanelSection panel={system.panel} />
      <SystemOptions design={design} stored={stored} set={set} />
      <SystemSpecification design={design} selected={selected} onSelect={setSelected} />
    </>
  );
}

/** The cooled rooms of the project, for the advice on a unit that several of them could share. */
function peersOf({ project, rooms }: Editor): AdvicePeer[] {
  const systems = systemsOf(project);
  // A room without a system yields an empty list, which flatMap drops, so the peers keep the order
  // of the rooms with no gaps.
  return rooms.flatMap(({ id, name }) => {
    const system = systems.get(id);
    if (!system) return [];
    const { design, equipment } = system;
    // Regime and load come from the design, the refrigerant from the equipment of the same system,
    // so the rooms are compared by what was worked out.
    return [{ id, name, t0: design.t0, q0Kw: design.q0, refrigerant: equipment.refrigerant }];
  });
}
