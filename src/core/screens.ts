// The screens of the editor, by what they are about. Here, because every remark belongs to one.

export const SCREEN_TITLES = {
  rooms: 'Помещения',
  project: 'Свойства объекта',
  product: 'Продукт и режим',
  storage: 'Складирование',
  walls: 'Ограждения и двери',
  ops: 'Эксплуатация',
  coolers: 'Воздухоохладители',
  equipment: 'Агрегат и трасса',
  plan: 'План склада',
  panels: 'Панели',
  build: 'Навес и стройка',
  cost: 'Стоимость и КП',
};
export type ScreenId = keyof typeof SCREEN_TITLES;
