/*
 * Checks the panel from end to end: two helpers design real equipment, overwrite its powers with
 * round figures, and hand it to panelScheme, whose feeders, supply and notes are compared with
 * currents worked out by hand. Further tests take a finished scheme on to the daily energy, the
 * cable list and the drawing key, or call the cable sizing directly. Expected tags such as QF5 or
 * M3 depend on the order in which the groups are built, so a new or moved group shifts them.
 */
import { describe, expect, it } from 'vitest';
import { designCoolers } from '../../coolers/design.ts';
import type { CompressorChoice, CoolerSettings } from '../../records.ts';
import { outdoorInput } from '../../room/defaultInput.ts';
import { designSystem } from '../systemDesign.ts';
import { cableSection } from './cables.ts';
import { dailyEnergy } from './dailyEnergy.ts';
import { cableList, type Feeder, panelScheme, schemeInput, schemeKey } from './electrical.ts';
import type { SchemeInput } from './panelGroups.ts';

/** A panel for the given power of the compressors and heat of the condenser. */
function input(
  compressor: CompressorChoice,
  power: number,
  { qkSel = 40, on = [], ...more }: Partial<SchemeInput> & { qkSel?: number; on?: string[] } = {},
): SchemeInput {
  // `power` is the total of all compressors and is divided by their count below, so the tests set
  // the current whatever model was chosen. The default `qkSel` of 40 gives condenser fans of 0.025
  // × 40 = 1 kW, enough for three phases.
  const base = outdoorInput();
  // The panel decides on a converter by `unit.control` and not by the option's flag, so this wish
  // has to reach designSystem; setting `on` afterwards would come too late.
  const options = { inverter: on.includes('inverter') };
  const design = designSystem(base, { q0: 10, q0Daily: 10 }, { compressor, options });
  return {
    eq: {
      ...design,
      unit: { ...design.unit, kwEach: power / design.unit.count },
      qkSel,
      options: design.options.map((option) => ({ ...option, on: on.includes(option.id) })),
    },
    doorHeatersW: [],
    room: { length: 14, width: 9, height: 5 },
    lightingW: 0,
    routeM: 15,
    tOutside: 30,
    ...more,
  };
}

/** Coolers of a room at 2 °C with fans and heaters of the given power each. */
function coolers(count: number, fanKwEach: number, defrostKwEach = 0, settings: CoolerSettings = {}) {
  // A defrost group needs both the electric kind and a power above zero, so the kind follows from
  // the power here.
  const defrost = defrostKwEach > 0 ? 'electric' : 'off';
  const design = designCoolers(outdoorInput(), { q0: 10 }, { ...settings, defrost }, count, 10);
  return { ...design, fanKwEach, defrostKwEach };
}

const ofKind = (feeders: Feeder[], kind: Feeder['kind']) => feeders.filter((feeder) => feeder.kind === kind);

