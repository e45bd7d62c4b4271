// Answers that go on for a while: one JSON record after another, as browsers read event streams.
import type { ServerResponse } from 'node:http';

export function openStream(answer: ServerResponse): void {
  answer.writeHead(200, {
    'Content-Type': 'text/event-stream; charset=utf-8',
    'Cache-Control': 'no-cache',
    Connection: 'keep-alive',
  });
  answer.flushHeaders(); // the first record may take a while
}

export function sendRecord(answer: ServerResponse, record: object): void {
  answer.write(`data: ${JSON.stringify(record)}\n\n`);
}
