import { floorInsideM, floorLayers, layersMm } from '../../../../core/construction/ground/floorLayers.ts';
import { decimalText, sumOf } from '../../../../core/text/numbers.ts';
import { DimLine } from '../../sheet/DimLine.tsx';
import { Leaders } from '../../sheet/Leaders.tsx';
import { LevelMark } from '../../sheet/LevelMark.tsx';
import { levelBox } from '../../sheet/levels.ts';
import { NotesBlock } from '../../sheet/NotesBlock.tsx';
import { INK, LINE_WEIGHTS, TEXT_SIZES } from '../../sheet/paper.ts';
import { SheetText } from '../../sheet/SheetText.tsx';
import { mmText, pickScale } from '../../sheet/scale.ts';
import { HANGER_INK } from '../colours.ts';
import { Block, FloorCut, type SectionPlace } from '../section.tsx';
import type { CanopyView } from './canopyView.ts';
import { BreakLine } from './FootingNode.tsx';

/** Where the outer face of the panel and the list of layers stand. */
const PANEL_X = 205;
const KEY_X = 304;
/** How far floor and blinding are drawn, mm. */
const FLOOR_MM = 56;
const BEYOND_MM = 8;
/** Height of the panel drawn above the floor. */
const PANEL_M = 0.35;

/** Node 2: a wall panel on the blinding, and the layers of the floor. */
export function FloorNode({ view }: { view: CanopyView }) {
  const { chambers } = view.canopy.design;
  const { floorMm, heated, wallMm } = chambers.find((room) => room.heated) ?? chambers[0]!;
  const layers = floorLayers(view.build, floorMm, heated);
  const insideM = floorInsideM(layers);
  const depthM = (layersMm(layers, true) + layersMm(layers, false)) / 1000;
  const scale = Math.max(5, pickScale(depthM + PANEL_M, 75));
  const perM = 1000 / scale;
  const place: SectionPlace = {
    scale,
    perM,
    x: (across) => PANEL_X + across * perM,
    y: (z) => 40 + PANEL_M * perM - z * perM,
  };
  const { x, y } = place;
  const wall = wallMm / 1000;
  const floorTo = wall + FLOOR_MM / perM;
  const from = -BEYOND_MM / perM;
  const soil = 3 / perM;
  const panel = { place, from: 0, to: wall, bottom: -insideM, top: PANEL_M };
  const skin = 0.6 / perM;
  const levels = [
    { x: x(floorTo) - 22, z: 0, note: 'чистый пол', side: 'right' as const },
    { x: x(from) - 4, z: -insideM, note: 'низ панели', side: 'left' as const },
  ];
  const xps = levelOf(layers, 'xps');
  const rows = layers.map((layer, i) => {
    const top = -sumOf(layers.slice(0, i).map(({ mm }) => mm)) / 1000;
    return { name: `${i + 1}. ${layer.name}`, y: y(top - layer.mm / 2000) };
  });
  return (
    <>
      <SheetText x={292} y={16} size={TEXT_SIZES.m} anchor="middle">
        {`Узел 2. Стеновая панель на подбетонке, пол камеры М 1:${scale}`}
      </SheetText>
      <Block place={place} from={from} to={floorTo} top={-depthM} bottom={-depthM - soil} hatch="h-soil" />
      <FloorCut
        place={place}
        layers={layers}
        inside={[wall, floorTo]}
        under={[from, floorTo]}
        stripped={-depthM}
      />
      <Block {...panel} fill="#fdf3d8" />
      <Block {...panel} hatch="h-xps" />
      <Block {...panel} to={skin} fill={INK} />
      <Block {...panel} from={wall - skin} fill={INK} />
      <BreakLine x={x(wall / 2)} y={y(PANEL_M)} half={(wall / 2) * perM + 2} />
      {/* A flashing over the foot of the panel. */}
      <path
        d={`M${x(0) - 0.6} ${y(-insideM + 0.1)}V${y(-insideM) - 1}l-3 1.4`}
        fill="none"
        stroke={INK}
        strokeWidth={LINE_WEIGHTS.main}
      />
      {xps !== undefined && (
        <path
          d={`M${x(wall)} ${y(xps.top)}V${y(xps.bottom)}`}
          stroke={HANGER_INK}
          strokeWidth={LINE_WEIGHTS.bold}
          strokeDasharray="1.2 .8"
        />
      )}
      <DimLine x1={x(0)} y1={y(PANEL_M)} x2={x(wall)} y2={y(PANEL_M)} off={-5} text={mmText(wall)} />
      {levels.map(({ x: at, ...level }) => (
        <LevelMark key={level.note} {...level} x={at} y={y(level.z)} />
      ))}
      <Leaders
        leaders={[
          {
            x: x(wall * 0.6),
            y: y(PANEL_M * 0.75),
            lines: [`Стеновая панель ${decimalText(wallMm)} мм`, 'на подбетонке по гидроизоляции'],
          },
          ...(xps
            ? [
                {
                  x: x(wall),
                  y: y(0.6 * xps.top + 0.4 * xps.bottom),
                  lines: ['Утеплитель панели примыкает', 'к XPS пола — без мостика холода'],
                },
              ]
            : []),
          { x: x(0) - 2, y: y(-insideM) - 0.5, lines: ['Цокольный нащельник,', 'герметик'] },
        ]}
        taken={levels.map((level) => levelBox(level, level.x, y(level.z), level.side))}
        solid={[
          { x: x(from), y: y(0), w: (floorTo - from) * perM, h: (depthM + soil) * perM },
          { x: x(0), y: y(PANEL_M) - 12, w: wall * perM, h: 80 },
        ]}
        inside={{ x: 150, y: 20, w: KEY_X - 150, h: 130 }}
      />
      <LayerKey rows={rows} from={x(floorTo)} />
      <DimLine x1={x(floorTo)} y1={y(-insideM)} x2={x(floorTo)} y2={y(0)} off={5} text={mmText(insideM)} />
    </>
  );
}

function levelOf(layers: ReturnType<typeof floorLayers>, hatch: string) {
  const i = layers.findIndex((layer) => layer.hatch === hatch);
  if (i === -1) return undefined;
  const top = -sumOf(layers.slice(0, i).map(({ mm }) => mm)) / 1000;
  return { top, bottom: top - layers[i]!.mm / 1000 };
}

/** The layers by name, each with a line to where it lies. */
function LayerKey({ rows, from }: { rows: readonly { name: string; y: number }[]; from: number }) {
  const first = 40;
  return (
    <>
      <path
        d={rows
          .map(({ y }, i) => `M${from - 3} ${y}H${from + 14}L${KEY_X - 2} ${first + 5 * i - 0.8}h1.5`)
          .join('')}
        fill="none"
        stroke={INK}
        strokeWidth={LINE_WEIGHTS.thin}
      />
      {rows.map(({ name, y }, i) => (
        <g key={name}>
          <circle cx={from - 3} cy={y} r={0.4} fill={INK} />
          <SheetText x={KEY_X} y={first + 5 * i} size={2.3} width={413 - KEY_X}>
            {name}
          </SheetText>
        </g>
      ))}
      <NotesBlock
        x={KEY_X}
        y={first + 5 * rows.length + 3}
        w={413 - KEY_X}
        lines={[
          'Порядок устройства снизу вверх: грунт, песок, подбетонка, гидроизоляция, стеновые панели, XPS, плёнка, плита с топпингом.',
        ]}
      />
    </>
  );
}
