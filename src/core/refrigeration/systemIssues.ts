// What is wrong between a condensing unit and the rest of its system. For the unit alone see `unit/unitIssues.ts`.
import type { SystemOptionId } from '../records.ts';
import { num } from '../text/numbers.ts';
import { chargeText, LEAK_NORM, limitText } from './leakDetection.ts';
import { WIDEST } from './pipes.ts';
import type { SystemFacts } from './systemFacts.ts';
import { fallsShort } from './unit/selection.ts';
import type { UnitConfig } from './unit/unitConfig.ts';
import type { UnitIssue } from './unit/unitIssues.ts';

/** What coolers, options and pipes of a system hold against its unit. */
export function systemIssues(
  facts: SystemFacts,
  unit: UnitConfig,
  isOn: (id: SystemOptionId) => boolean,
): UnitIssue[] {
  const issues = [
    coolerIssue(facts, unit),
    hotGasIssue(facts, isOn('hotGasDefrost')),
    leakIssue(facts, isOn('leakDetector')),
    ...pipeIssues(facts),
  ];
  return issues.filter((issue) => issue !== undefined);
}

/** Coolers that take up less than the compressors give pull the evaporation down. */
function coolerIssue(facts: SystemFacts, { capTotalW }: UnitConfig): UnitIssue | undefined {
  const { regime, chosenCooler, coolerCount } = facts;
  if (!chosenCooler || capTotalW === undefined) return undefined;
  const coolersW = chosenCooler.capW * coolerCount;
  if (!fallsShort(coolersW, capTotalW)) return undefined;
  const unitKw = num(capTotalW / 1000, 1);
  return {
    level: 'error',
    code: 'coolers',
    text: `воздухоохладители слабее агрегата: ${coolerCount} × ${chosenCooler.model} = ${num(coolersW / 1000, 1)} кВт, агрегат даёт ${unitKw} кВт при кипении ${num(regime.t0, 1)} °C — кипение опустится ниже расчётного; ВО нужны не меньше ${unitKw} кВт`,
  };
}

/** The coolers of the room have to be made for hot gas. */
function hotGasIssue({ regime }: SystemFacts, isOn: boolean): UnitIssue | undefined {
  const { defrost } = regime.cooler;
  if (!isOn || defrost.id === 'hotGas') return undefined;
  return {
    level: 'warn',
    code: 'hot-gas',
    text: `включена опция «Оттайка горячим газом», а у воздухоохладителей — «${defrost.title}»: снимите опцию или смените оттайку на шаге «Воздухоохладители»`,
  };
}

/** A detector that was not needed for another charge, refrigerant or room. */
function leakIssue({ leak }: SystemFacts, isOn: boolean): UnitIssue | undefined {
  if (isOn || !leak.required) return undefined;
  return {
    level: 'warn',
    code: 'leak',
    text: `снята опция «Датчик утечки хладагента», а он обязателен (${LEAK_NORM}, п. 9.1): ${chargeText(leak, ' камеры')}, ${limitText(leak)}`,
  };
}

function pipeIssues({ exact }: SystemFacts): UnitIssue[] {
  const beyond = exact?.pipes.filter((pipe) => pipe.beyond) ?? [];
  return beyond.map(({ line, velocity, dtK, limit }) => {
    const loss = dtK === undefined ? '' : `, потеря ${num(dtK, 2)} К`;
    return {
      level: 'warn',
      code: 'pipes',
      text: `${line.toLowerCase()} труба: и в самой толстой из таблицы, ${WIDEST.label}, ${num(velocity, 1)} м/с${loss} при норме ${limit} — подобрать отдельно или разделить систему`,
    };
  });
}
