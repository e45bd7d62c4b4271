/*
 * Checks without a browser how equipment choices are stored, judged and put into words. Pure
 * functions are called directly, while components are rendered once to static markup and reduced
 * to plain text, so effects and handlers never run and callbacks can be empty. `room` takes an
 * input through the working list, the load calculation and the cooler design, and the tests of the
 * picker and the card start from its result. Where exact percentages matter, they replace the
 * rating with figures of their own. Other expected numbers come from the real catalogues and
 * change with them.
 */
import { renderToStaticMarkup } from 'react-dom/server';
import { describe, expect, it } from 'vitest';
import { findModel } from '../../../core/coolers/coolerCatalog.ts';
import { calculate } from '../../../core/loads/calculate.ts';
import { chamberCoolerDesign } from '../../../core/placement/chamberCoolers.ts';
import { workingChambers } from '../../../core/placement/coolerLoads.ts';
import { rankModels } from '../../../core/placement/modelRanking.ts';
import { resolveEquipment } from '../../../core/placement/resolvedEquipment.ts';
import { setPurpose } from '../../../core/project/edits/regimeSetters.ts';
import type { Chamber, ChamberInput, EquipmentInput } from '../../../core/records.ts';
import { DEFAULT_EQUIPMENT, equipmentOf } from '../../../core/refrigeration/equipment.ts';
import { designSystem } from '../../../core/refrigeration/systemDesign.ts';
import { selectCompressors } from '../../../core/refrigeration/unit/selection.ts';
import { remark } from '../../../core/remark.ts';
import { outdoorInput } from '../../../core/room/defaultInput.ts';
import { BalanceEffectLine } from './coolers/BalanceEffectLine.tsx';
import { CoolerModelCard } from './coolers/CoolerModelCard.tsx';
import { judgeChoice } from './coolers/modelChoice.ts';
import { isOpenable } from './coolers/modelFacts.ts';
import { CoolerStatusLine, PickerStatus } from './coolers/PickerStatus.tsx';
import { reserveText } from './coolerTexts.ts';
import { atLeastZero, compressorChoice, coolerCount, equipEdits, kelvins } from './equipEdits.ts';
import { candidateText, chosenCapacityText, unitRemarks } from './system/compressorTexts.ts';

/**
 * Tags are removed without a space in their place, so a label and its value touch: the card gives
 * 'L, мм730'.
 */
const textOf = (markup: string) => markup.replace(/<[^>]*>/g, '').replaceAll('&nbsp;', ' ');

describe('a choice of the engineer', () => {
  const stored: EquipmentInput = {
    ...DEFAULT_EQUIPMENT,
    cooler: { purpose: 'produce', finMm: 5, catalogModel: 'BS-130/10A5' },
    coolers: [{ wall: 'wallA', pos: 0.5 }],
    throwM: 12,
  };
  // Plays the part of the editor's update: the change runs at once on a fresh input, and the
  // resulting record is returned. `stored` is passed in uncopied, so an edit that altered it in
  // place would spoil the cases after it.
  const after = (edit: (edits: ReturnType<typeof equipEdits>) => void) => {
    const input = { ...outdoorInput(), equipment: stored };
    edit(equipEdits((change) => change(input)));
    return input.equipment;
  };

  it('is deleted when it is cleared', () => {
    expect(after(({ setS }) => setS({ finMm: undefined })).cooler).toEqual({
      purpose: 'produce',
      catalogModel: 'BS-130/10A5',
    });
    // `toEqual` treats a key holding undefined as absent, so the keys themselves are inspected to
    // prove that the value is gone.
    expect(Object.keys(after(({ setEq }) => setEq({ throwM: undefined })))).not.toContain('throwM');
  });

  it('takes placed coolers with it where the type changes, and only there', () => {
    // `kept` is the record without what a replacing edit drops. The last expectation makes a plain
    // edit of the fin pitch, where places and throw must survive.
    const { coolers, throwM, ...kept } = stored;
    expect(after(({ setS }) => setS({ type: 'cubic' }, true))).toEqual({
      ...kept,
      cooler: { ...stored.cooler, type: 'cubic' },
    });
    expect(after(({ setS }) => setS({ finMm: 7 }))).toMatchObject({ coolers, throwM });
  });

  // The model belongs to the old type and maker, so it goes, while the number of compressors stays
  // at 2.
  it('drops the model where it wants other compressors', () => {
    const compressor = { brand: 'Bitzer', model: '4CES-6Y', count: 2 };
    expect(compressorChoice(equipmentOf({ compressor }), { type: 'scroll', brand: 'Copeland' })).toEqual({
      compressor: { type: 'scroll', brand: 'Copeland', count: 2 },
    });
  });

  // Covers the edges of rounding and limits. 0.04 K rounds to 0 and is therefore given back,
  // whereas `atLeastZero` keeps a 0. Cooler counts are rounded and held within 1 and the maximum:
  // 0 gives 1, 2.6 gives 3 and 30 gives 24.
  it.each([
    [kelvins(7.25), 7.3],
    [kelvins(0.04), undefined],
    [kelvins(-3), undefined],
    [atLeastZero(0), 0],
    [atLeastZero(-1), undefined],
    [coolerCount(0, 24).evaporators, 1],
    [coolerCount(2.6, 24).evaporators, 3],
    [coolerCount(30, 24).evaporators, 24],
  ])('is stored as case %#: %s', (value, expected) => expect(value).toBe(expected));
});

