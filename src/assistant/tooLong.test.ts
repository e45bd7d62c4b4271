import { expect, it } from 'vitest';
import { isTooLong } from './tooLong.ts';

it.each([
  [400, 'prompt is too long: 1000001 tokens > 1000000 maximum', true],
  [400, 'input length and `max_tokens` exceed context limit: 188240 + 64000 > 200000', true],
  [400, "This model's maximum context length is 128000 tokens.", true],
  [400, 'the request exceeds the available context size, try increasing it', true],
  [400, 'The input token count (1200000) exceeds the maximum number of tokens allowed', true],
  [429, 'Request too large for gpt-4o on tokens per min (TPM): Limit 30000, Requested 41000', true],
  [413, '', true],
  [429, 'Rate limit reached on input tokens per minute', false],
  [400, 'messages.3: tool_use ids were found without tool_result blocks', false],
])('%i %s: %s', (status, reason, expected) => {
  expect(isTooLong({ status, reason })).toBe(expected);
});
