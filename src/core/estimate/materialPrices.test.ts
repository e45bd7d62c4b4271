import { describe, expect, it } from 'vitest';
import {
  cablePrice,
  eevKitPrice,
  gasTightDoorPrice,
  gateFramePrice,
  gatePrice,
  lightingPrice,
  refrigerantPrice,
} from './materialPrices.ts';

describe('gates and gas-tight doors', () => {
  // (42 060 + 20 850 · m²) · 1.24 for thermalpro + drive, / 1.22 / 1.15.
  it.each([
    { series: 'thermalpro', width: 4, height: 4.5, drive: 'DoorHan Shaft-50', rub: 411_637 },
    { series: 'ISD01', width: 5, height: 5, drive: 'DoorHan Shaft-120', rub: 479_907 },
    { series: 'thermalpro', width: 2.5, height: 2.5, rub: 152_346 },
    { series: 'thermalpro', width: 2.5, height: 2.5, drive: 'без цены', rub: 152_346 },
  ] as const)('$series $width × $height, $drive: $rub ₽', ({ rub, ...gate }) => {
    expect(gatePrice({ ...gate, lt: true }).unitCost).toBe(rub);
  });

  it('say what the price rests on', () => {
    const { note } = gatePrice({
      series: 'thermalpro',
      width: 4,
      height: 4.5,
      drive: 'DoorHan Shaft-50',
      lt: false,
    });
    expect(plain(note)).toBe(
      'DoorHan ISD thermalpro 18,00 м²: розница ISD01 42 060 ₽ + 20 850 ₽/м² × 1,24 (thermalpro к ISD01 по прайсу «от»)' +
        ' + привод DoorHan Shaft-50 60 000 ₽ = 577 526 ₽ с НДС; закупка — без НДС 22 % и дилерской скидки ~13 %.' +
        ' Оценка: запросите счёт DoorHan',
    );
  });

  it('frames cost by the metre around the opening, gas-tight doors by a power of their area', () => {
    expect(gateFramePrice(4, 4.5).unitCost).toBe(13 * 4500);
    // 171 000 / 1.22 / 1.15 = 121 882.
    expect(gasTightDoorPrice(2.2, 2.4, false).unitCost).toBe(121_882);
    expect(gasTightDoorPrice(2.2, 2.4, true).unitCost).toBe(140_164);
    expect(gasTightDoorPrice(1.1, 2.4, false).unitCost).toBe(Math.round(121_882 * 0.5 ** 0.6));
  });
});

describe('materials', () => {
  it('cables cost by their copper, a metre of all of them together', () => {
    const cables = [
      { mark: 'ВВГнг(А)-LS', cores: 5, mm2: 4, m: 30 },
      { mark: 'ВВГЭнг(А)-LS', cores: 4, mm2: 2.5, m: 18 },
      { mark: 'КВВГнг(А)-LS', cores: 4, mm2: 0.5, m: 25 },
    ];
    expect(cablePrice(cables).unitCost).toBe(253);
    expect(cablePrice([]).unitCost).toBe(0);
  });

  it.each([
    { watts: 0.5, qty: 1 },
    { watts: 72, qty: 2 },
    { watts: 72.1, qty: 3 },
    { watts: 432, qty: 12 },
  ])('$watts W of lighting take $qty fixtures', ({ watts, qty }) => {
    expect(lightingPrice(watts, 2).qty).toBe(qty);
  });

  it('a room below −20 °C gets fixtures for frost', () => {
    expect(lightingPrice(72, -20).spec).toBe('светодиодные IP65, 36 Вт, 4500 лм; 72 Вт освещения по расчёту');
    expect(lightingPrice(72, -21).spec).toContain('до −40 °C');
  });

  // The middle offer for a kilogram, / 1.22.
  it.each([
    { id: 'R404A', rub: 985, note: /^медиана 1 202 ₽ за кг с НДС/ },
    {
      id: 'R448A',
      rub: 985,
      note: /^R448A в магазинах РФ на 08\.12\.2026 нет — по цене R404A, уточнить счётом; медиана/,
    },
    { id: 'R134a', rub: 1205, note: /баллон 13,6 кг/ },
    { id: 'R290', rub: 484, note: /^медиана 590 ₽/ },
  ] as const)('$id costs $rub ₽ a kilogram', ({ id, rub, note }) => {
    const price = refrigerantPrice(id);
    expect(price.unitCost).toBe(rub);
    expect(plain(price.note)).toMatch(note);
  });

  it('an electronic valve comes with driver and sensors', () => {
    const { unitCost, note } = eevKitPrice();
    // 15 300 + 17 200 + 5800 + 1500 with VAT.
    expect(unitCost).toBe(32_623);
    expect(plain(note)).toContain('клапан 15 300 ₽ (5 предл. 11 900–18 800 ₽), драйвер 17 200 ₽ (3 предл.');
  });
});

/** Groups of digits are parted by blanks that do not break. */
function plain(text: string): string {
  return text.replace(/\s/g, ' ');
}
