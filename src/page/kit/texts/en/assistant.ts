/*
 * Gives the English wording for the assistant panel and for two ways to bring an AI of one's own:
 * a key that the panel itself uses, or an outside program that connects to the open project over
 * MCP. Values in braces, such as the client, the model or a file, are left open for the code that
 * shows the text. One entry is a pair of plural forms instead of a string, so a reader of this
 * table has to handle both shapes.
 */
import type { assistant as russian } from '../ru/assistant.ts';
import type { Translated } from '../text.ts';

/**
 * 'ownAi.edited' needs both {client} and {n}: for 1 it reads “1 field changed”, for 3 “3 fields
 * changed”, and English takes `other` for 0 as well. The steps 1 to 4 are one instruction and keep
 * their order; the first ends in a colon and the second is just “Press”, so something has to be
 * drawn after them. The context advice rests on its own numbers: rules and tools of about 7,000
 * tokens do not fit into 4,000. The doubled backslash in 'ownAi.keyLocal' is an escape and shows
 * as one.
 */
export const assistant: Translated<typeof russian> = {
  'ai.title': 'Assistant',
  'ai.close': 'Close',
  'ai.serverDown': 'The assistant server is not responding. Restart the program.',
  'account.aiCloud': 'via the Kelvora server',
  'account.aiNoServer': 'No connection to the Kelvora server. Check your internet.',
  'account.aiSignIn':
    'The AI assistant works through a Kelvora account: sign in (the “Sign in” button in the header).',
  'ownAi.edited': {
    one: '{client}: {n} field changed. Undo with Ctrl+Z.',
    other: '{client}: {n} fields changed. Undo with Ctrl+Z.',
  },
  'ownAi.button': 'Your AI',
  'ownAi.title': 'Your AI',
  'ownAi.lead':
    'You pay your AI provider directly. Keys and tokens stay on this computer and are never sent to the Kelvora server.',
  'ownAi.panelOn': 'Which AI this panel uses',
  'ownAi.srcCloud': 'Kelvora’s AI on its server — nothing to set up',
  'ownAi.srcOwn': 'Your AI with an API key',
  'ownAi.provClaude': 'Claude (Anthropic API key)',
  'ownAi.provOpenAi': 'OpenAI-compatible: ChatGPT, DeepSeek, OpenRouter, a model on this computer…',
  'ownAi.useClaude': 'Use Claude — enter the key',
  'ownAi.presetLocal': 'On this computer (Ollama)',
  'ownAi.localWindow':
    'Give the model a larger context window, at least 32,000 tokens (in Ollama: “Context length” in its settings). The usual 4,000 are too few: the assistant’s rules and tools alone take about 7,000.',
  'ownAi.url': 'API URL',
  'ownAi.model': 'Model',
  'ownAi.modelHint': 'the name your provider uses, e.g. from its model list',
  'ownAi.key': 'API key',
  'ownAi.keyKept': 'key saved — leave empty',
  'ownAi.save': 'Save',
  'ownAi.saved': 'Saved. The panel now uses your AI.',
  'ownAi.saveFailed': 'Could not save.',
  'ownAi.keyLocal':
    'The key is written to .nivalo-ai\\.env in your user folder. This option sends only the text of the question, not pictures or files yet.',
  'ownAi.restart':
    'The assistant server was started before the program update and does not know “Your AI”. Close the program and start it again.',
  'ownAi.serverDown': 'The local assistant server is not responding. Restart the program (or start.bat).',
  'ownAi.notSet': 'Your AI is not set up yet.',
  'ownAi.headerOwn': 'your AI: {model}',
  'ownAi.mcpTitle': 'Connect your AI to the program (MCP)',
  'ownAi.mcpLead':
    'Your AI in its own window (Claude Desktop, Cursor etc.) sees the open project, calculates and edits it and the proposal. Edits appear here at once; undo with Ctrl+Z.',
  'ownAi.allow': 'Allow connections to the open project',
  'ownAi.connected': 'Ready: the AI sees the open project.',
  'ownAi.connecting': 'Connecting…',
  'ownAi.step1': 'Install Claude Desktop and sign in to your Claude account:',
  'ownAi.step2': 'Press',
  'ownAi.step3': 'Quit Claude Desktop completely (tray icon → Quit) and open it again.',
  'ownAi.step4':
    'In a new Claude chat write, for example: “Look at my Kelvora project and check the unit selection”. Keep the program open.',
  'ownAi.installClaude': 'Connect Claude Desktop',
  'ownAi.claudeDone': 'Done: Kelvora is added to Claude Desktop settings ({file}). Restart Claude Desktop.',
  'ownAi.other': 'Cursor, Windsurf and other AI apps',
  'ownAi.otherHint': 'Add this to your app’s MCP settings (works while Kelvora is open):',
  'ownAi.copy': 'Copy',
  'ownAi.tokenNote': 'The token in the header is a password to your program: do not share it.',
};
