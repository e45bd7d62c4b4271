/*
 * Tests the cache of refrigeration cycles and the pipe sizing that works on a cycle's flows and
 * densities. The cache part counts calls to the property function, since a repeated answer looks
 * the same whether it was stored or computed again. The pipe part uses a made-up cycle with round
 * values, so velocities and pressure losses can be checked by hand without real refrigerant
 * properties.
 */
import { describe, expect, it } from 'vitest';
import { type CycleParams, type CycleState, cachedCycle } from './cycle.ts';
import { pipeLengths, pressureDrop, sizePipes } from './pipeSizing.ts';
import { type PropertyFunction, PropsSI } from './properties.ts';

const params: CycleParams = {
  fluid: 'R507A',
  t0: -8,
  tk: 37,
  q0Kw: 10,
  superheat: 10,
  subcool: 3,
  etaIs: 0.65,
};

describe('known cycles', () => {
  /** A property function of its own has an empty memory. */
  const counted = () => {
    let calls = 0;
    const props: PropertyFunction = (...question) => {
      calls += 1;
      return PropsSI(...question);
    };
    return { props, calls: () => calls };
  };

  it('serves another load with the same cycle', () => {
    const { props, calls } = counted();
    const small = cachedCycle(props, params);
    const once = calls();
    const large = cachedCycle(props, { ...params, q0Kw: 30 });
    // The load is not part of the cache key: the stored cycle is for 1 kW, and only flow, power
    // and heat are multiplied by q0Kw. The COP is copied as it is, hence the exact comparison
    // below.
    expect(calls()).toBe(once);
    expect(large.powerKw).toBeCloseTo(3 * small.powerKw, 9);
    expect(large.cop).toBe(small.cop);
  });

  it('forgets all when it knows too many', () => {
    const { props, calls } = counted();
    // 502 is the smallest number that empties the cache. It is cleared when it holds more than 500
    // entries before a new one is added: after 501 cycles it is still whole, and the 502nd clears
    // it and stays as the sole entry.
    for (let i = 0; i < 502; i += 1) cachedCycle(props, { ...params, t0: -8 - i / 100 });
    const full = calls();
    // The same expression as in the loop gives the same floating-point t0, and so the same key.
    cachedCycle(props, { ...params, t0: -8 - 501 / 100 });
    expect(calls()).toBe(full);
    // This was the first cycle of the loop, i = 0, so it went with the clearing and has to be
    // computed again.
    cachedCycle(props, params);
    expect(calls()).toBeGreaterThan(full);
  });

  it('keeps no failure', () => {
    let broken = true;
    const props: PropertyFunction = (...question) => {
      if (broken) throw new Error('out of range');
      return PropsSI(...question);
    };
    // The error leaves refrigerationCycle before anything is stored, so the next call with the
    // same key starts afresh.
    expect(() => cachedCycle(props, params)).toThrow();
    broken = false;
    expect(cachedCycle(props, params).cop).toBeCloseTo(2.872, 3);
  });
});

describe('lines sized by a cycle', () => {
  // Round figures: 0.1 kg/s; suction gas of 20 kg/m³ flows at 15.9 m/s in 20 mm and 9.4 m/s in 26 mm.
  const cycle = {
    massFlowKgS: 0.1,
    rhoSuction: 20,
    rhoDischarge: 80,
    rhoLiquid: 1000,
    muSuction: 1.1e-5,
    muDischarge: 1.4e-5,
    muLiquid: 1.2e-4,
    dpdT0: 16_000,
    dpdTk: 42_000,
    dpdTkLiquid: 42_000,
  } as CycleState;

  it('takes the velocity alone where no length is known', () => {
    expect(sizePipes(cycle).map(({ size, limit }) => `${size} ${limit}`)).toEqual([
      '1 1/8″ (28,58) 4…12 м/с',
      '1/2″ (12,7) ≤ 15 м/с',
      '5/8″ (15,88) ≤ 1 м/с',
    ]);
  });

  it('takes a thicker tube for a long way, and says why', () => {
    const [near] = sizePipes(cycle, { suction: 10 });
    expect(near).toMatchObject({ size: '1 1/8″ (28,58)', lengthM: 10, limit: '4…12 м/с, потеря ≤ 1 К' });
    expect(near).not.toHaveProperty('note');
    const [far] = sizePipes(cycle, { suction: 35 });
    expect(far).toMatchObject({
      size: '1 3/8″ (34,92)',
      note: 'по скорости хватило бы 1 1/8″ (28,58), но на 35 м потеря больше 1 К',
    });
    // At 0.1 / 20 = 0.005 m³/s the gas falls below 4 m/s once the tube is wider than about 40 mm
    // inside.
    const [slow] = sizePipes(cycle, { suction: 1000 });
    expect(slow!.note).toMatch(/; скорость ниже 4 м\/с: на подъёмах всасывания/);
  });

  it('names the widest tube for a flow beyond the table', () => {
    // 5 kg/s of this gas is 0.25 m³/s, which at 12 m/s would need about 163 mm.
    const [suction] = sizePipes({ ...cycle, massFlowKgS: 5 }, { suction: 10 });
    expect(suction).toMatchObject({
      size: '3 1/8″ (79,38) и больше',
      beyond: true,
      note: 'толще трубы нет в таблице: подобрать отдельно',
    });
    // 100 kg/s of liquid, a line of unknown length.
    expect(sizePipes({ ...cycle, massFlowKgS: 100 })[2]).toMatchObject({ beyond: true });
  });

  it('reckons friction by the kind of flow', () => {
    // Laminar: 32 μ L v / D² with v = 0.0318 m/s.
    const area = (Math.PI * 0.02 ** 2) / 4;
    const laminar = (32 * 1e-3 * 10 * (0.01 / (1000 * area))) / 0.02 ** 2;
    // Re is about 640 here, well within laminar flow.
    expect(pressureDrop(0.01, 1000, 1e-3, 20, 10)).toBeCloseTo(laminar, 6);
    // Moody chart: Re 100 000 in a smooth pipe, f = 0.018.
    const v = 5;
    const drop = pressureDrop(v * 1000 * area, 1000, 1e-3, 20, 10);
    // Dividing by the Darcy–Weisbach loss for f = 0.018 leaves a ratio that may differ from 1 by
    // less than 0.05.
    expect(drop / ((0.018 * 10 * 1000 * v ** 2) / (2 * 0.02))).toBeCloseTo(1, 1);
  });

  it('counts the way to a remote condenser only', () => {
    expect(pipeLengths({ pipeLength: 20 })).toEqual({ suction: 20, liquid: 20 });
    // The liquid line also covers the way to the condenser: 15 + 10 = 25 m.
    expect(pipeLengths({ unitPlace: 'machineRoom' })).toEqual({ suction: 15, liquid: 25, discharge: 10 });
  });
});
