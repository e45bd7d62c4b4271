/*
 * Opens the proposal with two tables of pairs, the parties with the object and then its main
 * figures, followed by the 3D view if that block is on. The figures mix computed values with the
 * cover facts, and the rows for cold capacity and price come and go with the project and the
 * switches.
 */
import { vatWords } from '../../../../core/estimate/vat.ts';
import { needSum } from '../../../../core/proposal/content/facts.ts';
import { kpWarranty } from '../../../../core/proposal/kpDefaults.ts';
import { int, numFixed } from '../../../../core/text/numbers.ts';
import { currencySign } from '../../../../core/text/region.ts';
import { upperFirst } from '../../../../core/text/words.ts';
import type { TkpContext } from '../context.ts';
import { pairs, type TkpPart } from '../parts.ts';

/** Who asked for what, and the object at a glance. */
export function customerSection(c: TkpContext): TkpPart[] {
  const { m, project, company, object, kp, estimate, vatPct, on } = c;
  const { customer, contact, phone, address, engineer } = project.meta;
  // A blank address counts as none, and the city stands in for it. The engineer is tested before
  // the prefix is added, so a missing name doesn't leave the bare word behind.
  const people = [
    ['Заказчик', customer],
    ['Контактное лицо', listed(contact, phone)],
    ['Объект', object],
    ['Адрес объекта', address?.trim() || m.object.city],
    ['Исполнитель', listed(company, engineer && `инженер ${engineer}`)],
  ] as const;
  const isCold = m.cold.length > 0;
  // Cover facts without a value are skipped, and so are those in kW, since the capacity has its
  // own row with Q0 above. The unit follows a comma just where there is one.
  const figures = [
    ...(isCold
      ? [['Требуемая холодопроизводительность Q0, кВт', numFixed(needSum(m.cold), 1)] as const]
      : []),
    [`Объём ${isCold ? 'охлаждаемых камер' : 'помещений'}, м³`, int(m.volume)],
    ...m.cover.facts
      .filter(({ v, unit }) => v && unit !== 'кВт')
      .map(({ v, unit, k }) => [`${upperFirst(k)}${unit && `, ${unit}`}`, v] as const),
    ...(on('price')
      ? [[`Стоимость ${vatWords(vatPct)}, ${currencySign()}`, int(estimate.saleGross)] as const]
      : []),
    ['Срок выполнения', kp.leadTime],
    ['Гарантия', kpWarranty(kp, m.scope)],
  ] as const;
  return [
    pairs('Заказчик и объект', people),
    pairs('Основные показатели', figures, 55),
    ...(on('model3d') ? [viewOf(c)] : []),
  ];
}

function viewOf({ m, project, kp }: TkpContext): TkpPart {
  return {
    part: 'figure',
    title: 'Общий вид (аксонометрия)',
    drawing: { drawing: 'view3d', chambers: m.chambers, build: project.build, view3d: kp.view3d },
  };
}

/**
 * Drops missing and blank texts before joining, so a contact without a phone gets no trailing
 * comma. If nothing is left the result is an empty string.
 */
function listed(...texts: (string | undefined)[]): string {
  return texts.filter((text) => text?.trim()).join(', ');
}
