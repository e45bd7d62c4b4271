import { useMemo } from 'react';
import type { CanopyDesign } from '../../../core/construction/canopy/canopy.ts';
import type { BuildSettings } from '../../../core/records.ts';
import { canopySheets } from '../../drawings/construction/canopy/canopySheets.tsx';
import type { SheetMeta } from '../../drawings/construction/sheetMeta.ts';
import { CanopyModelView } from '../../scene/CanopyModelView.tsx';
import { SheetViewer } from './SheetViewer.tsx';

interface CanopyDrawingsViewProps {
  canopy: CanopyDesign;
  build: BuildSettings;
  meta: SheetMeta;
  onPrint: () => void;
}

/** The canopy as a model and in drawings. */
export function CanopyDrawingsView({ canopy, build, meta, onPrint }: CanopyDrawingsViewProps) {
  const sheets = useMemo(() => canopySheets(canopy, build, meta), [canopy, build, meta]);
  return (
    <SheetViewer
      sheets={sheets}
      model={<CanopyModelView canopy={canopy} build={build} />}
      onPrint={onPrint}
    />
  );
}