/** The working list with one room, and its coolers. */
function room(change: (input: ChamberInput) => void) {
  // The change is made before the working list is built, so everything after it sees the change.
  // The input returned is the one from that list, the same that the loads and the design were
  // calculated from.
  const input = outdoorInput();
  change(input);
  const chambers = workingChambers([{ id: 'c1', name: 'Камера 1', input } satisfies Chamber], undefined);
  const working = chambers[0]!.input;
  const result = calculate(working);
  const dsg = chamberCoolerDesign(working, result, resolveEquipment(chambers, 'c1'));
  return { chambers, input: working, result, dsg };
}

describe('the chosen model', () => {
  const { input, dsg } = room((changed) => setPurpose(changed, 'chilled'));
  const { brand, kind, t0, rangePct, finMm } = rankModels(input, dsg);
  /** What the picker says of two coolers in a room at 1.5 °C. */
  const status = (capKw: number, needKw: number, unitKw?: number, name = 'BS-130/10A5') => {
    const m = findModel(name)!;
    const model = { m, capW: capKw * 1000, reservePct: (capKw / needKw - 1) * 100, calculated: true };
    const chosen = { ...dsg, count: 2, qEach: needKw, model };
    // `query` and `groups` are left out, so the judgement can suggest no other model and gives no
    // further reasons; what remains depends on the figures alone.
    const ranking = {
      brand,
      kind: kind!,
      t0,
      rangePct,
      finMm,
      ...(unitKw !== undefined && { unitW: unitKw * 1000 }),
    };
    const judgement = judgeChoice(chosen, 2 * needKw, ranking);
    const noop = () => {};
    return textOf(
      renderToStaticMarkup(
        <PickerStatus
          input={input}
          ranking={ranking}
          judgement={judgement}
          dsg={chosen}
          choose={noop}
          setEq={noop}
        />,
      ),
    );
  };
  const more = (count: number) => `Поставить ${count} ВО этой модели`;

  // Two coolers of 5.2 kW give 10.4 against a unit of 10.6, so they are weak, and 10.6 / 5.2 =
  // 2.04 asks for 3. At 4.98 of 5 the reserve is −0.4 %, spoken as 0, so nothing is offered
  // although 10 / 4.98 is just above 2. At 2.877 of 5 the model is small, and 10 / 2.877 = 3.48
  // asks for 4. The last row would need more than `MOST_COOLERS`, so the offer is dropped.
  it.each([
    { figures: [5.2, 5, 10.6], verdict: '⚠ ВО слабее агрегата', reserve: 'запас +4 %.', fix: more(3) },
    { figures: [4.9, 4.8, 10], verdict: '⚠ ВО слабее агрегата', reserve: 'запас +2 %.', fix: more(3) },
    { figures: [4.9, 4.8, 9.8], verdict: '✓ Выбрано', reserve: 'запас +2 %.' },
    { figures: [4.98, 5], verdict: '✓ Выбрано', reserve: 'запас 0 %.' },
    {
      figures: [2.877, 5],
      verdict: '⚠ Модель мала',
      reserve: 'не хватает 2,12 кВт на ВО (-42 %).',
      fix: more(4),
    },
    { figures: [0.3, 5], verdict: '⚠ Модель мала', reserve: 'не хватает 4,70 кВт на ВО (-94 %).' }, // 34 of them
  ] as const)('of $figures kW: $verdict, $reserve', ({ figures, verdict, reserve, ...rest }) => {
    const [capKw, needKw, unitKw] = figures;
    const text = status(capKw, needKw, unitKw);
    expect(text).toContain(`${verdict}: DEKNA BS-130/10A5 × 2 — `);
    expect(text).toContain(reserve);
    // The match runs from the offer to the end of the text, so this also checks that nothing
    // follows the button. Rows without `fix` expect no match at all.
    expect(text.match(/Поставить.*/)?.[0]).toBe('fix' in rest ? rest.fix : undefined);
  });

  // 5.2 kW for a need of 5 is enough and no unit is given, so the type is the sole objection and
  // more coolers are not offered.
  it('may be of another type than the one that is wanted', () => {
    const text = status(5.2, 5, undefined, 'EV-520/12.5B7');
    expect(text).toContain('⚠ Другой тип: DEKNA EV-520/12.5B7 × 2');
    expect(text).toContain(
      'Модель другого типа: угловой (низкопрофильный), а выбран «Кубический (однопоточный)».',
    );
    expect(text).not.toContain('Поставить');
  });

  it('stays in sight when no catalogue has it any more', () => {
    // The assertions on `equipment` and `cooler` hold because `setPurpose` runs first and fills
    // them in. The names shadow the outer room, which keeps its own design.
    const { dsg, input } = room((changed) => {
      setPurpose(changed, 'chilled');
      Object.assign(changed.equipment!.cooler!, { catalogBrand: 'DEKNA', catalogModel: 'BS-1' });
    });
    expect(textOf(renderToStaticMarkup(<CoolerStatusLine dsg={dsg} />))).toContain(
      '⚠ DEKNA BS-1 — нет в каталоге.',
    );
    expect(dsg.remarks[0]).toMatchObject({ code: 'coolerUnknown', level: 'warn' });
    // The same rule for compressors: an unknown model leads to a remark instead of vanishing.
    const { remarks } = designSystem(
      input,
      { q0: 10, q0Daily: 10 },
      { compressor: { brand: 'Bitzer', model: '1' } },
    ).unit;
    expect(remarks[0]!.code).toBe('unitUnknown');
  });

  it('is not blamed twice for its capacity', () => {
    const { input, dsg, result } = room((changed) => {
      setPurpose(changed, 'dispatch');
      changed.equipment!.cooler!.catalogModel = 'FHD 711-3 L';
    });
    // Here the full ranking is passed, so the reasons come from the real rating. Those about
    // capacity are filtered out because `weak` and `small` already say it; the reason about slow
    // fans proves that the list is not simply empty.
    const judgement = judgeChoice(dsg, result.q0, rankModels(input, dsg))!;
    expect(judgement.reasons).toContain('малая скорость вентиляторов (L)');
    expect(judgement.reasons.join()).not.toMatch(/мала: |велика: /);
  });
});

