// Usage statistics: how often something happened on a day. Nobody's name or installation is kept.
import type { DatabaseSync } from 'node:sqlite';
import { isRecord, onlyText } from '../core/plainRecords.ts';
import { type Body, Refusal } from '../server/answer.ts';
import { together } from '../server/together.ts';

/** Most counters of a day: far more than the program has events, since anybody can send them. */
const COUNTERS_A_DAY = 200;

export function countEvents(database: DatabaseSync, { events }: Body): void {
  const day = new Date().toISOString().slice(0, 10);
  const add = database.prepare(
    `INSERT INTO counters (day, event, detail, n) VALUES (?, ?, ?, ?)
     ON CONFLICT DO UPDATE SET n = n + excluded.n`,
  );
  together(database, () => {
    for (const { e, k, n } of Array.isArray(events) ? events.filter(isRecord) : []) {
      if (isName(e) && Number.isSafeInteger(n))
        add.run(day, e, onlyText(k).slice(0, NAME_LENGTH), n as number);
    }
    const { counters } = database
      .prepare('SELECT count(*) AS counters FROM counters WHERE day = ?')
      .get(day) as { counters: number };
    if (counters > COUNTERS_A_DAY) throw new Refusal(429, 'Статистики на сегодня достаточно.');
  });
}

const NAME_LENGTH = 40;

function isName(value: unknown): value is string {
  return onlyText(value) !== '' && onlyText(value).length <= NAME_LENGTH;
}
