import type { KpNumberedSection } from '../../../core/proposal/kpSheets.ts';
import { CompanySection } from './CompanySection.tsx';
import { NextStep } from './NextStep.tsx';
import { PaymentTerms } from './PaymentTerms.tsx';
import { ScopeSection } from './ScopeSection.tsx';
import type { SheetProps } from './sheetDoc.ts';
import { KpSectionStart, KpSheet } from './sheetParts.tsx';

const SECTIONS = [
  ['scope', ScopeSection],
  ['terms', PaymentTerms],
  ['company', CompanySection],
] as const satisfies readonly (readonly [KpNumberedSection, unknown])[];

/** The last sheet: what is included, how it is paid, who makes it, and what comes next. */
export function TermsSheet(props: SheetProps) {
  const { doc, hide } = props;
  const shown = SECTIONS.filter(([id]) => doc.sec(id));
  return (
    <KpSheet doc={doc} id="terms">
      {shown.map(([id, Section], i) => (
        <Section
          key={id}
          {...props}
          heading={
            <KpSectionStart
              doc={doc}
              id="terms"
              sec={id}
              first={i === 0}
              tools={id === 'terms' && hide('terms')}
            />
          }
        />
      ))}
      <NextStep {...props} />
    </KpSheet>
  );
}
