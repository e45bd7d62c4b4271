/*
 * Gives the refrigeration system a wide area with three tabs: compressor models, the circuit with
 * its specification, and the electrical panel. `systemDock` describes the area to its host, and
 * `SystemDock` draws it from the part that `systemPart` derives from the editor. Only the open tab
 * is mounted, so state kept inside a tab is lost on switching.
 */
import { useRef, useState } from 'react';
import type { SystemDesign } from '../../../../core/refrigeration/systemDesign.ts';
import { isCooled } from '../../../../core/room/purpose.ts';
import { RefrigerationScheme } from '../../../drawings/schemes/RefrigerationScheme.tsx';
import { Note } from '../../../kit/Note.tsx';
import { Tabs } from '../../../kit/Tabs.tsx';
import type { Editor, EditorProps } from '../../editor.ts';
import { CompressorModels } from './CompressorModels.tsx';
import { PanelScheme } from './PanelScheme.tsx';
import styles from './SystemDock.module.css';
import { SystemSpecification } from './SystemSpecification.tsx';
import { systemPart } from './SystemStep.tsx';

/**
 * Kept `as const` so that `DockTab` is the union of these ids. A new entry also needs its own
 * branch in `SystemDock`; without one its tab would open empty.
 */
const TABS = [
  { id: 'compressor', title: 'Компрессор' },
  { id: 'circuit', title: 'Гидравлическая схема и спецификация' },
  { id: 'panel', title: 'Электрическая схема щита' },
] as const;
type DockTab = (typeof TABS)[number]['id'];

/** What the system's step needs more width for than the panel of properties has. */
export const systemDock = {
  // Gives a title only while the room itself has the focus and is cooled; in other cases the
  // result is undefined.
  title: ({ focus, room }: Editor) =>
    focus === 'room' && isCooled(room.input) ? `Компрессор, схемы и спецификация · ${room.name}` : undefined,
  Table: SystemDock,
  tall: 'ifNeeded' as const,
};

function SystemDock({ editor }: EditorProps) {
  const [tab, setTab] = useState<DockTab>('compressor');
  const top = useRef<HTMLDivElement>(null);
  // Derived again on each render, so the open tab works with the current state of the editor.
  const part = systemPart(editor);
  const { design, panel } = part.system;
  /** Opens a tab at its beginning. */
  const open = (next: DockTab) => {
    setTab(next);
    // The ref is set because tabs can be clicked only after mounting. It points at the wrapper
    // around all the tabs, which stays in place when the content changes.
    top.current!.scrollIntoView();
  };
  return (
    <div ref={top} className={styles.dock}>
      <div className={styles.tabs}>
        <Tabs label="Подбор и схемы" tabs={TABS} on={tab} onTab={open} />
      </div>
      {tab === 'compressor' && <CompressorModels {...part} />}
      {tab === 'circuit' && <Circuit design={design} />}
      {tab === 'panel' && <PanelScheme panel={panel} />}
    </div>
  );
}

/** The scheme of the circuit beside the list of its parts: a number picked in one is marked in the other. */
function Circuit({ design }: { design: SystemDesign }) {
  // Undefined means that nothing is marked. Picking number 7 on the scheme marks it, and picking 7
  // again clears it; the specification gets the setter itself, without this toggling. Being local
  // to the circuit tab, the mark is gone after a visit to another tab.
  const [selected, setSelected] = useState<number>();
  return (
    <div className={styles.circuit}>
      <div>
        <div className={styles.scheme}>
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
      </div>
      <SystemSpecification design={design} selected={selected} onSelect={setSelected} />
    </div>
  );
}
