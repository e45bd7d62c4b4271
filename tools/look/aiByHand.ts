// A model service to chat with offline: the question itself says what the model does. `src/README.md` lists the words.
//
//   npx node tools/look/aiByHand.ts [port]
import { answerBatches } from '../objects/madeUpArchive.ts';
import {
  type Answer,
  type Failure,
  type ServiceRequest,
  type Step,
  startStandIn,
} from '../testing/aiStandIn.ts';

const PORT = 5199;
/** How long a batch waits at most for its answers, ms. */
const BATCH_MS = 20_000;

/** Says what came back from the tools, or does what the question asks. */
function answerByHand(request: ServiceRequest): Step {
  const { role, content } = request.messages.at(-1)!;
  const blocks = typeof content === 'string' ? [{ type: 'text', text: content }] : (content ?? []);
  const results = blocks.filter(({ type }) => type === 'tool_result').map((block) => String(block.content));
  if (role === 'tool') results.push(String(content));
  if (results.length > 0)
    return { text: results.map((text) => `Ответ инструмента: ${short(text)}`).join('\n\n') };

  const question = String(blocks.at(-1)?.text ?? '').trim();
  const [, seconds, rest] = /^жди (\d+)\s+(.*)$/s.exec(question) ?? [];
  if (rest === undefined) return stepFor(question, request, blocks.length - 1);
  return async () => {
    await new Promise((resolve) => setTimeout(resolve, Number(seconds) * 1000));
    return stepFor(rest, request, 0);
  };
}

function stepFor(question: string, { tools = [] }: ServiceRequest, attached: number): Answer | Failure {
  const [, status] = /^ошибка (\d{3})$/.exec(question) ?? [];
  if (status) return { status: Number(status), message: 'asked for by the question' };
  if (question === 'обрыв') return { cutAfter: 'Начало ответа, ' };
  if (question === 'отказ') return { text: 'Не ', stop: 'refusal' };
  if (question === 'длинно') return { text: 'Первая половина ответа', stop: 'max_tokens' };
  if (question === 'web_search') return { ownTools: ['web_search'], text: 'Поискал в интернете.' };

  const names = tools.map((tool) => tool.name ?? (tool.function as { name: string }).name);
  const calls = question.split('\n').map((line) => /^(\w+)\s*(\{.*\})?$/.exec(line.trim()));
  if (calls.every((call) => call && names.includes(call[1]!))) {
    return { text: 'Сейчас.', tools: calls.map((call) => ({ name: call![1]!, raw: call![2] ?? '{}' })) };
  }
  return {
    text: `Вопрос дошёл: «${short(question)}».${attached > 0 ? ` Блоков вложений: ${attached}.` : ''}`,
  };
}

function short(text: string): string {
  return text.length > 600 ? `${text.slice(0, 600)}…` : text;
}

if (import.meta.main) {
  const standIn = await startStandIn([], {
    port: Number(process.argv[2] ?? PORT),
    otherwise: answerByHand,
  });
  const { origin } = standIn;
  setInterval(() => answerBatches(standIn), BATCH_MS);
  console.log(`NIVALO_AI_BASE_URL=${origin}`);
  console.log(`own service: ${origin}/v1, any model, any key`);
}
