/*
 * Gives the English wording for the stages of the editor, the documents to download and the
 * buttons that lead from step to step. Every stage has three texts under one key: the full name, a
 * “.short” one and a “.hint”, so a new stage needs all three.
 */
import type { stages as russian } from '../ru/stages.ts';
import type { Translated } from '../text.ts';

/**
 * Other tables quote stage names in their sentences, for example “Construction” in
 * 'build.enableHint' and “Storage” in 'storage.note.edit', so renaming a stage means changing
 * those too. 'step.of' takes both numbers from its caller: 2 and 5 give “Step 2 of 5”.
 */
export const stages: Translated<typeof russian> = {
  'stage.layout': 'Layout',
  'stage.layout.short': 'Plan',
  'stage.layout.hint':
    'Rooms on the plan: what each room is, its size, roof and place; the building of a reconstruction',
  'stage.mode': 'Regime and loads',
  'stage.mode.short': 'Regime',
  'stage.mode.hint': 'Product and regime of a room, operation: people, light, forklifts, air changes',
  'stage.storage': 'Storage',
  'stage.storage.short': 'Storage',
  'stage.storage.hint': 'How goods are stored: bins, pallets, racks; places, capacity and stored mass',
  'stage.envelope': 'Walls and panels',
  'stage.envelope.short': 'Walls',
  'stage.envelope.hint': 'Walls, floor, ceiling, doors and gates of a room; the panel cut of the warehouse',
  'stage.equip': 'Equipment',
  'stage.equip.short': 'Cooling',
  'stage.equip.hint': 'Air coolers, condensing unit and pipes, and where they stand on the plan',
  'stage.build': 'Construction',
  'stage.build.short': 'Build',
  'stage.build.hint': 'Canopy, frame, foundation and construction drawings',
  'stage.cost': 'Estimate and proposal',
  'stage.cost.short': 'Estimate',
  'stage.cost.hint': 'Costs, the customer’s price and the commercial proposal',

  'docs.build': 'Construction drawings',
  'docs.canopy': 'Canopy drawings',
  'docs.estimate': 'Estimate and prices',
  'docs.estimateHint': 'PDF · purchase and margin',
  'docs.csv': 'Estimate',
  'file.download': 'Download the project file',
  'file.downloadHint': 'One file: it can be sent and opened on another computer',

  'step.back': 'Back: {title}',
  'step.planTip': 'Size, roof and place of the room',
  'step.of': 'Step {n} of {total}',
  'step.next': 'Next: {title}',
};
