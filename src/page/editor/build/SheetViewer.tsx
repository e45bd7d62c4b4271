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
  /** The object in 3D; without it there are only drawings. */
  model?: ReactNode;
  onPrint: () => void;
}

/** What is built, as a model and as the drawings of it. */
export function SheetViewer({ sheets, model, onPrint }: SheetViewerProps) {
  const [tab, setTab] = useState<'3d' | 'dwg'>(model ? '3d' : 'dwg');
  const [chosen, setChosen] = useState(0);
  const paper = useRef<HTMLDivElement>(null);
  const isModel = model !== undefined && tab === '3d';
  const sheet = isModel ? undefined : sheets[Math.min(chosen, sheets.length - 1)];
  const download = () => {
    const svg = paper.current?.querySelector<SVGSVGElement>('.dwg-sheet');
    if (sheet && svg) downloadFile(`${sheet.id}.svg`, sheetFile(svg), 'image/svg+xml');
  };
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
      >
        {sheet && (
          <div className={styles.actions}>
            <Button onClick={download}>Скачать лист (SVG)</Button>
            <Button look="main" onClick={onPrint}>
              Все листы в PDF
            </Button>
          </div>
        )}
      </Tabs>
      {isModel && <div className={styles.picture}>{model}</div>}
      {sheet && (
        <>
          <div className={styles.sheets}>
            {sheets.map(({ id, title }, i) => (
              <Button key={id} look="quiet" aria-pressed={id === sheet.id} onClick={() => setChosen(i)}>
                {i + 1}. {title}
              </Button>
            ))}
          </div>
          <div ref={paper} className={styles.picture}>
            <PanZoom paper resetKey={sheet.id}>
              {sheet.svg}
            </PanZoom>
          </div>
        </>
      )}
    </div>
  );
}
