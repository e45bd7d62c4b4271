// The price of the refrigeration: a block for each group of equal systems, one for the leak detectors of the machine
// room.
import type { PricedLine } from '../../estimate/cost.ts';
import { equipmentKey } from '../../estimate/line.ts';
import { NODE } from '../../refrigeration/nodeNumbers.ts';
import { fmtSignedTemp, money, num, numFixed, sumOf } from '../../text/numbers.ts';
import { lowerFirst, plural, roomInText } from '../../text/words.ts';
import { condenserText } from './facts.ts';
import { type ChamberGroup, groupChambers, groupRangeText, isOneValue } from './groups.ts';
import { type PriceBlock, type PriceRow, qtyText, saleOf } from './priceRows.ts';
import type { KpChamber, KpColdChamber } from './rooms.ts';
import { isPartSold } from './supply.ts';
import { coolerNeed, coolerTypeText, kwText } from './vocabulary.ts';

/** What a row sells. Rows without a part are called as in the estimate. */
type Part = 'unit' | 'coolers' | 'fittings' | 'coolerRoute' | 'condenserRoute' | 'installation';

/** A row of one room: equal rooms have the same ones in the same order. */
interface SystemRow {
  /**
   * When absent, groupWords takes its default branch and prints the row's title unchanged, with
   * the quantity and unit of its lines.
   */
  part?: Part;
  title: string;
  /**
   * Empty for an installation row, so code that reads the first line has to handle that part
   * separately.
   */
  lines: readonly PricedLine[];
  sale: number;
}

/**
 * The price of the refrigeration by systems. `lines` are those of the refrigeration; `startUp`, the price of its
 * installation, is shared out by theirs.
 */
export function systemBlocks(
  lines: readonly PricedLine[],
  rooms: readonly KpChamber[],
  startUp: number,
  vatFactor: number,
): PriceBlock[] {
  // Each key must be one that equipmentKey can read, since a line without an owner would throw
  // here. The map is used up below: rooms take their lines out of it, and what is left becomes the
  // leak blocks.
  const owners = Map.groupBy(lines, ({ key }) => equipmentKey(key)!.owner);
  const equipmentSale = (some: readonly PricedLine[]) =>
    saleOf(some.filter(({ group }) => group === 'equipment'));
  // The installation price is shared by equipment alone. Materials add nothing to a system's
  // weight, so a long pipe run does not raise its share.
  const total = equipmentSale(lines);
  const installation = (own: readonly PricedLine[]): SystemRow[] => {
    // With startUp 100 and equipment of 300 out of a total of 1200, the share is 100 × 300 / 1200
    // = 25. The test of the total avoids dividing by zero when no equipment has a price.
    const sale = total > 0 ? (startUp * equipmentSale(own)) / total : 0;
    // A zero share gives no row at all, so the spread at the callers adds nothing.
    return sale > 0 ? [{ part: 'installation', title: INSTALLATION, lines: [], sale }] : [];
  };

  const systems = new Map<KpColdChamber, readonly SystemRow[]>();
  for (const room of rooms) {
    const own = owners.get(room.c.id);
    // An owner passed over here keeps its lines in the map, and they then come out through
    // leakBlock.
    if (!own || !room.cooled) continue;
    systems.set(room, [...systemRows(own), ...installation(own)]);
    // Without this removal the same lines would be sold twice: in the system's block and again in
    // a leak block.
    owners.delete(room.c.id);
  }
  // The rows must be complete before grouping, because their titles and lines are part of the key.
  const groups = groupChambers([...systems.keys()], (room) => systemKey(room, systems.get(room)!));
  return [
    ...groups.map((group) =>
      groupBlock(
        group,
        group.rooms.map((room) => systems.get(room)!),
        vatFactor,
      ),
    ),
    ...[...owners].map(([owner, own]) => leakBlock(owner, own, installation(own))),
  ];
}

/**
 * Printed bare in a leak block; groupWords adds the words for one system or several.
 */
