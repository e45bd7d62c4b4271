/*
 * Feeds readChatEvents a byte stream in two pieces and compares the gathered events with those
 * written into it, then tries an unfinished and an unreadable record.
 */
import { expect, it } from 'vitest';
import { readChatEvents } from './readChatEvents.ts';

/** The events of a stream that comes in two pieces, the first of so many bytes. */
function eventsOf(text: string, length = 1) {
  const bytes = new TextEncoder().encode(text);
  const pieces = new ReadableStream({
    start(stream) {
      stream.enqueue(bytes.subarray(0, length));
      stream.enqueue(bytes.subarray(length));
      stream.close();
    },
  });
  return Array.fromAsync(readChatEvents(pieces));
}

const text = 'data: {"type":"text","text":"Кам"}\n\n';
const rest =
  'data: {"type":"tool","name":"get_kp","label":"Читаю КП"}\n\ndata: {"type":"done","usd":0.5}\n\n';
const events = [
  { type: 'text', text: 'Кам' },
  { type: 'tool', name: 'get_kp', label: 'Читаю КП' },
  { type: 'done', usd: 0.5 },
];

it.each([
  ['in the middle of a letter', 33],
  ['between the two line ends', 39],
])('reads records that are cut %s, and several at once', async (_, length) => {
  expect(await eventsOf(text + rest, length)).toEqual(events);
});

it('leaves half a record out, and fails at one that is none', async () => {
  // These 20 characters hold no blank line, so they stay in the reader's remainder and are dropped
  // when the stream ends.
  expect(await eventsOf(text + rest.slice(0, 20))).toEqual(events.slice(0, 1));
  // The first record is read, but the failure of JSON.parse at the second rejects the whole
  // collection.
  await expect(eventsOf(`${text}<html>\n\n`)).rejects.toThrow(SyntaxError);
});
