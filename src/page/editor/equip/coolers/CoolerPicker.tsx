import { memo, useCallback, useDeferredValue, useLayoutEffect, useMemo, useRef, useState } from 'react';
import type { CoolerDesign } from '../../../../core/coolers/design.ts';
import type { CoolerModel } from '../../../../core/data/coolerModels.ts';
import { type ModelRanking, rankModels } from '../../../../core/placement/modelRanking.ts';
import type { WorkingChamber } from '../../../../core/records.ts';
import { lowerFirst } from '../../../../core/text/words.ts';
import { classes } from '../../../kit/classes.ts';
import { Note } from '../../../kit/Note.tsx';
import { BrandTabs } from './BrandTabs.tsx';
import { type CardTab, CoolerModelCard } from './CoolerModelCard.tsx';
import styles from './CoolerPicker.module.css';
import type { CoolerPickerProps } from './coolerPickerProps.ts';
import { ModelTable } from './ModelTable.tsx';
import { judgeChoice } from './modelChoice.ts';
import { PickerFields } from './PickerFields.tsx';
import { PickerStatus } from './PickerStatus.tsx';
import { SourceHint } from './SourceHint.tsx';

/** What each cooler of a room must give, and the catalogue models that can. */
export function CoolerPicker(props: CoolerPickerProps) {
  const { input, result, dsg, chambers, activeId, setS, setEq } = props;
  const { q0 } = result;
  // What is looked at belongs to its room. The long table stays: another room only changes its figures.
  const [looked, setLooked] = useState<{ room: string; model: string | undefined }>();
  const previewed = looked?.room === activeId ? looked.model : undefined;
  const setPreviewed = useLatest((model: string | undefined) => setLooked({ room: activeId, model }));
  const [tab, setTab] = useState<CardTab>('dims');
  const ranking = rankModels(input, dsg);
  const choose = useLatest(({ brand, model }: CoolerModel) =>
    setS({ catalogBrand: brand, catalogModel: model }),
  );

  // The long table may come a moment after what is typed above it, always with the figures that belong together.
  const now = useMemo(
    () => ({ ranking, dsg, q0, chambers, activeId }),
    [ranking, dsg, q0, chambers, activeId],
  );
  const shown = useDeferredValue(now);

  return (
    <div className={styles.picker}>
      <PickerFields key={activeId} {...props} ranking={ranking} />
      <BrandTabs
        on={ranking.brand.name}
        kind={ranking.kind}
        onBrand={(catalogBrand) => {
          setPreviewed(undefined);
          setS({ catalogBrand });
        }}
      />
      <PickerStatus
        input={input}
        dsg={dsg}
        ranking={ranking}
        choose={choose}
        setEq={setEq}
        judgement={judgeChoice(dsg, q0, ranking)}
      />
      <div className={classes(styles.models, shown.ranking.brand !== ranking.brand && styles.stale)}>
        <Models
          {...shown}
          previewed={previewed}
          tab={tab}
          choose={choose}
          onPreview={setPreviewed}
          onTab={setTab}
        />
      </div>
    </div>
  );
}

/** One function for all renders that does what the last one would. */
function useLatest<Args extends unknown[]>(run: (...args: Args) => void): (...args: Args) => void {
  const latest = useRef(run);
  latest.current = run;
  return useCallback((...args) => latest.current(...args), []);
}

interface ModelsProps {
  ranking: ModelRanking;
  dsg: CoolerDesign;
  q0: number;
  chambers: readonly WorkingChamber[];
  activeId: string;
  previewed: string | undefined;
  onPreview: (model: string) => void;
  tab: CardTab;
  onTab: (tab: CardTab) => void;
  choose: (model: CoolerModel) => void;
}

/** The models of the maker, and the card of one of them. */
const Models = memo(function Models(props: ModelsProps) {
  const { ranking, dsg, q0, chambers, activeId, onPreview, tab, onTab, choose } = props;
  const { brand, kind, groups, t0 } = ranking;
  const list = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    list.current?.scrollTo(0, 0);
  }, [activeId]);
  if (!kind || !groups) {
    return (
      <Note>
        Шок-фростеров в подключённых каталогах нет (это промышленные серии). Подбор по каталогу недоступен,
        требования к ВО — ниже.
      </Note>
    );
  }
  if (!brand.available || groups.total === 0) {
    const why = brand.available
      ? `такого типа ВО (${lowerFirst(dsg.r.type.title)}) в каталоге нет`
      : brand.note;
    return (
      <Note>
        ⚠ {brand.name}: {why}. Выберите другого производителя.
      </Note>
    );
  }
  const rows = [...(groups.nearest ? [groups.nearest] : []), ...groups.fit, ...groups.others];
  const named = (name: string | undefined) => rows.find(({ m }) => m.model === name);
  const previewed = named(props.previewed) ?? named(dsg.model?.m.model) ?? groups.fit[0] ?? groups.nearest;
  return (
    <>
      <div ref={list} className={styles.list}>
        <ModelTable
          ranking={ranking}
          groups={groups}
          dsg={dsg}
          onPreview={onPreview}
          choose={choose}
          previewed={previewed?.m.model}
        />
        <SourceHint brand={brand} models={rows} />
      </div>
      {previewed && (
        <div className={styles.card}>
          <CoolerModelCard
            previewed={previewed}
            t0={t0}
            q0={q0}
            chambers={chambers}
            tab={tab}
            onTab={onTab}
            choose={choose}
            chosen={dsg.model}
            count={dsg.count}
            chamberId={activeId}
          />
        </div>
      )}
    </>
  );
});
