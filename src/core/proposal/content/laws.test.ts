// What holds for the texts and prices of every proposal. More objects: OBJECTS=2000 vitest run
// src/core/proposal/content/laws
import { expect, it } from 'vitest';
import { PRICES } from '../../../../tools/objects/proposalObjects.ts';
import { randomObject } from '../../../../tools/objects/randomObjects.ts';
import { estimateOf, kpBlocksOf, kpModelOf } from '../../project/derived.ts';
import { newProjectCost } from '../../project/file/projectFile.ts';
import type { ProjectState } from '../../records.ts';
import { plural } from '../../text/words.ts';
import { saleOf } from './priceRows.ts';

const OBJECTS = Number(process.env.OBJECTS ?? 60);

/** Records of the calculation, which the texts are about. */
const NO_TEXTS = new Set([
  ...['chambers', 'existing', 'rooms', 'cold', 'served', 'top', 'layouts', 'spec'],
  ...['schemes', 'elec', 'balance'],
  ...['chamber', 'draw', 'room', 'ref', 'layout', 'groups', 'doors'],
]);

/** What shows that a value was missing or a sentence put together wrongly. */
const FAULT = /NaN|undefined|null|Infinity|∞|\[object| {2}| [,.;:)]|\( |\(\)|(?<!шт)[.,;:]{2}|^ | $/;
/** Two figures that are said to differ and read the same. */
const SAME = /([\d,]+ кВт): меньше нужных \1| с ([\d,]+) до \2 кВт/;

/** Counted words in the nominative. */
const COUNTED: readonly [one: string, few: string, many: string][] = [
  ['камера', 'камеры', 'камер'],
  ['дверь', 'двери', 'дверей'],
  ['помещение', 'помещения', 'помещений'],
  ['воздухоохладитель', 'воздухоохладителя', 'воздухоохладителей'],
  ['вентилятор', 'вентилятора', 'вентиляторов'],
  ['агрегат', 'агрегата', 'агрегатов'],
  ['проход', 'прохода', 'проходов'],
  ['партия', 'партии', 'партий'],
  ['место', 'места', 'мест'],
];

it(`writes no broken sentence about ${OBJECTS} objects, and its price blocks add up`, () => {
  for (let seed = 1; seed <= OBJECTS; seed++) {
    const project = inPart(seed);
    const blocks = kpBlocksOf(project, PRICES);
    expect(saleOf(blocks), `object ${seed}`).toBeCloseTo(estimateOf(project, PRICES).res.saleNet, 3);
    const content = { ...kpModelOf(project, PRICES), blocks };
    for (const text of textsOf(content)) {
      expect(text, `object ${seed}`).not.toMatch(FAULT);
      expect(text, `object ${seed}`).not.toMatch(SAME);
      for (const [count, word] of countedIn(text))
        expect(`${count} ${word}: ${text}`).toBe(`${count} ${formOf(count, word)}: ${text}`);
    }
  }
});

/** An object; of some the customer has the panels, the doors or the equipment himself. */
function inPart(seed: number): ProjectState {
  const object = randomObject(seed);
  const gone = [undefined, 'panels', 'doors', 'equipment'][seed % 4];
  const hidden = estimateOf(object, PRICES).bom.filter(({ group }) => group === gone);
  const { kp, ...cost } = object.cost ?? newProjectCost();
  return { ...object, cost: { ...cost, kp: { ...kp, hidden: hidden.map(({ key }) => key) } } };
}

function* textsOf(value: unknown): Generator<string> {
  if (typeof value === 'string') yield value;
  else if (typeof value === 'number') yield String(value);
  else if (typeof value === 'object' && value !== null) {
    for (const [key, field] of Object.entries(value)) if (!NO_TEXTS.has(key)) yield* textsOf(field);
  }
}

/** Whole numbers with the word behind them; after a preposition the word stands in another case. */
function countedIn(text: string): [count: number, word: string][] {
  const found = text.matchAll(
    /(?<![\d,–] ?|(?:из|до|от|на|для|у|камеры|камера|камерой) )(\d+) ([а-я]+)(?![а-я])/gi,
  );
  return [...found].map(([, count, word]) => [Number(count), word!]);
}

function formOf(count: number, word: string): string {
  const forms = COUNTED.find((one) => one.includes(word));
  return forms ? plural(count, ...forms) : word;
}
