import { expect, it } from 'vitest';
import { PRICES } from '../../../tools/objects/proposalObjects.ts';
import { room } from '../../../tools/objects/testRooms.ts';
import { syncLinks } from '../plan/links.ts';
import type { CompressorChoice, ProjectState } from '../records.ts';
import { selectCompressors } from '../refrigeration/unit/selection.ts';
import { estimateOf, systemOf } from './derived.ts';
import { editChamberInput } from './edits/editInputs.ts';
import { newProject } from './file/projectFile.ts';

// A large room was offered with one giant compressor, 12 % too cheaply, until somebody chose six.
it.each([
  { tRoom: -20, size: [12, 12, 6] },
  { tRoom: -20, size: [36, 24, 8] },
  { tRoom: -20, size: [60, 36, 12] },
  { tRoom: 2, size: [72, 60, 12] },
] as const)(
  'costs much the same before and after its compressors are chosen: $tRoom °C, $size m',
  ({ tRoom, size }) => {
    const open: ProjectState = {
      ...newProject(),
      chambers: syncLinks([room('А', [0, 0], [...size], { tRoom })]),
      activeId: 'А',
    };
    const { design, equipment } = systemOf(open, 'А');
    const duty = { type: 'piston', brand: 'Bitzer', t0: design.t0, tc: design.tk } as const;
    const choices = [1, 2, 3, 4, 5, 6].flatMap((count): CompressorChoice[] => {
      const qEachW = (design.qComp * 1000) / count;
      const [fit] = selectCompressors({ ...duty, refrigerant: equipment.refrigerant, qEachW });
      return fit ? [{ type: duty.type, brand: duty.brand, model: fit.c.model, count }] : [];
    });
    const chosen = editChamberInput(open, 'А', (input) => {
      input.equipment = { ...input.equipment, compressor: choices[0]! };
    });
    const priceOf = (project: ProjectState) => estimateOf(project, PRICES).res.saleGross;
    expect(Math.abs(priceOf(open) / priceOf(chosen) - 1)).toBeLessThan(0.05);
  },
);
