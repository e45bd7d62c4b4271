import { CITIES, type City, CLIMATE_COUNTRIES, findCity } from '../../core/data/ru/climate.ts';
import { REGION_CENTRES } from '../../core/data/ru/regionCentres.ts';
import { numShort } from '../../core/text/numbers.ts';
import { SuggestField, type Suggestion } from '../kit/fields/SuggestField.tsx';
import { tip } from '../kit/tip.ts';

const COUNTRY_NAMES = new Map<string, string>(CLIMATE_COUNTRIES.map(({ code, name }) => [code, name]));

const alphabet = new Intl.Collator('ru');

/** The first one that fits is marked, and Tab takes it: "каза" means Казань, not the village Казанская. */
const SUGGESTIONS: readonly Suggestion[] = CITIES.toSorted(
  (a, b) => rankOf(a) - rankOf(b) || alphabet.compare(a.name, b.name),
).map(({ name, region, country }) => ({ value: name, about: region ?? COUNTRY_NAMES.get(country) }));

function rankOf({ name, country }: City): number {
  if (REGION_CENTRES.has(name)) return 0;
  return country === 'RU' ? 1 : 2;
}

export interface CityFieldProps {
  /** The name as stored; also a former name, or one that the list does not have. */
  value: string;
  /** Called with a name of the list only. */
  onChange: (name: string) => void;
  label?: string;
  /** Tooltip of the whole field. */
  hint?: string;
  error?: string | undefined;
}

/** A locality of the climate list, with its design air under the field. */
export function CityField({ value, onChange, label = 'Город', hint, error }: CityFieldProps) {
  const city = findCity(value);
  return (
    <SuggestField
      label={label}
      hint={hint}
      placeholder="начните вводить город"
      value={city?.name ?? value}
      onChange={onChange}
      accept={(text) => findCity(text)?.name}
      suggestions={SUGGESTIONS}
      noneFits="Такого города в списке нет — выберите ближайший."
      note={city && <span {...tip(city.source)}>{climateText(city)}</span>}
      error={error}
    />
  );
}

/** "Краснодарский край · лето 33 °C, 41 % · пятидневка −16 °C". */
function climateText({ region, tSummer, rhSummer, tWinter92 }: City): string {
  return [
    region,
    `лето ${numShort(tSummer)} °C, ${numShort(rhSummer)} %`,
    tWinter92 !== undefined && `пятидневка ${numShort(tWinter92)} °C`,
  ]
    .filter(Boolean)
    .join(' · ');
}
