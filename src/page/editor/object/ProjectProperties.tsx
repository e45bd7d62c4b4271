import type { EditorProps } from '../editor.ts';
import { ClimateSection } from './ClimateSection.tsx';
import { MethodSection } from './MethodSection.tsx';
import { RequisitesSection } from './RequisitesSection.tsx';
import { RoomsSection } from './RoomsSection.tsx';

/** What belongs to the whole object: who orders it and where it stands, how it is worked out, its rooms. */
export function ProjectProperties({ editor }: EditorProps) {
  return (
    <>
      <RequisitesSection editor={editor} />
      <ClimateSection editor={editor} />
      <MethodSection editor={editor} />
      <RoomsSection editor={editor} />
    </>
  );
}
