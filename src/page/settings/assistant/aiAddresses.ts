// Public addresses of the AI services that the settings lead to.

export const AI_ADDRESSES = {
  openai: 'https://api.openai.com/v1',
  deepseek: 'https://api.deepseek.com',
  openrouter: 'https://openrouter.ai/api/v1',
  ollama: 'http://127.0.0.1:11434/v1',
  /** Where the vendor gives out keys. */
  console: 'https://console.anthropic.com',
  claudeDesktop: 'https://claude.ai/download',
};
