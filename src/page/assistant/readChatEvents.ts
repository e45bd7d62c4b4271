import type { ChatEvent } from '../../assistant/messages.ts';

/** The records of an answer as they come, whatever pieces they travel in. Fails at one that cannot be read. */
export async function* readChatEvents(
  body: ReadableStream<Uint8Array<ArrayBuffer>>,
): AsyncGenerator<ChatEvent> {
  let rest = '';
  for await (const text of body.pipeThrough(new TextDecoderStream())) {
    const records = (rest + text).split('\n\n');
    rest = records.pop()!;
    for (const record of records) yield JSON.parse(record.replace(/^data: /, ''));
  }
}
