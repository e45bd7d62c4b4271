// The commercial proposal: its entries in the menu of documents, and the bar above its sheets.

export const proposal = {
  'docs.report': 'Технический отчёт',
  'docs.reportRoom': 'PDF · камера «{name}»',
  'docs.reportOne': 'PDF · тепловой баланс',
  'docs.kpShort': 'КП краткое',
  'docs.kpShortHint': 'PDF · для руководителя',
  'docs.kpFull': 'КП развёрнутое',
  'docs.kpFullHint': 'PDF · с расчётом и схемами',

  'kp.tab.short': 'Краткое КП',
  'kp.tab.full': 'Развёрнутое КП',
  'kp.tab.estimate': 'Смета и цены',
  'kp.style.label': 'Стиль',
  'kp.view3d': 'Ракурс 3D',
  'kp.view3d.set': ' · задан',
  'kp.xlsx': 'Excel',
  'kp.xlsx.hint': 'Помещения, цена по системам и условия — таблицей, которую можно править дальше',
  'kp.pdf': 'Скачать PDF',
  'company.missing': 'В КП нет названия и логотипа компании.',
  'set.open': 'Заполнить',
};
