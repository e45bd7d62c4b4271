/*
 * Writes the note under the model table: which catalogue the figures come from, what the "~" sign
 * means and how many models are only estimated.
 */
import type { CoolerBrand } from '../../../../core/coolers/coolerCatalog.ts';
import type { ModelRating } from '../../../../core/placement/modelRating.ts';
import { Note } from '../../../kit/Note.tsx';

/** Where the figures of the table come from and how they are meant. */
export function SourceHint({ brand, models }: { brand: CoolerBrand; models: readonly ModelRating[] }) {
  const { name, source } = brand;
  // Counted over the list passed in, which also gives the total in the sentence: 3 estimated out
  // of 40 reads "3 из 40". With none the sentence is left out.
  const estimated = models.filter(({ m }) => m.estimated).length;
  // The meaning of "~" depends on the brand name, compared exactly; one brand has its own text and
  // the rest share the other.
  return (
    <Note>
      Источник: {name}, «{source.title}», {source.code}, хладагент {source.refrigerant}.{' '}
      {name === 'DEKNA'
        ? 'Мощность — как в подборщике DEKNA: номинал × коэффициент по хладагенту, t камеры и ΔT; «~» — режим вне таблицы сайта (интерполяция или другой хладагент — по R404A).'
        : '«~» — мощность пересчитана по точкам каталога на режим камеры (ΔT1 и влажный теплообмен), без «~» — точка каталога.'}
      {estimated > 0 &&
        ` ${estimated} из ${models.length} моделей помечены «оценка»: их данные оценены по ряду, это не данные производителя.`}{' '}
      Строка — показать модель ниже, «выбрать» — в спецификацию и баланс. Наведите на причину — все причины.
    </Note>
  );
}
