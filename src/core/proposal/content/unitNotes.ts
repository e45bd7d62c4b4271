// Why the compressor has this motor, and why its capacity is controlled this way.
import { COMPRESSORS } from '../../data/compressors/catalog.ts';
import { findCompressor } from '../../refrigeration/unit/compressors.ts';
import { type MotorVersion, motorFit } from '../../refrigeration/unit/selection.ts';
import type { UnitConfig } from '../../refrigeration/unit/unitConfig.ts';
import { num, numFixed } from '../../text/numbers.ts';

/** The reason, and what another choice would mean. */
export interface Note {
  /**
   * Absent together with `alt` when there is nothing to explain.
   */
  why?: string;
  /**
   * May be missing while `why` is present, so the two have to be tested separately.
   */
  alt?: string;
}

/** Two motors are sold with the same cylinders: why this one. Nothing where it is not the right one. */
export function motorVersionNote(brand: string, name: string, t0: number): Note {
  const model = findCompressor(brand, name);
  // An unknown compressor gives an empty object here, so that the single test below covers all the
  // cases without a note.
  const { version, preferred } = model ? motorFit(model, t0) : {};
  if (!model || !version || !preferred) return {};
  // The twin is the first other model of the same brand, series and displacement. The null test is
  // needed because two unknown displacements would compare as equal and pair unrelated
  // compressors.
  const other = COMPRESSORS.find(
    (one) =>
      one.brand === brand &&
      one.series === model.series &&
      one.dispM3h !== null &&
      one.dispM3h === model.dispM3h &&
      one.model !== name,
  );
  const { why, alt } = MOTOR_NOTES[version];
  // Needs the power of both motors: 7.5 against 5 reads "7,5 л.с. вместо 5". Without a twin or
  // either figure the alternative is dropped and the reason stays.
  const size = model.hp && other?.hp ? `${num(other.hp, 1)} л.с. вместо ${num(model.hp, 1)}` : undefined;
  return { why, ...(size && { alt: alt(size) }) };
}

/**
 * Keyed by the chosen version, while `alt` speaks of its counterpart. It is a function because the
 * motor sizes are known only once the twin is found. The Record type demands an entry for each
 * MotorVersion.
 */
const MOTOR_NOTES: Readonly<Record<MotorVersion, { why: string; alt: (size: string) => string }>> = {
  MP: {
    why: 'Исполнение MP: двигатель под среднетемпературный режим.',
    alt: (size) =>
      `Исполнение LP того же блока с двигателем ${size} предназначено для низкотемпературных камер.`,
  },
  LP: {
    why: 'Исполнение LP: двигатель под низкотемпературный режим.',
    alt: (size) =>
      `Исполнение MP того же блока с двигателем ${size} предназначено для среднетемпературных камер.`,
  },
  M2: {
    why: 'Мотор 2: исполнение Bitzer для средне- и низкотемпературного холода.',
    alt: (size) =>
      `Мотор 1 того же блока (${size}) Bitzer предназначает для кондиционирования и высоких давлений.`,
  },
  M1: {
    why: 'Мотор 1: исполнение Bitzer с большим двигателем, для высоких температур кипения.',
    alt: (size) =>
      `Мотор 2 того же блока (${size}) Bitzer предназначает для средне- и низкотемпературного холода.`,
  },
};

export function capacityControlNote({
  control,
  controlText,
  count,
  minPct,
  blocked,
}: Pick<UnitConfig, 'control' | 'controlText' | 'count' | 'minPct' | 'blocked'>): Note {
  const why = `Регулирование: ${controlText}.`;
  // The text speaks of the other compressors, so it needs more than one. A single compressor with
  // a converter falls through to the last return. A minPct of 33.3 prints as "33–100 %".
  if (control === 'vfd' && count > 1) {
    const range = `${numFixed(minPct, 0)}–100 %`;
    return {
      why,
      alt: `Преобразователь один, на ведущем компрессоре: остальные включаются ступенями, и глубина регулирования ${range} получается без ЧП на каждом компрессоре.`,
    };
  }
  if (control === 'digital') {
    return {
      why,
      alt: 'Частотный преобразователь на спиральный ZB не ставим: Copeland допускает ZB с ЧП только в диапазоне 45–60 Гц, производительность так не регулируют.',
    };
  }
  // The remaining kinds of control get an alternative only if `blocked` holds a reason, which is
  // put into the sentence as it stands.
  return { why, ...(blocked && { alt: `Плавного регулирования нет: ${blocked}.` }) };
}