const INSTALLATION = 'Монтаж и пусконаладка';
const FITTINGS = 'Автоматика и арматура';

// ---------------------------------------------------------------- one room

function systemRows(lines: readonly PricedLine[]): SystemRow[] {
  // The order of the returned rows is fixed: unit, coolers, priced fittings, unpriced fittings,
  // materials. groupBlock matches the rows of equal rooms by index and relies on it.
  const parts = Map.groupBy(lines, partOf);
  // Makes a separate row of each line, all with the same part; a part without lines gives no rows.
  const single = (part: Part | undefined) =>
    (parts.get(part) ?? []).map((line) => rowOf([line], line.title, part));
  const all = parts.get('fittings') ?? [];
  // Priced fittings are merged into one row. An unpriced one among them would lose its mark, as
  // groupRow sets noPrice only if all lines of the row lack a price. Such lines therefore get rows
  // of their own, without a part, under their own titles.
  const fittings = all.filter(({ source }) => source !== 'none');
  const unpriced = all.filter(({ source }) => source === 'none'); // in no sum: they stand apart
  // One line to a row here too. The route wording in groupWords depends on that when it pairs
  // lines with rooms by index.
  const materials = lines.filter(({ group }) => group === 'materials');
  return [
    ...single('unit'),
    ...single('coolers'),
    ...(fittings.length > 0 ? [rowOf(fittings, FITTINGS, 'fittings')] : []),
    ...unpriced.map((line) => rowOf([line], line.title)),
    ...materials.map((line) => rowOf([line], line.title, partOf(line))),
  ];
}

/**
 * The part is left out of the object when there is none, instead of being stored as undefined.
 */
function rowOf(lines: readonly PricedLine[], title: string, part?: Part): SystemRow {
  return { title, lines, sale: saleOf(lines), ...(part && { part }) };
}

function partOf({ key, group }: PricedLine): Part | undefined {
  // The node decides first. The group matters just for the remaining nodes, where materials stay
  // without a part and anything else counts as fittings.
  switch (equipmentKey(key)!.node) {
    case NODE.unit:
      return 'unit';
    case NODE.cooler:
      return 'coolers';
    case NODE.pipes:
      return 'coolerRoute';
    case NODE.condenserLine:
      return 'condenserRoute';
    default:
      return group === 'materials' ? undefined : 'fittings';
  }
}

/** A key that is equal for equal systems: the same equipment for the same regime, told in the same rows. */
function systemKey({ c, eq, eqIn, comp, cd }: KpColdChamber, rows: readonly SystemRow[]): unknown {
  // A chosen compressor is compared by brand, model and count. Without one, the required capacity
  // is compared as printed in tenths: 12.31 and 12.34 kW agree, 12.34 and 12.36 do not. Coolers
  // follow the same pattern. Quantities are left out, so rooms that differ in pipe length can
  // still share a block; titles, units and missing prices are in, which keeps the rows of a group
  // aligned.
  return [
    comp ? [comp.brand, comp.model, comp.count] : numFixed(eq.qComp, 1),
    cd.model ? [cd.model.m.brand, cd.model.m.model] : [cd.r.type.id, numFixed(cd.qEach, 1)],
    cd.count,
    eqIn.refrigerant,
    c.input.room.tRoom,
    eq.condMarginPct,
    rows.map(({ title, lines }) => [
      title,
      lines.map((line) => [line.title, line.unit, line.source === 'none']),
    ]),
  ];
}

// ---------------------------------------------------------------- a group of equal ones

