// Why the doors of each room are of this kind, and what their protection does to the heat balance.
import { PROTECTION_EFFECTIVENESS } from '../../loads/airExchange.ts';
import type { DoorProtection } from '../../records.ts';
import { doorKindTitle, doorsOf } from '../../room/doorTypes.ts';
import { fmtMetres, fmtPct, fmtSignedTemp, numFixed, sumOf } from '../../text/numbers.ts';
import { upperFirst } from '../../text/words.ts';
import type { KpContext } from './context.ts';
import { type DecisionCard, decisionCards } from './groups.ts';
import { enabledLoad, type KpColdChamber, type KpDoor } from './rooms.ts';
import { kwText, openingText, PROTECTION_TITLES } from './vocabulary.ts';
import { balanceWith } from './whatIf.ts';

/**
 * Rooms without doors are dropped first, because cardOf reads the first door of its room without
 * asking whether there is one.
 */
export function doorsCard({ cold }: KpContext): DecisionCard[] {
  const withDoors = cold.filter(({ doors }) => doors.length > 0);
  return decisionCards({ cold: withDoors }, ({ doors }) => doors.map(doorKey), cardOf);
}

/**
 * Each call builds a new array, so keys can match by content but not by identity. Size and
 * protection come from the door as entered, the rest from its result.
 */
function doorKey({ d, res }: KpDoor): unknown {
  const { kind, gasTight, temp, thicknessMm } = res;
  return [kind, gasTight, temp, thicknessMm, d.width, d.height, d.protection];
}

/**
 * The value names the different doors of the room, while the reason, the leaf and the protection
 * are told of the first door alone.
 */
function cardOf(room: KpColdChamber): DecisionCard {
  const { doors } = room;
  // The cast holds because doorsCard lets no room with an empty list through.
  const [door] = doors as [KpDoor];
  // The set prints equal doors once: two alike give the title with 2 and a single text. The filter
  // drops the empty heating text of a bare opening, which would otherwise leave a double space in
  // the reason.
  return {
    id: 'doors',
    title: doors.length > 1 ? `Двери: ${doors.length} в камере` : 'Двери',
    val: [...new Set(doors.map(doorText))].join('; '),
    why: [kindReason(door), heatingText(room, door), protectionText(door)].filter(Boolean).join(' '),
    src: 'ASHRAE Refrigeration 2022, гл. 24 (метод Gosney–Olama)',
    alt: otherProtection(room, door),
  };
}

/** The curtains themselves are not sold. */
const PLANNED_FOR: Readonly<Record<DoorProtection, string>> = {
  none: '',
  stripCurtain: ', под ПВХ-завесу',
  airCurtain: ', под воздушную завесу',
};

/** Doors of different cards differ in their leaf, if in nothing else. */
function doorText({ d, res: { kind, gate, gasTight, temp, thicknessMm } }: KpDoor): string {
  const title = gate
    ? `секционные ворота ${gate.spec.title}`
    : `${doorKindTitle(kind)}${gasTight ? ' герметичная' : ''}`;
  // A gate is named by its series and a bare opening has no leaf, so neither gets a thickness.
  const leaf =
    gate || kind === 'ПР' ? '' : `, полотно ${thicknessMm} мм${temp === 'НТ' ? ' с обогревом проёма' : ''}`;
  return `${title} ${openingText(d)}${leaf}${PLANNED_FOR[d.protection]}`;
}

/**
 * The order of the cases decides the answer: what was fixed by the kind, the gate, the gas-tight
 * seal or the engineer is told before the rules of size are tried.
 */
function kindReason({ d, res: { kind, gate, gasTight, auto, heaters } }: KpDoor): string {
  const opening = `Проём ${openingText(d)}`;
  if (kind === 'ПР') {
    return `${opening} без двери${d.byOthers ? ': дверь в него — не из нашей поставки' : ', открыт всегда'}.`;
  }
  if (gate) {
    const lift = gate.drive ? `электропривод ${gate.drive.model}` : 'ручной подъём';
    // A series that can be heated is not heated everywhere.
    const note = heaters.totalW > 0 ? gate.spec.note : gate.spec.note.replace(' и обогрев', '');
    return `${opening} — секционные ворота ${gate.spec.title} ${note}, ${lift}.`;
  }
  if (gasTight) {
    return `${opening} — герметичная откатная дверь для камеры РГС: газоплотное уплотнение по контуру, прижимы.`;
  }
  // Without an automatic kind the limits of area and width explain nothing, so they are not
  // quoted.
  if (!auto.kind) return `Конструкция двери задана инженером: ${doorKindTitle(kind)}.`;
  const area = d.width * d.height;
  // Area goes before width: 2.5 × 2 m is 5 m² and also wider than 1.4 m, yet gets the sliding
  // door. Just above the limit two decimals are printed, since 4.04 m² would otherwise read as
  // 4.0, which is not more than 4.
  if (area > 4) return `Проём ${numFixed(area, area < 4.05 ? 2 : 1)} м²: больше 4 м² ставим откатную дверь.`;
  if (d.width > 1.4) {
    return `Проём шириной ${fmtMetres(d.width)} м: шире 1,4 м ставим распашную двустворчатую дверь.`;
  }
  return `${opening}: достаточно распашной одностворчатой двери.`;
}

