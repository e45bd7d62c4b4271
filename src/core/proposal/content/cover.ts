// The first page: what is offered, in a few figures and lines.
import type { PanelSpecRow } from '../../construction/panels/panelSpec.ts';
import { NODE } from '../../refrigeration/nodeNumbers.ts';
import { doorTitle } from '../../room/doorTypes.ts';
import { fillerShort } from '../../room/materials.ts';
import { dimensionsText, hasPanelRoof } from '../../room/roof.ts';
import { fmtSignedTemp, int, num, numFixed, sumAsWritten, sumOf } from '../../text/numbers.ts';
import { plural, upperFirst } from '../../text/words.ts';
import type { SoldScope } from '../soldScope.ts';
import type { KpBuildFlags } from './context.ts';
import { commonHumidity, needSum, uniformPanel } from './facts.ts';
import { goodsLine, goodsSentence, someOf } from './goods.ts';
import { groupChambers, groupInText, largestBy } from './groups.ts';
import type { KpChamber, KpColdChamber, KpDoor } from './rooms.ts';
import { isPartSold } from './supply.ts';
import {
  buildTitle,
  chambersText,
  coolersText,
  doorsOfKindText,
  doorsText,
  openingText,
  roomsText,
  unitsText,
} from './vocabulary.ts';

export interface KpCover {
  title: string;
  subtitle: string;
  lead: string;
  /** Large figures. */
  facts: { v: string; unit: string; k: string }[];
  /** What the customer gets. */
  gets: CoverLine[];
}

interface CoverLine {
  k: string;
  v: string;
  note?: string;
}

export function kpCover(
  rooms: readonly KpChamber[],
  cold: readonly KpColdChamber[],
  served: readonly KpColdChamber[],
  spec: readonly PanelSpecRow[],
  flags: KpBuildFlags,
  doors: readonly KpDoor[],
  { inPart }: Pick<SoldScope, 'inPart'>,
): KpCover {
  const envelope = envelopeOf(rooms, spec);
  const build = flags.canopy || flags.frame ? [buildLine(flags)] : [];
  const turnkey = inPart ? '' : ' под ключ';
  if (cold.length === 0) return withoutCold(rooms, envelope, build, turnkey);
  const uncooled = rooms.filter((room) => !room.cooled);
  const goods = goodsLine(cold);
  return {
    title: `${titleOf(cold, uncooled)}${turnkey}`,
    subtitle: subtitleOf(cold, uncooled),
    lead: [regionOf(cold), goodsSentence(cold)].filter(Boolean).join(' '),
    facts: [...(served.length > 0 ? [powerFact(served)] : []), ...envelope.facts],
    gets: [
      chambersLine(cold, uncooled.length),
      ...(goods ? [goods] : []),
      ...coldLine(served),
      ...envelopeLine(envelope, doors),
      ...build,
    ],
  };
}

function withoutCold(
  rooms: readonly KpChamber[],
  { area, facts, panel, roof }: Envelope,
  build: CoverLine[],
  turnkey: string,
): KpCover {
  const walls = area > 0 && (panel || roof) ? [{ k: 'Ограждения', v: wallsText(panel, roof) }] : [];
  return {
    title: `${area > 0 ? 'Помещения из сэндвич-панелей' : (build[0]?.v ?? 'Помещения')}${turnkey}`,
    subtitle: rooms.length > 0 ? `${roomsText(rooms.length)}, ${int(volumeOf(rooms))} м³` : '',
    lead: '',
    facts,
    gets: [...sizeLine(rooms), ...walls, ...build],
  };
}

function sizeLine([first, ...others]: readonly KpChamber[]): CoverLine[] {
  if (!first) return [];
  const volume = `${int(volumeOf([first, ...others]))} м³`;
  if (others.length === 0) return [{ k: 'Помещение', v: dimensionsText(first.c.input), note: volume }];
  return [{ k: 'Помещения', v: `${roomsText(1 + others.length)} общим объёмом ${volume}` }];
}

function volumeOf(rooms: readonly KpChamber[]): number {
  const each = rooms.map(({ vol }) => vol);
  return sumAsWritten(each, 0);
}

// ---------------------------------------------------------------- cooled rooms

