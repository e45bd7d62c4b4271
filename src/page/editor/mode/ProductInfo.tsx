import type { CatalogProduct } from '../../../core/data/catalog.ts';
import {
  type ProduceRecord,
  type RespirationPoint,
  respirationHeatWPerT,
  storageAdvice,
  UC_DAVIS_SOURCE,
  USDA_SOURCE,
} from '../../../core/data/usda/produce.ts';
import type { ChamberInput } from '../../../core/records.ts';
import { frozenBelowT } from '../../../core/room/regime.ts';
import { decimalText, num, numShort } from '../../../core/text/numbers.ts';
import { FieldSection } from '../../kit/fields/Field.tsx';
import { Note } from '../../kit/Note.tsx';
import table from '../../kit/table.module.css';

export interface ProductInfoProps {
  item: CatalogProduct;
  input: ChamberInput;
}

/** What the reference books say of the product. */
export function ProductInfo({ item, input }: ProductInfoProps) {
  const { key, usda, nameRu, cpAbove, cpBelow, latent, tFreeze, thermoSource } = item;
  if (usda) return <ProduceCard item={item} usda={usda} input={input} />;
  return (
    <FieldSection title="О продукте">
      <Note>
        {nameRu}: теплоёмкость {num(cpAbove, 2)} / {num(cpBelow, 2)} кДж/(кг·К) до/после замерзания, теплота
        замерзания {num(latent)} кДж/кг, точка замерзания {numShort(tFreeze)} °C.
      </Note>
      <Note>
        {key.startsWith('tbal:')
          ? 'Источник: база TBAL 2.05. В справочнике USDA этого продукта нет.'
          : `Теплофизические свойства: ${thermoSource}.`}
      </Note>
    </FieldSection>
  );
}

function ProduceCard({ item, usda, input }: ProductInfoProps & { usda: ProduceRecord }) {
  const { nameRu, thermoSource } = item;
  const { respiration, nameEn, page } = usda;
  const { tRoom } = input.room;
  const heat = respirationHeatWPerT(respiration, tRoom, frozenBelowT(input.products[0] ?? item, input));
  return (
    <FieldSection title={`О продукте: ${nameRu}`}>
      {storageAdvice(usda).map((line) => (
        <Note key={line}>{line}</Note>
      ))}
      {respiration.length > 0 && (
        <>
          <Respiration points={respiration} />
          <Note>
            При {numShort(tRoom)} °C в камере: {num(heat)} Вт на тонну продукта (используется в современной
            методике).
          </Note>
        </>
      )}
      <Note>Теплофизические свойства: {thermoSource}.</Note>
      <Note>
        Источники: <Source {...USDA_SOURCE} />, раздел «{nameEn}», с. {page}; <Source {...UC_DAVIS_SOURCE} />
      </Note>
    </FieldSection>
  );
}

/** Measured points, each with the heat at its own temperature. */
function Respiration({ points }: { points: readonly RespirationPoint[] }) {
  return (
    <table className={table.table}>
      <caption>Интенсивность дыхания (USDA AH-66)</caption>
      <thead>
        <tr>
          <th>t, °C</th>
          {points.map(({ t }) => (
            <th key={t} className={table.number}>
              {decimalText(t)}
            </th>
          ))}
        </tr>
      </thead>
      <tbody>
        <tr>
          <td>мг CO₂/(кг·ч)</td>
          {points.map(({ t, rate }) => (
            <td key={t} className={table.number}>
              {decimalText(rate)}
            </td>
          ))}
        </tr>
        <tr>
          <td>Вт/т</td>
          {points.map((point) => (
            <td key={point.t} className={table.number}>
              {num(respirationHeatWPerT([point], point.t))}
            </td>
          ))}
        </tr>
      </tbody>
    </table>
  );
}

function Source({ title, url }: { title: string; url: string }) {
  return (
    <a href={url} target="_blank" rel="noreferrer">
      {title}
    </a>
  );
}
