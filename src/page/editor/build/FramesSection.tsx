import type { FrameDesign } from '../../../core/construction/frames/frame.ts';
import { FieldSection } from '../../kit/fields/Field.tsx';
import { translate } from '../../kit/texts/translate.ts';
import { BuildNumber } from './BuildNumber.tsx';
import type { BuildPart } from './buildPart.ts';
import { FrameWallsTable } from './FrameWallsTable.tsx';

/** What the frames of rooms with their own roofs stand on, and how far apart. */
export function FramesSection({ part, frames }: { part: BuildPart; frames: readonly FrameDesign[] }) {
  const { r } = part.designs;
  return (
    <FieldSection title={translate('build.frames')}>
      {frames.map((frame) => (
        <FrameWallsTable key={frame.chamberId} part={part} frame={frame} />
      ))}
      <BuildNumber
        part={part}
        name="stepM"
        label="Шаг рам, не более"
        unit="м"
        hint={r && translate('build.sharedStep')}
      />
      <BuildNumber
        part={part}
        name="maxSpanM"
        label="Пролёт ригеля без средних колонн, не более"
        unit="м"
        hint={translate(r ? 'build.sharedSpan' : 'build.spanHint')}
      />
      {!r && <BuildNumber part={part} name="bracingPct" label="Связи, фасонки, метизы" unit="% каркаса" />}
    </FieldSection>
  );
}