describe('the card of a model', () => {
  const { chambers, input, result, dsg } = room((changed) => setPurpose(changed, 'chilled'));
  const card = (model: string, tab: 'dims' | 'tech' | 'docs') => {
    const m = findModel(model)!;
    // The same made-up rating serves both models, with capacity equal to need. A difference
    // between their cards therefore comes from the catalogue entry, even the word for an estimate,
    // since `calculated` is true for both.
    const rating = { m, capW: 2000, needW: 2000, reservePct: 0, calculated: true, why: [], small: false };
    const noop = () => {};
    return textOf(
      renderToStaticMarkup(
        <CoolerModelCard
          chambers={chambers}
          tab={tab}
          previewed={rating}
          chosen={undefined}
          t0={input.room.tRoom - dsg.r.dt}
          count={1}
          q0={result.q0}
          chamberId="c1"
          onTab={noop}
          choose={noop}
        />,
      ),
    );
  };

  // An estimated model must carry the sign ≈ on its figures and a note on their source. A model
  // with the maker's figures must show neither the sign nor a page reference.
  it('tells an estimate from the figures of a maker', () => {
    const estimated = card('BS-230/20A5', 'tech');
    expect(estimated).toContain('оценка по ряду, не данные производителя');
    expect(estimated).toContain('(оценка)');
    expect(estimated).toMatch(/Шаг ламелей≈ 5,0 мм/);
    expect(card('BS-230/20A5', 'dims')).toContain('L, мм≈ 1320');

    const stated = card('BS-130/10A5', 'tech');
    expect(stated).toContain('(пересчёт)');
    expect(stated).not.toMatch(/≈|каталог, с\./);
    expect(card('BS-130/10A5', 'dims')).toContain('L, мм730');
    expect(card('BS-130/10A5', 'dims')).toContain('Вид спереди'); // until the maker's picture is there
    expect(card('BS-130/10A5', 'docs')).toContain('выгрузка 2026-12-07.');
  });

  // Ten coolers share 10 kW, so each needs 1 kW. 0.995 is −0.5 % and still counts as enough, while
  // 0.994 falls short by 0.006, written as 0,01.
  it.each([
    { capKw: 0.995, text: 'хватает, запас 0 %' },
    { capKw: 1.05, text: 'хватает, запас +5 %' },
    { capKw: 0.994, text: 'не хватает 0,01 кВт на ВО' },
  ])('says what $capKw of the need means', ({ capKw, text }) => {
    // The load with the effect is 10 kW and the present one 10.5, hence the −0,50 in the line. The
    // need per cooler is taken from the former.
    const effect = { q0: 10, fansKw: 1, defrostKw: 0, follows: true };
    const line = textOf(
      renderToStaticMarkup(
        <BalanceEffectLine effect={effect} q0={10.5} count={10} capKw={capKw} small={false} />,
      ),
    );
    expect(line).toContain(text);
    expect(line).toContain('10,00 кВт (-0,50 к нынешним)');
  });

  it.each([
    ['https://maker.ru/model', true],
    ['https://dekna.example/calculate', false],
    ['javascript:alert(1)', false],
    ['каталог.pdf', false],
  ])('opens %s: %s', (url, expected) => expect(isOpenable(url)).toBe(expected));
});

