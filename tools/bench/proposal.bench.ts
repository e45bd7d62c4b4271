/*
 * Times how the content of a proposal is derived from a project after four kinds of change. Each
 * row goes through contentOf, which lays its changes over one base object and passes the same
 * prices on. Parts that a row does not name stay the same objects, so the row decides how much is
 * new: the settings, the terms or the chambers.
 */
import { DEFAULT_COST_SETTINGS } from '../../src/core/estimate/cost.ts';
import { copyRecord } from '../../src/core/plainRecords.ts';
import { kpPartsOf } from '../../src/core/project/derived.ts';
import { DEFAULT_KP } from '../../src/core/proposal/kpDefaults.ts';
import type { Chamber, ProjectState } from '../../src/core/records.ts';
import { PRICES, project } from '../objects/proposalObjects.ts';
import { SAMPLE_BUILD } from '../objects/sampleObject.ts';
import { SAMPLE_SIZES, sampleRooms } from '../objects/sampleProjects.ts';
import { type BenchRow, timeOf } from './timing.ts';

export function rows(): BenchRow[] {
  return SAMPLE_SIZES.flatMap((size) => {
    const cost = { settings: DEFAULT_COST_SETTINGS, choices: {}, kp: DEFAULT_KP };
    const object: ProjectState = { ...project('', sampleRooms(size)), build: SAMPLE_BUILD, cost };
    const contentOf = (changes: Partial<ProjectState>) => kpPartsOf({ ...object, ...changes }, PRICES);
    // Kept outside the timed function, so that the text grows from call to call.
    let leadTime = '';
    return [
      // New settings make new content of the same designs.
      {
        what: `${size} rooms, loads, designs and estimate ready`,
        ms: timeOf(() => contentOf({ cost: { ...cost, settings: { ...cost.settings } } })),
      },
      {
        what: '  from nothing',
        ms: timeOf(() => contentOf({ chambers: copyRecord(object.chambers) })),
      },
      {
        what: '  the same with one panel everywhere, priced in other thicknesses',
        ms: timeOf(() => contentOf({ chambers: withOnePanel(object.chambers) })),
      },
      {
        what: '  after a letter typed into the terms',
        ms: timeOf(() => {
          // One letter more at each call up to 21, then empty again, so two calls in a row differ.
          leadTime = leadTime.length > 20 ? '' : `${leadTime}н`;
          return contentOf({ cost: { ...cost, kp: { ...DEFAULT_KP, leadTime } } });
        }),
      },
    ];
  });
}

function withOnePanel(chambers: readonly Chamber[]): Chamber[] {
  // The layers are overwritten in place below, so this is done on copies and not on the chambers
  // of the other rows.
  const copies = copyRecord([...chambers]);
  const walls = copies.flatMap(({ input }) => input.surfaces.filter(({ id }) => id !== 'floor'));
  // Every surface but the floor needs at least one layer. Its first layer is changed and further
  // ones stay.
  for (const { layers } of walls) Object.assign(layers[0]!, { material: 'PIR', thicknessMm: 100 });
  return copies;
}
