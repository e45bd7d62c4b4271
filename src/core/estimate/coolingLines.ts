// What the refrigeration of a room needs, line by line, and the leak detectors of the machine room. Prices that a user
// has chosen are remembered under these titles and texts.
import { memoByRef } from '../memo.ts';
import type { Refrigerant } from '../records.ts';
import { detectorPrice } from '../refrigeration/detectorPrices.ts';
import {
  chargeText,
  detectorSpec,
  LEAK_NORM,
  limitText,
  type MachineRoomLeak,
} from '../refrigeration/leakDetection.ts';
import { NODE } from '../refrigeration/nodeNumbers.ts';
import type { CopperTube } from '../refrigeration/pipes.ts';
import { leakGas } from '../refrigeration/refrigerants.ts';
import type { SystemNode } from '../refrigeration/systemNodes.ts';
import { withoutConverter } from '../refrigeration/unit/unitConfig.ts';
import { decimalText, rounded, roundTo, roundUp, sumOf } from '../text/numbers.ts';
import { defaultPriceOf, type EstimateLine, equipmentKey, equipmentLineKey } from './line.ts';
import {
  type CableLength,
  cablePrice,
  lightingPrice,
  needsFrostLight,
  refrigerantPrice,
} from './materialPrices.ts';
import { SYSTEM_PARTS } from './systemParts.ts';

/** The room that lines are for. */
export interface RoomOfLines {
  id: string;
  name: string;
  tRoom: number;
}

/** The refrigeration of a room as far as it is bought. */
export interface RoomCooling {
  nodes: readonly SystemNode[];
  /** Metres of pipe to the farthest cooler, in all, and to single coolers. */
  pipeLength: number;
  pipeTotalM?: number;
  pipeBranchM?: number;
  /** The unit stands under a hood against its noise. */
  hasHood?: boolean;
  refrigerant: { id: Refrigerant; kg: number; byPassport: boolean };
  /** Cables of the control panel. */
  cables: readonly CableLength[];
  lightingW: number;
}

/** An edit leaves the lines of most rooms as they are. */
export const coolingLines = memoByRef(
  (cooling: RoomCooling, id: string, name: string, tRoom: number): EstimateLine[] => {
    const room = { id, name, tRoom };
    const remoteLineM = cooling.nodes.find(({ n }) => n === NODE.condenser)?.remoteLineM;
    const isRemote = remoteLineM !== undefined;
    const tubes = cooling.nodes.find(({ n }) => n === NODE.pipes)?.tubes;
    return [
      ...cooling.nodes.map((node) =>
        node.n === NODE.pipes ? routeLine(room, node, cooling) : nodeLine(room, node, isRemote),
      ),
      ...(cooling.hasHood
        ? [
            {
              ...keysOf(id, NODE.acousticHood, 'Шумозащитный кожух агрегата'),
              group: 'equipment' as const,
              title: 'Шумозащитный кожух агрегата',
              spec: 'по размерам агрегата, с проёмами под воздух конденсатора',
              qty: 1,
              unit: 'шт',
              chamber: name,
            },
          ]
        : []),
      ...(isRemote
        ? [
            {
              ...keysOf(id, NODE.condenserLine, 'Трасса агрегат — конденсатор'),
              group: 'materials' as const,
              title: 'Трасса агрегат — выносной конденсатор: медь, крепёж',
              spec: 'нагнетание и жидкостная линия',
              qty: remoteLineM,
              unit: 'м трассы',
              chamber: name,
              ...(tubes && { tubes, size: sizeText([tubes.main.discharge, tubes.main.liquid]) }),
            },
          ]
        : []),
      ...chamberMaterialLines(room, cooling),
    ];
  },
);

function keysOf(owner: string, n: number | string, position: string): Pick<EstimateLine, 'key' | 'matchKey'> {
  return { key: equipmentLineKey(owner, n), matchKey: `eq|${position}` };
}

function nodeKeys(id: string, { n, title, spec, knownAs = spec }: SystemNode) {
  return keysOf(id, n, SYSTEM_PARTS[n]?.knownBySpec ? `${title}|${knownAs}` : title);
}

function nodeLine({ id, name }: RoomOfLines, node: SystemNode, isRemote: boolean): EstimateLine {
  const { n, title, qty, spec, model, carrying, cooler, condenser, digital, leak } = node;
  const { inUnit, hasSizes } = SYSTEM_PARTS[n] ?? {};
  const isUnit = n === NODE.unit;
  return {
    ...nodeKeys(id, node),
    ...(hasSizes && { size: spec, coversSizes: true }),
    group: 'equipment',
    title: isUnit ? unitTitle(node, isRemote) : title,
    spec,
    ...(model && { model }),
    qty: isUnit ? 1 : qty,
    unit: 'шт',
    chamber: name,
    ...(inUnit && !(n === NODE.condenser && isRemote) && { inUnit }),
    ...(isRemote && (isUnit || n === NODE.condenser) && { remoteCondenser: true }),
    ...(carrying !== undefined && { carrying }),
    ...(cooler && { cooler }),
    ...(condenser && { condenser }),
    ...(digital && { digital }),
    ...(leak && {
      size: leak.gas === 'propane' ? 'датчик пропана' : 'датчик фреонов',
      ...defaultPriceOf(detectorPrice(leak.gas)),
    }),
  };
}

const WITH_CONDENSER = '; конденсатор выносной';

/** The line of a unit without the parts beside it that were taken out of the price; other lines as they are. */
export function asSold(line: EstimateLine, taken: ReadonlySet<string>): EstimateLine {
  const { owner = '', node } = equipmentKey(line.key) ?? {};
  if (node !== NODE.unit) return line;
  const isTaken = (part: number) => taken.has(equipmentLineKey(owner, part));
  const title = isTaken(NODE.frequencyConverter) ? withoutConverter(line.title) : line.title;
  return { ...line, title: isTaken(NODE.condenser) ? title.replace(WITH_CONDENSER, '') : title };
}

