// The open project: header, menus, stages and their panels.

export const editor = {
  'hdr.projects': 'Проекты',
  'hdr.projectsTitle': 'Все проекты — менеджер проектов',
  'hdr.docs': 'Документы',
  'hdr.ai': 'Помощник',
  'hdr.undo': 'Назад — отменить действие (Ctrl+Z)',
  'hdr.redo': 'Вперёд — повторить действие (Ctrl+Y или Ctrl+Shift+Z)',
  'hdr.newName': 'Новый расчёт',
  'hdr.savedAt': 'Сохранено {time} · {file}',
  'hdr.inFolder': 'В папке проектов · {file}',
  'hdr.savedBrowser': 'Сохранено в браузере {time}',

  'balance.title': 'Тепловой баланс',
  'balance.noCold': 'без холода',
};
