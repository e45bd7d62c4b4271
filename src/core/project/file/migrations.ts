// What files of earlier versions lack or hold otherwise. Each step returns what it made and the sentences
// that the user should read about it.
import { DEFAULT_BUILD } from '../../construction/buildSettings.ts';
import { fromMemory, type PriceMemory } from '../../estimate/priceBook.ts';
import { copyRecord, isRecord, type PlainRecord } from '../../plainRecords.ts';
import { syncLinks } from '../../plan/links.ts';
import { isDefaultName, renumber } from '../../plan/names.ts';
import type { BuildSettings, Chamber, EquipmentInput, PriceChoice } from '../../records.ts';
import { editEquipment } from '../../refrigeration/equipment.ts';
import { NODE } from '../../refrigeration/nodeNumbers.ts';
import { cityFrostMt } from '../../room/buildCity.ts';
import { isCooled } from '../../room/purpose.ts';
import { decimalText, numFixed } from '../../text/numbers.ts';
import { deepMerge } from './merge.ts';

export interface MigratedRooms {
  chambers: Chamber[];
  fixes: string[];
}

/** Two rooms named "Камера 2" get numbers of their own; two named "Склад" were named so by the user. */
export function separateNumbers(chambers: Chamber[]): MigratedRooms {
  const names = chambers.map((chamber) => chamber.name);
  const repeated = names.some((name, i) => isDefaultName(name) && names.indexOf(name) !== i);
  const numbered = repeated ? renumber(chambers) : chambers;
  if (numbered.every((chamber, i) => chamber.name === names[i])) return { chambers, fixes: [] };
  return {
    chambers: syncLinks(numbered),
    fixes: ['Камеры с одинаковыми номерами перенумерованы по порядку.'],
  };
}

/** Where two condensing units stand on one spot, the first keeps it. */
export function separateUnits(chambers: Chamber[]): MigratedRooms {
  const taken = new Set<string>();
  const fixes: string[] = [];
  const separated = chambers.map((chamber) => {
    const { outdoorUnit, coolers: _, ...equipment } = chamber.input.equipment ?? {};
    if (!isRecord(outdoorUnit) || !('wall' in outdoorUnit)) return chamber;
    const spot = JSON.stringify([outdoorUnit.chamberId, outdoorUnit.wall, outdoorUnit.pos]);
    if (!taken.has(spot)) {
      taken.add(spot);
      return chamber;
    }
    fixes.push(`«${chamber.name}»: агрегат стоял на месте агрегата другой камеры — поставлен автоматически.`);
    return withEquipment(chamber, equipment);
  });
  return { chambers: separated, fixes };
}

/** The remote monitoring of a room was a priced line of its equipment, the 23rd, and is an option now. */
export function remoteMonitoringAsOption(
  chambers: Chamber[],
  choices: Readonly<Record<string, PriceChoice>>,
  memory: PriceMemory,
): MigratedRooms {
  let withoutPrice = false;
  const migrated = chambers.map((chamber) => {
    const { equipment } = chamber.input;
    const options = equipment?.options ?? {};
    if (!isCooled(chamber.input) || Object.hasOwn(options, 'remoteMonitoring')) return chamber;
    const choice: PriceChoice =
      choices[`eq|${chamber.id}|${NODE.remoteMonitoring}`] ??
      fromMemory(memory, 'eq|Модуль удалённого мониторинга', undefined);
    if (choice.sku || choice.manualPrice !== undefined || choice.included) {
      const bought = { ...options, remoteMonitoring: true };
      return withEquipment(chamber, editEquipment(equipment, { options: bought }));
    }
    withoutPrice = true;
    return chamber;
  });
  const fix =
    'Удалённый мониторинг теперь опция по запросу: в состав камер он не входит. Цены на него не было, итог не изменился.';
  return { chambers: migrated, fixes: withoutPrice ? [fix] : [] };
}

/** Says where the layout of the goods now gives a room other tonnes than when it was saved. */
export function otherTonnage(saved: readonly Chamber[], opened: readonly Chamber[]): string[] {
  const tonnes = ({ input }: Chamber) => numFixed((input.products[0]?.storedMass ?? 0) / 1000, 1);
  const savedById = new Map(saved.map((chamber) => [chamber.id, tonnes(chamber)]));
  const changed = opened.flatMap((chamber) => {
    const [before, now] = [savedById.get(chamber.id), tonnes(chamber)];
    return before === now ? [] : [`«${chamber.name}» ${now} т вместо ${before} т`];
  });
  if (changed.length === 0) return [];
  return [`Масса на хранении посчитана по расстановке товара заново: ${changed.join(', ')}.`];
}

/** Mends construction settings from before the ground works, and from before foundations followed the frost. */
export function migrateBuild(stored: PlainRecord): { build: BuildSettings; fixes: string[] } {
  const known = { ...stored };
  const fixes: string[] = [];
  if (!('soil' in known)) {
    if (known.foundationDepthM === 1.5) delete known.foundationDepthM; // nobody chose it: every file had it
    if (known.enabled === true) {
      fixes.push(
        'Строительная часть: пол поднят над землёй не меньше чем на 0,3 м, под наружными стенами — цоколь, в смете — срезка чернозёма и обратная отсыпка ПГС; глубина фундаментов — по грунту и промерзанию. Проверьте этап «Стройка».',
      );
    }
  }
  const build = deepMerge<BuildSettings>(copyRecord(DEFAULT_BUILD), known);
  const frostMt = cityFrostMt(build.city);
  if (build.frostMt === undefined && frostMt !== undefined) {
    build.frostMt = frostMt;
    if (build.enabled && build.foundationDepthM === undefined) {
      fixes.push(
        `Строительная часть: сумма морозов Mt = ${decimalText(frostMt)} — по городу «${build.city}» (СП 131), глубина фундаментов — по промерзанию, а не 1,5 м условно. Проверьте этап «Стройка».`,
      );
    }
  }
  return { build, fixes };
}

function withEquipment(chamber: Chamber, equipment: EquipmentInput): Chamber {
  return { ...chamber, input: { ...chamber.input, equipment } };
}
