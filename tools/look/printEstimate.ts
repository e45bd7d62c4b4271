// Prints the estimates of made-up objects to be read line by line: what is bought, why it costs what it costs, the works
// and the sums.
//   npx node tools/look/printEstimate.ts            all objects
//   npx node tools/look/printEstimate.ts Мясо       those whose name holds the word
import { GROUP_TITLES } from '../../src/core/estimate/cost.ts';
import { estimateOf } from '../../src/core/project/derived.ts';
import type { EstimateGroup } from '../../src/core/records.ts';
import { money, num } from '../../src/core/text/numbers.ts';
import { objectsNamed } from '../objects/namedObjects.ts';
import { PRICES } from '../objects/proposalObjects.ts';

for (const [name, project] of objectsNamed(process.argv[2])) {
  console.log(`\n################ ${name}`);
  print(estimateOf(project, PRICES));
}

function print({ res, remarks }: ReturnType<typeof estimateOf>): void {
  for (const [group, title] of Object.entries(GROUP_TITLES)) {
    const id = group as EstimateGroup;
    console.log(
      `\n=== ${title}: закупка ${money(res.costByGroup[id])}, заказчику ${money(res.saleByGroup[id])}`,
    );
    for (const line of res.lines.filter((one) => one.group === group)) {
      const { qty, unit, unitCost, cost, source, chamber, spec, priceStatus = '', priceNote = '' } = line;
      console.log(`\n${line.title}${chamber ? ` · ${chamber}` : ''}\n   ${spec}`);
      console.log(
        `   ${num(qty, 2)} ${unit} × ${money(unitCost)} = ${money(cost)}   [${source} ${priceStatus}]`,
      );
      if (priceNote) console.log(`   ${priceNote}`);
    }
  }
  console.log('\n=== Работы');
  for (const { title, sale, note } of res.works) console.log(`\n${title}: ${money(sale)}\n   ${note}`);
  console.log(
    `\nСебестоимость ${money(res.costTotal)}, заказчику ${money(res.saleNet)}, с НДС ${money(res.saleGross)}, маржа ${num(res.marginPct, 1)} %`,
  );
  for (const { title, chamber } of res.missing) console.log(`Нет цены: ${title} · ${chamber}`);
  for (const { text } of remarks) console.log(`⚠ ${text}`);
}
