/*
 * Prepares a canopy for the general model viewer: elements, the box to show, axis names and the
 * text under a section. The canopy's own elements and those in `extra` end up in one list in the
 * canopy's directions. The model and the box are memoised because the viewer works out its picture
 * anew when either changes.
 */
import { useMemo } from 'react';
import type { CanopyDesign } from '../../core/construction/canopy/canopy.ts';
import { canopyAxes } from '../../core/construction/canopy/canopyGeometry.ts';
import { canopyModel, toCanopyElements } from '../../core/construction/canopy/canopyModel.ts';
import type { ModelElement, ModelSpan } from '../../core/plan/modelElement.ts';
import { spanOf } from '../../core/plan/modelSpan.ts';
import type { BuildSettings } from '../../core/records.ts';
import { numFixed } from '../../core/text/numbers.ts';
import { Model3dView, type Model3dViewProps } from './Model3dView.tsx';
import type { ModelAxis } from './ModelAxes.tsx';

export interface CanopyModelViewProps extends Pick<Model3dViewProps, 'initial' | 'compact' | 'still'> {
  canopy: CanopyDesign;
  build: BuildSettings;
  /** What stands under the canopy and beside it, in plan metres. */
  extra?: readonly ModelElement[];
  /** What the picture has to show besides the canopy, in its directions. */
  frame?: ModelSpan | undefined;
}

/**
 * One shared array, since a fresh default on each render would make the model memo below run every
 * time.
 */
const NOTHING: readonly ModelElement[] = [];
/** Space around the roof, m. */
const AROUND = 2;

/** The canopy with all that stands under it. */
export function CanopyModelView({ canopy, build, extra = NOTHING, frame, ...viewer }: CanopyModelViewProps) {
  const { L } = canopy;
  const { x: axes } = canopyAxes(canopy);
  const model = useMemo(
    () => [...canopyModel(canopy, build), ...toCanopyElements(canopy, build, extra)],
    [canopy, build, extra],
  );
  const box = useMemo(() => {
    const own = canopySpan(canopy, build);
    // The box that spans the corners of both boxes, so neither the canopy nor the surroundings are
    // cut off.
    return frame ? spanOf([own.min, own.max, frame.min, frame.max])! : own;
  }, [canopy, build, frame]);
  const cutLabel = (x: number) => {
    // Finds the last axis at or before x, but never the very last one, as the label also needs the
    // next axis. With axes at 0, 6 and 12, a cut at 12 finds index 2, is held to 1, and is named
    // between the second and third.
    const bay = Math.min(
      axes.findLastIndex(({ at }) => at <= x),
      axes.length - 2,
    );
    return `Разрез плоскостью x = ${numFixed(x)} м (между осями ${axes[bay]!.name} и ${axes[bay + 1]!.name})`;
  };
  return (
    <Model3dView
      {...viewer}
      model={model}
      box={box}
      bubbles={bubblesOf(canopy, build)}
      cutRange={[0, L]}
      cutLabel={cutLabel}
      label="Объёмная модель навеса"
      hint="Наведите на элемент — сечение, длина и масса; щелчок закрепляет подсказку и подсвечивает всю ферму или фундамент."
    />
  );
}

function canopySpan(
  { L, B, ridge, ground, foundations }: CanopyDesign,
  { overhangM }: BuildSettings,
): ModelSpan {
  // An overhang of 1 m gives 3 m on every side of the axes.
  const out = overhangM + AROUND;
  // The box reaches down to the deepest foundation: ground at -0.2 and a depth of 1.5 put its
  // floor at -1.7.
  const deepest = Math.max(...foundations.map(({ depth }) => depth));
  return { min: [-out, -out, ground.z - deepest], max: [L + out, B + out, ridge + 0.8] };
}

/** The names of the axes, where these end. */
function bubblesOf(canopy: CanopyDesign, { overhangM }: BuildSettings): ModelAxis[] {
  const { z } = canopy.ground;
  // Lies 0.1 m inside the edge of the box from canopySpan, so the names stay in the picture. A
  // change to AROUND has to keep this in step.
  const out = -overhangM - 1.9;
  const { x, y } = canopyAxes(canopy);
  return [
    ...x.map(({ name, at }) => ({ p: [at, out, z] as const, t: name })),
    ...y.map(({ name, at }) => ({ p: [out, at, z] as const, t: name })),
  ].map(({ p, t }) => ({ p: [...p], t }));
}
