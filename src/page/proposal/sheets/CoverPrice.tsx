import { DEFAULT_COST_SETTINGS } from '../../../core/estimate/cost.ts';
import { vatWords } from '../../../core/estimate/vat.ts';
import { estimateOf, kpBlocksOf } from '../../../core/project/derived.ts';
import { priceParts } from '../../../core/proposal/content/coverPrice.ts';
import { kpWarranty } from '../../../core/proposal/kpDefaults.ts';
import { fmtPct, int, money, sumOf, wholePercentages } from '../../../core/text/numbers.ts';
import { currencySign } from '../../../core/text/region.ts';
import { typographyRu } from '../../../core/text/typography.ts';
import { useProposal } from '../proposalInHand.ts';
import { type CoverFact, termFacts } from './coverFigures.ts';
import type { SheetProps } from './sheetDoc.ts';

/** What it costs, always with VAT, what that is made of, and the object in large figures. */
export function CoverPrice({ m }: Pick<SheetProps, 'm'>) {
  const { project, prices, kp, until } = useProposal();
  const { vatPct } = project.cost?.settings ?? DEFAULT_COST_SETTINGS;
  const { saleGross, vat } = estimateOf(project, prices).res;
  const parts = priceParts(kpBlocksOf(project, prices, 1 + vatPct / 100), m.served.length);
  // A discount has no piece of the bar: the shares are those of what it is given on.
  const sold = parts.filter(({ sum }) => sum > 0);
  const total = sumOf(sold.map((part) => part.sum));
  const shares = wholePercentages(sold.map(({ sum }) => sum));
  const facts: CoverFact[] = [
    ...m.cover.facts,
    ...termFacts([kp.leadTime, 'срок'], [kpWarranty(kp, m.scope), 'гарантия']),
  ];
  return (
    <div className="kpd-object">
      <div className="kpd-price">
        <div className="kpd-price-sum">
          <p>{typographyRu(`Стоимость ${m.scope.inPart ? '' : 'под ключ, '}${vatWords(vatPct)}`)}</p>
          <strong>
            {int(saleGross)} <small>{currencySign()}</small>
          </strong>
          <p>
            {typographyRu(
              `${vatPct > 0 ? `в том числе НДС ${money(vat)} · ` : ''}цена действует до ${until}`,
            )}
          </p>
        </div>
        {parts.length > 0 && (
          <div className="kpd-split">
            <div className="kpd-split-bar">
              {sold.map(({ id, sum }) => (
                <i key={id} data-part={id} style={{ width: `${(sum / total) * 100}%` }} />
              ))}
            </div>
            <table>
              <tbody>
                {parts.map(({ id, title, sum }, i) => (
                  <tr key={id}>
                    <td>
                      <i data-part={id} />
                      {typographyRu(title)}
                    </td>
                    <td>{money(sum)}</td>
                    <td>{sum > 0 && (shares[i] ? fmtPct(shares[i]) : '< 1 %')}</td>
                  </tr>
                ))}
              </tbody>
            </table>
          </div>
        )}
      </div>
      <div className="kpd-facts">
        {facts.map(({ v, unit, k }) => (
          <div key={k} className="kpd-fact">
            {v !== undefined && (
              <b>
                {v} <small>{unit}</small>
              </b>
            )}
            <span>{typographyRu(k)}</span>
          </div>
        ))}
      </div>
    </div>
  );
}
