import { buildRemarks } from '../../../core/construction/buildChecks.ts';
import { setBuild } from '../../../core/project/edits/buildEdits.ts';
import { CheckBox } from '../../kit/fields/Switches.tsx';
import { Note } from '../../kit/Note.tsx';
import { translate } from '../../kit/texts/translate.ts';
import type { EditorProps } from '../editor.ts';
import { WarningList } from '../WarningList.tsx';
import styles from './Build.module.css';
import { BuildPrices } from './BuildPrices.tsx';
import { buildPart } from './buildPart.ts';
import { CanopySection, couldHaveCanopy } from './CanopySection.tsx';
import { CeilingSection, FloorSection, FoundationsSection } from './FloorSection.tsx';
import { FramesSection } from './FramesSection.tsx';
import { LoadsSection } from './LoadsSection.tsx';
import { SiteSection } from './SiteSection.tsx';

/** All settings of the construction part. */
export function BuildInputs({ editor }: EditorProps) {
  const part = buildPart(editor);
  const { r, pb } = part.designs;
  const isDesigned = r !== undefined || pb !== undefined;
  const hasCandidates = editor.rooms.some(couldHaveCanopy);
  return (
    <>
      <CheckBox
        className={styles.enable}
        label={translate('build.enable')}
        hint={translate('build.prelim')}
        checked={editor.project.build?.enabled === true}
        disabled={!isDesigned}
        onChange={(enabled) => editor.edit((now) => setBuild(now, { enabled }))}
      />
      {hasCandidates && <CanopySection part={part} />}
      {pb && <FramesSection part={part} frames={pb.frames} />}
      {!isDesigned && !hasCandidates && <Note>{translate('build.nothing')}</Note>}
      {isDesigned && (
        <>
          <LoadsSection part={part} />
          <SiteSection part={part} levels={(r ?? pb!.floor).ground} />
          <FoundationsSection part={part} />
          <FloorSection part={part} />
          {r && <CeilingSection part={part} />}
          <BuildPrices part={part} />
        </>
      )}
      <WarningList remarks={buildRemarks(editor.rooms, part.build)} />
    </>
  );
}
