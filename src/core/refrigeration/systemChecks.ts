// What is wrong between a condensing unit and the rest of its system. For the unit alone see `unit/unitChecks.ts`.
import type { SystemOptionId } from '../records.ts';
import { type Remark, remark } from '../remark.ts';
import { num } from '../text/numbers.ts';
import { chargeText, LEAK_NORM, limitText } from './leakDetection.ts';
import { WIDEST } from './pipes.ts';
import type { SystemFacts } from './systemFacts.ts';
import { fallsShort } from './unit/selection.ts';
import type { UnitConfig } from './unit/unitConfig.ts';

/** What coolers, options and pipes of a system hold against its unit. */
export function checkSystem(
  facts: SystemFacts,
  unit: UnitConfig,
  isOn: (id: SystemOptionId) => boolean,
): Remark[] {
  return [
    coolerRemark(facts, unit),
    hotGasRemark(facts, isOn('hotGasDefrost')),
    leakRemark(facts, isOn('leakDetector')),
    ...pipeRemarks(facts),
  ].filter((one) => one !== undefined);
}

/** Coolers that take up less than the compressors give pull the evaporation down. */
function coolerRemark(facts: SystemFacts, { capTotalW }: UnitConfig): Remark | undefined {
  const { regime, chosenCooler, coolerCount } = facts;
  if (!chosenCooler || capTotalW === undefined) return undefined;
  const coolersW = chosenCooler.capW * coolerCount;
  if (!fallsShort(coolersW, capTotalW)) return undefined;
  const unitKw = num(capTotalW / 1000, 1);
  return remark(
    'unitOverCoolers',
    `воздухоохладители слабее агрегата: ${coolerCount} × ${chosenCooler.model} = ${num(coolersW / 1000, 1)} кВт, агрегат даёт ${unitKw} кВт при кипении ${num(regime.t0, 1)} °C — кипение опустится ниже расчётного; ВО нужны не меньше ${unitKw} кВт`,
    'error',
  );
}

/** The coolers of the room have to be made for hot gas. */
function hotGasRemark({ regime }: SystemFacts, isOn: boolean): Remark | undefined {
  const { defrost } = regime.cooler;
  if (!isOn || defrost.id === 'hotGas') return undefined;
  return remark(
    'hotGasOption',
    `включена опция «Оттайка горячим газом», а у воздухоохладителей — «${defrost.title}»: снимите опцию или смените оттайку на шаге «Воздухоохладители»`,
  );
}

/** A detector that was not needed for another charge, refrigerant or room. */
function leakRemark({ leak }: SystemFacts, isOn: boolean): Remark | undefined {
  if (isOn || !leak.required) return undefined;
  return remark(
    'leakDetector',
    `снята опция «Датчик утечки хладагента», а он обязателен (${LEAK_NORM}, п. 9.1): ${chargeText(leak, ' камеры')}, ${limitText(leak)}`,
  );
}

function pipeRemarks({ exact }: SystemFacts): Remark[] {
  const beyond = exact?.pipes.filter((pipe) => pipe.beyond) ?? [];
  return beyond.map(({ line, velocity, dtK, limit }) => {
    const loss = dtK === undefined ? '' : `, потеря ${num(dtK, 2)} К`;
    return remark(
      'pipesTooThin',
      `${line.toLowerCase()} труба: и в самой толстой из таблицы, ${WIDEST.label}, ${num(velocity, 1)} м/с${loss} при норме ${limit} — подобрать отдельно или разделить систему`,
    );
  });
}
