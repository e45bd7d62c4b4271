// Options that no room has and that the customer may ask for.
import type { SystemOptionId } from '../../records.ts';
import { RECOVERED_SHARE } from '../../refrigeration/systemNodes.ts';
import type { KpContext } from './context.ts';
import { kwText } from './vocabulary.ts';

export interface OnRequestOption {
  title: string;
  why: string;
}

export function onRequestOptions({ cold }: Pick<KpContext, 'cold'>): OnRequestOption[] {
  const mostHeatKw = Math.max(...cold.map(({ eq }) => eq.qk)) * RECOVERED_SHARE;
  const offers: [SystemOptionId, OnRequestOption][] = [
    [
      'remoteMonitoring',
      {
        title: 'Удалённый мониторинг температуры',
        why: 'Журнал температуры для ХАССП и аварийные уведомления по GSM или Wi-Fi.',
      },
    ],
    [
      'heatRecovery',
      {
        title: 'Рекуперация тепла конденсации',
        why: `Подогрев воды или пола тамбура теплом конденсатора: до ${kwText(mostHeatKw)} на камеру.`,
      },
    ],
    [
      'acousticHood',
      {
        title: 'Шумозащитный кожух агрегата',
        why: 'Нужен, если агрегат стоит рядом с жильём или офисом.',
      },
    ],
  ];
  const chosen = new Set(cold.flatMap(({ eq }) => eq.options.filter(({ on }) => on).map(({ id }) => id)));
  return offers.flatMap(([id, offer]) => (chosen.has(id) ? [] : [offer]));
}