describe('the panel of a chilled room', () => {
  const scheme = panelScheme(
    input({ brand: 'Bitzer', model: '4EES-6Y' }, 6.2, {
      on: ['inverter', 'lowAmbient', 'eev'],
      cd: coolers(2, 0.52, 1.8),
      doorHeatersW: [150, 0, 90],
      lightingW: 630,
      routeM: 34,
      tOutside: 32,
    }),
  );
  // Relies on the order of consumerGroups: compressors come first, then the fans of the condenser.
  const [compressor, condenserFans] = scheme.feeders;

  it('guards every group', () => {
    expect(compressor).toMatchObject({
      device: { text: '3P C25' },
      drive: { tag: 'UZ1', short: 'ПЧ' },
      cable: { mark: 'ВВГЭнг(А)-LS', cores: 4, mm2: 4 },
    });
    // The converter starts the motor itself, so this group has no contactor and does not advance
    // the KM numbers; the condenser fans therefore get KM1.
    expect(compressor).not.toHaveProperty('contactor');
    expect(condenserFans).toMatchObject({
      device: { text: 'АЗД 1,6–2,5 А, уставка 1,9 А' },
      contactor: { tag: 'KM1' },
      drive: { tag: 'A2' },
    });
    // At 1.8 kW a cooler is on one phase and draws 7.8 A, so both would fit into one group of 25
    // A. They are split because single-phase heaters are spread over up to three groups. QF1 is
    // the supply, and QF2 to QF4 are the compressor and the two fan groups.
    expect(ofKind(scheme.feeders, 'defrost').map(({ title, tag }) => `${tag} ${title}`)).toEqual([
      'QF5 ТЭНы оттайки ВО 1',
      'QF6 ТЭНы оттайки ВО 2',
    ]);
    // The door of 0 W is left out of the count, and the numbering goes on from EK1 and EK2 of the
    // defrost heaters.
    expect(ofKind(scheme.feeders, 'doorHeat')).toMatchObject([
      { title: 'Обогрев дверей (2)', load: 'EK3…EK4' },
    ]);
  });

  it('is fed for the heavier of cooling and defrost', () => {
    // Cooling adds 6.2 + 1 + 1.04 kW of motors to 0.24 of door heat, 0.63 of light and 0.195 of
    // control circuits. Defrost swaps the motors for 3.6 kW of heaters and keeps the rest.
    expect(scheme.input).toMatchObject({
      kwCool: 9.31,
      kwDefrost: 4.67,
      mode: 'cooling',
      ib: 24.3,
      breaker: 32,
      cable: { cores: 5, mm2: 4 },
    });
    expect(scheme.notes.join()).toContain(
      'охлаждение 9,3 кВт, оттайка 4,7 кВт. Ввод выбран по охлаждению — в нём больше ток самой нагруженной фазы (24,3 А).',
    );
  });

  it('takes energy for as long as each group runs', () => {
    const defrost = { id: 'electric', cycles: 4, minutes: 30 } as const;
    const { compressor, total, parts } = dailyEnergy(scheme, {
      runHours: 18,
      compressorKw: 4.4,
      lightingHours: 8,
      defrost,
    });
    // The energy comes from the 4.4 kW passed in and not from the 6.2 kW of the feeder.
    expect(compressor).toBeCloseTo(4.4 * 18, 9);
    const kwh = Object.fromEntries(parts.map((part) => [part.what, part.kwh]));
    // Four cycles of 30 minutes stop the fans for 2 hours, which leaves 22; the heaters run for
    // those same 2 hours.
    expect(kwh['вентиляторы воздухоохладителей']).toBeCloseTo(1.04 * 22, 9);
    expect(kwh['ТЭНы оттайки']).toBeCloseTo(3.6 * 2, 9);
    expect(total).toBeCloseTo(
      parts.reduce((sum, part) => sum + part.kwh, 0),
      9,
    );
    const byFans = dailyEnergy(scheme, {
      runHours: 18,
      compressorKw: 4.4,
      lightingHours: 8,
      defrost: { ...defrost, id: 'air' },
    });
    // Air defrost needs the fans, so nothing is taken off their 24 hours. Index 2 holds as long as
    // the compressor and the condenser fans both have energy, since parts of zero are dropped.
    expect(byFans.parts[2]!.kwh).toBeCloseTo(1.04 * 24, 9);
  });

  it('lists its cables', () => {
    const cables = cableList(scheme);
    expect(cables).toHaveLength(scheme.feeders.length + scheme.control.length);
    // The fans of the two coolers: a run is 14 + 5 + 3 = 22 m, taken twice. The route of 34 m has
    // no part in it.
    expect(cables[2]).toEqual({ mark: 'ВВГнг(А)-LS', cores: 3, mm2: 1.5, m: 44 });
  });
});

describe('compressors', () => {
  it('start by a contactor behind a motor-protection breaker', () => {
    const [feeder] = panelScheme(input({ type: 'hermetic' }, 5, { tOutside: 35, lightingW: 100 })).feeders;
    // 5 kW at 400 V and cos φ 0.85; 1.5 mm² carries 13.4 A outdoors among others.
    expect(feeder).toMatchObject({
      ib: 8.5,
      iMax: 13.6,
      contactor: { tag: 'KM1', ac3: 18 },
      device: { text: 'АЗД 9–14 А, уставка 13,6 А' },
      cable: { mm2: 2.5, iz: 18.4, duPct: 0.57, lengthM: 20 },
    });
  });

  it.each([
    ['small', 7.4, undefined],
    ['large', 7.5, 'УПП'],
  ])('%s ones of %f kW', (_, power, short) => {
    // The limit of 7.5 kW is inclusive. The power compared is the larger of the one given here and
    // the nominal one of the motor.
    const scheme = panelScheme(input({}, power));
    expect(scheme.feeders[0]!.drive?.short).toBe(short);
    expect(scheme.notes[0]!.startsWith('Компрессор от 7,5 кВт')).toBe(short !== undefined);
  });

  it('share one frequency converter', () => {
    // 8 kW are 4 kW for each of the two, below the soft-start limit, so the second has no drive at
    // all and keeps its motor-protection breaker.
    const { feeders } = panelScheme(input({ count: 2 }, 8, { on: ['inverter'] }));
    expect(feeders.slice(0, 2).map(({ title, drive, device }) => [title, drive?.tag, device.type])).toEqual([
      ['Компрессор 1 (ведущий)', 'UZ1', 'mcb'],
      ['Компрессор 2', undefined, 'mpcb'],
    ]);
  });

  it('without a load get the smallest breaker', () => {
    const [feeder] = panelScheme(input({}, 0)).feeders;
    expect(feeder!.device.text).toBe('АЗД 0,4–0,63 А, уставка 0,4 А');
  });
});

