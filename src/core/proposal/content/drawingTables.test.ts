// The tables under schemes and plans: what they say of several equal rooms at once.
import { expect, it } from 'vitest';
import { PRICES, project, twoFreezers } from '../../../../tools/objects/proposalObjects.ts';
import { kpModelOf } from '../../project/derived.ts';
import { panelDifferences, panelSupply, suppliesTotal } from './panelDifferences.ts';
import type { KpColdChamber } from './rooms.ts';
import { schemeLead, schemeNodes } from './schemeTables.ts';
import { storageLead } from './storageFacts.ts';
import { coolerNeed } from './vocabulary.ts';

/**
 * The tests below share these two rooms, so they change spread copies and leave the originals as
 * they are.
 */
const { cold } = kpModelOf(project('Склад', twoFreezers()), PRICES);
const [first, second] = cold as [KpColdChamber, KpColdChamber];
/**
 * The pattern also matches non-breaking spaces, which would make a printed text differ from one
 * typed with ordinary spaces.
 */
const plain = (text: string) => text.replaceAll(/\s/g, ' ');

/**
 * The length is replaced in the input of the system alone; its nodes in eq are not worked out
 * again.
 */
function withRun(room: KpColdChamber, pipeLength: number): KpColdChamber {
  return { ...room, eqIn: { ...room.eqIn, pipeLength } };
}

// Lengths are compared as printed: 20 and 20.04 both read 20,0 and count as one, while 20 and 25
// are given by the longer.
it.each([
  [[20, 25], 'до 25,0 м'],
  [[20, 20.04], '20,0 м'],
])('gives pipes of %j m as "%s"', ([a, b], qty) => {
  const rooms = [withRun(first, a!), withRun(second, b!)];
  expect(schemeNodes({ rooms }).find(({ n }) => n === 18)!.qty).toBe(qty);
});

it('gives the numbers of all systems that share a scheme', () => {
  const [node, ...others] = second.eq.nodes;
  const two = { ...second, eq: { ...second.eq, nodes: [{ ...node!, qty: node!.qty + 1 }, ...others] } };
  expect(schemeNodes({ rooms: [first, two] })[0]!.qty).toBe('1–2 шт');
});

// The share is rounded up to a tenth: 9.3 / 2 = 4.65 becomes 4.7. A share of exactly 29.3 must not
// creep up to 29.4, and a single cooler keeps its 9.34 unrounded.
it.each([
  { count: 2, q0: 9.3, each: 4.7 }, // two of 4.6 kW would make 9.2
  { count: 5, q0: 146.5, each: 29.3 },
  { count: 1, q0: 9.34, each: 9.34 },
])('asks $count coolers for $q0 kW with at least $each kW each', ({ count, q0, each }) => {
  expect(coolerNeed({ count, qEach: q0 / count })).toBeCloseTo(each, 9);
});

it('lists the nodes of all systems in short, without the controller, and says whose a node is', () => {
  const [compressor, ...others] = first.eq.nodes;
  // This system lacks the compressor and node 14, and it goes first, so the rows must be merged
  // from both systems and then sorted. Node 14 is left to the other room, which its row has to
  // name; node 13 is in both and names none.
  const bare = { ...second, eq: { ...second.eq, nodes: others.filter(({ n }) => n !== 14) } };
  const rows = schemeNodes({
    rooms: [bare, { ...first, eq: { ...first.eq, nodes: [compressor!, ...others] } }],
  });
  const numbers = rows.map(({ n }) => n);
  expect(numbers).toEqual(numbers.toSorted((a, b) => a - b));
  expect(numbers).not.toContain(16);
  expect(rows.find(({ n }) => n === 14)).toMatchObject({ short: 'Манометры', rooms: 'камера 1' });
  expect(rows.find(({ n }) => n === 13)).not.toHaveProperty('rooms');
});

// The lead needs exactly one scheme that stands for more than one room; a lone system or a second
// scheme leaves it empty.
it('says above one scheme for how many systems it stands', () => {
  const lead = '3 системы одного устройства, отличия — в таблице под схемой';
  expect(schemeLead([{ rooms: [first, first, first] }])).toBe(lead);
  expect(schemeLead([{ rooms: [first] }])).toBe('');
  expect(schemeLead([{ rooms: [first, second] }, { rooms: [first] }])).toBe('');
});

// 3 × 40 + 1 × 25 = 145 t. With a single kind of room there is nothing to add up, and the text is
// empty. The cast lets the groups carry just the two fields given here.
it('adds up what several kinds of rooms hold', () => {
  const group = (count: number, tonnes: number) =>
    ({ count, layout: { capacityKg: tonnes * 1000 } }) as Parameters<typeof storageLead>[0][number];
  expect(storageLead([group(3, 40), group(1, 25)])).toBe('Вместимость склада по расстановке — 145 т');
  expect(storageLead([group(3, 40)])).toBe('');
});

function supplied(room: KpColdChamber, kwMax: number): KpColdChamber {
  return { ...room, el: { ...room.el, input: { ...room.el.input, kwMax } } };
}

// 4.26 and 3.37 print as 4,3 and 3,4, which make 7,7; the raw sum of 7.63 would print as 7,6 and
// contradict the rows above it.
it('adds up the powers as they are printed', () => {
  const rooms = [supplied(first, 4.26), supplied(second, 3.37)];
  expect(rooms.map((room) => panelSupply(room).kw)).toEqual(['4,3', '3,4']);
  expect(suppliesTotal(rooms)).toBe('7,7');
});

it('compares feeders by their places', () => {
  const { feeders } = second.el;
  const fan = feeders.findIndex(({ title }) => title.includes('ВО'));
  const thicker = feeders.map((feeder, i) =>
    i === fan ? { ...feeder, cable: { ...feeder.cable, mm2: 4 } } : feeder,
  );
  // One feeder gets a thicker cable and the last one is dropped, so exactly two places differ. The
  // dropped one must show as an empty cell in the row of the second room, without shifting the
  // others.
  const other = { ...second, el: { ...second.el, feeders: thicker.slice(0, -1) } };
  const found = panelDifferences({ rooms: [first, other], top: first, label: '' });
  const { tag, title } = feeders[fan]!;
  expect(found.feeders).toEqual([`${tag} · ${title}`, expect.stringContaining(feeders.at(-1)!.tag)]);
  expect(plain(found.rows[1]!.feeders[0]!)).toMatch(/×4$/);
  expect(found.rows[1]!.feeders[1]).toBe('');
});