/** What takes up most of the object names it. */
function titleOf(cold: readonly KpColdChamber[], uncooled: readonly KpChamber[]): string {
  const isOne = cold.length === 1;
  if (volumeOf(uncooled) > volumeOf(cold)) {
    return `Склад с ${isOne ? 'холодильной камерой' : 'холодильными камерами'}`;
  }
  return isOne ? 'Холодильная камера' : 'Холодильный склад';
}

function subtitleOf(cold: readonly KpColdChamber[], uncooled: readonly KpChamber[]): string {
  const chambers = coldText(cold);
  if (uncooled.length === 0) return chambers;
  const rest = `${roomsText(uncooled.length)} без холода, ${int(volumeOf(uncooled))} м³`;
  return `${cold.length === 1 ? 'Камера ' : ''}${chambers}; ${rest}`;
}

function coldText(cold: readonly KpColdChamber[]): string {
  const temperatures = cold.map(({ c }) => c.input.room.tRoom);
  const [low, high] = [Math.min(...temperatures), Math.max(...temperatures)].map(fmtSignedTemp);
  const regime = low === high ? `режим ${low}` : `режимы от ${low} до ${high}`;
  const n = cold.length;
  const [volume, ...others] = new Set(cold.map(({ vol }) => int(vol)));
  if (n === 1) return `${volume} м³, ${regime}`;
  const size = others.length === 0 ? ` по ${volume} м³` : `, ${int(volumeOf(cold))} м³`;
  return `${chambersText(n)}${size}, ${regime}`;
}

function regionOf(cold: readonly KpColdChamber[]): string {
  const region = largestBy(cold, ({ r }) => r.q0)!.c.input.climate.region.trim();
  return region && `${region}.`;
}

/** Most capacities that can still be read as a sum. */
const MOST_CAPACITIES = 4;

function powerFact(cold: readonly KpColdChamber[]): KpCover['facts'][number] {
  const n = cold.length;
  const kw = needSum(cold);
  const each = n > MOST_CAPACITIES ? '' : `: ${cold.map(({ r }) => numFixed(r.q0, 1)).join(' + ')}`;
  return {
    v: kw < 10 ? numFixed(kw, 1) : int(kw), // a small room needs its decimal
    unit: 'кВт',
    k:
      n > 1 ? `холода на ${n} ${plural(n, 'камеру', 'камеры', 'камер')}${each}` : 'требуемая мощность холода',
  };
}

function chambersLine(cold: readonly KpColdChamber[], uncooled: number): CoverLine {
  const n = cold.length;
  const rest = uncooled > 0 ? `; ещё ${roomsText(uncooled)} без холода` : '';
  const regime = `${regimesText(cold)}${rest}`;
  const [size, ...others] = groupChambers(cold, ({ c, vol }) => [dimensionsText(c.input), int(vol)]);
  if (others.length > 0) {
    return { k: 'Камеры', v: `${chambersText(n)} общим объёмом ${int(volumeOf(cold))} м³`, note: regime };
  }
  const { c, vol } = size!.top;
  const dimensions = dimensionsText(c.input);
  return n > 1
    ? { k: 'Камеры', v: `${chambersText(n)} ${dimensions}`, note: `по ${int(vol)} м³, ${regime}` }
    : { k: 'Камера', v: dimensions, note: `${int(vol)} м³, ${regime}` };
}

const MOST_REGIMES = 4;

function regimesText(cold: readonly KpColdChamber[]): string {
  const groups = groupChambers(cold, ({ c }) => c.input.room.tRoom);
  const t = ({ c }: KpColdChamber) => fmtSignedTemp(c.input.room.tRoom);
  if (groups.length > 1) {
    return `режимы: ${someOf(
      groups.map(({ rooms, top }) => `${t(top)} (${groupInText(rooms)})`),
      MOST_REGIMES,
    )}`;
  }
  const humidity = commonHumidity(cold);
  return `режим ${t(cold[0]!)}${humidity === undefined ? '' : ` и ${num(humidity)} % влажности`}`;
}

