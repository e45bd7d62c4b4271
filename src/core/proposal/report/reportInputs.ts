// What a calculation started from: the room, its climate, its goods and its doors.
import { batchesADayText } from '../../loads/freezing.ts';
import type { ChamberInput, Door, ProductLoad, SharedDoor } from '../../records.ts';
import { doorsOf } from '../../room/doorTypes.ts';
import { heldKg } from '../../room/purpose.ts';
import { dimensionsText, hasPanelRoof, roofText, roomVolume } from '../../room/roof.ts';
import { WALL_LETTERS } from '../../room/surfaces.ts';
import { decimalText, num, numDisplay, numFixed } from '../../text/numbers.ts';
import { MODE_NAMES, openingText, PROTECTION_TITLES } from '../content/vocabulary.ts';

export interface ReportRow {
  title: string;
  text: string;
}

export function reportInputs(input: ChamberInput): ReportRow[] {
  const { room, climate, sun, runHours, safetyFactor, products } = input;
  const isPitched = hasPanelRoof(input);
  return [
    {
      title: 'Камера',
      text: `${dimensionsText(input)}${isPitched ? ' (высота внизу…вверху)' : ''}, объём ${numFixed(roomVolume(input), 1)} м³`,
    },
    ...(isPitched
      ? [
          {
            title: 'Кровля',
            text: `Из кровельных сэндвич-панелей по каркасу внутри: ${roofText(input)}`,
          },
        ]
      : []),
    { title: 'Режим в камере', text: airText(room.tRoom, room.rhRoom) },
    {
      title: 'Климат',
      text: `${climate.region}: ${airText(climate.tOutside, climate.rhOutside)}${sun.enabled ? ', с учётом солнечной радиации' : ''}`,
    },
    {
      title: 'Работа оборудования',
      text: `${decimalText(runHours)} ч/сут, коэффициент запаса ${num(safetyFactor, 2)}`,
    },
    ...products.map((product, i) => ({
      title: products.length > 1 ? `Продукт ${i + 1}` : 'Продукт',
      text: productText(product, input),
    })),
    ...doorRows(input),
  ];
}

function airText(celsius: number, humidity: number): string {
  return `${numDisplay(celsius, 1)} °C, φ ${numFixed(humidity, 0)} %`;
}

function productText(product: ProductLoad, input: ChamberInput): string {
  const { mode } = input;
  const { name, mass, processHours = 24, tIn, tOut } = product;
  const { cpAbove, cpBelow, latent, tFreeze } = product;
  const kg = numFixed(mass, 0);
  const inflow =
    mode === 'storage'
      ? `поступление ${kg} кг/сут`
      : `партия ${kg} кг за ${decimalText(processHours)} ч, ${batchesADayText(product, input)}`;
  const way = mode === 'freezing' ? 'шоковая заморозка' : MODE_NAMES[mode];
  return [
    `${name}, ${way}: ${inflow}, от ${numDisplay(tIn, 1)} до ${numDisplay(tOut, 1)} °C; на хранении ${numFixed(heldKg(input, product), 0)} кг.`,
    `cp ${decimalText(cpAbove)}/${decimalText(cpBelow)} кДж/(кг·К), L ${decimalText(latent)} кДж/кг, tзам ${decimalText(tFreeze).replace('-', '−')} °C.`,
  ].join(' ');
}

// ---------------------------------------------------------------- doors

function doorRows(input: ChamberInput): ReportRow[] {
  const own = doorsOf(input);
  const shared = input.sharedDoors ?? [];
  const through = shared.length > 0 ? ' — проход через проёмы соседних камер' : '';
  return [
    ...(own.length === 0 ? [{ title: 'Двери', text: `своих нет${through}` }] : []),
    ...own.map((door, i) => ({
      title: own.length > 1 ? `Дверь ${i + 1}` : 'Дверь',
      text: `${placeText(door)}, ${passesText(door)}, ${protectionText(door)}`,
    })),
    ...shared.map((door) => ({
      title: door.via === 'building' ? 'Проём сквозь стену здания' : 'Проём в общей стене',
      text: `${placeText(door)}: ${neighbourText(door)}, ${passesText(door)}; в смете — у той камеры`,
    })),
  ];
}

function placeText(door: Door): string {
  return `${openingText(door)} на стене ${WALL_LETTERS[door.wall ?? 'wallA']}`;
}

function passesText({ passesPerDay, secondsPerPass, openMinutesPerDay }: Door): string {
  const open = openMinutesPerDay > 0 ? `, открыта ещё ${decimalText(openMinutesPerDay)} мин/сут` : '';
  return `${decimalText(passesPerDay)} проходов/сут по ${decimalText(secondsPerPass)} с${open}`;
}

function protectionText({ protection }: Door): string {
  return protection === 'none' ? 'без защиты' : PROTECTION_TITLES[protection];
}

function neighbourText({ fromIndex, fromName, tBeyond }: SharedDoor): string {
  return `дверь ${fromIndex + 1} камеры «${fromName}» (${numDisplay(tBeyond, 1)} °C)`;
}
