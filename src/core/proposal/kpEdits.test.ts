import { expect, it } from 'vitest';
import type { KpState } from '../records.ts';
import { DEFAULT_KP } from './kpDefaults.ts';
import { applyKpEdit, kpFieldsHelp, short } from './kpEdits.ts';

const NOW = Date.UTC(2026, 0, 15);
const edit = (kp: Partial<KpState>, field: string, value: unknown, target?: string) =>
  applyKpEdit({ ...DEFAULT_KP, ...kp }, { field, value, ...(target && { target }) }, undefined, NOW);

const stages = (...shares: number[]) => shares.map((pct) => ({ pct, text: 'оплата' }));
const card = { title: 'Панели PIR', why: 'Держат −20 °C', alt: 'Минвата тяжелее' };

it.each([
  ['validDays', 365, 'КП: срок действия, дней: 14 → 365'],
  ['number', '', 'КП: номер: — → —'],
  ['stages', stages(33.3, 33.3, 33.4), /→ 33,3 % оплата · 33,3 % оплата · 33,4 % оплата$/],
  ['leadTime', '  8 недель ', 'КП: срок: 6–8 недель с момента предоплаты → 8 недель'],
  ['service', 'по заявке', 'КП: сервис: 24/7, выезд от 1 до 48 часов → по заявке'],
  ['vatIncl', false, 'КП: цены с НДС: да → нет'],
  ['priceView', 'spec', 'КП: таблица цены: systems → spec'],
  ['pitch.key', [card], 'КП: карточки первого листа: — → Панели PIR'],
  ['section.hide', 'реквизиты', 'КП: скрыть раздел: Реквизиты: показан → скрыт'],
  ['section.show', 'limits', 'КП: показать раздел: Приложение: границы точности: скрыт → показан'],
])('%s %o', (name, value, said) => {
  const [change] = edit({}, name, value).changes;
  expect(`${change!.field}: ${change!.from} → ${change!.to}`).toMatch(said);
});

it.each([
  ['validDays', 0, /^КП: срок действия, дней: значение — /],
  ['validDays', 14.5, /^КП: срок действия, дней: значение — /],
  ['validDays', '30', /^КП: срок действия, дней: значение — Неверный ввод: ожидалось/],
  ['stages', stages(60, 39.4), 'КП: этапы оплаты: значение — сумма долей этапов должна быть 100 %'],
  ['stages', stages(20, 20, 20, 20, 10, 10), /^КП: этапы оплаты: значение — /],
  ['leadTime', '   ', 'КП: срок: значение — пустой текст'],
  [
    'pitch.key',
    [card, { ...card, why: 'а'.repeat(151) }],
    'КП: карточки первого листа: 1.why — длиннее 150 знаков: на листе не поместится',
  ],
  ['view3d', { az: 10, el: 95 }, /: el — /],
  ['constructor', 1, /^Нет поля КП «constructor». Поля: pitch\.lead, .*, note\.$/],
  ['section.show', 'цены', /^Нет раздела «цены». Разделы: model3d, .*, limits\.$/],
  ['line.hide', ' ', 'Нужен ключ строки (key из get_kp → lines).'],
  ['note', 'Текст', 'note: укажите target — id раздела.'],
  ['section.custom', { version: 'full' }, 'Новый раздел: нужны title и text.'],
  ['section.custom', { remove: true }, 'Чтобы удалить, укажите id.'],
  ['extra', { title: 'Доставка' }, 'Новая позиция: нужны title и price.'],
  ['extra', { id: 'x1', qty: 0 }, /^Позиция: qty — /],
  ['extra', { id: 'x2', qty: 2 }, 'Нет позиции с id «x2». Есть: x1 «Кран».'],
])('refuses %s %o', (name, value, reason) => {
  const extra = [{ id: 'x1', title: 'Кран', qty: 1, unit: 'шт', price: 5 }];
  expect(() => edit({ extra }, name, value)).toThrow(reason);
});

it('leaves the proposal it is given as it was', () => {
  const kp = { ...DEFAULT_KP, pitch: { lead: 'Для сада' } };
  const before = structuredClone(kp);
  applyKpEdit(kp, { field: 'pitch.keyTitle', value: 'Три решения' });
  applyKpEdit(kp, { field: 'pitch.reset', value: 'all' });
  expect(kp).toEqual(before);
});

it('hands single texts of the pitch back to the program', () => {
  const pitch = { lead: 'Для сада', key: [card], keyTitle: 'Решения', by: 'ai' } as const;
  const { kp, changes } = edit({ pitch: { ...pitch, key: [card] } }, 'pitch.reset', 'key');
  expect(kp.pitch).toEqual({ lead: 'Для сада', by: 'ai' });
  expect(changes).toEqual([{ field: 'КП: вернуть автотексты', from: '—', to: 'автотекст (key)' }]);
  expect(edit({ pitch: { lead: 'Для сада' } }, 'pitch.reset', 'all').kp).not.toHaveProperty('pitch');
});

