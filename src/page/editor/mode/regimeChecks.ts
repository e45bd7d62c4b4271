// Whether the air of a room suits its purpose and its product, in sentences with the way to mend it.
import { inPurposeRange, purposeForTemperature, purposeOf } from '../../../core/coolers/purposes.ts';
import type { StorageRegime } from '../../../core/data/storageRegime.ts';
import { copyRecord } from '../../../core/plainRecords.ts';
import {
  applyRegime,
  fitToPurpose,
  setPurpose,
  setRoomT,
} from '../../../core/project/edits/regimeSetters.ts';
import { productOf, regimeAir } from '../../../core/project/edits/usualValues.ts';
import type { ChamberInput, RoomInput } from '../../../core/records.ts';
import { purposeIn } from '../../../core/room/purpose.ts';
import { productRegime, regimeMatches, regimeT } from '../../../core/room/regime.ts';
import { type NumberRange, numShort } from '../../../core/text/numbers.ts';

export interface RegimeCheck {
  ok: boolean;
  says: readonly (string | Remedy)[];
}

/** Words of the sentence that mend the room. */
export interface Remedy {
  text: string;
  apply: (input: ChamberInput) => void;
}

export function regimeChecks(input: ChamberInput): RegimeCheck[] {
  const ofPurpose = purposeCheck(input);
  const ofProduct = productCheck(input);
  // Two sentences that both want another temperature would only confuse.
  if (ofPurpose) return ofProduct?.ok ? [ofPurpose, ofProduct] : [ofPurpose];
  return ofProduct ? [ofProduct] : [];
}

/** How the temperature suits the purpose of the room; nothing while it lies in its range. */
function purposeCheck(input: ChamberInput): RegimeCheck | undefined {
  const { tRoom } = input.room;
  const purpose = purposeOf(purposeIn(input));
  if (!purpose.t || inPurposeRange(purpose, tRoom)) return undefined;
  const fitted = copyRecord(input);
  fitToPurpose(fitted);
  const isProduce = productOf(input)?.usda !== undefined;
  const better = purposeOf(purposeForTemperature(tRoom, input.mode, isProduce));
  return {
    ok: false,
    says: [
      `${numShort(tRoom)} °C вне диапазона назначения «${purpose.title}» (${degrees(purpose.t)}): `,
      { text: `поставить ${numShort(fitted.room.tRoom)} °C`, apply: (room) => fitToPurpose(room) },
      ...(better === purpose
        ? []
        : [
            ' или ',
            {
              text: `сменить назначение на «${better.title}»`,
              // It was chosen to fit the temperature, which therefore stays.
              apply: (room: ChamberInput) => {
                setPurpose(room, better.id);
                setRoomT(room, tRoom);
              },
            },
          ]),
    ],
  };
}

/** How the air suits the product; nothing for a product without a regime in this room. */
function productCheck(input: ChamberInput): RegimeCheck | undefined {
  const product = productOf(input);
  const regime = productRegime(product, input);
  if (!product || !regime) return undefined;
  const [by, from] = regime.source ? [` по ${regime.source}`, ` (${regime.source})`] : ['', ''];
  const [short, full] = [shortText(regime), fullText(regime)];
  const name = `${regime.max ? 'хранения замороженного ' : ''}«${product.nameRu}»`;
  if (!regime.max && isAtSetPoint(regime, input.room)) {
    const middle = regime.range && full !== short ? ` — середина рекомендованных ${full}` : '';
    return { ok: true, says: [`Режим для ${name}${by}: ${short}${middle}.`] };
  }
  if (regimeMatches(regime, input.room.tRoom, input.room.rhRoom)) {
    const says = regime.max
      ? `Подходит для ${name}: ${full}${from}.`
      : `В пределах рекомендованного для ${name}: ${full}${from}.`;
    return { ok: true, says: [says] };
  }
  const fitted = shortText({ ...regime, t: regimeAir(regime, input).tRoom });
  return {
    ok: false,
    says: [
      `Для ${name} рекомендовано ${full}${from}. `,
      { text: `поставить ${fitted}`, apply: (room) => applyRegime(room, product) },
    ],
  };
}

/** Whether the room has the air that a click on the regime gives. */
function isAtSetPoint(regime: StorageRegime, { tRoom, rhRoom }: RoomInput): boolean {
  const { rh = rhRoom } = regime;
  return Math.abs(tRoom - regimeT(regime)) < 0.05 && Math.abs(rhRoom - rh) < 0.5;
}

/** "−1…4 °C, 90–95 %". */
function fullText({ t, range, rh, rhRange, max }: StorageRegime): string {
  if (max) return `не выше ${numShort(t)} °C`;
  const air = range ? degrees(range) : `${numShort(t)} °C`;
  if (rhRange) return `${air}, ${fromTo(rhRange, '–')} %`;
  return rh === undefined ? air : `${air}, ${numShort(rh)} %`;
}

/** "1,5 °C, 93 %". */
function shortText(regime: StorageRegime): string {
  const t = `${numShort(regimeT(regime))} °C`;
  return regime.max || regime.rh === undefined ? t : `${t}, ${numShort(regime.rh)} %`;
}

/** "−2…6 °C". */
export function degrees(range: NumberRange): string {
  return `${fromTo(range, '…')} °C`;
}

/** Both ends of a range; one number where they are the same. */
function fromTo(range: NumberRange, dash: string): string {
  return [...new Set(range.map(numShort))].join(dash);
}