function heatingText({ c, doors }: KpColdChamber, { res }: KpDoor): string {
  const { kind, gate, temp, thicknessMm, uLeaf } = res;
  if (kind === 'ПР') return '';
  const room = `Камера ${fmtSignedTemp(c.input.room.tRoom)}`;
  // The heaters of all doors in the room are added up, in W, although the leaf is that of the
  // first door. Two of 150 W are passed on as 0.3 kW.
  const heaterW = sumOf(doors.map((door) => door.res.heaters.totalW));
  const heaters = kwText(heaterW / 1000, 2);
  if (gate) {
    const heating = temp === 'НТ' ? `, обогрев контура ${heaters}` : '';
    return `${room}: ворота U = ${numFixed(uLeaf, 2)} Вт/(м²·К), воздухопроницаемость класс ${gate.spec.airClass} (EN 12426)${heating}.`;
  }
  if (temp === 'СТ') return `${room}: полотно ${thicknessMm} мм без обогрева.`;
  const openings = doors.length > 1 ? 'проёмов' : 'проёма';
  return `${room}: низкотемпературное исполнение, полотно ${thicknessMm} мм, обогрев ${openings} ${heaters}.`;
}

function protectionText({ d: { protection }, res: { kind } }: KpDoor): string {
  if (protection === 'none') return 'Защиты проёма нет.';
  // The table holds fractions, hence the factor of 100; a protection that is not in it counts as
  // holding back nothing.
  const share = fmtPct((PROTECTION_EFFECTIVENESS.get(protection) ?? 0) * 100);
  // A bare opening has no moment of being open, so the condition is left out there.
  const when = kind === 'ПР' ? '' : kind === 'СВ' ? ' при открытых воротах' : ' при открытой двери';
  return `${upperFirst(PROTECTION_TITLES[protection])} задерживает ${share} притока тёплого воздуха${when}.`;
}

/** What the room would need without its curtains, or with some. */
function otherProtection(room: KpColdChamber, { d }: KpDoor): string {
  // The first door decides the direction of the comparison: from no protection to strip curtains,
  // or from any protection to none.
  const hasNone = d.protection === 'none';
  const other: DoorProtection = hasNone ? 'stripCurtain' : 'none';
  const r = balanceWith(room, (input) => {
    // All doors of the room are switched, not just the first, so the new balance answers for the
    // whole room.
    for (const door of doorsOf(input)) door.protection = other;
  });
  // A load that is absent or switched off counts as 0 kW on either side of the comparison.
  const kw = enabledLoad(room, 'infiltration')?.kw ?? 0;
  const otherKw = enabledLoad({ r }, 'infiltration')?.kw ?? 0;
  const way = wayIn(room.doors);
  // A change below half of the second decimal is treated as no change, and the sentence about
  // power is skipped.
  if (Math.abs(kw - otherKw) < 0.005) {
    return `Приток воздуха через ${way} в балансе меньше 0,01 кВт: завеса мощность не меняет.`;
  }
  const many = room.doors.length > 1;
  // The capacities are compared as printed: 9.62 and 9.64 kW both read 9.6, so the text says that
  // nothing changes instead of giving the same number twice.
  const [before, after] = [numFixed(room.r.q0, 1), numFixed(r.q0, 1)];
  const power =
    before === after ? 'мощность камеры не меняется' : `мощность камеры: с ${before} до ${after} кВт`;
  const change = hasNone
    ? `С ПВХ-${many ? 'завесами' : 'завесой'} приток через ${way} упал бы`
    : `Без ${many ? 'завес' : 'завесы'} приток через ${way} вырос бы`;
  return `${change} с ${numFixed(kw, 2)} до ${kwText(otherKw, 2)}, ${power}.`;
}

/** "через дверь", "через ворота", "через двери и ворота". */
function wayIn(doors: readonly KpDoor[]): string {
  const gates = doors.filter(({ res }) => res.kind === 'СВ').length;
  const openings = doors.filter(({ res }) => res.kind === 'ПР').length;
  // Whatever is neither a gate nor a bare opening counts as a door with a leaf. One such door and
  // two gates give "дверь и ворота"; the word for gates has no singular, so one gate reads the
  // same.
  const leaves = doors.length - gates - openings;
  return [
    leaves > 1 ? 'двери' : leaves === 1 ? 'дверь' : '',
    openings > 1 ? 'проёмы' : openings === 1 ? 'проём' : '',
    gates > 0 ? 'ворота' : '',
  ]
    .filter(Boolean)
    .join(' и ');
}