it('turns the camera and leaves the labels', () => {
  const labels = { c1: { hide: true } } as const;
  const view3d = { cam: { az: 10, el: 20 }, by: 'engineer', canopy: true, labels } as const;
  const turned = edit({ view3d }, 'view3d', { az: -30, el: 40 }).kp;
  expect(turned.view3d).toEqual({ cam: { az: 330, el: 40, near: true }, by: 'ai', labels });
  expect(edit(turned, 'view3d', 'auto').kp.view3d).toEqual({ labels });
  expect(edit({ view3d: { cam: { az: 1, el: 40 } } }, 'view3d', 'auto').kp).not.toHaveProperty('view3d');
});

it('hides an estimate line once', () => {
  const { kp } = edit({}, 'line.hide', 'eq|c1|3');
  expect(kp.hidden).toEqual(['eq|c1|3']);
  expect(edit(kp, 'line.hide', 'eq|c1|3').changes).toEqual([]);
  expect(edit(kp, 'line.show', 'eq|c1|4').changes).toEqual([]);
  expect(edit(kp, 'line.show', 'eq|c1|3').kp.hidden).toEqual([]);
});

it('replaces the older note on coolers together with that on the system', () => {
  const old = { texts: { coolers: 'Медь', system: 'Два контура' } };
  const { kp, changes } = edit(old, 'note', '', 'system');
  expect(kp.texts).toEqual({});
  expect(changes).toEqual([
    { field: 'КП: примечание к разделу: Оборудование: паспорта', from: 'Медь\nДва контура', to: '—' },
  ]);
  expect(edit({}, 'note', 'а'.repeat(600), 'basis').kp.texts).toEqual({ basis: 'а'.repeat(600) });
  expect(() => edit({}, 'note', 'а'.repeat(601), 'basis')).toThrow('Примечание длиннее 600 знаков.');
  expect(() => edit({}, 'note', 'Текст', 'price')).toThrow(/^Примечание к «price» не печатается/);
});

it('adds, changes and removes price lines outside the calculation', () => {
  const first = edit({}, 'extra', { title: 'Доставка', price: 900.5 });
  expect(first.kp.extra).toEqual([{ id: first.id, title: 'Доставка', qty: 1, unit: 'шт', price: 900.5 }]);
  expect(first.id).toMatch(/^x/);
  expect(first.changes[0]).toMatchObject({ from: '—', to: 'Доставка: 1 шт × 900,5 ₽ без НДС' });

  const second = edit(first.kp, 'extra', { title: 'Кран', price: 0, option: true });
  expect(second.id).not.toBe(first.id); // the same millisecond
  expect(second.changes[0]!.to).toBe('Кран: 1 шт × 0 ₽ без НДС (опция)');

  const changed = edit(second.kp, 'extra', { id: second.id, qty: 2, option: false });
  expect(changed.kp.extra![1]).toEqual({ ...second.kp.extra![1], qty: 2, option: false });
  const removed = edit(changed.kp, 'extra', { id: first.id, remove: true });
  expect(removed.kp.extra!.map(({ title }) => title)).toEqual(['Кран']);

  const discount = edit({}, 'extra', { title: 'Скидка', price: -50_000 });
  expect(discount.kp.extra![0]!.price).toBe(-50_000);
  expect(discount.changes[0]!.to.replace(/\s/g, ' ')).toBe('Скидка: 1 шт × −50 000 ₽ без НДС');
});

it('adds a section under the id of an earlier run', () => {
  const { kp, id } = applyKpEdit(undefined, { field: 'section.custom', value: { text: 'Рампа' }, id: 's1' });
  expect(id).toBe('s1');
  expect(kp.sections).toEqual([{ id: 's1', title: '', text: 'Рампа', version: 'both' }]);
  const again = applyKpEdit(kp, { field: 'section.custom', value: { title: 'Сроки' }, id: 's1' });
  expect(again.id).not.toBe('s1');
  const { changes } = edit(kp, 'section.custom', { id: 's1', title: 'Рампа', text: '' });
  expect(changes).toEqual([{ field: 'КП: свой раздел «»', from: 'Рампа', to: '—' }]);
});

it('shortens values to one line', () => {
  expect(short('а'.repeat(200))).toBe(`${'а'.repeat(159)}…`);
  expect(short([{ pct: 50, text: 'предоплата' }, 'остаток'])).toBe('50: предоплата · остаток');
  expect([short(0), short(null), short(true)]).toEqual(['0', '—', 'да']);
});

it('tells the assistant every field and action', () => {
  const lines = kpFieldsHelp().split('\n');
  expect(lines).toHaveLength(1 + 18 + 7);
  expect(lines[1]).toBe(
    '- pitch.lead: КП: подзаголовок первого листа; текст до 200 знаков: суть предложения для этого заказчика',
  );
});