function unitTitle({ title, unitTitle }: SystemNode, isRemote: boolean): string {
  const parts = isRemote
    ? `ресивер, автоматика защиты${WITH_CONDENSER}`
    : 'конденсатор, ресивер, автоматика защиты';
  return `${unitTitle ?? 'Компрессорно-конденсаторный агрегат'} (${title.toLowerCase()}, ${parts})`;
}

function routeLine(
  { id, name }: RoomOfLines,
  node: SystemNode,
  { nodes, pipeLength, pipeTotalM = 0, pipeBranchM = 0 }: RoomCooling,
): EstimateLine {
  const { tubes } = node;
  const coolers = nodes.find(({ n }) => n === NODE.cooler)?.qty ?? 0;
  return {
    ...nodeKeys(id, node),
    group: 'materials',
    title: 'Трасса: медь, изоляция, крепёж',
    spec: node.spec,
    qty: Math.max(pipeLength, pipeTotalM),
    unit: 'м трассы',
    chamber: name,
    ...(pipeBranchM > 0 && coolers > 1 && { route: { branchM: pipeBranchM, coolers } }),
    ...(tubes && { tubes, size: sizeText([tubes.main.suction, tubes.main.liquid]) }),
  };
}

/** A metre of route is known by its title alone, although thicker tubes cost several times as much. */
function sizeText(tubes: readonly CopperTube[]): string {
  return `трубы ${tubes.map(({ label }) => label).join(' и ')}`;
}

/** Lines for refrigerant, cables of the control panel and light fixtures. */
function chamberMaterialLines({ id, name, tRoom }: RoomOfLines, cooling: RoomCooling): EstimateLine[] {
  const { refrigerant, lightingW } = cooling;
  const cables = cooling.cables.filter(({ m }) => m > 0);
  const common = { group: 'materials', chamber: name } as const;
  const lines: EstimateLine[] = [];
  if (refrigerant.kg > 0) {
    const basis = refrigerant.byPassport
      ? ' по паспорту агрегата'
      : ' — оценка: трасса, ВО, конденсатор, ресивер';
    lines.push({
      ...keysOf(id, NODE.refrigerant, `Хладагент ${refrigerant.id}`),
      ...common,
      title: `Хладагент ${refrigerant.id}`,
      spec: `заправка системы ${decimalText(refrigerant.kg)} кг${basis}`,
      qty: roundUp(refrigerant.kg, 1),
      unit: 'кг',
      ...defaultPriceOf(refrigerantPrice(refrigerant.id)),
    });
  }
  if (cables.length > 0) {
    const spec = cableText(cables);
    lines.push({
      ...keysOf(id, NODE.panelCables, `Кабели щита|${spec}`),
      ...common,
      title: 'Кабели щита: силовые и контрольные',
      spec,
      qty: roundTo(lengthOf(cables), 1),
      unit: 'м',
      ...defaultPriceOf(cablePrice(cables)),
    });
  }
  if (lightingW > 0) {
    const { qty, spec, ...light } = lightingPrice(lightingW, tRoom);
    lines.push({
      ...keysOf(id, NODE.lighting, `Светильник камеры|${needsFrostLight(tRoom) ? 'НТ' : 'СТ'}`),
      ...common,
      title: 'Светильники камеры',
      spec,
      qty,
      unit: 'шт',
      ...defaultPriceOf(light),
    });
  }
  return lines;
}

/** The cables as a text, each section once: "ВВГнг(А)-LS 5×4 — 30 м, …". */
function cableText(cables: readonly CableLength[]): string {
  const sections = Map.groupBy(cables, ({ mark, cores, mm2 }) => `${mark} ${cores}×${decimalText(mm2)}`);
  return [...sections].map(([section, same]) => `${section} — ${rounded(lengthOf(same), 0)} м`).join(', ');
}

function lengthOf(cables: readonly CableLength[]): number {
  return sumOf(cables.map(({ m }) => m));
}

// ---------------------------------------------------------------- the machine room

/** Lines for the leak detectors of the machine room by gas, and for one alarm at its entrance. */
export function machineRoomLeakLines(check: MachineRoomLeak | undefined): EstimateLine[] {
  if (!check || check.detectors.length === 0) return [];
  const { id, name, detectors } = check;
  const common = { group: 'equipment', unit: 'шт', chamber: name } as const;
  const title = 'Датчик утечки хладагента в агрегатной';
  return [
    ...detectors.map(({ refrigerant, count, worst }, i): EstimateLine => {
      const gas = leakGas(refrigerant);
      const charge = `${worst.name}: ${chargeText(worst.check, ' агрегатной')} — ${limitText(worst.check)}`;
      return {
        ...keysOf(id, i === 0 ? NODE.leakDetector : `${NODE.leakDetector}.${i}`, `${title}|${gas}`),
        ...common,
        title,
        spec: `${detectorSpec(refrigerant, { machine: true })}; ${charge} (${LEAK_NORM}, п. 9.1)`,
        qty: count,
        ...defaultPriceOf(detectorPrice(gas)),
      };
    }),
    {
      ...keysOf(id, NODE.leakAlarm, 'Оповещатель утечки у входа в агрегатную'),
      ...common,
      title: 'Оповещатель светозвуковой у входа в агрегатную',
      spec: `тревога снаружи (${LEAK_NORM}, п. 8.3): 24 В, от датчиков утечки`,
      qty: 1,
      ...defaultPriceOf(detectorPrice('alarm')),
    },
  ];
}
