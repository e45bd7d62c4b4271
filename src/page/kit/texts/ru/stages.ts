// The stages of work on a project, in the editor's tabs.

export const stages = {
  'stage.layout': 'Планировка',
  'stage.layout.short': 'План',
  'stage.layout.hint':
    'Помещения на плане: что это за помещение, размеры, кровля, место; здание при реконструкции',
  'stage.mode': 'Режим и нагрузки',
  'stage.mode.short': 'Режим',
  'stage.mode.hint': 'Продукт и режим камеры, эксплуатация: люди, свет, погрузчики, воздухообмен',
  'stage.storage': 'Складирование',
  'stage.storage.short': 'Хранение',
  'stage.storage.hint':
    'Как и в чём хранят продукт: боксы, паллеты, стеллажи; расстановка мест, вместимость, масса на хранении',
  'stage.envelope': 'Ограждения и панели',
  'stage.envelope.short': 'Стены',
  'stage.envelope.hint': 'Стены, пол, потолок, двери и ворота камеры; раскрой панелей склада',
  'stage.equip': 'Оборудование',
  'stage.equip.short': 'Холод',
  'stage.equip.hint': 'Воздухоохладители, агрегат, трасса и их расстановка на плане',
  'stage.build': 'Стройка',
  'stage.build.short': 'Стройка',
  'stage.build.hint': 'Навес, каркас, фундамент и чертежи стройки',
  'stage.cost': 'Смета и КП',
  'stage.cost.short': 'Смета',
  'stage.cost.hint': 'Себестоимость, цена для заказчика и коммерческое предложение',

  'docs.build': 'Чертежи стройки',
  'docs.canopy': 'Чертежи навеса',
  'docs.estimate': 'Смета и цены',
  'docs.estimateHint': 'PDF · закупка и маржа',
  'docs.csv': 'Смета',
  'file.download': 'Скачать файл проекта',
  'file.downloadHint': 'Один файл: его можно переслать и открыть на другом компьютере',

  'step.back': 'Назад: {title}',
  'step.planTip': 'Размеры, кровля и место помещения',
  'step.of': 'Шаг {n} из {total}',
  'step.next': 'Далее: {title}',
};
