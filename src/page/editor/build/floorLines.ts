import type { FloorWorks } from '../../../core/construction/ground/groundworks.ts';
import type { BuildSettings } from '../../../core/records.ts';
import { numFixed } from '../../../core/text/numbers.ts';

/** The floors, and what lies under them. */
export function floorLines(
  { floor, base }: Pick<FloorWorks, 'floor' | 'base'>,
  { prepMm }: Pick<BuildSettings, 'prepMm'>,
): string[] {
  const figure = (value: number) => numFixed(value, 1);
  const heated = floor.heatedArea > 0 ? `; обогрев основания ${figure(floor.heatedArea)} м²` : '';
  return [
    `Пол камер ${figure(floor.area)} м²: ${floor.note}; XPS ${figure(floor.xpsM3)} м³, бетон плиты ${figure(floor.slabM3)} м³${heated}.`,
    `Подбетонка в контуре цоколя ${figure(base.areaM2)} м² × ${prepMm} мм = ${numFixed(base.m3)} м³, песчаная подушка ${figure(base.sandM3)} м³.`,
  ];
}
