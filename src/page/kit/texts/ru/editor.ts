// The open project: header, menus, stages and their panels.

export const editor = {
  'hdr.projects': 'Проекты',
  'hdr.projectsTitle': 'Все проекты — менеджер проектов',
  'hdr.docs': 'Документы',
  'hdr.undo': 'Назад — отменить действие (Ctrl+Z)',
  'hdr.redo': 'Вперёд — повторить действие (Ctrl+Y или Ctrl+Shift+Z)',
  'hdr.newName': 'Новый расчёт',
  'hdr.savedAt': 'Сохранено {time} · {file}',
  'hdr.inFolder': 'В папке проектов · {file}',
  'hdr.savedBrowser': 'Сохранено в браузере {time}',

  'objtype.room': 'Помещение',
  'rooms.panelRoofNote': 'Кровля из сэндвич-панелей на своём каркасе, без навеса.',

  'balance.title': 'Тепловой баланс',
  'balance.noCold': 'без холода',

  'objtype.label': 'Тип объекта',
  'objtype.hint':
    'Определяет этапы и инструменты редактора. Ещё камеры — тип «Холодильный склад». Помещения и цены остаются; холод, строительная часть и здание вокруг камер меняются вместе с типом. Вернуть — Ctrl+Z.',
  'kpFolder.label': 'Папка проекта',
  'kpFolder.openFailed': 'Не удалось открыть папку: {error}',
  'kpFolder.afterSave': 'появится при первом сохранении в папку проектов',
  'kpFolder.pdfSaved': 'КП сохранено: {path}',
  'kpFolder.pdfFailed': 'КП в папку проекта не сохранено: {error}\n\nОткроется обычное окно печати.',
};
