import { memo } from 'react';
import { ElectricSummary } from './ElectricSummary.tsx';
import { EnvelopeBlock } from './EnvelopeBlock.tsx';
import type { SheetProps } from './sheetDoc.ts';
import { KpBlockTitle, KpSectionStart, KpSheet, KpSheetTitle } from './sheetParts.tsx';

/** What the rooms are built of. In the short proposal the control panels stand here too. */
export const EnvelopeSheet = memo(function EnvelopeSheet(props: SheetProps) {
  const { doc, m, hide, note } = props;
  const hasEnvelope = doc.sec('envelope') !== undefined;
  return (
    <KpSheet doc={doc} id="envelope">
      {hasEnvelope && (
        <>
          <KpSheetTitle doc={doc} id="envelope" sec="envelope" />
          {doc.editing && <KpBlockTitle tools={hide('envelope')}>Ограждения и двери</KpBlockTitle>}
          <EnvelopeBlock {...props} />
        </>
      )}
      {doc.variant === 'short' && doc.sec('electric') !== undefined && (
        <>
          <KpSectionStart
            doc={doc}
            id="envelope"
            sec="electric"
            first={!hasEnvelope}
            tools={hide('electric')}
          />
          <ElectricSummary m={m} />
          {note('electric')}
        </>
      )}
    </KpSheet>
  );
});
