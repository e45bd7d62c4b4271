import { type ReactNode, useEffect } from 'react';
import type { EstimateView } from '../../core/estimate/warehouseEstimate.ts';
import { countChecks } from '../../core/project/checks/checks.ts';
import { estimateOf, loadsOf } from '../../core/project/derived.ts';
import { objectTypeId, objectTypeOf } from '../../core/project/objectTypes.ts';
import type { Remark } from '../../core/remark.ts';
import type { ScreenId } from '../../core/screens.ts';
import { numFixed } from '../../core/text/numbers.ts';
import { currencySign } from '../../core/text/region.ts';
import { Button } from '../kit/Button.tsx';
import { Tabs } from '../kit/Tabs.tsx';
import { translate } from '../kit/texts/translate.ts';
import { useAfterFrame } from '../kit/useAfterFrame.ts';
import type { Editor } from './editor.ts';
import styles from './StageTabs.module.css';
import type { Workspace } from './useEditor.ts';

export interface StageTabsProps {
  workspace: Workspace;
  checks: readonly Remark[];
  /** Gets the estimate that is shown. */
  onPriced: (view: EstimateView) => void;
}

/** The stages of work, with what waits in each, and the figures of the whole object. */
export function StageTabs({ workspace, checks, onPriced }: StageTabsProps) {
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
      <PriceChip editor={editor} onPriced={onPriced} />
    </Tabs>
  );
}

/** The refrigerating capacity that the whole object needs. */
function CapacityChip({ editor }: { editor: Editor }) {
  const { single, noCold } = objectTypeOf(objectTypeId(editor.project.meta));
  if (noCold) return null;
  const whose = single ? 'камеры' : `склада, ${editor.rooms.length} пом.`;
  return (
    <ScreenChip
      editor={editor}
      title={`Требуемая холодопроизводительность ${whose}`}
      to="project"
      place="свойства объекта"
    >
      {single ? 'камера' : 'склад'}
      <strong className={styles.capacity}>{numFixed(loadsOf(editor.project).totalQ0, 1)} кВт</strong>
    </ScreenChip>
  );
}

/** What the customer pays for the whole object. An edit of rooms is shown first: the estimate takes as long as the rest. */
function PriceChip({ editor, onPriced }: { editor: Editor } & Pick<StageTabsProps, 'onPriced'>) {
  const { project, prices } = editor;
  const drawn = useAfterFrame(project);
  const hasSameTerms = drawn.cost === project.cost && drawn.meta === project.meta;
  const view = estimateOf(hasSameTerms ? drawn : project, prices);
  const { saleGross, missing } = view.res;
  useEffect(() => onPriced(view), [onPriced, view]);
  return (
    <ScreenChip editor={editor} title="Цена для заказчика с НДС" to="cost" place="«Смета и КП»">
      <span className={styles.label}>цена с НДС</span>
      <strong className={styles.price}>
        {numFixed(saleGross / 1e6, 2)} млн {currencySign()}
      </strong>
      {missing.length > 0 && <span className={styles.missing}>нет цены у {missing.length}</span>}
    </ScreenChip>
  );
}

interface ScreenChipProps {
  editor: Editor;
  title: string;
  /** The screen that tells more, and its name for the tooltip. */
  to: ScreenId;
  place: string;
  children: ReactNode;
}

function ScreenChip({ editor, title, to, place, children }: ScreenChipProps) {
  return (
    <Button look="quiet" title={`${title} — ${place}`} onClick={() => editor.goTo(to)}>
      {children}
    </Button>
  );
}
