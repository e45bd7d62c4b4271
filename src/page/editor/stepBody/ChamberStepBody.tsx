import { type ReactNode, useRef } from 'react';
import { chamberStepsFor } from '../../../core/project/workspace.ts';
import { isCooled } from '../../../core/room/purpose.ts';
import type { EditorProps } from '../editor.ts';
import styles from './ChamberStepBody.module.css';
import { NoColdStep } from './NoColdStep.tsx';
import { StepNavigation } from './StepNavigation.tsx';
import { StepWarnings } from './StepWarnings.tsx';

/** A step of the open room: its fields, the way to the next one, and what is wrong in it. */
export function ChamberStepBody({ editor, children }: EditorProps & { children: ReactNode }) {
  const top = useRef<HTMLDivElement>(null);
  const hasStep = chamberStepsFor(isCooled(editor.room.input)).includes(editor.screen);
  return (
    <div ref={top} tabIndex={-1} className={styles.step}>
      {hasStep ? children : <NoColdStep editor={editor} />}
      {/* From the keyboard the next Tab then leads to the first field, not past the last one. */}
      <StepNavigation editor={editor} onMoved={() => top.current?.focus()} />
      <StepWarnings editor={editor} />
    </div>
  );
}
