import { AxisLines } from '../sheet/AxisLines.tsx';
import { DimChain } from '../sheet/DimChain.tsx';
import type { SectionPlace } from './section.tsx';

export interface SectionAxesProps {
  place: SectionPlace;
  axes: readonly { name: string; at: number }[];
  /** On the sheet: the lower edge of the section, and the upper ends of the axes. */
  under: number;
  end: number;
}

/** The axes of a section with the dimensions between them. */
export function SectionAxes({ place: { x, perM }, axes, under, end }: SectionAxesProps) {
  return (
    <>
      <AxisLines
        axes={axes.map(({ name, at }) => ({ name, at: x(at) }))}
        lines="upright"
        bubblesAt={under + (axes.length > 2 ? 18 : 10)}
        end={end}
      />
      <DimChain
        places={axes.map(({ at }) => at)}
        along="x"
        zero={x(0)}
        perM={perM}
        from={under}
        at={under + 6}
        wholeAt={under + 12.5}
      />
    </>
  );
}
