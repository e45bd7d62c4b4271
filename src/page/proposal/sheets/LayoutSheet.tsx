import { memo } from 'react';
import { EquipmentPlan } from '../../drawings/equipment/EquipmentPlan.tsx';
import { EquipmentPlanLegend } from '../../drawings/equipment/EquipmentPlanLegend.tsx';
import { PlanFacts } from './PlanFacts.tsx';
import type { SheetProps } from './sheetDoc.ts';
import { KpBlockTitle, KpSheet, KpSheetTitle } from './sheetParts.tsx';

/** Largest height of the plan, in its units: a long object takes the page, and leaves room for its figures. */
const MOST_HIGH = 740;

/** Where coolers and units stand. */
export const LayoutSheet = memo(function LayoutSheet({ doc, m, hide, note }: SheetProps) {
  return (
    <KpSheet doc={doc} id="layout">
      <KpSheetTitle doc={doc} id="layout" sec="layout" />
      <div className="kpd-block0">
        <KpBlockTitle tools={hide('layout')}>План расстановки оборудования</KpBlockTitle>
        <div className="kpd-planbox">
          <EquipmentPlan chambers={m.chambers} maxH={MOST_HIGH} named={m.scope.namedRooms} />
          <EquipmentPlanLegend chambers={m.chambers} maxH={MOST_HIGH} />
        </div>
        <PlanFacts rows={m.planFacts} />
        {note('layout')}
      </div>
    </KpSheet>
  );
});
