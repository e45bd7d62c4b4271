// The assistant: its panel, its settings, and what it did.

export const assistant = {
  'ai.title': 'Помощник',
  'ownAi.edited': {
    one: '{client}: изменено {n} поле. Отменить — Ctrl+Z.',
    few: '{client}: изменено {n} поля. Отменить — Ctrl+Z.',
    many: '{client}: изменено {n} полей. Отменить — Ctrl+Z.',
    other: '{client}: изменено {n} поля. Отменить — Ctrl+Z.',
  },
};
