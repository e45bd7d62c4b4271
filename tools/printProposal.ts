// Prints every text of the proposals of six made-up objects, to be read aloud by someone who sells such stores.
//   node tools/printProposal.ts                       all of them
//   node tools/printProposal.ts шок                   the object whose name holds the word
//   node tools/printProposal.ts шок decisions needs   only these parts of its record, `blocks` for the price
import { kpBlocksOf, kpModelOf } from '../src/core/project/derived.ts';
import { proposalObjects } from './proposalObjects.ts';

const [word = '', ...parts] = process.argv.slice(2);
const prices = { book: { suppliers: [], items: [] }, memory: {}, now: new Date() };

/** Records of the calculation: what is said of them stands beside them. */
const NO_TEXTS = new Set([
  ...['chambers', 'existing', 'rooms', 'cold', 'top', 'layouts', 'spec'],
  ...['chamber', 'draw', 'room', 'ref', 'layout', 'groups', 'doors'],
]);

for (const [name, project] of Object.entries(proposalObjects())) {
  if (!name.includes(word)) continue;
  console.log(`\n################ ${name}`);
  const content = { ...kpModelOf(project, prices), blocks: kpBlocksOf(project, prices) };
  for (const [part, value] of Object.entries(content)) {
    if (NO_TEXTS.has(part) || (parts.length > 0 && !parts.includes(part))) continue;
    console.log(`\n======== ${part}`);
    print(value, '');
  }
}

function print(value: unknown, indent: string): void {
  if (typeof value !== 'object' || value === null) {
    console.log(`${indent}${value}`);
    return;
  }
  if (Array.isArray(value)) {
    const isRow = value.length > 0 && value.every((item) => typeof item !== 'object');
    if (isRow && value.length === 2) console.log(`${indent}${value.join(': ')}`);
    else for (const item of value) print(item, indent);
    return;
  }
  const fields = Object.entries(value).filter(([key]) => !NO_TEXTS.has(key));
  const isFlat = fields.every(([, field]) => typeof field !== 'object');
  const length = fields.reduce((sum, [, field]) => sum + String(field).length, 0);
  if (isFlat && length < 90) {
    console.log(`${indent}${fields.map(([key, field]) => `${key} ${field}`).join(' | ')}`);
    return;
  }
  for (const [key, field] of fields) {
    if (typeof field === 'object') {
      console.log(`${indent}${key}:`);
      print(field, `${indent}   `);
    } else console.log(`${indent}${key}: ${field}`);
  }
  console.log('');
}
