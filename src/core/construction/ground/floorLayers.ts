// The floor of a room built on the ground, layer by layer from its surface down.
import type { BuildSettings } from '../../records.ts';
import { decimalText } from '../../text/numbers.ts';
import { usableBuild } from '../buildSettings.ts';

/** How drawings fill what lies in and under a floor. */
export type FloorHatch =
  'topping' | 'concrete' | 'film' | 'xps' | 'prep' | 'gravel' | 'sand' | 'heat' | 'soil';

export interface FloorLayer {
  name: string;
  mm: number;
  hatch: FloorHatch;
  /** The layer lies between the wall panels, which stand on the first layer that does not. */
  inside: boolean;
}

/** The layers of a floor. `floorMm`: the insulation, 0 for none. `heated`: a cable warms the ground under the room. */
export function floorLayers(build: BuildSettings, floorMm: number, heated: boolean): FloorLayer[] {
  const { slabMm, prepMm, sandMm } = usableBuild(build);
  const inMm = (mm: number) => `${decimalText(mm)} мм`;
  const layers: (FloorLayer | false)[] = [
    { name: 'Упрочняющий топпинг', mm: 3, hatch: 'topping', inside: true },
    {
      name: `Плита пола, бетон B25, армирование (или фибробетон), ${inMm(slabMm)}`,
      mm: slabMm,
      hatch: 'concrete',
      inside: true,
    },
    { name: 'Разделительный слой — плёнка ПЭ 200 мкм', mm: 1, hatch: 'film', inside: true },
    floorMm > 0 && {
      name: `Утеплитель XPS, ${inMm(floorMm)} — вплотную к утеплителю стеновых панелей`,
      mm: floorMm,
      hatch: 'xps',
      inside: true,
    },
    {
      name: 'Гидроизоляция — 2 слоя наплавляемого материала, заводится под панели',
      mm: 8,
      hatch: 'film',
      inside: false,
    },
    {
      name: heated
        ? `Подбетонка B15 с греющим кабелем (обогрев основания), ${inMm(prepMm)}`
        : `Подбетонка B15, ${inMm(prepMm)} — на ней стоят стеновые панели`,
      mm: prepMm,
      hatch: heated ? 'heat' : 'prep',
      inside: false,
    },
    {
      name: `Песок средней крупности, уплотнённый, ${inMm(sandMm)}`,
      mm: sandMm,
      hatch: 'sand',
      inside: false,
    },
  ];
  return layers.filter((layer) => layer !== false);
}

/** Depth from the floor's surface to the foot of the wall panels, m. */
export function floorInsideM(layers: readonly FloorLayer[]): number {
  return layersMm(layers, true) / 1000;
}

/** Thickness of the layers inside the walls, or of those under them. */
export function layersMm(layers: readonly FloorLayer[], inside: boolean): number {
  return layers.reduce((sum, layer) => (layer.inside === inside ? sum + layer.mm : sum), 0);
}
