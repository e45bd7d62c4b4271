import { type CanopyDesign, spanList, trussStepText } from '../../../core/construction/canopy/canopy.ts';
import { roofTopM } from '../../../core/construction/canopy/canopyGeometry.ts';
import type { CeilingHangers } from '../../../core/construction/panels/hangers.ts';
import type { BuildSettings } from '../../../core/records.ts';
import { numFixed } from '../../../core/text/numbers.ts';
import { translate } from '../../kit/texts/translate.ts';
import { FigureCards } from '../FigureCards.tsx';
import styles from './BuildResults.module.css';
import { tonnesText } from './buildSummary.ts';
import { FootingTable } from './FootingTable.tsx';
import { floorLines } from './floorLines.ts';
import { GroundWorksList } from './GroundWorksList.tsx';
import { LoadTable, MemberTable } from './SteelTables.tsx';

interface CanopyResultsProps {
  canopy: CanopyDesign;
  build: BuildSettings;
  /** The results have a title, because there are results of other objects too. */
  isTitled: boolean;
}

export function CanopyResults({ canopy, build, isTitled }: CanopyResultsProps) {
  const { members, loads, foundations, ceilings, steelKg, hangersKg } = canopy;
  return (
    <section aria-label={translate('build.canopy')}>
      {isTitled && <h4 className={styles.heading}>{translate('build.canopy')}</h4>}
      <FigureCards figures={figuresOf(canopy)} />
      <details open>
        <summary>Металлоконструкции навеса · {tonnesText(steelKg)}</summary>
        <MemberTable members={members} />
      </details>
      <details>
        <summary>Нагрузки на навес, кПа</summary>
        <LoadTable loads={loads} />
      </details>
      <details>
        <summary>Фундаменты навеса стаканного типа</summary>
        <FootingTable footings={foundations} />
      </details>
      <GroundWorksList {...canopy} levels={canopy.ground} topsoilMm={build.topsoilMm} />
      <details>
        <summary>Пол, подбетонка, подвесы потолка под навесом</summary>
        <ul>
          {floorLines(canopy, build).map((line) => (
            <li key={line}>{line}</li>
          ))}
          {ceilings.map((ceiling) => (
            <li key={ceiling.name}>{ceilingLine(ceiling)}</li>
          ))}
          {hangersKg > 0 && <li>Подвесы и балки потолка: {tonnesText(hangersKg)}.</li>}
        </ul>
      </details>
    </section>
  );
}

function figuresOf(canopy: CanopyDesign) {
  const { L, B, bays, rows, spans, span, H, columns, steelKg, hangersKg } = canopy;
  const spanText = rows
    ? spanList(canopy)
        .map((one) => numFixed(one, 1))
        .join(' + ')
    : `${spans} × ${numFixed(span, 1)}`;
  return [
    { title: 'навес по осям колонн', value: `${numFixed(L, 1)} × ${numFixed(B, 1)} м` },
    { title: 'шаг колонн и ферм', value: `${bays} × ${trussStepText(canopy, numFixed)} м` },
    { title: 'пролёт фермы', value: `${spanText} м` },
    { title: `металл, ${numFixed(steelKg / (L * B), 1)} кг/м²`, value: tonnesText(steelKg + hangersKg) },
    { title: 'низ ферм / конёк', value: `${numFixed(H)} / ${numFixed(roofTopM(canopy))} м` },
    { title: 'колонн и фундаментов', value: `${columns} шт` },
  ];
}

function ceilingLine({ name, spanM, lines, note }: CeilingHangers): string {
  const how = lines > 0 && note ? note : 'целые панели, подвесы не нужны';
  return `${name}: пролёт потолка ${numFixed(spanM, 1)} м — ${how}.`;
}
