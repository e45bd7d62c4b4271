// Whether a compressor may run on a frequency converter, and in which range, as its maker says.
import type { Compressor } from '../../data/compressors/catalog.ts';
import type { CompressorType } from '../../records.ts';

/**
 * `hz` comes with `approved` and `limited` alone, so a range by itself does not mean that
 * frequency may control the capacity; read `status` first.
 */
export interface VfdRule {
  /**
   * `request`: the maker supplies such a version, or decides by model; `limited`: approved in a band too
   * narrow to change the capacity; `no`: a compressor of one speed.
   */
  status: 'approved' | 'request' | 'unknown' | 'limited' | 'no';
  /** Lowest and highest approved frequency. */
  hz?: readonly [min: number, max: number];
  text: string;
  /** The maker's document. */
  source?: string;
}

const KT420 = 'BITZER KT-420: работа с внешним преобразователем частоты';

export function vfdRule(compressor: Pick<Compressor, 'brand' | 'series' | 'model' | 'type'>): VfdRule {
  const { brand, series, model, type } = compressor;
  // The key must match the catalogue's brand and series to the letter, brackets included; a
  // renamed series would silently drop to the general rule of its type.
  switch (`${brand}|${series}`) {
    case 'Bitzer|ECOLINE': {
      // The first character of the model is its number of cylinders.
      const hz = model.startsWith('2') ? [30, 70] : model.startsWith('8') ? [30, 60] : [25, 70];
      // The cast is needed because the choice above is typed as plain number arrays. 2HES-1Y gets
      // 30–70 Hz, 4DES-5Y 25–70 Hz, and a model starting with 8 stops at 60 Hz; the text is built
      // from the same pair, so the two cannot differ.
      const [min, max] = hz as [number, number];
      return {
        status: 'approved',
        hz: [min, max],
        text: `Bitzer допускает работу с преобразователем частоты ${min}–${max} Гц; вместе с механической разгрузкой цилиндров ЧП не применяют`,
        source: KT420,
      };
    }
    case 'Dorin|H':
      return {
        status: 'request',
        text: 'серия H работает с ЧП в исполнении по запросу у Dorin; для частотного регулирования Dorin выпускает серию HI (20–90 Гц)',
        source: 'Dorin HI series (variable speed for inverter application)',
      };
    case 'RDL|RSH':
      return {
        status: 'unknown',
        text: 'допуск RDL к работе с ЧП не подтверждён: уточните у поставщика (Радойл) или возьмите Bitzer той же геометрии',
      };
    case 'Copeland|ZB (ZBKQ)':
      // The band is given for information: the status keeps it apart from the approved ranges, and
      // the text points to the digital series for smooth control.
      return {
        status: 'limited',
        hz: [45, 60],
        text: 'Copeland допускает спиральные ZB с ЧП только в диапазоне 45–60 Гц: производительность частотой не регулируют, плавно — цифровым ZBD (10–100 %)',
        source:
          'Copeland, база знаний (ответ 1647): approved frequency range for scroll compressors with VFD',
      };
    case 'Danfoss|MTZ':
    case 'Danfoss|NTZ':
      return {
        status: 'no',
        text: `${series} — постоянной скорости; для частотного регулирования Danfoss выпускает отдельную серию VTZ`,
      };
    case 'Tecumseh|MBP':
    case 'Tecumseh|LBP':
      return {
        status: 'no',
        text: 'Tecumseh TAJ/FH/TAG — постоянной скорости, допуска к ЧП в данных производителя нет',
      };
    default:
      // The brand is not passed on, so a Bitzer piston series other than ECOLINE gets the cautious
      // `request` rule instead of the approval meant for ECOLINE.
      return typeVfdRule(type);
  }
}

/** The rule for a type and a maker, while no model is chosen. */
export function typeVfdRule(type: CompressorType, brand?: string): VfdRule {
  // Each type has its case and there is no default, so under strict checks a new compressor type
  // fails to compile until it gets a rule here. The brand matters for pistons only.
  switch (type) {
    case 'piston':
      return pistonRule(brand);
    case 'hermetic':
      return {
        status: 'no',
        text: 'герметичные поршневые — постоянной скорости: под ЧП производители выпускают отдельные серии (Danfoss VTZ)',
      };
    case 'scroll':
      return {
        status: 'limited',
        hz: [45, 60],
        text: 'спиральные постоянной скорости частотой не регулируют; плавно — цифровой спиральный (Copeland Digital, 10–100 %)',
      };
    case 'screw':
      return {
        status: 'request',
        text: 'винтовые регулируют золотником или ЧП — по исполнению компрессора',
      };
  }
}

function pistonRule(brand: string | undefined): VfdRule {
  switch (brand) {
    case 'Bitzer':
      // With no model known yet, this is the wider range; once a two-cylinder model is chosen,
      // `vfdRule` raises the lower end from 25 to 30 Hz.
      return {
        status: 'approved',
        hz: [25, 70],
        text: 'Bitzer допускает ECOLINE с преобразователем частоты (2-цилиндровые 30–70 Гц, 4- и 6-цилиндровые 25–70 Гц)',
        source: KT420,
      };
    case 'Dorin':
      return {
        status: 'request',
        text: 'Dorin H — с ЧП в исполнении по запросу; серия HI — 20–90 Гц',
        source: 'Dorin HI series',
      };
    case 'RDL':
      return {
        status: 'unknown',
        text: 'допуск RDL к работе с ЧП не подтверждён: уточните у поставщика',
      };
    // A missing brand ends here too, as does a maker without a case of its own, such as Frascold;
    // no range is promised for them.
    default:
      return {
        status: 'request',
        text: 'допуск к ЧП и диапазон частот — по документам производителя выбранного компрессора',
      };
  }
}
