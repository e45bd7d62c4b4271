// Options that no room has and that the customer may ask for.
import type { SystemOptionId } from '../../records.ts';
import type { KpContext } from './context.ts';
import { kwText } from './vocabulary.ts';

export interface OnRequestOption {
  title: string;
  why: string;
}

/** Share of the condenser's heat that can be put to use. */
const RECOVERED_SHARE = 0.6;

export function onRequestOptions({ cold, top }: Pick<KpContext, 'cold' | 'top'>): OnRequestOption[] {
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
        why: `Подогрев воды или пола тамбура теплом конденсатора: до ${kwText(top.eq.qk * RECOVERED_SHARE)} на камеру.`,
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
