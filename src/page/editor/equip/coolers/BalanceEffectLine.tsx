import { ENOUGH } from '../../../../core/coolers/reserve.ts';
import type { BalanceEffect } from '../../../../core/placement/coolerLoads.ts';
import { numFixed, roundTo, TOLERANCE } from '../../../../core/text/numbers.ts';
import { classes } from '../../../kit/classes.ts';
import { reserveText } from '../coolerTexts.ts';
import styles from './PickerStatus.module.css';

export interface BalanceEffectLineProps {
  effect: BalanceEffect;
  /** Load by the present balance, kW. */
  q0: number;
  count: number;
  /** What one cooler gives. */
  capKw: number;
  small: boolean;
}

/** What the heat balance of the room becomes with a model, and whether the model then still does. */
export function BalanceEffectLine({ effect, q0, count, capKw, small }: BalanceEffectLineProps) {
  const eachKw = effect.q0 / count;
  const change = effect.q0 - q0;
  const isEnough = capKw >= ENOUGH * eachKw - TOLERANCE;
  // At exactly the least capacity binary numbers give a hair less than −0.5 %.
  const reserve = roundTo((capKw / eachKw - 1) * 100, 1e-9);
  return (
    <p className={classes(styles.status, small ? styles.bad : styles.good)}>
      <b>С этой моделью в балансе:</b>{' '}
      {effect.follows ? (
        <>
          вентиляторы {numFixed(effect.fansKw)} кВт
          {effect.defrostKw !== 0 && `, ТЭНы оттайки ${numFixed(effect.defrostKw, 1)} кВт`} → камере нужно{' '}
          {numFixed(effect.q0)} кВт ({change >= 0 && '+'}
          {numFixed(change)} к нынешним), на ВО {numFixed(eachKw)} кВт; модель даёт {numFixed(capKw)} кВт —{' '}
          <b>
            {isEnough
              ? `хватает, запас ${reserveText(reserve)} %`
              : `не хватает ${numFixed(eachKw - capKw)} кВт на ВО`}
          </b>
          .
        </>
      ) : (
        'вентиляторы и оттайка в балансе заданы вручную — модель их не меняет.'
      )}
    </p>
  );
}
