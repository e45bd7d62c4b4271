import { useState } from 'react';
import { coolerDimensions, type DimLetter } from '../../../../core/coolers/dimensions.ts';
import type { CoolerModel } from '../../../../core/data/coolerModels.ts';
import { numFixed, roundTo } from '../../../../core/text/numbers.ts';
import { CoolerDrawing } from '../../../drawings/CoolerDrawing.tsx';
import { Note } from '../../../kit/Note.tsx';
import styles from './CoolerModelCard.module.css';
import { FactList } from './FactList.tsx';
import type { Fact } from './modelFacts.ts';

/** Dimensions in the order in which they are listed. */
const COOLER_DIM_KEYS = ['L', 'A', 'E', 'E1', 'E2', 'H', 'H1', 'H2', 'B', 'B1', 'B2', 'B3', 'C', 'D'];
const ESTIMATED_KEYS = { twoWay: ['L', 'B', 'H'], other: ['L', 'A', 'E', 'H', 'B', 'C'] } as const;

/** The drawing of a model, the maker's where there is one, with its dimensions. */
export function CoolerDimsCard({ m }: { m: CoolerModel }) {
  const [hasPicture, setHasPicture] = useState(false);
  const isStated = Object.keys(m.dims ?? {}).length > 0;
  return (
    <>
      <div className={styles.dims}>
        <div>
          {m.drawing && (
            <img
              hidden={!hasPicture}
              className={styles.picture}
              src={`/${m.drawing}`}
              alt={`Чертёж ${m.brand} ${m.model}`}
              onLoad={() => setHasPicture(true)}
            />
          )}
          {/* Holds the place of a picture that is still to come, and of one that cannot be loaded. */}
          {!hasPicture && <CoolerDrawing model={m} />}
        </div>
        <div>
          <FactList
            facts={isStated ? statedDims(m) : estimatedDims(m)}
            estimated={!isStated || m.estimated === true}
          />
          <FactList
            facts={[
              ['Вес, кг', numFixed(m.weightKg, 0)],
              ['Ø входа, мм', numFixed(m.inletMm, 0)],
              ['Ø выхода, мм', numFixed(m.outletMm, 0)],
            ]}
            estimated={m.estimated === true}
          />
        </div>
      </div>
      <Note>{dimsHint(m, hasPicture, isStated)}</Note>
    </>
  );
}

function statedDims({ dims = {} }: CoolerModel): Fact[] {
  return COOLER_DIM_KEYS.filter((key) => dims[key]).map((key) => [
    `${key}, мм`,
    String(roundTo(dims[key]!, 1)),
  ]);
}

function estimatedDims(m: CoolerModel): Fact[] {
  const { d } = coolerDimensions(m);
  const keys: readonly DimLetter[] = ESTIMATED_KEYS[m.kind === 'twoWay' ? 'twoWay' : 'other'];
  return keys.map((key) => [`${key}, мм`, String(roundTo(d[key], 1))]);
}

function dimsHint({ brand, estimated }: CoolerModel, hasPicture: boolean, isStated: boolean): string {
  if (estimated) return 'Размеры оценены по ряду. Точные — по каталогу производителя.';
  if (hasPicture) return 'Чертёж производителя; размеры — по его таблице для этой модели.';
  if (isStated) return 'Чертежа у производителя нет — схема по габаритам из его таблицы.';
  return `Габаритов в каталоге ${brand} нет — схема и размеры «≈» оценены по числу и диаметру вентиляторов. Точные размеры — по каталогу производителя.`;
}
