// Whether other programs may reach the open project, as the user allowed it.
import { readText, writeText } from '../kit/browserStorage.ts';
import { pageState } from '../kit/pageState.ts';

const KEY = 'nivalo-calc:mcp-bridge';

const isAllowed = pageState(readText(KEY) === '1');

export const mcpBridgeOn = isAllowed.get;
export const useMcpBridge = isAllowed.use;

export function setMcpBridge(on: boolean): void {
  writeText(KEY, on ? '1' : '');
  isAllowed.set(on);
}
