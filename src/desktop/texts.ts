// What the program itself says, outside its page.

const RUSSIAN = {
  busy: 'Порт занят',
  busyDetail:
    'Не удалось открыть местный сервер на 127.0.0.1:<port>: порт занят другой программой (например, запущенным start.bat). Закройте её и запустите Kelvora снова.',
  notStarted: 'Kelvora не запустилась',
  pickFolder: 'Выберите папку',
  noWindow:
    'Окно программы недоступно: нет браузера Edge, Chrome или Chromium либо он не запустился. Kelvora открыта по адресу <origin>, пока работает эта команда.',
};

/**
 * The type demands the same keys as in Russian, but not the same placeholders: `<port>` and
 * `<origin>` must stay in both, as run.ts fills them in, once per text.
 */
const ENGLISH: typeof RUSSIAN = {
  busy: 'Port in use',
  busyDetail:
    'Could not start the local server on 127.0.0.1:<port>: the port is used by another program (for example, start.bat). Close it and start Kelvora again.',
  notStarted: 'Kelvora could not start',
  pickFolder: 'Choose a folder',
  noWindow:
    'The program window is unavailable: Edge, Chrome or Chromium is missing or did not start. Kelvora is open at <origin> while this command runs.',
};

/**
 * Chosen once, at load. "en-US" gives English; every language not starting with "en", such as
 * "de-DE", gives Russian.
 */
export const T = navigator.language.startsWith('en') ? ENGLISH : RUSSIAN;
