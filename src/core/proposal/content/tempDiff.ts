// Why the air of a room is that much warmer than the evaporation.
import { nearestScRegime } from '../../coolers/coolerCatalog.ts';
import { dtByHumidity } from '../../coolers/coolerDefaults.ts';
import { catalogByKey } from '../../data/catalog.ts';
import { fmtSignedTemp, num, TOLERANCE, timesWordRu } from '../../text/numbers.ts';
import { lowerFirst } from '../../text/words.ts';
import type { KpContext } from './context.ts';
import { hasDesignHumidity } from './facts.ts';
import { type DecisionCard, decisionCards } from './groups.ts';
import type { KpColdChamber } from './rooms.ts';
import { kwText, powerBasis } from './vocabulary.ts';
import { systemWith } from './whatIf.ts';

export function tempDiffCard(context: KpContext): DecisionCard[] {
  // Humidity, temperature, purpose and whether the difference was typed are here beside its value
  // because they choose the wording in reasonOf: two rooms with the same ΔT may have it for
  // different reasons.
  const key = ({ cd: { r }, c }: KpColdChamber) => {
    const { rhRoom, tRoom } = c.input.room;
    return [r.dt, r.manual.has('dt'), r.purpose.id, rhRoom, tRoom];
  };
  return decisionCards(context, key, (room) => ({
    id: 'dt',
    title: 'Разность «воздух − кипение»',
    val: `ΔT ${num(room.cd.r.dt, 1)} К, кипение ${fmtSignedTemp(room.eq.t0)}`,
    ...reasonOf(room),
    ...otherDifference(room),
  }));
}

function reasonOf(room: KpColdChamber): Pick<DecisionCard, 'why' | 'src'> {
  // The sources are tried in order of authority: the engineer's own value, then that of the room's
  // purpose, then the humidity rule.
  const { dt, manual, purpose } = room.cd.r;
  const { rhRoom } = room.c.input.room;
  const kelvin = `${num(dt, 1)} К`;
  const allowed = `${num(dtByHumidity(rhRoom), 1)} К`;
  const usda = productHumidity(room) ? ' · USDA Handbook 66' : '';
  const regime = regimeText(room);
  // Comes first, so a typed value is credited to the engineer even where the purpose has one too.
  // The rule is then quoted for comparison, whether or not the value keeps to it.
  if (manual.has('dt')) {
    const rule = hasDesignHumidity(room) ? `; по правилу для такой влажности берут ${allowed}` : '';
    return {
      why: `${regime} Разность ${kelvin} задана инженером${rule}.`,
      src: 'задано инженером · ASHRAE Refrigeration, гл. 21 и 24',
    };
  }
  if (purpose.dt !== undefined) {
    // The rule is quoted only if it supports the choice: 6 K where 7 K is allowed mentions it, 8 K
    // does not. TOLERANCE keeps a value right at the limit inside.
    const isWithinRule = hasDesignHumidity(room) && dt <= dtByHumidity(rhRoom) + TOLERANCE;
    const rule = isWithinRule ? `: для влажности ${num(rhRoom)} % правило допускает до ${allowed}` : '';
    return {
      why: `${regime} По назначению помещения «${lowerFirst(purpose.title)}» принята разность ${kelvin}${rule}.`,
      src: `правила подбора по назначению · ASHRAE Refrigeration, гл. 21 и 24${usda}`,
    };
  }
  return {
    why: `${regime} Чем меньше ΔT, тем меньше влаги вымерзает на испарителе; для влажности ${humidityText(dt)} берём ${kelvin}.`,
    src: `ASHRAE Refrigeration, гл. 21 и 24${usda}`,
  };
}

function regimeText(room: KpColdChamber): string {
  const { tRoom, rhRoom } = room.c.input.room;
  const t = `Режим камеры: ${fmtSignedTemp(tRoom)}`;
  // Without a design humidity the sentence ends at the temperature, and the handbook's advice is
  // left out with it.
  if (!hasDesignHumidity(room)) return `${t}.`;
  const usda = productHumidity(room);
  const advice = usda ? `; для продукта «${room.c.input.products[0]!.name}» USDA AH-66 даёт ${usda}` : '';
  return `${t} и влажность ${num(rhRoom)} %${advice}.`;
}