function coldLine(cold: readonly KpColdChamber[]): CoverLine[] {
  const withUnits = cold.filter((room) => isPartSold(room, NODE.unit));
  const withCoolers = cold.filter((room) => isPartSold(room, NODE.cooler));
  if (withUnits.length + withCoolers.length === 0) return [];
  const [first, ...others] = groupChambers(cold, ({ comp, cd, eqIn }) => [
    comp?.brand,
    comp?.count,
    cd.model?.m.brand,
    cd.count,
    eqIn.refrigerant,
  ]);
  const refrigerants = [...new Set(cold.map(({ eqIn }) => eqIn.refrigerant))].join(', ');
  const { comp, cd } = first!.top;
  const isForAll = (rooms: typeof cold) => rooms.length === 0 || rooms.length === cold.length;
  // Else the numbers are those of the whole object.
  const isEach = others.length === 0 && isForAll(withUnits) && isForAll(withCoolers);
  const unit = ['агрегат', comp?.brand].filter(Boolean).join(' ');
  const coolers = [coolersText(cd.count), cd.model?.m.brand].filter(Boolean).join(' ');
  const allCoolers = coolersText(sumOf(withCoolers.map((room) => room.cd.count)));
  const equipment = [
    ...(withUnits.length > 0 ? [isEach ? unit : unitsText(withUnits.length)] : []),
    ...(withCoolers.length > 0 ? [isEach ? coolers : allCoolers] : []),
  ];
  return [
    {
      k: 'Холод',
      v: cold.length > 1 ? 'Отдельная система на каждую камеру' : 'Холодильная система под режим камеры',
      note: `${equipment.join(' и ')}, ${refrigerants}`,
    },
  ];
}

// ---------------------------------------------------------------- panels, doors, construction

interface Envelope {
  /** Area to buy, m². */
  area: number;
  /** "PIR 100 мм" where all panels are the same. */
  panel: string;
  roof: string;
  facts: KpCover['facts'];
}

function envelopeOf(rooms: readonly KpChamber[], spec: readonly PanelSpecRow[]): Envelope {
  const common = uniformPanel(rooms);
  const panel = common ? `${fillerShort(common.material)} ${num(common.mm)} мм` : '';
  const area = sumOf(spec.map(({ areaM2 }) => areaM2));
  const k = `сэндвич-панелей${panel && ` ${panel}`} по раскрою`;
  return { area, panel, roof: roofText(rooms), facts: area > 0 ? [{ v: int(area), unit: 'м²', k }] : [] };
}

function roofText(rooms: readonly KpChamber[]): string {
  const kinds = new Set(rooms.flatMap(({ c }) => (hasPanelRoof(c.input) ? c.input.roof!.kind : [])));
  if (kinds.size === 0) return '';
  const kind = kinds.has('gable') ? 'двухскатная ' : 'односкатная ';
  return `${kinds.size > 1 ? '' : kind}кровля из сэндвич-панелей`;
}

function wallsText(panel: string, roof: string): string {
  return [panel ? `Панели ${panel}` : 'Сэндвич-панели', roof].filter(Boolean).join(', ');
}

/** Nothing where the customer has panels and doors himself. */
function envelopeLine({ area, panel, roof }: Envelope, doors: readonly KpDoor[]): CoverLine[] {
  const walls = area > 0 ? wallsText(panel, roof) : '';
  const v = [walls, doorsLineText(doors)].filter(Boolean).join(', ');
  if (!v) return [];
  const note = doors.length > 0 ? openingsText(doors) : area > 0 ? `${int(area)} м² по раскрою` : '';
  return [{ k: 'Ограждения', v: upperFirst(v), ...(note && { note }) }];
}

function doorsLineText(doors: readonly KpDoor[]): string {
  const [first] = doors;
  if (!first) return '';
  const n = doors.length;
  if (n === 1) return doorTitle(first.res.kind, first.res.gasTight);
  const kinds = new Set(doors.map(({ res }) => res.kind));
  if (kinds.size === 1) return doorsOfKindText(n, first.res.kind);
  return kinds.has('СВ') ? `двери и ворота (${n} шт)` : doorsText(n);
}

const MOST_SIZES = 3;

function openingsText(doors: readonly KpDoor[]): string {
  const sizes = new Set(doors.map(({ d }) => openingText(d)));
  const many = doors.length > 1;
  return `${many ? 'проёмы' : 'проём'} ${someOf([...sizes], MOST_SIZES)}`;
}

function buildLine(flags: KpBuildFlags): CoverLine {
  const { canopy, frame, wall } = flags;
  const support = wall ? ' с опорой на стену существующего здания' : '';
  const steel = frame
    ? `${canopy ? 'каркасы' : 'каркас'} под кровлю из сэндвич-панелей${support}`
    : 'каркас, кровля';
  return { k: 'Стройка', v: buildTitle(flags), note: `${steel}, фундаменты и полы: предварительный расчёт` };
}
