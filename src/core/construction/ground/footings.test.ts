/*
 * Checks designFooting in two ways. Hand-made forces on one 200 mm column pin down exact base
 * sizes and the remark for a base that cannot be found. Then random objects go through the whole
 * design, and each footing found there is weighed again from its own dimensions and the printed
 * load tables, so this half does not lean on the loop that chose the size.
 */
import { describe, expect, it } from 'vitest';
import { randomObject } from '../../../../tools/objects/randomObjects.ts';
import { brief } from '../../../../tools/testing/remarks.ts';
import { buildDesignsOf } from '../../project/derived.ts';
import { sumOf } from '../../text/numbers.ts';
import type { CanopyDesign } from '../canopy/canopy.ts';
import type { FrameDesign } from '../frames/frame.ts';
import { designFooting, footingRemarks } from './footings.ts';

const column = { h: 200 };
/**
 * By default the storm load equals the design axial force. designFooting takes the lesser of it
 * and axial / 1.25, so the loss of snow matters only where a test passes a smaller leastAxial.
 */
const footing = (
  axial: number,
  moment: number,
  uplift: number,
  { soilKPa = 200, leastAxial = axial } = {},
) => {
  const settings = { soilKPa, rebarKgM3: 70 };
  const forces = { axial, leastAxial, moment, uplift };
  return designFooting('Ф1', 4, forces, column, 0.6, settings, 1.5);
};

it('grows until the soil, the tilt and the wind allow it', () => {
  // Without load 0.9 of its own 45.5 kN hold it down; 900 kN / 1.25 on 200 kPa need 2 × 2 m and its weight on top.
  expect([footing(0, 0, 40.9).B, footing(0, 0, 41).B, footing(900, 0, 0).B]).toEqual([1.2, 1.3, 2.1]);
  expect(footing(100, 80, 0).B).toBeGreaterThan(footing(100, 0, 0).B);
  expect(footing(900, 0, 0, { soilKPa: 100 }).B).toBeGreaterThan(2.1);
});

it('is wider where the wind meets a light roof, and says so', () => {
  expect(footing(100, 30, 0).tilt).toBeUndefined();
  // 30 kN·m / 1.3 on 10 kN and its own 60.5 kN.
  expect(footing(100, 30, 0, { leastAxial: 10 })).toMatchObject({
    B: 1.4,
    tilt: 'без снега e = 0,33 м ≤ B/4 = 0,35 м',
  });
});

it('is left to a designer beyond 4 m', () => {
  // 5000 / 1.25 = 4000 kN on 4 · 4 m is 250 kPa even before the footing's own weight, over the
  // default 200, so the loop ends without a size.
  const widest = footing(5000, 0, 0);
  expect(widest).toMatchObject({ B: 4, concreteM3: 0, pressure: 'не подобран' });
  expect(footingRemarks([footing(900, 0, 0), widest]).map(brief)).toEqual(['footingTooWide 1 4']); // Ф1
});

describe('of random objects', () => {
  const designs = Array.from({ length: 60 }, (_, seed) => buildDesignsOf(randomObject(seed + 1)));

  /** What presses on the columns by the load tables, kPa: all of it at once, and a storm on a roof without snow. */
  function roofLoads({ loads }: Pick<FrameDesign, 'loads'>, isOpen: boolean) {
    const wind = loads.find(({ name }) => name === 'Ветер')!;
    const down = loads.filter((row) => row !== wind);
    const dead = sumOf(down.filter(({ name }) => name !== 'Снег').map((row) => row.normative));
    return [sumOf(down.map((row) => row.design)) / 1.25, dead, isOpen ? dead - wind.normative : dead];
  }

  const columnMoment = ({ members }: Pick<FrameDesign, 'members'>) => {
    const { force } = members.find(({ role }) => role === 'Колонны')!;
    // Reads the moment out of the printed text, where the decimal mark is a comma, and divides it
    // by 1.3 as designFooting does.
    return Number(/M = ([\d,]+)/.exec(force!)![1]!.replace(',', '.')) / 1.3;
  };

  function expectToStand(design: CanopyDesign | FrameDesign, outerMark: string) {
    for (const { mark, B, hPlate, bColumn, depth, concreteM3 } of design.foundations) {
      if (concreteM3 === 0) continue; // left to a designer
      const ownKn = 24 * concreteM3 + 18 * (B ** 2 - bColumn ** 2) * (depth - hPlate);
      // A column of the outer row carries half a span of roof, one of a middle row half a span
      // from either side.
      const roofM2 = design.step * (mark === outerMark ? design.span / 2 : design.span);
      for (const kPa of roofLoads(design, 'trusses' in design)) {
        const eccentricity = columnMoment(design) / (kPa * roofM2 + ownKn);
        expect(eccentricity / B).toBeLessThan(0.25 + 0.005); // the tables are rounded
      }
    }
  }

  it('stand with snow and without it', () => {
    for (const { r, pb } of designs) {
      if (r) expectToStand(r, 'Ф1');
      for (const frame of pb?.frames ?? []) expectToStand(frame, 'ФК1');
    }
  });
});