it('feeds the chosen compressors as the condenser cools them, not as the load needs them', () => {
  const load = { q0: 10, q0Daily: 10 };
  const compressor = { brand: 'Bitzer', model: '4CES-9Y', count: 2 };
  for (const chosen of [{}, { compressor }]) {
    const design = designSystem(outdoorInput(), load, chosen);
    const { feeders } = panelScheme(schemeInput(outdoorInput(), chosen, design));
    const kw = ofKind(feeders, 'compressor').reduce((sum, feeder) => sum + feeder.kw, 0);
    // Heat of the condenser less the cooling capacity is what the compressors take. One decimal
    // leaves room for the feeders' powers being rounded to 0.01 kW.
    expect(kw).toBeCloseTo(design.qk - design.qkBasis.capKw, 1);
  }
});

it('splits coolers into even groups that a breaker can carry', () => {
  // 3 A each, five to a group of 16 A.
  const { feeders } = panelScheme(input({}, 5, { cd: coolers(8, 0.552) }));
  // Eight coolers at five to a group need two groups, filled 4 and 4 instead of 5 and 3. M1 and M2
  // are the compressor and the condenser fans.
  expect(ofKind(feeders, 'coolerFans').map(({ title, load }) => `${title} ${load}`)).toEqual([
    'Вентиляторы ВО 1–4 M3…M6',
    'Вентиляторы ВО 5–8 M7…M10',
  ]);
});

it('spreads the groups of one phase over both modes', () => {
  const { feeders, input: supply } = panelScheme(
    input({ type: 'hermetic' }, 1, { qkSel: 0, lightingW: 1000, cd: coolers(3, 0.3, 2) }),
  );
  // 2 kW is still single-phase, and three coolers make three groups, one for each phase.
  expect(ofKind(feeders, 'defrost').map(({ phase }) => phase)).toEqual(['L1', 'L2', 'L3']);
  expect(supply.mode).toBe('defrost');
  const sum = feeders
    .filter(({ phase, kind }) => phase === 'L1' && ['defrost', 'lighting', 'control'].includes(kind))
    .reduce((amps, { iMax }) => amps + iMax, 0);
  // Zero decimals, because the feeders' currents are already rounded to 0.1 A before they are
  // added here.
  expect(supply.phaseA.L1).toBeCloseTo(sum, 0);
});

it('has the power for the heaters and the current for the motors', () => {
  // 27 kW of heaters take 13 A a phase each, one compressor of 20 kW up to 54 A. Fans of the condenser take 1 kW,
  // those of the coolers 0.9 and the panel's own circuits 0.22.
  const { input: supply } = panelScheme(input({}, 20, { cd: coolers(3, 0.3, 9) }));
  // The two maxima come from different modes: the building has to have the power of defrost, while
  // the currents are those of cooling.
  expect(supply).toMatchObject({ kwDefrost: 27.22, mode: 'cooling', kwCool: 22.12, kwMax: 27.22 });
});

it('follows the fans of the chosen model, not those that were wished for', () => {
  const wished = { purpose: 'produce' } as const;
  const phasesOf = (settings: CoolerSettings) => {
    const cd = coolers(1, 1.5, 0, settings);
    const [fans] = ofKind(panelScheme(input({}, 5, { cd })).feeders, 'coolerFans');
    return `${fans!.phases} ${fans!.note}`;
  };
  // 1.5 kW counts as large, but that leads to three phases for AC motors alone; EC fans stay on
  // one.
  expect(phasesOf(wished)).toBe('1 EC-вентиляторы 1,5 кВт на аппарат');
  // Made with AC motors only.
  expect(phasesOf({ ...wished, catalogModel: 'SBE-66-250L' })).toBe('3 AC-вентиляторы 1,5 кВт на аппарат');
});

it('shares out more than 5 kW of light among the phases', () => {
  const light = (lightingW: number) =>
    ofKind(panelScheme(input({}, 5, { lightingW })).feeders, 'lighting').map(
      ({ phases, device, cable }) => `${phases} ${device.text} ${cable.cores}`,
    );
  // 22.9 A on one phase; 12 kW are 18.2 A on each of three.
  expect([light(5000), light(12_000)]).toEqual([['1 1P B25 3'], ['3 3P B20 5']]);
});

it('lays cables to a machine room indoors, and those to its condenser outside', () => {
  const outdoor = (more: Partial<SchemeInput>) =>
    panelScheme(input({}, 5, more)).feeders.map(({ kind, cable }) => `${kind} ${cable.outdoor}`);
  expect(outdoor({})).toEqual(['compressor true', 'condFans true', 'control true']);
  // A given `condenserLineM` is what marks a machine room, so the unit and control cables turn
  // indoor by it.
  expect(outdoor({ condenserLineM: 7 })).toEqual(['compressor false', 'condFans true', 'control false']);
});

