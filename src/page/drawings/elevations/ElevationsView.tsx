import { useMemo, useState } from 'react';
import { planWarehouse } from '../../../core/placement/units.ts';
import { roundCm } from '../../../core/plan/rects.ts';
import type { WallId, WorkingChamber } from '../../../core/records.ts';
import { clamp } from '../../../core/text/numbers.ts';
import { Segmented, Slider } from '../../kit/fields/Switches.tsx';
import { PanZoom, type PanZoomProps } from '../../kit/PanZoom.tsx';
import { ElevationDrawing } from './ElevationDrawing.tsx';
import styles from './ElevationsView.module.css';
import { cutRange, cutThrough, type ElevationMode, elevation, formatLevel } from './elevations.ts';

export interface ElevationsViewProps {
  chambers: readonly WorkingChamber[];
  /** The room that a cut runs through at first. */
  activeId: string;
  /** The room is the open one and stands out. */
  isInHand: boolean;
  onPick: (id: string) => void;
  /** Called at a click beside all rooms. */
  onEmpty: () => void;
  initial?: ElevationMode;
  /** What of the upper left corner something covers, px. */
  corner?: PanZoomProps['corner'];
}

type Tab = WallId | 'x' | 'y';

const TABS: readonly { value: Tab; title: string; hint: string }[] = [
  { value: 'wallB', title: 'Фасад Б', hint: 'Вид на стены Б (снизу плана)' },
  { value: 'wallD', title: 'Фасад Г', hint: 'Вид на стены Г (сверху плана)' },
  { value: 'wallA', title: 'Фасад А', hint: 'Вид на стены А (слева на плане)' },
  { value: 'wallC', title: 'Фасад В', hint: 'Вид на стены В (справа на плане)' },
  { value: 'x', title: 'Разрез 1–1', hint: 'Разрез вдоль склада (линия по длине, вид на стены Б)' },
  { value: 'y', title: 'Разрез 2–2', hint: 'Разрез поперёк склада (линия по ширине, вид на стены В)' },
];

/** The object from its four sides, and cut along and across at a line that the user moves. */
export function ElevationsView({
  chambers,
  activeId,
  isInHand,
  onPick,
  onEmpty,
  initial,
  corner,
}: ElevationsViewProps) {
  const [mode, setMode] = useState<ElevationMode>(initial ?? { kind: 'facade', side: 'wallB' });
  const shown = useMemo(() => elevation(chambers, mode, activeId), [chambers, mode, activeId]);
  const tab: Tab = mode.kind === 'facade' ? mode.side : mode.axis;
  return (
    <div className={styles.view}>
      <div className={styles.tools} style={{ paddingLeft: (corner?.w ?? 0) + 8 }}>
        <Segmented
          label="Фасады и разрезы"
          value={tab}
          onChange={(next) =>
            setMode(
              next === 'x' || next === 'y' ? { kind: 'cut', axis: next } : { kind: 'facade', side: next },
            )
          }
          options={TABS}
        />
        {mode.kind === 'cut' && (
          <CutLine chambers={chambers} activeId={activeId} mode={mode} onMode={setMode} />
        )}
      </div>
      <div className={styles.frame}>
        <PanZoom resetKey={tab} onEmpty={onEmpty}>
          <ElevationDrawing
            elevation={shown}
            label={TABS.find(({ value }) => value === tab)!.title}
            activeId={isInHand ? activeId : undefined}
            onPick={onPick}
          />
        </PanZoom>
      </div>
    </div>
  );
}

interface CutLineProps extends Pick<ElevationsViewProps, 'chambers' | 'activeId'> {
  mode: Extract<ElevationMode, { kind: 'cut' }>;
  onMode: (mode: ElevationMode) => void;
}

/** Moves the line of the cut. */
function CutLine({ chambers, activeId, mode, onMode }: CutLineProps) {
  const { places } = planWarehouse(chambers);
  const { axis } = mode;
  const [min, max] = cutRange(places, axis);
  const at = clamp(mode.at ?? cutThrough(places, activeId, axis), min, max);
  // Named as in the fields of the rooms, whose plan need not begin at the first one.
  const name = axis === 'x' ? 'y' : 'x';
  const onPlan = roundCm(at + (chambers[0]?.at?.[name] ?? 0));
  return (
    <Slider
      className={styles.line}
      label="Линия разреза"
      min={min}
      max={max}
      step={0.05}
      value={at}
      onChange={(next) => onMode({ ...mode, at: next })}
      text={`${name.toUpperCase()} = ${formatLevel(onPlan)} м`}
    />
  );
}
