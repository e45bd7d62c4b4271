// The sales sheets. To add one: write its component over `SheetProps` and give it a row here.
import { type ComponentType, Fragment, memo, useDeferredValue, useMemo } from 'react';
import { hasConstruction } from '../../../core/construction/construction.ts';
import { kpModelOf } from '../../../core/project/derived.ts';
import type { KpKind } from '../../../core/proposal/kpPdfName.ts';
import { kpSectionNote } from '../../../core/proposal/kpSections.ts';
import type { KpSheetId } from '../../../core/proposal/kpSheets.ts';
import type { KpLook } from '../looks.ts';
import type { KpPageCounts } from '../pages/pageKeeper.ts';
import { useProposal } from '../proposalInHand.ts';
import { AppendixSheet } from './AppendixSheet.tsx';
import { CanopySheet } from './CanopySheet.tsx';
import { CoverSheet } from './CoverSheet.tsx';
import { AddSectionBar, CustomSheet } from './CustomSheet.tsx';
import { companyTold } from './companyTold.ts';
import { ElectricSheet } from './ElectricSheet.tsx';
import { EnvelopeSheet } from './EnvelopeSheet.tsx';
import { EquipmentSheet } from './EquipmentSheet.tsx';
import { useSectionTools } from './fields.tsx';
import { LayoutSheet } from './LayoutSheet.tsx';
import { LoadsSheet } from './LoadsSheet.tsx';
import { ObjectSheet } from './ObjectSheet.tsx';
import { PassportsSheet } from './PassportsSheet.tsx';
import { PriceSheet } from './PriceSheet.tsx';
import { SchemeSheet } from './SchemeSheet.tsx';
import { StorageSheet } from './StorageSheet.tsx';
import type { SheetDoc, SheetProps } from './sheetDoc.ts';
import { type AppendixEntry, customSections, sectionTest, sheetNumbers, sheetSet } from './sheetSet.ts';
import { TermsSheet } from './TermsSheet.tsx';
import { TzSheet } from './TzSheet.tsx';

const SHEETS: Record<KpSheetId, ComponentType<SheetProps>> = {
  cover: CoverSheet,
  object: ObjectSheet,
  tz: TzSheet,
  loads: LoadsSheet,
  equipment: EquipmentSheet,
  passports: PassportsSheet,
  layout: LayoutSheet,
  storage: StorageSheet,
  scheme: SchemeSheet,
  envelope: EnvelopeSheet,
  electric: ElectricSheet,
  canopy: CanopySheet,
  price: PriceSheet,
  custom: CustomSheet,
  terms: TermsSheet,
  appendix: AppendixSheet,
};

export interface KpSheetsProps {
  kind: KpKind;
  look: KpLook;
  /** Pages of the sheets, as far as they are counted. */
  pages: KpPageCounts;
  /** What follows the sheets in the long proposal of a combined look. */
  appendices: readonly AppendixEntry[];
}

export const KpSheets = memo(function KpSheets({ kind, look, pages, appendices }: KpSheetsProps) {
  const proposal = useProposal();
  const { project, prices, kp, edit } = proposal;
  const { build } = project;
  const { off } = kp;
  const m = kpModelOf(project, prices);
  const editing = edit !== undefined;
  const isCombined = look.base !== 'std';
  const variant = isCombined ? 'short' : kind;
  const hasCustom = customSections(kp, kind).length > 0;
  const hasBuild = hasConstruction(m.chambers, build);
  const hasEnvelopeNote = kpSectionNote(kp, 'envelope') !== '';
  const isOn = sectionTest({ variant, off });
  const { hasReasons, requisites } = companyTold(proposal);
  const hasCompany = editing || (isOn('why') && hasReasons) || (isOn('requisites') && requisites !== '');
  const tools = useSectionTools(editing);
  /** The first sheet stands at once; the others are drawn while it is read. */
  const isOpening = useDeferredValue(false, editing);

  const set = useMemo(
    () => sheetSet({ m, variant, off, hasCustom, hasBuild, appendices, hasEnvelopeNote, hasCompany }),
    [m, variant, off, hasCustom, hasBuild, appendices, hasEnvelopeNote, hasCompany],
  );
  const props = useMemo<SheetProps>(() => {
    const doc: SheetDoc = {
      ...sheetNumbers(set, pages),
      kind,
      variant,
      isCombined,
      editing,
      ...(editing && { pages }),
      appendices,
      appx: Object.fromEntries(appendices.flatMap(({ id, no }) => (id ? [[id, no]] : []))),
    };
    return { doc, m, build, on: sectionTest({ variant, off }), ...tools };
  }, [set, pages, kind, variant, isCombined, editing, appendices, m, build, off, tools]);

  const afterPrice = set.sheets.find((id) => id === 'custom' || id === 'terms');
  const shown = isOpening ? set.sheets.slice(0, 1) : set.sheets;
  return shown.map((id) => {
    const Sheet = SHEETS[id];
    return (
      <Fragment key={id}>
        {id === afterPrice && <AddSectionBar doc={props.doc} />}
        <Sheet {...props} />
      </Fragment>
    );
  });
});
