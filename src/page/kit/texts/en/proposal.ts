/*
 * Gives the English wording for the proposal's tabs and downloads and for the technical report.
 * Keys that start with “docs.” are split between this table and the one for stages.
 */
import type { proposal as russian } from '../ru/proposal.ts';
import type { Translated } from '../text.ts';

/**
 * 'kp.view3d.set' starts with a separator, as it continues a label such as 'kp.view3d'.
 */
export const proposal: Translated<typeof russian> = {
  'docs.report': 'Technical report',
  'docs.reportRoom': 'PDF · room “{name}”',
  'docs.reportOne': 'PDF · heat balance',
  'docs.kpShort': 'Short proposal',
  'docs.kpShortHint': 'PDF · for the director',
  'docs.kpFull': 'Full proposal',
  'docs.kpFullHint': 'PDF · with calculation and schemes',

  'kp.tab.short': 'Short proposal',
  'kp.tab.full': 'Full proposal',
  'kp.tab.estimate': 'Estimate and prices',
  'kp.style.label': 'Style',
  'kp.view3d': '3D view',
  'kp.view3d.set': ' · set',
  'kp.xlsx': 'Excel',
  'kp.xlsx.hint': 'Rooms, price by systems and terms as a table that can be edited further',
  'kp.pdf': 'Download PDF',
  'company.missing': 'The proposal has no company name and logo yet.',
  'set.open': 'Fill in',
};
