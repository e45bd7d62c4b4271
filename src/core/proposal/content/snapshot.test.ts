import { expect, it } from 'vitest';
import { PRICES, proposalObjects } from '../../../../tools/objects/proposalObjects.ts';
import { kpPartsOf } from '../../project/derived.ts';
import { newProjectCost } from '../../project/file/projectFile.ts';
import type { KpState } from '../../records.ts';
import { kpBasis, kpSnapshot } from './snapshot.ts';

function snapshotOf(object: string, kp?: Partial<KpState>) {
  const project = proposalObjects()[object]!;
  const own = newProjectCost();
  const cost = kp && { ...own, kp: { ...own.kp, ...kp } };
  return kpSnapshot(kpPartsOf({ ...project, ...(cost && { cost }) }, PRICES), { name: 'Полюс' });
}

it('travels as JSON, for every object', () => {
  for (const name of Object.keys(proposalObjects())) {
    const snapshot = snapshotOf(name);
    expect(JSON.parse(JSON.stringify(snapshot))).toStrictEqual(snapshot);
  }
});

it('tells which texts are the program’s own', () => {
  const auto = snapshotOf('одна камера');
  expect(auto).toMatchObject({
    pitch_basis_changed: false,
    cover: { lead_is_auto: true, key_is_auto: true, key_title: null },
    why_us: { benefits: null },
    view3d: { cam: 'auto', text: 'авто (со стороны агрегатов)', chosen_by: null },
    conditions: { priceView: 'systems', vatIncl: true, service: '24/7, выезд от 1 до 48 часов' },
    total_kw: 9.4,
  });
  const key = [{ title: 'Своё', why: 'так', alt: 'иначе' }];
  const pitch = { lead: 'Холод под картофель.', key, benefits: [], basis: auto.basis };
  expect(snapshotOf('одна камера', { pitch })).toMatchObject({
    pitch_basis_changed: false,
    cover: { lead: 'Холод под картофель.', lead_is_auto: false, key, key_is_auto: false },
    why_us: { benefits: [], benefits_note: 'написаны под этот объект' },
  });
  const changed = { pitch: { ...pitch, key: [], basis: '9.3 кВт · 1 тыс. ₽' } };
  expect(snapshotOf('одна камера', changed)).toMatchObject({
    pitch_basis_changed: true,
    cover: { key_is_auto: true, key: auto.auto.key },
  });
});

it('asks the customer for no floor that it offers', () => {
  const { price, conditions, needs_from_customer: needs } = snapshotOf('пять разных и агрегатная');
  expect(JSON.stringify(price)).toContain('Пол камер');
  expect([...conditions.excluded, ...needs].join()).not.toMatch(/полы|основание под панели/i);
  expect(snapshotOf('одна камера').conditions.excluded).toContain('Полы камер и их утепление');
});

it('names the rooms of the title picture, and by its id one that is gone', () => {
  const view3d: NonNullable<KpState['view3d']> = {
    cam: { az: 30, el: 35.5 },
    labels: { 'Камера 1': { hide: true }, gone: { off: [1, 0, 0] } },
  };
  expect(snapshotOf('одна камера', { view3d }).view3d).toEqual({
    cam: { az: 30, el: 35.5 },
    text: 'поворот 30°, наклон 35,5°',
    chosen_by: 'инженер',
    hidden_labels: ['Камера 1'],
    moved_labels: ['gone'],
  });
  expect(snapshotOf('одна камера', { view3d: { ...view3d, by: 'ai' } }).view3d.chosen_by).toBe('помощник');
});

it('lists lines that are taken out, and prices the rest as it is printed', () => {
  const key = 'eq|Камера 1|1';
  const extra = [{ id: 'x1', title: 'Доставка', qty: 2, unit: 'рейс', price: 50_000 }];
  const { lines, price, ...kp } = snapshotOf('одна камера', { hidden: [key], extra });
  expect(lines.filter(({ hidden }) => hidden)).toMatchObject([{ key, qty: '1 шт', chamber: 'Камера 1' }]);
  const sumOfBlocks = (blocks: readonly { sale_rub: number }[]) =>
    blocks.reduce((sum, { sale_rub }) => sum + sale_rub, 0);
  expect(sumOfBlocks(price.blocks)).toBe(price.total_with_vat_rub);
  expect([price.blocks.at(-1)!.sale_rub, kp.extra_lines[0]!.sum_rub]).toEqual([122_000, 122_000]); // VAT of 22 %

  expect(kp.conditions.excluded_heading).toBe('Не входит, если иное не указано в цене');

  const { price: net } = snapshotOf('одна камера', { vatIncl: false });
  expect(net.shown_with_vat).toBe(false);
  expect(sumOfBlocks(net.blocks)).toBe(net.total_with_vat_rub - net.vat_rub);
  expect(price.blocks[0]!.rows[0]).toMatch(/^Воздухоохладитель: аграрная серия \(1 шт\): \d+ ₽$/);
});

it('has nothing to say on the capacity of a dry store', () => {
  expect(snapshotOf('сухой склад')).toMatchObject({ sensitivity: null, driver: null, decisions: [] });
});

it.each([
  { kw: 45.04, sale: 1_234_567, basis: '45 кВт · 1235 тыс. ₽' },
  { kw: 45.26, sale: 499, basis: '45.3 кВт · 0 тыс. ₽' },
])('keeps "$basis" with the texts', ({ kw, sale, basis }) => {
  expect(kpBasis(kw, sale)).toBe(basis);
});
