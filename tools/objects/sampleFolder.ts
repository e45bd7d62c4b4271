// A projects folder as a firm has it after some years, for benches and for looking at the projects list.
import { projectDigest } from '../../src/core/project/digest.ts';
import { pickCity } from '../../src/core/project/edits/projectCity.ts';
import { PROJECT_STATUSES, toProjectFile } from '../../src/core/project/file/projectFile.ts';
import { projectFromWizard } from '../../src/core/project/newProjectForm.ts';
import type { ObjectTypeId, ProjectState } from '../../src/core/records.ts';
import { saveProject } from '../../src/store/projects.ts';
import { SAMPLE_SIZES, sampleRooms } from './sampleProjects.ts';

/**
 * As long as `TYPES` and stepped by the same index, so a city keeps its type: the sixth one goes
 * with 'dry' each time.
 */
const CITIES = ['Краснодар', 'Сочи', 'Новосибирск', 'Москва', 'Ростов-на-Дону', 'Орел'];
const GOODS = ['фруктов', 'мяса', 'рыбы', 'молока', 'овощей', 'мороженого', 'цветов'];
const CUSTOMERS = ['ООО «Кубань-Агро»', 'АО «Северный холод»', 'ИП Сидоров', '', 'КФХ «Заря»'];
/**
 * Three of six entries are warehouses, so that type gets half of a long run.
 */
const TYPES: ObjectTypeId[] = ['warehouse', 'warehouse', 'warehouse', 'inside', 'outdoor', 'dry'];

/** Writes `count` projects into the folder, every one different, the last the newest. */
export function fillFolder(dir: string, count: number): void {
  for (let i = 0; i < count; i++) {
    const project = sampleProject(i);
    const { length } = project.chambers;
    // Between 4 and about 16.7 kW a room, scattered by the remainder: project 1 gets 4 + 37 / 7,
    // about 9.3. Without rooms the load is zero.
    const q0Kw = length * (4 + ((i * 37) % 90) / 7);
    // Every fourth project, from the first one on, goes without a price.
    const digest = projectDigest(project, q0Kw, i % 4 === 0 ? undefined : q0Kw * 61_000);
    // The number at the end of the name keeps the file names apart when the goods repeat.
    saveProject(
      `${project.meta.name}.nivalocalc.json`,
      JSON.stringify(toProjectFile(project, digest)),
      {},
      dir,
    );
  }
}

function sampleProject(i: number): ProjectState {
  const type = TYPES[i % TYPES.length]!;
  const project = projectFromWizard({
    type,
    kind: i % 7 === 0 ? 'reconstruction' : 'new',
    name: `Склад ${GOODS[i % GOODS.length]} ${i + 1}`,
    city: CITIES[i % CITIES.length]!,
    customer: CUSTOMERS[i % CUSTOMERS.length]!,
  });
  // Five steps at a time through seven places: 0, 5, 3, 1, 6, 4, 2. An index past the end of the
  // list gives an empty status.
  project.meta = { ...project.meta, id: `p-${i}`, status: PROJECT_STATUSES[(i * 5) % 7] ?? '' };
  if (type !== 'warehouse') return project;
  // The first three projects get the indexes 0, 0 and 1, hence 1, 1 and 10 rooms.
  const rooms = sampleRooms(SAMPLE_SIZES[(i >> 1) % 3]!);
  // The city is picked again now that there are rooms, and the result replaces the project's own
  // fields.
  return { ...project, ...pickCity(rooms, project.build!, project.build!.city) };
}
