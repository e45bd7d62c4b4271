import { Note } from '../../kit/Note.tsx';
import { translate } from '../../kit/texts/translate.ts';
import type { EditorProps } from '../editor.ts';
import styles from './BuildResults.module.css';
import { buildPart } from './buildPart.ts';
import { buildTabs } from './buildTabs.ts';
import { CanopyResults } from './CanopyResults.tsx';
import { FloorResults } from './FloorResults.tsx';
import { FrameResults } from './FrameResults.tsx';

/** What the construction part weighs, carries and takes of concrete. */
export function BuildResults({ editor }: EditorProps) {
  const { designs, build } = buildPart(editor);
  const { r, pb } = designs;
  const tabs = buildTabs(designs);
  if (tabs.length === 0) return <Note className={styles.results}>{translate('build.nothing')}</Note>;
  const isTitled = tabs.length > 1;
  return (
    <div className={styles.results}>
      {r && <CanopyResults canopy={r} build={build} isTitled={isTitled} />}
      {pb?.frames.map((frame) => (
        <FrameResults key={frame.chamberId} frame={frame} isTitled={isTitled} />
      ))}
      {pb && (
        <FloorResults
          works={pb.floor}
          build={build}
          title={`Пол и подбетонка${r ? ' (здания из сэндвич-панелей)' : ''}`}
        />
      )}
    </div>
  );
}
