// The assistant of the server: questions of accounts go on to a process that only this machine reaches.
import type { ServerResponse } from 'node:http';
import { onlyText } from '../core/plainRecords.ts';
import { type Body, Refusal, send } from '../server/answer.ts';
import { openRequest } from '../server/http.ts';
import { passBack } from '../server/passBack.ts';

/** Gives the port of that process, which starts with the first question; nothing where the server has no key. */
export type AssistantPort = () => Promise<number> | undefined;

/** The calls of the assistant that accounts reach: everything else there is for whoever sits at the machine. */
type Path = '/api/chat' | '/api/chat/reset';

/**
 * Passes one question on to the assistant. Conversations belong to their account, whatever names others give to theirs.
 */
export async function toAssistant(
  assistant: AssistantPort,
  path: Path,
  account: number,
  body: Body,
): Promise<(answer: ServerResponse) => void> {
  const port = await assistant();
  if (port === undefined) {
    throw new Refusal(
      501,
      'На сервере фирмы ещё не настроен ИИ. Подключите свой в «Настройки» → «Помощник ИИ».',
    );
  }
  const text = JSON.stringify({ ...body, session: `${account} ${onlyText(body.session)}` });
  return (answer) => {
    answer.setHeader('X-Accel-Buffering', 'no'); // a web server in between passes on each word as it comes
    const onward = openRequest({ host: '127.0.0.1', port, method: 'POST', path });
    passBack(onward, answer, () =>
      send(answer, 502, { error: 'Помощник на сервере не отвечает. Спросите ещё раз через минуту.' }),
    );
    onward.end(text);
  };
}