it('says where its tables end, and gives large breakers no curve', () => {
  // Up to 1.6 × 144 A for each of the compressors, 695 A in all.
  const { feeders, input: supply, notes } = panelScheme(input({ count: 3 }, 255));
  // 85 kW each give 144.3 A, and 1.6 times that is 231 A.
  expect(feeders[0]!.device).toMatchObject({ text: 'АЗД на 231 А', beyond: true });
  expect(supply.breakerText).toBe('3P 630 А');
  expect(notes.filter((note) => note.includes('нет в таблице'))).toEqual([
    'Компрессор 1: аппарат защиты QF2 — нет в таблице: подобрать отдельно.',
    'Компрессор 2: аппарат защиты QF3 — нет в таблице: подобрать отдельно.',
    'Компрессор 3: аппарат защиты QF4 — нет в таблице: подобрать отдельно.',
    'Ввод щита: автомат QF1, кабель — нет в таблице: подобрать отдельно.',
  ]);
});

it('keeps the supply above its largest group', () => {
  const { input: supply } = panelScheme(input({ type: 'hermetic' }, 0.2, { lightingW: 3000, qkSel: 0 }));
  // The lighting draws 13.7 A.
  expect(supply.breaker).toBe(20); // the lighting has 16 A
});

it('shows a cable that no section satisfies with its true figures', () => {
  const cable = cableSection({ protect: 630, ib: 500, lengthM: 30, phases: 3, cos: 0.88, k: 1, duMax: 2 });
  // 403 A is less than both the 500 A of the load and the 630 A of the breaker, and the section is
  // returned all the same.
  expect(cable).toMatchObject({ mm2: 240, iz: 403 });
});

// 0.8 · 230 V through two cores of 1.5 mm² are 130.5 A over 47 m and 127.8 A over 48 m.
it.each([
  [47, 1.5],
  [48, 2.5],
])('lets an earth fault behind %i m trip a breaker of C13', (lengthM, mm2) => {
  const fans = { protect: 13, ib: 4, phases: 1, cos: 0.8, k: 1, duMax: 3 } as const;
  // 130 A is ten times the rating of 13 A. The second call leaves `tripA` out and gets 1.5 mm² at
  // both lengths, so the fault current alone decides the step to 2.5.
  expect(cableSection({ ...fans, lengthM, tripA: 130 }).mm2).toBe(mm2);
  expect(cableSection({ ...fans, lengthM }).mm2).toBe(1.5);
});

it.each([30, 60, 120])('lets an earth fault anywhere in a room of %i m trip its breaker', (length) => {
  const room = { length, width: 12, height: 8 };
  // The length of the room sets the runs: at 120 m those to the coolers are 120 + 8 + 3 = 131 m
  // and the lighting's 120 + 12 + 5 = 137 m.
  const scheme = panelScheme(input({}, 5, { cd: coolers(4, 0.5, 1.5), room, lightingW: 2000 }));
  for (const { title, device, cable } of scheme.feeders) {
    if (device.type !== 'mcb') continue;
    // Fault current through two cores of copper at 0.8 of the phase voltage. It has to exceed the
    // instantaneous trip, taken as 5 times the rating for curve B and 10 times for C.
    const faultA = (0.8 * 230 * cable.mm2) / (2 * 0.0225 * cable.lengthM);
    expect(faultA, title).toBeGreaterThan((device.curve === 'B' ? 5 : 10) * device.rating);
  }
});

it('reads the room, its doors and its route', () => {
  const base = outdoorInput();
  const frozen = { ...base, room: { length: 10, width: 6, height: 4, tRoom: -20, rhRoom: 90 } };
  const load = { q0: 10, q0Daily: 10 };
  const inMachineRoom = { unitPlace: 'machineRoom', condenserLineM: 7 } as const;
  const design = designSystem(frozen, load, inMachineRoom);
  const request = schemeInput(frozen, inMachineRoom, design);
  expect(request).toMatchObject({
    routeM: 15,
    condenserLineM: 7,
    lightingW: 60 * base.internal.lightingWPerM2,
  });
  expect(request.doorHeatersW[0]).toBeGreaterThan(0);
  // The length alone is ignored: it is passed on for a unit in the machine room only.
  expect(schemeInput(frozen, { condenserLineM: 7 }, design)).not.toHaveProperty('condenserLineM');
  const key = (doorHeatersW: number[]) => schemeKey(panelScheme({ ...request, doorHeatersW }));
  // The key holds titles, designations and device types but no powers, so 150 W and 200 W are
  // drawn alike, whereas an empty list removes the whole group.
  expect(key([150])).toBe(key([200]));
  expect(key([150])).not.toBe(key([]));
});
