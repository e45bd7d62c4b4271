import { useId } from 'react';
import { hatchOf, hatchPath, type Material } from './hatches.ts';
import { INK } from './paper.ts';

export interface HatchedRectProps {
  x: number;
  y: number;
  width: number;
  height: number;
  material: Material;
  /** Width of its outline; none without it. */
  weight?: number;
}

/**
 * A rectangle of cut material. Its hatch is drawn line by line: browsers print patterns as large blurred pictures. Ids
 * differ from copy to copy: of equal ones a browser takes the first, and draws nothing when that one is hidden.
 */
export function HatchedRect({ material, weight = 0, ...rect }: HatchedRectProps) {
  const clip = useId();
  const hatch = hatchOf(material);
  const { ground = 'none', ink = INK, lines = [], dots = [], turn = 0 } = hatch;
  const box = { x: rect.x, y: rect.y, w: rect.width, h: rect.height };
  const turned = turn !== 0 && { transform: `rotate(${turn})` };
  return (
    <>
      {ground !== 'none' && <rect {...rect} fill={ground} stroke="none" />}
      {lines.length + dots.length > 0 && (
        <>
          <clipPath id={clip}>
            <rect {...rect} />
          </clipPath>
          <g clipPath={`url(#${clip})`}>
            {lines.length > 0 && (
              <path
                {...turned}
                d={hatchPath(hatch, lines, box)}
                fill="none"
                stroke={ink}
                strokeWidth={hatch.weight ?? 0.15}
              />
            )}
            {dots.length > 0 && <path {...turned} d={hatchPath(hatch, dots, box)} fill={ink} stroke="none" />}
          </g>
        </>
      )}
      {weight > 0 && <rect {...rect} fill="none" stroke={INK} strokeWidth={weight} />}
    </>
  );
}
