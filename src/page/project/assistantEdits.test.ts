import { beforeEach, expect, it } from 'vitest';
import { room } from '../../../tools/objects/testRooms.ts';
import { syncLinks } from '../../core/plan/links.ts';
import { newProject } from '../../core/project/file/projectFile.ts';
import { type AssistantEdits, assistantEdits } from './assistantEdits.ts';
import { type ProjectHistory, projectHistory } from './projectHistory.ts';

let history: ProjectHistory;
let opened: number;
let edits: AssistantEdits;
let said: string[];
let consent: boolean;
let asked: number;

beforeEach(() => {
  const chambers = syncLinks([room('А', [0, 0], [6, 6, 4]), room('Б', [6, 0], [6, 6, 4])]);
  history = projectHistory({ ...newProject(), chambers, activeId: 'А' }, () => 0);
  [opened, said, consent, asked] = [1, [], false, 0];
  edits = assistantEdits(
    { history, getStatus: () => ({ link: null, waitingFor: '', opened }) },
    {
      prices: () => ({ book: { suppliers: [], items: [] }, memory: {}, now: new Date(0) }),
      brand: () => ({}),
      ask: async () => {
        asked += 1;
        return consent;
      },
      say: (text) => said.push(text),
    },
  );
});

const present = () => history.get().present;
const temperature = () => present().chambers.map(({ input }) => input.room.tRoom);
const type = (tRoom: number) =>
  history.set((project) => {
    const [first, ...others] = project.chambers;
    const input = { ...first!.input, room: { ...first!.input.room, tRoom } };
    return { ...project, chambers: [{ ...first!, input }, ...others] };
  });
const warm = { field: 'room.tRoom', value: 9, chamber: 'Б' };

it('makes edits as a step of their own between what the user types', () => {
  edits.assistantPayload('1');
  type(3);
  expect(edits.applyAssistantEdits('1', [warm])).toMatchObject({ changes: [{ chamber: 'Б', to: '9' }] });
  type(4);
  expect(temperature()).toEqual([4, 9]);
  history.undo();
  expect(temperature()).toEqual([3, 9]);
  history.undo();
  expect(temperature()).toEqual([3, 2]);
  expect(said).toEqual(['Помощник: изменено 1 поле. Отменить — Ctrl+Z.']);
});

it('takes back all edits of a turn, and asks when the project has changed since', async () => {
  edits.assistantPayload('1');
  edits.applyAssistantEdits('1', [warm]);
  edits.applyAssistantEdits('1', [{ op: 'remove_chamber', chamber: 'А' }]);
  history.amend('meta', (meta) => ({ ...meta, id: 'p1' })); // by the first save
  expect(await edits.undoAssistantEdits('1')).toBe(true);
  expect(temperature()).toEqual([2, 2]);
  expect({ id: present().meta.id, asked }).toEqual({ id: 'p1', asked: 0 });
  expect(await edits.undoAssistantEdits('1')).toBe(false);

  edits.applyAssistantEdits('1', [warm]);
  type(5);
  expect(await edits.undoAssistantEdits('1')).toBe(false);
  consent = true;
  expect(await edits.undoAssistantEdits('1')).toBe(true);
  expect({ temperature: temperature(), asked }).toEqual({ temperature: [2, 2], asked: 2 });

  edits.applyAssistantEdits('1', [warm]);
  history.undo();
  expect(await edits.undoAssistantEdits('1')).toBe(true); // nothing is left to be asked about
  expect({ temperature: temperature(), asked }).toEqual({ temperature: [2, 2], asked: 2 });
});

it('lets no edit and no undo reach another project', async () => {
  edits.assistantPayload('1');
  edits.applyAssistantEdits('1', [warm]);
  opened = 2;
  const before = present();
  expect(edits.applyAssistantEdits('1', [warm])).toEqual({
    changes: [],
    errors: ['Правка не внесена: она для проекта, который уже закрыт.'],
  });
  expect(await edits.undoAssistantEdits('1')).toBe(false);
  expect(present()).toBe(before);
});

it('does not take another room for one that is gone', () => {
  // Files of earlier years number their rooms, and the user may name one as he likes.
  const chambers = syncLinks([
    room('1', [0, 0], [6, 6, 4]),
    room('2', [6, 0], [6, 6, 4]),
    room('3', [12, 0], [6, 6, 4]),
  ]);
  history.set((project) => ({ ...project, chambers }));
  edits.assistantPayload('1');
  history.set((project) => ({ ...project, chambers: project.chambers.filter(({ id }) => id !== '2') }));
  const { changes, errors } = edits.applyAssistantEdits('1', [{ ...warm, chamber: '2' }]);
  expect({ changes, errors }).toEqual({
    changes: [],
    errors: ['Правка не внесена: её помещения в проекте уже нет.'],
  });
});

it('tells of each removed chamber by the number that it had', () => {
  const numbered = [1, 2, 3].map((n) => ({ ...room(`c${n}`, [6 * n, 0], [6, 6, 4]), name: `Камера ${n}` }));
  history.set((project) => ({ ...project, chambers: syncLinks(numbered), activeId: 'c1' }));
  edits.assistantPayload('1');
  const removed = ['c2', 'c3'].map((chamber) => ({ op: 'remove_chamber', chamber }));
  const { changes } = edits.applyAssistantEdits('1', removed);
  expect(changes.map(({ chamber }) => chamber)).toEqual(['Камера 2', 'Камера 3']);
});

it('gives the stored rooms with what the proposal says, and edits its texts', () => {
  const { raw, chambers, cost } = edits.assistantPayload('1');
  expect(raw.chambers).toBe(present().chambers);
  expect(chambers).toHaveLength(2);
  expect(cost!.total_with_vat_rub).toBeGreaterThan(0);
  edits.applyAssistantEdits('1', [{ op: 'kp', field: 'leadTime', value: '5–6 недель' }], 'Claude');
  expect(present().cost!.kp.leadTime).toBe('5–6 недель');
  expect(said).toEqual(['Claude: изменено 1 поле. Отменить — Ctrl+Z.']);
});
