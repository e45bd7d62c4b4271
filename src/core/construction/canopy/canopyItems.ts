// What is bought and built of the canopy, as the estimate prices it.
import { roundCm } from '../../plan/rects.ts';
import { decimalText } from '../../text/numbers.ts';
import type { BuildItem } from '../buildItems.ts';
import { type Footing, footingConcrete } from '../ground/footings.ts';
import type { FloorWorks } from '../ground/groundworks.ts';
import type { canopyHangers } from '../panels/hangers.ts';
import type { SteelSection } from '../steel/sections.ts';
import type { CanopyRoof } from './canopyRoof.ts';

interface CanopyParts {
  roof: CanopyRoof;
  column: SteelSection;
  steelKg: number;
  roofArea: number;
  hangers: ReturnType<typeof canopyHangers>;
  foundations: Footing[];
  works: FloorWorks;
}

export function canopyItems(parts: CanopyParts): BuildItem[] {
  const { roof, column, steelKg, roofArea, hangers, foundations, works } = parts;
  const { truss, purlin } = roof;
  const tonnes = (kg: number) => roundCm(kg / 1000);
  const common = hangers.ceilings.filter(({ contour }) => contour);
  const own = hangers.ceilings.filter(({ contour, lines }) => !contour && lines > 0);
  const items: (BuildItem | false)[] = [
    {
      key: 'build|steel',
      title: 'Металлоконструкции навеса (колонны, фермы, прогоны, связи) с изготовлением и окраской',
      spec: `${truss.top.name} / ${truss.bot.name} фермы, колонны ${column.name}, прогоны ${purlin.section.name}`,
      qty: tonnes(steelKg),
      unit: 'т',
      kind: 'supply',
      price: 'steelPerT',
    },
    {
      key: 'build|roof',
      title: 'Кровля: профлист с крепежом и доборными элементами',
      spec: 'площадь по скату',
      qty: roofArea,
      unit: 'м²',
      kind: 'supply',
      price: 'roofingPerM2',
    },
    ...works.items.filter(({ key }) => key === 'build|xps'),
    own.length > 0 && {
      key: 'build|hangers',
      title: 'Подвесы потолка из парного уголка 63×5 с балками и креплением',
      spec: own.map(({ name, hangers: count }) => `${name}: ${count} шт`).join('; '),
      qty: tonnes(hangers.kg - hangers.contourKg),
      unit: 'т',
      kind: 'supply',
      price: 'hangersPerT',
    },
    hangers.contourKg > 0 && {
      key: 'build|contourCeiling',
      title:
        'Общий потолок по контуру: спаренный уголок 2∟63×5 под нижним поясом ферм, подвесы и крепление панелей',
      spec: common.map(({ lines, hangers: count }) => `${lines} лин., ${count} подвесов`).join('; '),
      qty: tonnes(hangers.contourKg),
      unit: 'т',
      kind: 'supply',
      price: 'hangersPerT',
    },
    {
      key: 'build|steelInst',
      title: 'Монтаж металлоконструкций навеса',
      spec: '',
      qty: tonnes(steelKg + hangers.kg),
      unit: 'т',
      kind: 'work',
      price: 'steelInstallPerT',
    },
    {
      key: 'build|roofInst',
      title: 'Монтаж кровли',
      spec: '',
      qty: roofArea,
      unit: 'м²',
      kind: 'work',
      price: 'roofInstallPerM2',
    },
    {
      key: 'build|found',
      title:
        'Фундаменты стаканного типа под колонны (земляные работы, подготовка, опалубка, армирование, бетон)',
      spec: foundations
        .map(({ mark, qty, B }) => `${mark} ${qty} шт ${decimalText(B)}×${decimalText(B)} м`)
        .join('; '),
      qty: roundCm(footingConcrete(foundations)),
      unit: 'м³',
      kind: 'work',
      price: 'foundationPerM3',
    },
    ...works.items.filter(({ key }) => key !== 'build|xps'),
  ];
  return items.filter((item) => item !== false);
}
