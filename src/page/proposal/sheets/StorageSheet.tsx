import { memo } from 'react';
import { storageLead } from '../../../core/proposal/content/storageFacts.ts';
import { typographyRu } from '../../../core/text/typography.ts';
import { StorageLayoutDrawing } from '../../drawings/StorageLayoutDrawing.tsx';
import { LayoutTitle } from './LayoutTitle.tsx';
import { PlanFacts } from './PlanFacts.tsx';
import type { SheetProps } from './sheetDoc.ts';
import { KpBlockTitle, KpSheet } from './sheetParts.tsx';

/** How the goods stand in the rooms. */
export const StorageSheet = memo(function StorageSheet({
  doc,
  m: { storage, schemes },
  hide,
  note,
}: SheetProps) {
  return (
    <KpSheet doc={doc} id="storage">
      <LayoutTitle
        doc={doc}
        schemes={schemes}
        id="storage"
        title="Складирование продукта"
        lead={storageLead(storage)}
      />
      {storage.map(({ label, count, room, doors, layout, rows }, i) => (
        <div key={label} className="kpd-block0 kpd-storage">
          <KpBlockTitle tools={i === 0 && hide('storage')}>
            {typographyRu(`Расстановка: ${label}${count > 1 ? ` (${count} одинаковых)` : ''}`)}
          </KpBlockTitle>
          <div className="kpd-planbox">
            <StorageLayoutDrawing
              room={room}
              layout={layout}
              doors={doors}
              maxH={storage.length > 1 ? 300 : 420}
            />
          </div>
          <PlanFacts rows={rows} />
        </div>
      ))}
      {note('storage')}
    </KpSheet>
  );
});
