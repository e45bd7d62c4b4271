/*
 * Tells in words how the chosen cooler model stands against the need of the room, in a full form
 * with buttons for a remedy and in a one-line form. Both go through the same cases in the same
 * order: a stored model that is unknown, no model, then a model to be judged. The full form takes
 * its verdict from a ready judgement, while the short one has only the design to go by. Model and
 * unit capacities are in watts but the need per cooler is in kilowatts, so every comparison of the
 * two converts first.
 */
import type { ReactNode } from 'react';
import { catalogKind } from '../../../../core/coolers/coolerCatalog.ts';
import type { CoolerDesign } from '../../../../core/coolers/design.ts';
import type { CoolerModelFit } from '../../../../core/coolers/designedCoolers.ts';
import { spokenReserve } from '../../../../core/coolers/reserve.ts';
import { defrostFollowsCooler, fansFollowCooler } from '../../../../core/coolers/settings.ts';
import type { CoolerModel } from '../../../../core/data/coolerModels.ts';
import type { ModelRanking } from '../../../../core/placement/modelRanking.ts';
import type { ChamberInput } from '../../../../core/records.ts';
import { MOST_COOLERS } from '../../../../core/refrigeration/equipment.ts';
import { decimalText, numFixed } from '../../../../core/text/numbers.ts';
import { Button } from '../../../kit/Button.tsx';
import { classes } from '../../../kit/classes.ts';
import { estimatedText, otherKindText, reserveText } from '../coolerTexts.ts';
import { coolerCount, type EquipEdits } from '../equipEdits.ts';
import type { ChoiceJudgement } from './modelChoice.ts';
import styles from './PickerStatus.module.css';

export interface PickerStatusProps {
  input: ChamberInput;
  dsg: CoolerDesign;
  ranking: ModelRanking;
  /**
   * Can be undefined, in which case the status reads as if no model were chosen.
   */
  judgement: ChoiceJudgement | undefined;
  choose: (model: CoolerModel) => void;
  setEq: EquipEdits['setEq'];
}

/** Whether the chosen model is good enough for the room and for its condensing unit, and what would be. */
export function PickerStatus(props: PickerStatusProps) {
  const { input, dsg, ranking, judgement, choose, setEq } = props;
  const { model, count, qEach, unknownModel } = dsg;
  // Comes before the test for a missing model, so that a stored name missing from the catalogues
  // is reported by name and not as "not chosen".
  if (unknownModel) return <UnknownModel name={unknownModel} where="в таблице" />;
  if (!model || !judgement) {
    return (
      <Status kind="empty">
        Модель не выбрана: в спецификацию идут требования к ВО, в баланс — вентиляторы и оттайка по оценке.
        {isInCatalogues(dsg) &&
          ' Выберите модель в таблице — её вентиляторы и ТЭНы сами пойдут в тепловой баланс.'}
      </Status>
    );
  }
  const { weak, small, otherKind, better, reasons } = judgement;
  // In watts, unlike qEach. With capW 4200 and qEach 5 the shortfall below is 5 - 4.2 = 0.8 kW per
  // cooler.
  const { capW } = model;
  // The sign picks the wording: zero or more is a reserve, below zero is a shortfall.
  const reserve = spokenReserve(model.reservePct);
  const t0 = numFixed(ranking.t0, 1);
  // Opens the way to the remedy buttons. A model with none of these three faults gets no buttons,
  // even if the judgement knows a better one.
  const isBad = weak || small || otherKind;
  // One verdict is shown even if several apply, in the order too small, weaker than the unit,
  // other type. The sentences after it still name the other two.
  const verdict = small
    ? '⚠ Модель мала'
    : weak
      ? '⚠ ВО слабее агрегата'
      : otherKind
        ? '⚠ Другой тип'
        : '✓ Выбрано';
  return (
    <Status kind={isBad ? 'bad' : 'good'}>
      <p>
        <b>
          {verdict}: {nameOf(model)} × {count}
        </b>{' '}
        — {numFixed(capW / 1000)} кВт каждый при {numFixed(input.room.tRoom, 1)} / {t0} °C, нужно{' '}
        {numFixed(qEach)} кВт:{' '}
        <b>
          {reserve >= 0
            ? `запас ${reserveText(reserve)} %`
            : `не хватает ${numFixed(qEach - capW / 1000)} кВт на ВО (${numFixed(reserve, 0)} %)`}
        </b>
        .
        {ranking.unitW !== undefined && (
          <UnitSentence weak={weak} t0={t0} unitW={ranking.unitW} allW={capW * count} />
        )}
        {otherKindText(dsg)}
        {reasons.length > 0 && ` Ещё: ${reasons.join('; ')}.`}
      </p>
      <p className={styles.balance}>{balanceText(input, dsg)}</p>
      {isBad && (better || judgement.count) && (
        <div className={styles.fixes}>
          {better && (
            <Button onClick={() => choose(better.m)}>
              Взять {better.m.model}
              {estimatedText(better.m)} ({numFixed(better.capW / 1000)} кВт)
            </Button>
          )}
          {judgement.count && (
            <Button onClick={() => setEq(coolerCount(judgement.count!, MOST_COOLERS))}>
              Поставить {judgement.count} ВО этой модели
            </Button>
          )}
        </div>
      )}
    </Status>
  );
}

