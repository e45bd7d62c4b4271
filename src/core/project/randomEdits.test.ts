// What holds for every edit by name. More of them: EDITS=20000 vitest run src/core/project/randomEdits
import { expect, it } from 'vitest';
import { randomFrom } from '../../../tools/randomPlans.ts';
import { sampleRooms } from '../../../tools/sampleProjects.ts';
import { catalogProducts } from '../data/catalog.ts';
import { CITIES } from '../data/ru/climate.ts';
import { syncLinks } from '../plan/links.ts';
import type { Chamber, ProjectState } from '../records.ts';
import { WALLS } from '../room/surfaces.ts';
import type { EditOp, EditState } from './editState.ts';
import type { FieldKind } from './fieldKinds.ts';
import { CHAMBER_FIELDS, PROJECT_FIELDS } from './fieldTable.ts';
import { applyEdit } from './projectEdits.ts';
import { newProject, parseProject, toProjectFile } from './projectFile.ts';

const EDITS = Number(process.env.EDITS ?? 240);
/** After so many the next project begins. */
const RUN = 60;

const blank = newProject();
const warehouse = { ...blank, chambers: syncLinks(withCommonPanels(sampleRooms(10))) };

for (let seed = 1; seed <= EDITS / RUN; seed++) {
  it(`refuses with a sentence, and what it accepts opens again as it is: seed ${seed}`, () => {
    const random = randomFrom(seed);
    let state: EditState = seed % 2 ? blank : warehouse;
    for (let i = 0; i < RUN; i++) {
      const op = randomEdit(random, state);
      const about = `edit ${i} of seed ${seed}: ${JSON.stringify(op)}`;
      let next: EditState;
      try {
        next = applyEdit(state, op).state;
      } catch (error) {
        expect((error as Error).message, about).toMatch(/^[А-Яa-z].*[а-яё].*\.$/);
        expect((error as Error).constructor, about).toBe(Error); // not one of the engine
        continue;
      }
      const project = { ...blank, ...next } as ProjectState;
      const { fixes = [], ...opened } = parseProject(JSON.stringify(toProjectFile(project)));
      expect(opened.chambers, about).toEqual(next.chambers);
      expect(opened.build, about).toEqual(next.build);
      expect(
        fixes.filter((fix) => !fix.includes('стоят на плане друг на друге')),
        about,
      ).toEqual([]);
      state = next;
    }
  });
}

/** Half of the edits set a field, the others change whole rooms; some of them make no sense. */
function randomEdit(random: (n: number) => number, { chambers }: EditState): EditOp {
  const oneOf = <T>(values: readonly T[]): T => values[random(values.length)]!;
  const metres = (low: number, high: number) => low + random(10 * (high - low)) / 10;
  const sometimes = <Part extends object>(part: Part): Partial<Part> => (random(2) ? part : {});
  const valueFor = (kind: FieldKind): unknown => {
    if (kind.type === 'number') return kind.min + (random(1001) / 1000) * (kind.max - kind.min);
    return kind.type === 'enum' ? oneOf(Object.keys(kind.values)) : oneOf(['да', 'нет']);
  };
  const room = { chamber: String(1 + random(chambers.length)) };
  const name = { name: oneOf(['Камера 2', 'камера 3', 'Склад', 'Коридор']) };
  const corner = { x: metres(-5, 40), y: metres(-5, 20) };
  switch (random(12)) {
    case 0:
      return {
        op: 'add_room',
        kind: oneOf(['chamber', 'existing', 'corridor', 'machine']),
        length: metres(0.5, 12),
        width: metres(0.5, 12),
        ...sometimes(corner),
        ...sometimes({ height: metres(1, 9) }),
        ...sometimes(name),
      };
    case 1:
      return { op: 'place_room', ...room, ...sometimes(corner), ...sometimes({ length: metres(0.5, 15) }) };
    case 2:
      return { op: 'rename_chamber', ...room, value: oneOf(['Камера 1', 'Камера 5', 'Камера', 'Цех']) };
    case 3:
      return { op: 'add_chamber', ...room, wall: oneOf(WALLS), ...sometimes(name) };
    case 4:
      return { op: 'remove_chamber', ...room };
    case 5: {
      const field = oneOf(Object.keys(PROJECT_FIELDS));
      return { field, value: field === 'city' ? oneOf(CITIES).name : valueFor(PROJECT_FIELDS[field]!.kind) };
    }
    default: {
      const field = oneOf(Object.keys(CHAMBER_FIELDS));
      const { kind, target } = CHAMBER_FIELDS[field]!;
      const value = field === 'product' ? oneOf(catalogProducts).key : valueFor(kind);
      if (!target) return { ...room, field, value };
      const targets =
        target === 'door' ? ['', '1', '2'] : ['а', 'б', 'в', 'г', 'потолок', 'пол', 'стены', 'все'];
      return { ...room, field, value, target: oneOf(targets) };
    }
  }
}

/** Every third room has one thickness for all its panels. */
function withCommonPanels(rooms: Chamber[]): Chamber[] {
  return rooms.map((room, i) => (i % 3 ? room : { ...room, input: { ...room.input, sameInsulation: true } }));
}
