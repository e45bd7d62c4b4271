// The proposal as the assistant reads it, with the limits and settings that it needs for writing texts and terms.
// Members are named in their units.
import type { EstimateLine } from '../../estimate/line.ts';
import type { EstimateView } from '../../estimate/warehouseEstimate.ts';
import { wholeTotals } from '../../estimate/wholeSums.ts';
import type { KpState, ProjectCost } from '../../records.ts';
import { num, rounded, roundTo } from '../../text/numbers.ts';
import { currencySign } from '../../text/region.ts';
import type { CompanyBrand } from '../company.ts';
import { DEFAULT_KP, DEFAULT_SERVICE, kpCompanyFacts, kpStages, kpWarranty } from '../kpDefaults.ts';
import { KP_LIMITS } from '../kpFields.ts';
import { kpExcluded, kpIncluded } from '../kpLists.ts';
import { KP_SECTIONS, sectionOn } from '../kpSections.ts';
import { unlessSold } from '../ownLines.ts';
import type { SoldScope } from '../soldScope.ts';
import { camText } from '../view3d.ts';
import { needSum } from './facts.ts';
import type { DecisionCard } from './groups.ts';
import type { KpModel } from './kpModel.ts';
import { extraLineSum, type PrintedBlock, vatFactorOf } from './priceRows.ts';

export type KpSnapshot = ReturnType<typeof kpSnapshot>;

/** All that a proposal is made of, of one state of the project. */
export interface KpParts {
  model: KpModel;
  blocks: readonly PrintedBlock[];
  view: EstimateView;
  cost: ProjectCost | undefined;
}

export function kpSnapshot({ model, blocks, view, cost }: KpParts, brand: CompanyBrand) {
  const kp = cost?.kp ?? DEFAULT_KP;
  const { pitch } = kp;
  const basis = kpBasis(model.totalKw, view.res.saleGross);
  return {
    basis,
    /** The texts were written for other numbers. */
    pitch_basis_changed: Boolean(pitch?.basis) && pitch?.basis !== basis,
    limits: KP_LIMITS,
    cover: coverOf(model, kp),
    view3d: viewOf(model, kp),
    auto: { lead: model.cover.lead, key: model.key },
    why_us: {
      benefits: pitch?.benefits ?? null,
      benefits_note: pitch?.benefits ? 'написаны под этот объект' : GENERAL_BENEFITS,
      company_facts: kpCompanyFacts(kp, brand).map(({ big, title, text }) => `${big} — ${title}: ${text}`),
    },
    decisions: [...model.decisions, ...model.envelope].map(decisionOf),
    checks: model.checks,
    driver: model.driver ?? null,
    sensitivity: sensitivityOf(model),
    not_included_options: model.skipped.flatMap(({ rows }) =>
      rows.map(({ title, when, here }) => `${title}: когда нужно — ${when}; здесь — ${here}`),
    ),
    needs_from_customer: model.needs.map(({ title, text }) => `${title}: ${text}`),
    total_kw: needSum(model.cold),
    volume_m3: roundTo(model.volume, 1),
    price: priceOf(model, blocks, view, kp),
    conditions: conditionsOf(kp, model.scope),
    sections: KP_SECTIONS.map(({ id, title, short, full }) => ({
      id,
      title,
      in_short: short,
      in_full: full,
      on: sectionOn(kp, id),
    })),
    custom_sections: kp.sections ?? [],
    extra_lines: (kp.extra ?? []).map((line) => ({
      ...line,
      sum_rub: extraLineSum(line, vatFactorOf(cost)),
    })),
    notes: kp.texts ?? {},
    lines: view.bom.map((line) => lineOf(line, kp)),
  };
}

/** What the texts of the pitch were written for: stored with them, it tells when the calculation has changed. */
export function kpBasis(totalKw: number, saleGross: number): string {
  return `${roundTo(totalKw, 0.1)} кВт · ${roundTo(saleGross / 1000, 1)} тыс. ₽`;
}

