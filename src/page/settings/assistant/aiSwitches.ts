// Two choices that hold for the whole page: which AI answers in the panel, and whether other programs may reach the
// open project.
import { readText, writeText } from '../../kit/browserStorage.ts';
import { pageState } from '../../kit/pageState.ts';

/** "cloud": the one on the account's server; "own": the one that the user has set up on this computer. */
export type AiSource = 'cloud' | 'own';

const SOURCE_KEY = 'nivalo-calc:ai-source';
const BRIDGE_KEY = 'nivalo-calc:mcp-bridge';

const source = pageState<AiSource>(readText(SOURCE_KEY) === 'own' ? 'own' : 'cloud');
const bridge = pageState(readText(BRIDGE_KEY) === '1');

export const aiSource = source.get;
export const useAiSource = source.use;

export function setAiSource(next: AiSource): void {
  writeText(SOURCE_KEY, next);
  source.set(next);
}

export const useMcpBridge = bridge.use;

export function setMcpBridge(on: boolean): void {
  writeText(BRIDGE_KEY, on ? '1' : '');
  bridge.set(on);
}
