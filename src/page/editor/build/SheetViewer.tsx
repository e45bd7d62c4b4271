import { type ReactNode, useRef, useState } from 'react';
import type { DrawingSheetSpec } from '../../drawings/sheet/DrawingSheet.tsx';
import { sheetFile } from '../../drawings/sheet/sheetFile.ts';
import { Button } from '../../kit/Button.tsx';
import { downloadFile } from '../../kit/downloadFile.ts';
import { PanZoom } from '../../kit/PanZoom.tsx';
import { Tabs } from '../../kit/Tabs.tsx';
import styles from './SheetViewer.module.css';

export interface SheetViewerProps {
  sheets: readonly DrawingSheetSpec[];
  /** The same in 3D; without it there are only drawings. */
  model?: ReactNode;
  onPrint: () => void;
}

/** What is built, as a model and as the drawings of it. */
export function SheetViewer({ sheets, model, onPrint }: SheetViewerProps) {
  const [tab, setTab] = useState<'3d' | 'dwg'>(model ? '3d' : 'dwg');
  const [chosen, setChosen] = useState(0);
  const index = Math.min(chosen, sheets.length - 1);
  const sheet = sheets[index];
  const isModel = model !== undefined && tab === '3d';
  return (
    <div className={styles.viewer}>
      <Tabs
        label="Модель и чертежи"
        on={isModel ? '3d' : 'dwg'}
        onTab={setTab}
        tabs={[
          ...(model ? [{ id: '3d' as const, title: 'Объёмная модель' }] : []),
          { id: 'dwg' as const, title: `Чертежи (${sheets.length} л.)` },
        ]}
      />
      {isModel && <div className={styles.picture}>{model}</div>}
      {!isModel && sheet && <Drawings sheets={sheets} sheet={sheet} onSheet={setChosen} onPrint={onPrint} />}
    </div>
  );
}

interface DrawingsProps extends Pick<SheetViewerProps, 'sheets' | 'onPrint'> {
  sheet: DrawingSheetSpec;
  onSheet: (index: number) => void;
}

function Drawings({ sheets, sheet, onSheet, onPrint }: DrawingsProps) {
  const paper = useRef<HTMLDivElement>(null);
  const download = () => {
    const svg = paper.current?.querySelector<SVGSVGElement>('.dwg-sheet');
    if (svg) downloadFile(`${sheet.id}.svg`, sheetFile(svg), 'image/svg+xml');
  };
  return (
    <>
      <div className={styles.bar}>
        {sheets.map(({ id, title }, i) => (
          <Button key={id} look="quiet" aria-pressed={id === sheet.id} onClick={() => onSheet(i)}>
            {i + 1}. {title}
          </Button>
        ))}
        <span className={styles.actions}>
          <Button onClick={download}>Скачать лист (SVG)</Button>
          <Button look="main" onClick={onPrint}>
            Все листы в PDF
          </Button>
        </span>
      </div>
      <div ref={paper} className={styles.picture}>
        <PanZoom paper resetKey={sheet.id}>
          {sheet.svg}
        </PanZoom>
      </div>
    </>
  );
}
