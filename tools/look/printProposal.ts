// Prints every text of the proposals of made-up objects, to be read aloud by someone who sells such stores.
//   npx node tools/look/printProposal.ts                       all of them
//   npx node tools/look/printProposal.ts шок                   the object whose name holds the word
//   npx node tools/look/printProposal.ts шок decisions needs   only these parts of its record, `blocks` for the price
import { kpBlocksOf, kpModelOf } from '../../src/core/project/derived.ts';
import { num } from '../../src/core/text/numbers.ts';
import { objectsNamed } from '../objects/namedObjects.ts';
import { PRICES } from '../objects/proposalObjects.ts';

const parts = process.argv.slice(3);

/** Records of the calculation: what is said of them stands beside them. */
const NO_TEXTS = new Set([
  ...['chambers', 'existing', 'rooms', 'cold', 'served', 'top', 'layouts', 'spec'],
  ...['chamber', 'draw', 'room', 'ref', 'layout', 'groups', 'doors'],
]);

for (const [name, project] of objectsNamed(process.argv[2])) {
  console.log(`\n################ ${name}`);
  const content = { ...kpModelOf(project, PRICES), blocks: kpBlocksOf(project, PRICES) };
  for (const [part, value] of Object.entries(content)) {
    if (NO_TEXTS.has(part) || (parts.length > 0 && !parts.includes(part))) continue;
    console.log(`\n======== ${part}`);
    print(value, '');
  }
}

function print(value: unknown, indent: string): void {
  if (!isTree(value)) {
    console.log(`${indent}${lineOf(value)}`);
  } else if (Array.isArray(value)) {
    for (const item of value) print(item, indent);
  } else {
    for (const [key, field] of fieldsOf(value)) {
      if (isTree(field)) {
        console.log(`${indent}${key}:`);
        print(field, `${indent}   `);
      } else console.log(`${indent}${key}: ${lineOf(field)}`);
    }
    console.log('');
  }
}

/** What takes more than a line: lists of records or of texts, and long records. */
function isTree(value: unknown): value is object {
  if (typeof value !== 'object' || value === null) return false;
  if (Array.isArray(value)) return value.some((item) => typeof item === 'object' || typeof item === 'string');
  return fieldsOf(value).some(([, field]) => isTree(field)) || lineOf(value).length > 110;
}

function lineOf(value: unknown): string {
  if (typeof value === 'number') return num(value, 2);
  if (Array.isArray(value)) return value.map(lineOf).join(' / ');
  if (typeof value !== 'object' || value === null) return String(value ?? '—');
  return fieldsOf(value)
    .map(([key, field]) => `${key} ${lineOf(field)}`)
    .join(' | ');
}

function fieldsOf(record: object): [string, unknown][] {
  return Object.entries(record).filter(([key]) => !NO_TEXTS.has(key));
}