function groupBlock(
  group: ChamberGroup<KpColdChamber>,
  systems: readonly (readonly SystemRow[])[],
  vatFactor: number,
): PriceBlock {
  // The first system sets the number of rows, and index i must mean the same row in the others.
  // The row titles in systemKey ensure this.
  const rows = systems[0]!.map((_, i) =>
    groupRow(
      group,
      systems.map((system) => system[i]!),
    ),
  );
  // The block's sum comes from its rows, without vatFactor. Only the average in the note is
  // multiplied by it: 900 for 3 rooms at a factor of 1.2 reads as 360 a room.
  const sale = saleOf(rows);
  const n = group.rooms.length;
  // The room temperature can be taken from the top room because it is part of the key. The load q0
  // is not, so it is given for the whole group.
  const regime = `${fmtSignedTemp(group.top.c.input.room.tRoom)}, ${groupRangeText(group, ({ r }) => r.q0, kwText)}`;
  const each = `${n} ${plural(n, 'одинаковая система', 'одинаковые системы', 'одинаковых систем')}, по одной на камеру`;
  return {
    id: `cold-${group.rooms.map(({ c }) => c.id).join('-')}`,
    kind: 'cold',
    title: `Холодоснабжение: ${roomInText(group.label)}`,
    note: n > 1 ? `${each}: ${regime}; в среднем ${money((sale / n) * vatFactor)} за камеру` : regime,
    rows,
    sale,
  };
}

/** One row of all rooms of a group. */
function groupRow(group: ChamberGroup<KpColdChamber>, rows: readonly SystemRow[]): PriceRow {
  // The lines of all rooms in room order. The length test below matters because `every` is true
  // for an empty list, which would mark an installation row as having no price.
  const lines = rows.flatMap((row) => row.lines);
  return {
    ...groupWords(group, rows, lines),
    sale: saleOf(rows),
    ...(lines.length > 0 && lines.every(({ source }) => source === 'none') && { noPrice: true }),
  };
}

function groupWords(
  group: ChamberGroup<KpColdChamber>,
  rows: readonly SystemRow[],
  lines: readonly PricedLine[],
): Omit<PriceRow, 'sale'> {
  // Part and title are equal in all the rows, so the first speaks for them.
  const { part, title } = rows[0]!;
  const n = rows.length;
  // Undefined for an installation row; that branch must not read it.
  const [first] = lines;
  // The total over the group: 2 coolers in each of 3 rooms give 6.
  const qty = sumOf(lines.map((line) => line.qty));
  switch (part) {
    case 'unit':
      return { ...unitWords(group, first!), qty: qtyText({ qty, unit: first!.unit }) };
    case 'coolers':
      return { ...coolerWords(group.top, qty), qty: qtyText({ qty, unit: first!.unit }) };
    case 'fittings': {
      // The set names a fitting once even if several rooms have it. The quantity counts sets, one
      // to a room, since unlike items have no common sum.
      const titles = new Set(lines.map((line) => lowerFirst(line.title)));
      return { title, note: [...titles].join(', '), qty: n > 1 ? `${n} компл.` : 'компл.' };
    }
    case 'coolerRoute':
    case 'condenserRoute': {
      const routes = n > 1 ? 'Трассы' : 'Трасса';
      // The singular needs both one room and one cooler in it.
      const isOneCooler = n === 1 && group.top.cd.count === 1;
      const coolers = isOneCooler ? 'к воздухоохладителю' : 'к воздухоохладителям';
      const where = part === 'coolerRoute' ? coolers : 'агрегат — выносной конденсатор';
      // Index i is also the index of the room, as each route row holds one line. With a planned
      // route of 12.0 m, a priced length of 18.5 m means branches, while 12.04 m is within the
      // 0.05 m allowance.
      const lengths = lines.map((line) => line.qty);
      // The plan tells the way to the farthest cooler, the price has the pipes to all of them.
      const hasBranches = group.rooms.some(({ eqIn }, i) => lengths[i]! > eqIn.pipeLength + 0.05);
      const branches = part === 'coolerRoute' && hasBranches ? ' с ответвлениями' : '';
      // Three routes of 12.5 m read "3 × 12,5 м"; differing lengths are given as one total.
      const equal = n > 1 && isOneValue(lengths);
      return {
        title: `${routes} ${where}${branches}: медь в изоляции, крепёж`,
        qty: equal ? `${n} × ${numFixed(lengths[0], 1)} м` : `${numFixed(qty, 1)} м`,
      };
    }
    case 'installation':
      return { title: `${title} ${n > 1 ? 'холодильных систем' : 'холодильной системы'}` };
    default:
      return { title, qty: qtyText({ qty, unit: first!.unit }) };
  }
}

