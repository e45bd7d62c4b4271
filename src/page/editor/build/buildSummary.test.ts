import { expect, it } from 'vitest';
import { SAMPLE_BUILD, sampleObjectRooms } from '../../../../tools/objects/sampleObject.ts';
import { syncLinks } from '../../../core/plan/links.ts';
import { buildDesignsOf } from '../../../core/project/derived.ts';
import { newProject } from '../../../core/project/file/projectFile.ts';
import { buildSummaryLine } from './buildSummary.ts';

it.each([true, false])('sums up what is designed, with the part in the estimate: %s', (enabled) => {
  const project = { ...newProject(), chambers: syncLinks(sampleObjectRooms()), activeId: 'Камера 1' };
  const designs = buildDesignsOf({ ...project, build: { ...SAMPLE_BUILD, enabled } });
  expect(buildSummaryLine(designs)).toBe(
    'Результаты расчёта · навес 29,3 × 15,3 м, 16,13 т, 14 кол. · Камера 3: каркас 10,57 т, 10 кол.',
  );
});
