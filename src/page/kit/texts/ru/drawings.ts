// Plans, schemes and 3D views.

export const drawings = {
  'cad.zoom.outTitle': 'Мельче (колесо мыши)',
  'cad.zoom.inTitle': 'Крупнее (колесо мыши)',
  'cad.zoom.fit': 'Показать всё',
  'cad.zoom.fitTitle': 'Показать всё (двойной щелчок колесом)',
};
