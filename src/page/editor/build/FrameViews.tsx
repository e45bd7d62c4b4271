import { useMemo } from 'react';
import type { FrameDesign } from '../../../core/construction/frames/frame.ts';
import type { BuildSettings, WorkingChamber } from '../../../core/records.ts';
import { frameSets } from '../../drawings/construction/frames/frameSets.ts';
import { frameSheets } from '../../drawings/construction/frames/frameSheets.tsx';
import type { SheetMeta } from '../../drawings/construction/sheetMeta.ts';
import { FrameModelView } from '../../scene/FrameModelView.tsx';
import { SheetViewer } from './SheetViewer.tsx';

interface FrameViewsProps {
  frame: FrameDesign;
  chambers: readonly WorkingChamber[];
  build: BuildSettings;
  meta: SheetMeta;
  onPrint: () => void;
}

/** The frame of a room with its own roof, as a model and in drawings. */
export function FrameViews({ frame, chambers, build, meta, onPrint }: FrameViewsProps) {
  const room = chambers.find(({ id }) => id === frame.chamberId)!;
  const sheets = useMemo(() => {
    const set = frameSets(chambers, build).find((one) => one.frame.chamberId === frame.chamberId);
    return set ? frameSheets(set, build, meta) : [];
  }, [frame, chambers, build, meta]);
  return (
    <SheetViewer sheets={sheets} model={<FrameModelView frame={frame} room={room} />} onPrint={onPrint} />
  );
}
