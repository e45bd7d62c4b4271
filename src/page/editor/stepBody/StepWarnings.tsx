import { balanceOf } from '../../../core/project/derived.ts';
import { WARNING_SCREEN } from '../../../core/project/workspace.ts';
import type { EditorProps } from '../editor.ts';
import { WarningList } from '../WarningList.tsx';

/** What the heat balance finds wrong in the open step. */
export function StepWarnings({ editor }: EditorProps) {
  const { project, room, screen } = editor;
  const ofStep = balanceOf(project, room.id).warnings.filter(({ area }) => WARNING_SCREEN[area] === screen);
  return <WarningList warnings={ofStep.map(({ text }) => text)} />;
}
