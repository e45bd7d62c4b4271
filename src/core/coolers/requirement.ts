// What coolers to order, in one line.
import type { RoomInput } from '../records.ts';
import { num } from '../text/numbers.ts';
import { type CoolerFigures, fanMotor } from './designedCoolers.ts';

/**
 * What to order: "кубический (однопоточный); каждый Q ≥ 5 кВт при …". Remembered prices are found by this text, so
 * its bare numbers keep their decimal points. `hasEc`: the coolers are made with the EC fans that the room asks for.
 */
export function requirementLine(
  design: CoolerFigures,
  { tRoom, rhRoom }: RoomInput,
  hasEc = fanMotor(design) === 'EC',
): string {
  const { r, model, count, qEach, airEach, areaEach } = design;
  const regime = `tвозд = ${tRoom} °C, ΔT = ${r.dt} К (φ ≈ ${rhRoom} %)`;
  const extras = extraRequirements(design, tRoom, hasEc);
  return [
    ...(model ? [`${modelName(design)} или аналог`] : []),
    r.type.title.toLowerCase(),
    `${count > 1 ? 'каждый ' : ''}Q ≥ ${num(qEach, 1)} кВт при ${regime}`,
    `расход воздуха ≥ ${num(airEach)} м³/ч`,
    `площадь теплообмена ≥ ${num(areaEach, model ? 1 : 0)} м²`,
    `продув ≥ ${throwText(design)}`,
    `шаг ламелей ${r.fin} мм`,
    defrostRequirement(design),
    ...(extras.length > 0 ? [extras.join(', ')] : []),
  ].join('; ');
}

function defrostRequirement({ r: { defrost }, defrostKwEach }: CoolerFigures): string {
  const kind = `оттайка: ${defrost.title.toLowerCase()}`;
  if (defrost.id === 'off' || defrost.id === 'air') return kind;
  const power = defrost.id === 'electric' ? ` ${num(defrostKwEach, 1)} кВт` : '';
  return `${kind}${power}, подогрев поддона и дренажа`;
}

function extraRequirements({ r }: CoolerFigures, t: number, hasEc: boolean): string[] {
  const isShock = r.type.id === 'shock';
  return [
    r.fans === 'EC' && hasEc && 'вентиляторы EC с регулированием',
    isShock && 'высоконапорные вентиляторы 150–300 Па',
    r.noiseDb && `шум ≤ ${r.noiseDb} дБ(А) на 3 м`,
    r.coating === 'epoxy' && 'ламели с эпоксидным покрытием',
    r.coating === 'cu' && 'медные ламели',
    r.casing === 'stainless' && 'корпус из нержавеющей стали',
    t < -5 && !isShock && 'обогрев диффузора',
  ].filter((extra) => typeof extra === 'string');
}

/** Maker and name of the chosen model. */
export function modelName({ model }: CoolerFigures): string {
  return `${model!.m.brand} ${model!.m.model}`;
}

export function throwText({ r: { type }, throwM }: CoolerFigures): string {
  return `${num(throwM, 1)} м${type.mount === 'ceiling' ? ' в каждую сторону' : ''}`;
}
