import { memo, useMemo, useState } from 'react';
import { buildDesignsOf, shownBuildOf } from '../../../core/project/derived.ts';
import { workingRooms } from '../../../core/project/workingRooms.ts';
import { withEngineer } from '../../../core/proposal/company.ts';
import type { ProjectState } from '../../../core/records.ts';
import { useBrand } from '../../company/brandContext.ts';
import { projectSheetMeta } from '../../drawings/construction/sheetMeta.ts';
import { Note } from '../../kit/Note.tsx';
import { Tabs } from '../../kit/Tabs.tsx';
import { translate } from '../../kit/texts/translate.ts';
import { useAfterFrame } from '../../kit/useAfterFrame.ts';
import type { EditorProps } from '../editor.ts';
import styles from './BuildCanvas.module.css';
import { buildTabs, CANOPY_TAB } from './buildTabs.ts';
import { CanopyDrawingsView } from './CanopyDrawingsView.tsx';
import { FrameViews } from './FrameViews.tsx';
import { printDrawings } from './printDrawings.tsx';

/** Each designed object as a model and in drawings. They may come a moment after the figures. */
export function BuildCanvas({ editor }: EditorProps) {
  return <Objects project={useAfterFrame(editor.project)} today={editor.prices.now} />;
}

interface ObjectsProps {
  project: ProjectState;
  today: Date;
}

const Objects = memo(function Objects({ project, today }: ObjectsProps) {
  const [chosen, setChosen] = useState('');
  const designs = buildDesignsOf(project);
  const build = shownBuildOf(project);
  const { name, customer, engineer } = withEngineer(project, useBrand().brand).meta;
  const meta = useMemo(
    () => projectSheetMeta({ name, customer, engineer }, build.city, today),
    [name, customer, engineer, build.city, today],
  );
  const tabs = buildTabs(designs);
  const shown = tabs.find(({ id }) => id === chosen) ?? tabs[0];
  if (!shown) return <Note className={styles.nothing}>{translate('build.nothing')}</Note>;
  const frame = designs.pb?.frames.find(({ chamberId }) => chamberId === shown.id);
  const common = { build, meta, onPrint: () => printDrawings(project, today) };
  return (
    <div className={styles.objects}>
      {tabs.length > 1 && <Tabs label="Что строим" on={shown.id} onTab={setChosen} tabs={tabs} />}
      <div className={styles.object}>
        {designs.r && shown.id === CANOPY_TAB && <CanopyDrawingsView canopy={designs.r} {...common} />}
        {frame && <FrameViews key={shown.id} frame={frame} chambers={workingRooms(project)} {...common} />}
      </div>
    </div>
  );
});
