/*
 * Folds chat events into an answer one at a time, as the talk does while they arrive, and compares
 * the result. The outcome of an edit is passed in by hand, so no project is needed.
 */
import { expect, it } from 'vitest';
import type { ChatEvent } from '../../assistant/messages.ts';
import { foldEvent, newAnswer } from './foldEvent.ts';

const change = { chamber: 'Мясо', field: 'Длина, м', from: '12', to: '14' };
const edit: ChatEvent = { type: 'edit', ops: [], changes: [change, { ...change, chamber: 'Рыба' }] };

it('grows with its events, and tells of edits only what became of them here', () => {
  // The event offers two changes and the project took one. The answer must list that one and the
  // reason for the refusal, not what the event claims.
  const applied = { changes: [change], errors: ['Её помещения уже нет.'] };
  const events: ChatEvent[] = [
    { type: 'text', text: 'Сей' },
    { type: 'text', text: 'час.' },
    { type: 'tool', name: 'edit_project', label: 'Вношу правки' },
    edit,
    { type: 'text', text: 'Готово.' },
    { type: 'done', usd: 0.5 },
  ];
  const answer = events.reduce(
    (now, event) => foldEvent(now, event, event.type === 'edit' ? applied : undefined),
    newAnswer('1'),
  );
  // Pieces of text join directly, but text after a tool begins a new paragraph.
  expect(answer).toEqual({
    turn: '1',
    text: 'Сейчас.\n\nГотово.',
    tools: ['Вношу правки'],
    changes: [change],
    refused: ['Её помещения уже нет.'],
    ended: 'done',
    usd: 0.5,
  });
});

it('keeps what came before an error, and passes over what it does not know', () => {
  const begun = foldEvent(newAnswer('1'), { type: 'text', text: 'Нача' });
  expect(foldEvent(begun, { type: 'error', message: 'Нет.' })).toMatchObject({
    text: 'Нача',
    ended: 'failed',
    error: 'Нет.',
  });
  // The very same object comes back, both for an unknown event and for an edit without an outcome.
  expect(foldEvent(begun, { type: 'sound' } as unknown as ChatEvent)).toBe(begun);
  expect(foldEvent(begun, edit)).toBe(begun);
});
