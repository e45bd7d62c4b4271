// Lines of the estimate that a model takes out of the proposal. The editor takes any key, for the estimate may get such
// a line later; a model that made one up would tell the user of a success.
import type { AssistantProjectPayload } from '../core/assistant/assistantProject.ts';
import { textOf } from '../core/plainRecords.ts';
import type { EditOp } from '../core/project/edits/editState.ts';
import type { KpSnapshot } from '../core/proposal/content/snapshot.ts';

/** How many lines a refusal lists. */
const LISTED = 120;

/** Why an edit of the proposal's lines cannot be made: there is no such line. */
export function unknownLine(
  { kp, raw }: Pick<AssistantProjectPayload, 'kp' | 'raw'>,
  { op, field, value }: EditOp,
): string | undefined {
  const { lines } = (kp ?? {}) as Partial<KpSnapshot>;
  if (op !== 'kp' || (field !== 'line.hide' && field !== 'line.show') || !lines) return undefined;
  const asked = textOf(value).trim();
  const isKnown = lines.some(({ key }) => key === asked) || raw.kp.hidden?.includes(asked);
  if (asked === '' || isKnown) return undefined;
  const list = lines.slice(0, LISTED).map(({ key, title }) => `${key} (${title})`);
  const more = lines.length > LISTED ? `; ещё ${lines.length - LISTED} — в get_kp` : '';
  return (
    `Нет строки состава с ключом «${asked}». Монтаж и другие работы ключей не имеют: их ставки пользователь меняет на этапе «Смета и КП», «Наценки и работы». ` +
    `Строки: ${list.join('; ')}${more}.`
  );
}
