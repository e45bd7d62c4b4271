// Doors, gates and their frames to buy. Equal ones of all rooms are one line.
import type { DoorToSupply } from '../plan/doorsToSupply.ts';
import { type DoorSpec, doorKindTitle, resolveDoor } from '../room/doorTypes.ts';
import { decimalText, rounded } from '../text/numbers.ts';
import { defaultPriceOf, type EstimateLine } from './line.ts';
import { gasTightDoorPrice, gateFramePrice, gatePrice } from './materialPrices.ts';

/** One door without its number. */
type Piece = Omit<EstimateLine, 'matchKey' | 'group' | 'qty' | 'unit' | 'chamber'>;

export function doorLines(
  rooms: readonly { name: string; doors: readonly DoorToSupply[] }[],
): EstimateLine[] {
  const pieces = rooms.flatMap(({ name, doors }) =>
    doors.flatMap((door) => piecesOf(door).map((piece) => ({ piece, name }))),
  );
  return [...Map.groupBy(pieces, ({ piece }) => piece.key)].map(([key, same]) => ({
    ...same[0]!.piece,
    matchKey: key,
    group: 'doors',
    qty: same.length,
    unit: 'шт',
    chamber: [...new Set(same.map(({ name }) => name))].join(', '),
  }));
}

/** The line that sells the door. */
export function doorLineKey(door: DoorToSupply): string {
  return piecesOf(door)[0]!.key;
}

function piecesOf(door: DoorToSupply): Piece[] {
  const spec = resolveDoor(door, door.tDesign);
  if (spec.gate) return gatePieces(door, spec, spec.gate);
  return [spec.gasTight ? gasTightDoor(door, spec) : plainDoor(door, spec)];
}

function gatePieces(
  { width, height }: DoorToSupply,
  { temp, thicknessMm, heaters }: DoorSpec,
  { spec: series, drive }: NonNullable<DoorSpec['gate']>,
): Piece[] {
  const lt = temp === 'НТ';
  const gate = { series: series.id, width, height, ...(drive && { drive: drive.model }), lt };
  const opening = openingText({ width, height });
  const power =
    drive &&
    `привод ${decimalText(drive.kw)} кВт, ${drive.phases === 1 ? 230 : 400} В — питание от щита здания`;
  return [
    {
      key: `gate|${series.id}|${temp}|${drive?.model ?? 'ручн'}|${width}x${height}`,
      title:
        `Ворота секционные ${series.title}, панель ${thicknessMm} мм${lt ? ', с обогревом контура' : ''}` +
        (drive ? `, электропривод ${drive.model}` : ', ручной подъём'),
      spec: [
        `${opening}; U = ${decimalText(series.uDoor)} Вт/(м²·К), воздухопроницаемость класс ${series.airClass}`,
        ...(lt ? [`обогрев ${rounded(heaters.totalW, 0)} Вт`] : []),
        ...(power ? [power] : []),
      ].join('; '),
      gate,
      ...defaultPriceOf(gatePrice(gate)),
    },
    {
      key: `gateframe|${width}x${height}`,
      title: 'Рама проёма ворот стальная (П-образный портал)',
      spec: `${opening}; профтруба 100×100×4, анкеровка к полу, окраска`,
      ...defaultPriceOf(gateFramePrice(width, height)),
    },
  ];
}

function gasTightDoor(door: DoorToSupply, spec: DoorSpec): Piece {
  const lt = spec.temp === 'НТ';
  return {
    key: doorKey(door, spec),
    title: `Дверь холодильная ОД откатная герметичная для камер РГС, ${lt ? 'НТ с обогревом проёма' : 'СТ'}, полотно ${spec.thicknessMm} мм`,
    spec: `${openingText(door)}; газоплотное уплотнение по контуру, прижимы${lt ? `; ПЭН ${rounded(spec.heaters.totalW, 0)} Вт` : ''}`,
    thicknessMm: spec.thicknessMm,
    ...defaultPriceOf(gasTightDoorPrice(door.width, door.height, lt)),
  };
}

function plainDoor(door: DoorToSupply, spec: DoorSpec): Piece {
  const { kind, temp, thicknessMm, heaters } = spec;
  const lt = temp === 'НТ';
  const tempText = lt ? 'НТ низкотемпературная (с обогревом проёма)' : 'СТ среднетемпературная';
  const heated = `; ПЭН рамы и порога${heaters.sealW > 0 ? ', уплотнителя' : ''} ${rounded(heaters.totalW, 0)} Вт`;
  return {
    key: doorKey(door, spec),
    title: `Дверь холодильная ${kind} ${doorKindTitle(kind)}, ${tempText}, полотно ${thicknessMm} мм`,
    spec: `${openingText(door)}${lt ? heated : ''}`,
    thicknessMm,
    door: { kind, lt, areaM2: door.width * door.height },
  };
}

function doorKey({ width, height }: DoorToSupply, { temp, kind, gasTight, thicknessMm }: DoorSpec): string {
  return `door|${temp}|${kind}${gasTight ? '|ГС' : ''}|${thicknessMm}|${width}x${height}`;
}

function openingText({ width, height }: { width: number; height: number }): string {
  return `проём ${decimalText(width)}×${decimalText(height)} м`;
}