const GENERAL_BENEFITS =
  'сейчас на листе три общих пункта: «мощность посчитана под объект», «оборудование подобрано на рабочий режим», «объём поставки зафиксирован»';

function coverOf({ cover, key }: KpModel, { pitch }: KpState) {
  const ownKey = pitch?.key?.length ? pitch.key : undefined;
  return {
    title: cover.title,
    subtitle: cover.subtitle,
    lead: pitch?.lead || cover.lead,
    lead_is_auto: !pitch?.lead,
    facts: cover.facts.map(({ v, unit, k }) => `${v}${unit && ` ${unit}`} — ${k}`),
    gets: cover.gets.map(({ k, v, note }) => `${k}: ${v}${note ? ` (${note})` : ''}`),
    key_title: pitch?.keyTitle ?? null,
    key: ownKey ?? key,
    key_is_auto: !ownKey,
  };
}

function viewOf({ chambers }: KpModel, { view3d }: KpState) {
  const { cam, by, labels = {} } = view3d ?? {};
  const names = new Map(chambers.map(({ id, name }) => [id, name]));
  const withLabel = (is: 'hide' | 'off') =>
    Object.entries(labels)
      .filter(([, label]) => label[is])
      .map(([id]) => names.get(id) ?? id);
  return {
    cam: cam ?? 'auto',
    text: camText(cam),
    chosen_by: cam ? (by === 'ai' ? 'помощник' : 'инженер') : null,
    hidden_labels: withLabel('hide'),
    moved_labels: withLabel('off'),
  };
}

function decisionOf({ title, val, why, src, alt, scope }: DecisionCard) {
  return { title, value: val, why, source: src, otherwise: alt, ...(scope && { scope }) };
}

function sensitivityOf({ sens }: KpModel) {
  if (!sens) return null;
  return {
    caption: sens.caption,
    base_kw: roundTo(sens.base, 0.1),
    rows: sens.rows.map(
      ({ title, q, dPct }) => `${title}: ${rounded(q)} кВт (${dPct > 0 ? '+' : ''}${rounded(dPct, 0)} %)`,
    ),
  };
}

/** Every sum as it is printed. */
function priceOf(
  { volume }: KpModel,
  blocks: readonly PrintedBlock[],
  { res }: EstimateView,
  { vatIncl }: KpState,
) {
  const { vat, gross } = wholeTotals(res);
  const sign = currencySign();
  return {
    total_with_vat_rub: gross,
    vat_rub: vat,
    shown_with_vat: vatIncl !== false,
    per_m3_rub: volume > 0 ? roundTo(res.saleGross / volume, 1) : null,
    blocks: blocks.map(({ title, sum, rows }) => ({
      title,
      sale_rub: sum,
      rows: rows.map(
        (row) =>
          `${row.title}${row.qty ? ` (${row.qty})` : ''}: ${row.sum} ${sign}${row.noPrice ? ', нет цены' : ''}`,
      ),
    })),
    lines_without_price: res.missing.map(({ title }) => title),
  };
}

function conditionsOf(kp: KpState, scope: SoldScope) {
  const { number, validDays, leadTime, contacts, showLinePrices } = kp;
  return {
    number,
    validDays,
    leadTime,
    warranty: kpWarranty(kp, scope),
    service: kp.service ?? DEFAULT_SERVICE,
    contacts,
    stages: kpStages(kp, scope),
    included: kpIncluded(kp, scope),
    excluded: kpExcluded(kp, scope),
    excluded_heading: `Не входит${unlessSold(kp)}`,
    vatIncl: kp.vatIncl !== false,
    priceView: kp.priceView ?? 'systems',
    showLinePrices,
  };
}

function lineOf({ key, title, spec, qty, unit, chamber }: EstimateLine, { hidden = [] }: KpState) {
  return {
    key,
    title,
    spec,
    qty: `${num(qty, 1)} ${unit}`,
    ...(chamber && { chamber }),
    hidden: hidden.includes(key),
  };
}
