import { type Check, countChecks } from '../../core/project/checks.ts';
import { objectTypeId, objectTypeOf } from '../../core/project/objectTypes.ts';
import { numFixed } from '../../core/text/numbers.ts';
import { Button } from '../kit/Button.tsx';
import { Tabs } from '../kit/Tabs.tsx';
import { translate } from '../kit/texts/translate.ts';
import { tip } from '../kit/tip.ts';
import { loadsOf } from './derived.ts';
import type { Editor } from './editor.ts';
import styles from './StageBar.module.css';
import type { Workspace } from './useEditor.ts';

/** The stages of work, with what waits in each, and the figures of the whole object. */
export function StageBar({ workspace, checks }: { workspace: Workspace; checks: readonly Check[] }) {
  const { editor, stages } = workspace;
  return (
    <Tabs
      look="bar"
      label="Этапы"
      on={editor.stage}
      onTab={editor.goToStage}
      tabs={stages.map((id, i) => ({
        id,
        number: i + 1,
        title: translate(`stage.${id}`),
        short: translate(`stage.${id}.short`),
        note: translate(`stage.${id}.hint`),
        warn: countChecks(checks, { stage: id }),
      }))}
    >
      <CapacityChip editor={editor} />
    </Tabs>
  );
}

/** The refrigerating capacity that the whole object needs. */
function CapacityChip({ editor }: { editor: Editor }) {
  const { single, noCold } = objectTypeOf(objectTypeId(editor.project.meta));
  if (noCold) return null;
  const content = (
    <>
      {single ? 'камера' : 'склад'}
      <strong className={styles.figure}>{numFixed(loadsOf(editor.project).totalQ0, 1)} кВт</strong>
    </>
  );
  const whose = single ? 'камеры' : `склада, ${editor.rooms.length} пом.`;
  const title = `Требуемая холодопроизводительность ${whose}`;
  if (!editor.has('project')) {
    return (
      <span className={styles.chip} {...tip(title)}>
        {content}
      </span>
    );
  }
  return (
    <Button look="quiet" title={`${title} — свойства объекта`} onClick={() => editor.goTo('project')}>
      {content}
    </Button>
  );
}
