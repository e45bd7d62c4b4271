// POST /api/chat: a question with the open project, answered by an event stream.
import type { ServerResponse } from 'node:http';
import type { BetaMessageParam } from '@anthropic-ai/sdk/resources/beta/messages';
import type { AssistantProjectPayload } from '../core/assistant/assistantProject.ts';
import type { Attachment } from '../core/assistant/attachments.ts';
import { isRecord, onlyText } from '../core/plainRecords.ts';
import { sumOf } from '../core/text/numbers.ts';
import { type Body, send } from '../server/answer.ts';
import type { PastProposals } from './archive/past.ts';
import { attachmentBlocks } from './attachments.ts';
import type { Config } from './config.ts';
import { openStream, sendRecord } from './eventStream.ts';
import type { ChatEvent } from './messages.ts';
import { type OwnMessage, ownAiSettings } from './ownAi.ts';
import { runOwnTurn } from './ownTurn.ts';
import type { ToolContext } from './toolSpec.ts';
import { NO_KEY, vendorClient, vendorFailure } from './vendor.ts';
import { runTurn } from './vendorTurn.ts';

/** One conversation as both kinds of services have it: they cannot read each other's. */
interface Conversation {
  vendor: BetaMessageParam[];
  own: OwnMessage[];
  isAnswering: boolean;
  /** Characters of the files in the conversation. */
  fileChars: number;
}

/**
 * Most conversations that are kept: those that have been silent for longest go first. Only a firm's server has so many.
 */
const CONVERSATIONS_KEPT = 200;
/** Characters of the files in all of them: they stay in memory, and one question may bring 30 million. */
const FILE_CHARS_KEPT = 500_000_000;

export interface Chat {
  answer: (body: Body, answer: ServerResponse) => Promise<void>;
  /** Forgets a conversation. A turn that still runs ends in what is forgotten. */
  reset: (session: unknown) => void;
  /** Forgets what was said to the user's own service: another service does not go on where the last one was. */
  forgetOwn: () => void;
}

export function openChat(config: Config, past: PastProposals, fileCharsKept = FILE_CHARS_KEPT): Chat {
  const conversations = new Map<string, Conversation>();
  return {
    async answer(body, answer) {
      const question = onlyText(body.question).trim();
      const attachments: Attachment[] = Array.isArray(body.attachments)
        ? body.attachments.filter((one) => isRecord(one)).map(attachmentOf)
        : [];
      if (question === '' && attachments.length === 0) return send(answer, 400, { error: 'пустой вопрос' });
      const session = sessionOf(body.session);
      const conversation = conversations.get(session) ?? {
        vendor: [],
        own: [],
        isAnswering: false,
        fileChars: 0,
      };
      if (conversation.isAnswering) {
        return send(answer, 409, { error: 'Помощник ещё отвечает на прошлый вопрос.' });
      }
      conversation.fileChars += sumOf(attachments.map(({ data }) => data.length));
      conversations.delete(session);
      conversations.set(session, conversation); // last: it is the newest now
      forgetSilent(conversations, fileCharsKept);
      conversation.isAnswering = true;
      try {
        await answerQuestion(config, past, conversation, { question, attachments, body }, answer);
      } finally {
        conversation.isAnswering = false;
      }
    },
    reset: (session) => conversations.delete(sessionOf(session)),
    forgetOwn() {
      for (const conversation of conversations.values()) conversation.own = [];
    },
  };
}

function forgetSilent(conversations: Map<string, Conversation>, fileCharsKept: number): void {
  let fileChars = sumOf([...conversations.values()].map((one) => one.fileChars));
  for (const [session, one] of conversations) {
    const isTooMuch = conversations.size > CONVERSATIONS_KEPT || fileChars > fileCharsKept;
    if (!isTooMuch || conversations.size === 1) return;
    conversations.delete(session);
    fileChars -= one.fileChars;
  }
}

interface Question {
  question: string;
  attachments: readonly Attachment[];
  body: Body;
}

async function answerQuestion(
  config: Config,
  past: PastProposals,
  conversation: Conversation,
  { question, attachments, body }: Question,
  answer: ServerResponse,
): Promise<void> {
  let files: Awaited<ReturnType<typeof attachmentBlocks>>;
  try {
    files = await attachmentBlocks(attachments);
  } catch (error) {
    return send(answer, 400, { error: (error as Error).message });
  }
  openStream(answer);
  // Nobody pays for an answer that nobody waits for.
  const gone = new AbortController();
  answer.on('close', () => gone.abort());
  const emit = (event: ChatEvent) => sendRecord(answer, event);
  const context: ToolContext = {
    project: isRecord(body.project) ? (body.project as unknown as AssistantProjectPayload) : undefined,
    past,
    onEdit: emit,
  };
  if (ownAiSettings().provider === 'openai') {
    await runOwnTurn({
      history: conversation.own,
      question: withFileNames(question, attachments),
      context,
      emit,
      stop: gone.signal,
    });
  } else {
    try {
      const client = await vendorClient();
      if (client) {
        await runTurn({
          config,
          client,
          history: conversation.vendor,
          question:
            files.length === 0 ? question : [...files, { type: 'text', text: question || ABOUT_FILES }],
          context,
          emit,
          stop: gone.signal,
          webSearch: body.webSearch !== false,
        });
      } else {
        emit({ type: 'error', message: NO_KEY });
      }
    } catch (error) {
      emit({ type: 'error', message: await vendorFailure(error) });
    }
  }
  answer.end();
}

const ABOUT_FILES = 'Посмотри вложения и скажи, что в них важно для текущего проекта.';

/** The question with the names of its files: the user's own service does not get the files themselves. */
function withFileNames(question: string, attachments: readonly Attachment[]): string {
  const text = question || 'Посмотри проект.';
  if (attachments.length === 0) return text;
  const names = attachments.map(({ name }) => name).join(', ');
  return `${text}\n\n(Приложены файлы: ${names} — с вашим ИИ вложения пока не передаются.)`;
}

function attachmentOf({ name, type, data }: Record<string, unknown>): Attachment {
  return { name: onlyText(name), type: onlyText(type), data: onlyText(data) };
}

function sessionOf(session: unknown): string {
  return onlyText(session) || 'default';
}
