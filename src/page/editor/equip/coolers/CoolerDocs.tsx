import { coolerBrand, DEKNA_HOST } from '../../../../core/coolers/coolerCatalog.ts';
import type { CoolerModel } from '../../../../core/data/coolerModels.ts';
import { Note } from '../../../kit/Note.tsx';
import { ESTIMATED_SOURCE, isOpenable } from './modelFacts.ts';

/** Where more is to be found about a model. */
export function CoolerDocs({ m }: { m: CoolerModel }) {
  const { brand, url, docs = [], page, estimated } = m;
  const { title, code } = coolerBrand(brand).source;
  const open = docs.filter((doc) => isOpenable(doc.url));
  const place = estimated ? ESTIMATED_SOURCE : page !== 0 && `с. ${page}`;
  return (
    <div>
      {url && isOpenable(url) && (
        <p>
          <a href={url} target="_blank" rel="noreferrer">
            {brand === 'DEKNA' ? `Подбор на сайте DEKNA (${DEKNA_HOST})` : 'Карточка модели у производителя'}
          </a>
        </p>
      )}
      {open.length > 0 ? (
        <ul>
          {open.map((doc) => (
            <li key={doc.url}>
              <a href={doc.url} target="_blank" rel="noreferrer">
                {doc.title}
              </a>
            </li>
          ))}
        </ul>
      ) : (
        <Note>Технических документов (PDF) у производителя в открытом доступе нет.</Note>
      )}
      <Note>Каталог: {[title, code, place].filter(Boolean).join(', ')}.</Note>
    </div>
  );
}