/** The same status in one line, for where the table of models is not in sight. */
export function CoolerStatusLine({ dsg }: { dsg: CoolerDesign }) {
  const { model, count, qEach, unknownModel } = dsg;
  if (unknownModel) return <UnknownModel name={unknownModel} where="в таблице под картинкой" />;
  if (!model) {
    return (
      <Status kind="empty">
        {isInCatalogues(dsg)
          ? 'Модель не выбрана — выберите её в таблице под картинкой.'
          : 'Моделей этого типа в каталогах нет: в спецификацию идут требования к ВО.'}{' '}
        Нужно {numFixed(qEach)} кВт на ВО × {count}.
      </Status>
    );
  }
  const { capW } = model;
  const reserve = spokenReserve(model.reservePct);
  // Here this means only that the model is not short of capacity; exactly 0 counts as enough.
  const isLarge = reserve >= 0;
  // Serves as both text and flag: whatever it returns is printed at the end, and an empty result
  // counts as the right type.
  const otherKind = otherKindText(dsg);
  // Weighs capacity and type alone. The condensing unit is not part of this line, which receives
  // no ranking, so the full status can still object where this one shows a tick.
  const isGood = isLarge && !otherKind;
  return (
    <Status kind={isGood ? 'good' : 'bad'}>
      <b>
        {isGood ? '✓' : '⚠'} {nameOf(model)} × {count}
      </b>{' '}
      — {numFixed(capW / 1000)} кВт каждый, нужно {numFixed(qEach)} кВт:{' '}
      {isLarge ? `запас ${reserveText(reserve)} %` : `не хватает ${numFixed(qEach - capW / 1000)} кВт на ВО`}.
      {otherKind}
    </Status>
  );
}

/** Whether catalogues hold such coolers: blast freezers are ordered by their requirements. */
function isInCatalogues({ r }: CoolerDesign): boolean {
  return catalogKind(r.type.id) !== undefined;
}

/** A model that is stored with the room, but no longer in any catalogue: it stays until another one is chosen. */
function UnknownModel({ name, where }: { name: string; where: string }) {
  return (
    <Status kind="bad">
      <b>⚠ {name} — нет в каталоге.</b> Расчёт идёт без модели, по требованиям к ВО. Выберите другую {where}.
    </Status>
  );
}

/**
 * kind is also the class name in the stylesheet, so a new kind needs a style of the same name.
 */
function Status({ kind, children }: { kind: 'good' | 'bad' | 'empty'; children: ReactNode }) {
  return <div className={classes(styles.status, styles[kind])}>{children}</div>;
}

function nameOf({ m }: CoolerModelFit): string {
  return `${m.brand} ${m.model}${estimatedText(m)}`;
}

/**
 * Both capacities are in watts, and allW is already multiplied by the number of coolers. weak is
 * passed in and not worked out again here, so the sentence cannot contradict the verdict. t0
 * arrives as formatted text.
 */
function UnitSentence({ unitW, allW, weak, t0 }: { unitW: number; allW: number; weak: boolean; t0: string }) {
  return (
    <>
      {' '}
      Агрегат даёт {numFixed(unitW / 1000)} кВт, ВО вместе — {numFixed(allW / 1000)} кВт:{' '}
      {weak ? (
        <>
          <b>
            ВО слабее агрегата — кипение опустится ниже {t0} °C; ВО могут быть мощнее агрегата, но не слабее.
          </b>{' '}
          Или возьмите агрегат меньше на шаге «Агрегат и трасса».
        </>
      ) : (
        'не слабее агрегата ✓.'
      )}
    </>
  );
}

/**
 * Says what the coolers add to the heat balance of the room and whether those figures follow the
 * coolers by themselves.
 */
function balanceText(
  { fans, defrost }: ChamberInput,
  { r, fanKwTotal, defrostKwTotal }: CoolerDesign,
): string {
  const { cycles, minutes } = r.defrost;
  // Left out when the defrost draws no power. With 6 kW, 4 cycles and 20 minutes it adds the
  // power, then × 4 × 20 мин; the product itself is not worked out.
  const heaters =
    defrostKwTotal > 0
      ? `, оттайка ${numFixed(defrostKwTotal, 1)} кВт ТЭНов × ${decimalText(cycles)} × ${decimalText(minutes)} мин`
      : '';
  // Both the fans and the defrost must follow the coolers for the first text; one of them set by
  // hand is enough for the second.
  const source =
    fansFollowCooler(fans) && defrostFollowsCooler(defrost)
      ? 'берутся сами, «нужно камере» уже с ними.'
      : 'часть задана вручную (раздел «Тепловой баланс» ниже).';
  return `В балансе камеры от этих ВО: вентиляторы ${numFixed(fanKwTotal)} кВт${heaters} — ${source}`;
}
