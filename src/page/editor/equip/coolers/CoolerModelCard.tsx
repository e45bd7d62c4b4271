import { useMemo } from 'react';
import { KIND_TITLES } from '../../../../core/coolers/coolerCatalog.ts';
import type { CoolerModelFit } from '../../../../core/coolers/designedCoolers.ts';
import type { CoolerModel } from '../../../../core/data/coolerModels.ts';
import { modelBalanceEffect } from '../../../../core/placement/coolerLoads.ts';
import type { ModelRating } from '../../../../core/placement/modelRating.ts';
import type { WorkingChamber } from '../../../../core/records.ts';
import { Button } from '../../../kit/Button.tsx';
import { Tabs } from '../../../kit/Tabs.tsx';
import { BalanceEffectLine } from './BalanceEffectLine.tsx';
import { CoolerDimsCard } from './CoolerDimsCard.tsx';
import { CoolerDocs } from './CoolerDocs.tsx';
import styles from './CoolerModelCard.module.css';
import { FactList } from './FactList.tsx';
import { ESTIMATED_SOURCE, fanFacts, roomCapacityFact, techFacts } from './modelFacts.ts';

const COOLER_CARD_TABS = [
  { id: 'dims', title: 'Размеры' },
  { id: 'tech', title: 'Технические характеристики' },
  { id: 'fans', title: 'Вентиляторы' },
  { id: 'docs', title: 'Документы' },
] as const;
export type CardTab = (typeof COOLER_CARD_TABS)[number]['id'];

export interface CoolerModelCardProps {
  previewed: ModelRating;
  chosen: CoolerModelFit | undefined;
  /** Evaporation, °C. */
  t0: number;
  /** Coolers in the room. */
  count: number;
  /** Load by the present balance, kW. */
  q0: number;
  chambers: readonly WorkingChamber[];
  chamberId: string;
  tab: CardTab;
  onTab: (tab: CardTab) => void;
  choose: (model: CoolerModel) => void;
}

/** One catalogue model, and what choosing it would do to the room. */
export function CoolerModelCard(props: CoolerModelCardProps) {
  const { previewed, chosen, t0, count, q0, chambers, chamberId, tab, onTab, choose } = props;
  const { m, capW, small } = previewed;
  const estimated = m.estimated === true;
  const effect = useMemo(() => modelBalanceEffect(chambers, chamberId, m), [chambers, chamberId, m]);
  const { tRoom } = chambers.find(({ id }) => id === chamberId)!.input.room;
  return (
    <section className={styles.card} aria-label={`Модель ${m.model}`}>
      <div className={styles.head}>
        <div>
          <h3>
            {m.brand} {m.model}
          </h3>
          <p className={styles.about}>{aboutText(m)}</p>
        </div>
        {m.model === chosen?.m.model ? (
          <b>✓ выбрана для камеры</b>
        ) : (
          <Button onClick={() => choose(m)}>Выбрать эту модель</Button>
        )}
      </div>
      {effect && Number.isFinite(effect.q0) && (
        <BalanceEffectLine effect={effect} q0={q0} count={count} small={small} capKw={capW / 1000} />
      )}
      <Tabs label="Карточка модели" tabs={COOLER_CARD_TABS} on={tab} onTab={onTab} />
      {tab === 'dims' && <CoolerDimsCard key={m.model} m={m} />}
      {tab === 'tech' && (
        <>
          <FactList facts={[roomCapacityFact(previewed, tRoom, t0)]} estimated={false} />
          <FactList facts={techFacts(m)} estimated={estimated} />
        </>
      )}
      {tab === 'fans' && <FactList facts={fanFacts(m)} estimated={estimated} />}
      {tab === 'docs' && <CoolerDocs m={m} />}
    </section>
  );
}

function aboutText({ series, kind, page, estimated }: CoolerModel): string {
  const source = estimated ? ESTIMATED_SOURCE : page !== 0 && `каталог, с. ${page}`;
  return [series, KIND_TITLES[kind], source].filter(Boolean).join(' · ');
}