// The sign shows the direction: a plus above zero, a true minus sign below, and none for what
// rounds to zero, so −0.5 must not come out as a negative zero.
it.each([
  [0, '0'],
  [-0.5, '0'],
  [-3.4, '−3'],
  [1234.4, '+1234'],
])('writes a reserve of %s as %s', (percent, text) => expect(reserveText(percent)).toBe(text));

it('says what the figures of a compressor rest on', () => {
  // `qEachW` is the need of one compressor. About 8490 W against 8000 W is the reserve of 6 %
  // expected below; the capacity is compared in tens of watts to leave room for small shifts.
  const duty = { refrigerant: 'R507A', t0: -25, tc: 42, qEachW: 8000 } as const;
  const [first] = selectCompressors({ type: 'piston', brand: 'Bitzer', ...duty });
  const { c, capW, reservePct } = first!;
  expect([c.model, Math.round(capW / 10), Math.round(reservePct), c.hp, c.dispM3h]).toEqual([
    '4CES-6Y',
    849,
    6,
    6,
    32.5,
  ]);
  expect(candidateText(first!)).toBe(
    'мотор 2: универсальный для средне- и низкотемпературного холода; пересчёт: по двум точкам каталога: −10/45 и −35/40',
  );
  // `t0` stands after the spread, so −10 replaces the −25 of the shared duty.
  const scrolls = selectCompressors({ type: 'scroll', brand: 'Copeland', ...duty, t0: -10 });
  // Without this check an empty selection would skip the loop and pass.
  expect(scrolls.length).toBeGreaterThan(0);
  for (const scroll of scrolls) {
    expect(candidateText(scroll)).toMatch(/(^|; )оценка по ряду/);
    // The capacity is given by hand, so the reserve is the same for each model: 8400 / 8000 is 5
    // %. The word for an estimate still comes from the compressor itself, although `calculated` is
    // true.
    const chosen = chosenCapacityText(scroll.c, { w: 8400, calculated: true }, 8000, 2);
    expect(chosen).toBe(' — 8,40 кВт каждый (оценка), запас 5 %');
  }
});

it('leaves to the line of the chosen compressor what that line says', () => {
  const [count, series, digital] = [
    remark('unitCount', ''),
    remark('unitSeries', ''),
    remark('unitDigital', '', 'info'),
  ];
  const all = [count, series, digital];
  // With a compressor chosen, its line already speaks of the series, so that remark is left out of
  // the warnings and the one about the number is handed over separately. Without a choice the
  // series becomes a warning again.
  expect(unitRemarks(all, true)).toEqual({ infos: [digital], warnings: [], count });
  expect(unitRemarks(all, false).warnings).toEqual([series]);
});
