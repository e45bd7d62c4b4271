import { type GroundLevels, levelText } from '../../../core/construction/ground/groundLevels.ts';
import type { Earthworks, PlinthWall } from '../../../core/construction/ground/groundworks.ts';
import { int, numFixed } from '../../../core/text/numbers.ts';
import { translate } from '../../kit/texts/translate.ts';

interface GroundWorksListProps {
  levels: GroundLevels;
  plinth?: PlinthWall;
  earth: Earthworks;
  topsoilMm: number;
}

/** How high the building stands, and what is dug, filled and cast under it. */
export function GroundWorksList({ levels, plinth, earth, topsoilMm }: GroundWorksListProps) {
  const m3 = (volume: number) => numFixed(volume, 1);
  const { cutM3, stripAreaM2, stripM3, fillM3, fillLooseM3, fillFloorM3, fillBandM3, fillPitsM3 } = earth;
  const millimetres = (metres: number) => int(metres * 1000);
  return (
    <details open>
      <summary>{translate('build.groundRes')}</summary>
      <ul>
        <li>
          {translate('build.resRise', {
            rise: numFixed(levels.rise),
            z: levelText(levels.z),
            top: levelText(levels.plinthTop),
            bottom: levelText(levels.bottom),
          })}
        </li>
        {plinth && (
          <li>
            {translate('build.resPlinth', {
              kind: plinth.retaining ? translate('build.resRetaining') : '',
              run: numFixed(plinth.run, 1),
              wall: millimetres(plinth.wallM),
              foot: `${millimetres(plinth.footM)}×${millimetres(plinth.footH)}`,
              m3: m3(plinth.concreteM3),
              kg: int(plinth.rebarKg),
            })}
          </li>
        )}
        {stripM3 + cutM3 > 0 && (
          <li>
            {translate('build.resStrip', {
              area: m3(stripAreaM2),
              mm: int(topsoilMm),
              m3: m3(stripM3),
              cut: cutM3 > 0 ? translate('build.resCut', { m3: m3(cutM3) }) : '',
            })}
          </li>
        )}
        {fillM3 > 0 && (
          <li>
            {translate('build.resFill', {
              m3: m3(fillM3),
              loose: m3(fillLooseM3),
              floor: m3(fillFloorM3),
              band: m3(fillBandM3),
              pits: m3(fillPitsM3),
            })}
          </li>
        )}
      </ul>
    </details>
  );
}
