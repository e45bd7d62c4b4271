import { DimLines } from './DimLine.tsx';
import { dimChain } from './dimensions.ts';

export interface DimChainProps {
  /** Metres of the object, in rising order. */
  places: readonly number[];
  /** Direction in which the places rise: to the right or upwards. */
  along: 'x' | 'y';
  /** Where place 0 stands on the sheet, and millimetres of paper for a metre. */
  zero: number;
  perM: number;
  /** Across: the measured points, and the dimension line. */
  from: number;
  at: number;
  size?: number;
  /** A second line with the whole, where there is more than one step. */
  wholeAt?: number;
  ext?: boolean;
}

/** Dimensions from place to place that add up to the whole. */
export function DimChain({ places, along, zero, perM, from, at, size, wholeAt, ext = true }: DimChainProps) {
  const line = (start: number, end: number, line: number) => {
    const [a, b] = [start, end].map((place) => zero + (along === 'x' ? place : -place) * perM) as [
      number,
      number,
    ];
    const points =
      along === 'x' ? { x1: a, y1: from, x2: b, y2: from } : { x1: from, y1: a, x2: from, y2: b };
    return { ...points, off: line - from, ext, ...(size !== undefined && { size }) };
  };
  const [first, last] = [places[0]!, places.at(-1)!];
  const steps = dimChain(places, perM, size).map(({ from: start, to, ...number }) => ({
    ...line(start, to, at),
    ...number,
    joined: start !== first,
  }));
  const whole =
    wholeAt !== undefined && places.length > 2
      ? dimChain([first, last], perM, size).map(({ text }) => ({ ...line(first, last, wholeAt), text }))
      : [];
  return <DimLines dims={[...steps, ...whole]} />;
}