/** The words for a condensing unit: "Компрессорно-конденсаторный агрегат Bitzer 4FES-5Y, R507A". */
function unitWords(
  { top, rooms }: ChamberGroup<KpColdChamber>,
  { title }: PricedLine,
): Pick<PriceRow, 'title' | 'note'> {
  // The title is split into name, place and contents, so that the model can go between name and
  // place. Both later pieces are optional: a title without them becomes the name whole.
  const { comp, eq, eqIn, c } = top;
  // "… агрегат в агрегатной (компрессор, ресивер, …)"
  const [, name, place = '', inside] = /^(.*?)( в агрегатной)?(?: \((.*)\))?$/.exec(title)!;
  // The lead compressor is named only where there are several, as a single one leads nothing.
  const lead =
    eq.unit.digital && comp && comp.count > 1 ? ` (ведущий — цифровой ${eq.unit.digital.model})` : '';
  const model = comp ? ` ${comp.brand} ${comp.model}${lead}` : '';
  // Printed only when no compressor is chosen: the note then states the duty in place of a model.
  const duty = `холод не менее ${kwText(eq.qComp)} при кипении ${fmtSignedTemp(eq.t0)} и конденсации ${fmtSignedTemp(eq.tk)}`;
  const note = [
    ...(comp ? [] : [duty]),
    ...(isPartSold(top, NODE.condenser) ? [condenserText(rooms, c.input.climate.tOutside, true)] : []),
    ...(inside ? [`в составе: ${inside}`] : []),
  ];
  return { title: `${name}${model}${place}, ${eqIn.refrigerant}`, note: note.join('; ') };
}

function coolerWords({ cd, c }: KpColdChamber, count: number): Pick<PriceRow, 'title' | 'note'> {
  // `count` is the total of the whole group and sets the grammatical number, while `cd` describes
  // one room. For 3 coolers of 5.02 kW in a room, coolerNeed rounds 15.06 to 15.1, divides by 3
  // and rounds up to 5.1 kW each.
  const { model, r } = cd;
  const name = `Воздухоохладител${count > 1 ? 'и' : 'ь'}`;
  const heaters = r.defrost.id === 'electric' ? ' с ТЭНами оттайки' : '';
  // A named model needs no note; the required capacity is stated only where the model is still
  // open.
  if (model) return { title: `${name} ${model.m.brand} ${model.m.model}${heaters}` };
  const each = count > 1 ? 'каждый ' : '';
  return {
    title: `${name}: ${coolerTypeText(r.type, count)}${heaters}`,
    note: `${each}не менее ${kwText(coolerNeed(cd))} при ${fmtSignedTemp(c.input.room.tRoom)} и ΔT ${num(r.dt, 1)} К`,
  };
}

// ---------------------------------------------------------------- the machine room

function leakBlock(
  owner: string,
  lines: readonly PricedLine[],
  installation: readonly SystemRow[],
): PriceBlock {
  const rows = [
    ...lines.map((line): PriceRow => {
      // The text between "под " at the start and the first colon: "под R507A: …" gives "R507A". A
      // specification of another form leaves the row without a note.
      const gas = /^под ([^:]+):/.exec(line.spec)?.[1];
      return {
        title: line.title,
        ...(gas && { note: `под ${gas}, оповещатель внутри; включает аварийную вентиляцию` }),
        qty: qtyText(line),
        sale: line.sale,
        ...(line.source === 'none' && { noPrice: true }),
      };
    }),
    ...installation.map(({ title, sale }) => ({ title, sale })),
  ];
  // Reading the first line is sound because groupBy makes no empty groups.
  return {
    id: `cold-${owner}`,
    kind: 'cold',
    aux: true,
    title: `${lines[0]!.chamber ?? 'Агрегатная'}: контроль утечки хладагента`,
    rows,
    sale: saleOf(rows),
  };
}