/** What the handbook advises for the first product. */
function productHumidity({ c }: KpColdChamber): string | undefined {
  // The set joins equal ends: 85 and 90 read "85–90 %", 90 and 90 just "90 %". A missing product,
  // catalogue entry or range gives undefined, which callers take as no advice to cite.
  const range = catalogByKey.get(c.input.products[0]?.key ?? '')?.usda?.storageRh;
  return range ? `${[...new Set(range)].map((rh) => num(rh)).join('–')} %` : undefined;
}

/** What a larger difference would do where the catalogues rate at one, else what a smaller one would. */
function otherDifference(room: KpColdChamber): Pick<DecisionCard, 'alt' | 'brief'> {
  const { dt } = room.cd.r;
  const { dt1 } = nearestScRegime(room.c.input.room.tRoom);
  // The 0.05 K margin treats a value that prints like the rated one as equal to it: against 8 K,
  // 7.97 goes to smallerDifference and 7.9 to catalogueDifference.
  return dt < dt1 - 0.05 ? catalogueDifference(room) : smallerDifference(room);
}

function catalogueDifference(room: KpColdChamber): Pick<DecisionCard, 'alt' | 'brief'> {
  const { tRoom, rhRoom } = room.c.input.room;
  const { dt } = room.cd.r;
  const { id, dt1 } = nearestScRegime(tRoom);
  const rated = `При каталожных ${num(dt1, 1)} К`;
  // For the same duty the surface goes inversely with the difference: 6 K against a rated 8 K
  // gives 8 / 6 ≈ 1.33 times less surface at the rated one.
  const ratio = dt1 / dt;
  const size = ratio < 1.05 ? 'немного меньше' : `меньше ${timesWordRu(ratio)}`;
  const surface = `${rated} (условия ${id}) поверхность аппарата ${size}`;
  if (!hasDesignHumidity(room)) return { alt: `${surface}, а кипение ниже.` };
  // More than 2 K over the rule counts as drying: with 5 K allowed, a rated 8 K does and 7 K does
  // not.
  const dries = dt1 > dtByHumidity(rhRoom) + 2 + TOLERANCE;
  const humidity = humidityText(dt1);
  // A difference that dries the goods itself is no merit, and none where the humidity asks for no small one.
  const allowed = dtByHumidity(rhRoom) + TOLERANCE;
  // All three must hold. With 6 K chosen, 8 K rated and 7 K allowed, the ratio is 1.33, 6 is
  // within the rule and 8 beyond it, so the first-sheet text appears. If 8 K were allowed, it
  // would not.
  const isMerit = ratio >= 1.25 - TOLERANCE && dt <= allowed && dt1 > allowed;
  const harm = dries ? `: при ${num(rhRoom)} % воздухоохладитель осушает воздух и сушит продукт` : '';
  return {
    alt: `${surface}, но такая разность по тому же правилу держит влажность ${humidity}${harm}.`,
    ...(isMerit && {
      brief: {
        title: `Воздухоохладители увеличенной поверхности: ΔT ${num(dt, 1)} К`,
        why: `Нужна влажность ${num(rhRoom)} %. Чем меньше разность между воздухом и кипением, тем меньше влаги вымерзает на испарителе.`,
        alt: `${rated} аппарат ${size}, но держит влажность ${humidity}${dries ? ': продукт сохнет' : ''}.`,
      },
    }),
  };
}

function smallerDifference(room: KpColdChamber): Pick<DecisionCard, 'alt'> {
  const { dt } = room.cd.r;
  // Two kelvins less, but not under 3: 8 K is compared with 6 K, and 4 K with 3 K.
  const dtEvap = Math.max(3, dt - 2);
  const other = systemWith(room, { dtEvap });
  // A saving of 0.05 kW or less is not mentioned, as it could print as zero in tenths.
  const saved = room.eq.power - other.power;
  const power =
    saved > 0.05 ? ` и потребляемая мощность меньше на ${kwText(saved)} (${powerBasis(room.eq)})` : '';
  return {
    alt: `При ΔT ${num(dtEvap, 1)} К кипение ${fmtSignedTemp(other.t0)} вместо ${fmtSignedTemp(room.eq.t0)}${power}, но поверхность аппарата больше ${timesWordRu(dt / dtEvap)}.`,
  };
}

/** The humidity that a difference between air and evaporation holds. */
function humidityText(dt: number): string {
  // The upper bounds are inclusive: 5 K still holds "от 90 %", 5.1 K falls to "85–90 %", and
  // anything over 9 K is below 80 %.
  if (dt <= 5) return 'от 90 %';
  if (dt <= 7) return '85–90 %';
  return dt <= 9 ? '80–85 %' : 'ниже 80 %';
}
