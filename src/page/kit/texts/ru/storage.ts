// How goods stand in the rooms.

export const storage = {
  'storage.title': 'Складирование',
  'storage.noProduct': 'Сначала выберите продукт: норма загрузки места и тара считаются по нему.',
  'storage.toProduct': 'Продукт и режим',
  'storage.summary': 'Складирование по складу',
  'storage.noCooled': 'Камер с холодом нет — хранить негде.',
  'storage.col.room': 'Камера',
  'storage.col.kind': 'Способ и места',
  'storage.col.cap': 'т',
  'storage.unset': 'не задан',
  'storage.total': 'Всего',
  'storage.stored': 'Масса на хранении в расчёте (по расстановке и загрузке): {t} т.',
  'storage.pick': 'Выберите камеру в списке или на плане, чтобы задать способ хранения, тару и проходы.',
  'storage.note.set': 'Складирование: {kind}, вместимость {t} т.',
  'storage.note.unset':
    'Как и в чём хранят продукт (боксы, паллеты, стеллажи) — масса на хранении и тара пойдут в расчёт по расстановке.',
  'storage.note.edit': 'Изменить на этапе «Складирование»',
  'storage.note.add': 'Задать на этапе «Складирование»',
  'storage.note.mass': 'по расстановке — этап «Складирование»',
};
