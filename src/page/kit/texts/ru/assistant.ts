// The assistant: its panel, its settings, and what it did.

export const assistant = {
  'ai.title': 'Помощник',
  'ai.close': 'Закрыть',
  'ai.serverDown': 'Сервер помощника не отвечает. Перезапустите программу.',
  'account.aiCloud': 'через сервер Кельвора',
  'account.aiNoServer': 'Нет связи с сервером Кельвора. Проверьте интернет.',
  'account.aiSignIn': 'ИИ-помощник работает через аккаунт Кельвора: войдите (кнопка «Войти» в шапке).',
  'ownAi.edited': {
    one: '{client}: изменено {n} поле. Отменить — Ctrl+Z.',
    few: '{client}: изменено {n} поля. Отменить — Ctrl+Z.',
    many: '{client}: изменено {n} полей. Отменить — Ctrl+Z.',
    other: '{client}: изменено {n} поля. Отменить — Ctrl+Z.',
  },
  'ownAi.button': 'Свой ИИ',
  'ownAi.title': 'Свой ИИ',
  'ownAi.lead':
    'ИИ оплачиваете вы своему провайдеру. Ключи и токены хранятся только на этом компьютере и на сервер Кельвора не отправляются.',
  'ownAi.panelOn': 'На каком ИИ работает эта панель',
  'ownAi.srcCloud': 'ИИ Кельвора на сервере — настраивать ничего не нужно',
  'ownAi.srcOwn': 'Свой ИИ по ключу API',
  'ownAi.provClaude': 'Claude (ключ Anthropic API)',
  'ownAi.provOpenAi': 'OpenAI-совместимый: ChatGPT, DeepSeek, OpenRouter, модель на этом компьютере…',
  'ownAi.useClaude': 'Работать на Claude — ввести ключ',
  'ownAi.presetLocal': 'На этом компьютере (Ollama)',
  'ownAi.localWindow':
    'Увеличьте модели окно контекста, хотя бы до 32 000 токенов (в Ollama — «Context length» в настройках). Обычное окно в 4 000 мало: одни правила и инструменты помощника занимают около 7 000.',
  'ownAi.url': 'Адрес API',
  'ownAi.model': 'Модель',
  'ownAi.modelHint': 'как называется у провайдера, например из его списка моделей',
  'ownAi.key': 'Ключ API',
  'ownAi.keyKept': 'ключ сохранён — оставьте пустым',
  'ownAi.save': 'Сохранить',
  'ownAi.saved': 'Сохранено. Панель работает на вашем ИИ.',
  'ownAi.saveFailed': 'Не удалось сохранить.',
  'ownAi.keyLocal':
    'Ключ записывается в файл .nivalo-ai\\.env в вашей папке пользователя. Картинки и файлы к вопросу этот вариант пока не передаёт — только текст.',
  'ownAi.restart':
    'Сервер помощника запущен до обновления программы и «Своего ИИ» не знает. Закройте программу и запустите её снова.',
  'ownAi.serverDown': 'Местный сервер помощника не отвечает. Перезапустите программу (или start.bat).',
  'ownAi.notSet': 'Свой ИИ ещё не настроен.',
  'ownAi.headerOwn': 'свой ИИ: {model}',
  'ownAi.mcpTitle': 'Подключить свой ИИ к программе (MCP)',
  'ownAi.mcpLead':
    'Ваш ИИ в своём окне (Claude Desktop, Cursor и др.) видит открытый проект, считает и правит его и КП. Правки сразу видны здесь, отменяются Ctrl+Z.',
  'ownAi.allow': 'Разрешить подключение к открытому проекту',
  'ownAi.connected': 'Программа готова: ИИ видит открытый проект.',
  'ownAi.connecting': 'Подключаюсь…',
  'ownAi.step1': 'Установите Claude Desktop и войдите в свой аккаунт Claude:',
  'ownAi.step2': 'Нажмите',
  'ownAi.step3': 'Полностью закройте Claude Desktop (значок у часов → Quit) и откройте снова.',
  'ownAi.step4':
    'В новом чате Claude напишите, например: «Посмотри мой проект в Кельвора и проверь подбор агрегатов». Программа должна быть открыта.',
  'ownAi.installClaude': 'Подключить Claude Desktop',
  'ownAi.claudeDone':
    'Готово: Кельвора вписан в настройки Claude Desktop ({file}). Перезапустите Claude Desktop.',
  'ownAi.other': 'Cursor, Windsurf и другие ИИ',
  'ownAi.otherHint': 'Добавьте в настройки MCP вашей программы (адрес работает, пока Кельвора открыт):',
  'ownAi.copy': 'Скопировать',
  'ownAi.tokenNote': 'Токен в заголовке — пароль к вашей программе: не публикуйте его.',
};
