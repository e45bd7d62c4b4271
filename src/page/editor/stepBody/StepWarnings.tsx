import { balanceRemarks } from '../../../core/loads/projectLoads.ts';
import { REMARK_SCREENS } from '../../../core/remark.ts';
import type { EditorProps } from '../editor.ts';
import { WarningList } from '../WarningList.tsx';

/** What the heat balance finds wrong in the open step. */
export function StepWarnings({ editor: { room, screen } }: EditorProps) {
  const ofStep = balanceRemarks(room.input).filter(({ code }) => REMARK_SCREENS[code] === screen);
  return <WarningList remarks={ofStep} />;
}
