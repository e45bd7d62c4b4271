// The tools over the open project: reading it, explaining its loads, changing it, reading its proposal.
import * as z from 'zod';
import { isRecord } from '../core/plainRecords.ts';
import { CHAMBER_NAME } from '../core/plan/names.ts';
import { findChamber } from '../core/project/edits/editState.ts';
import { fieldsHelp } from '../core/project/edits/projectEdits.ts';
import { kpFieldsHelp } from '../core/proposal/kpEdits.ts';
import { WALLS } from '../core/room/surfaces.ts';
import { ACTIONS, EDITS, editProject, ROOM_KINDS } from './editProject.ts';
import { member, objectSchema, type ToolContext, type ToolSpec, tool } from './toolSpec.ts';

/**
 * Used twice: as `maxItems` in the schema that the model reads and as the bound that `input`
 * checks. One constant keeps the promise and the check the same.
 */
const MAX_EDITS = 60;

/**
 * Opens the description of `edit_project`; the lists of fields from `fieldsHelp` and
 * `kpFieldsHelp` follow it. The model works from this text, so a changed action, member or default
 * has to be changed here as well. The rule for neighbours in numbers: a room at x = 0 with a
 * length of 12 has its right neighbour at x = 12.
 */
const EDIT_HELP = `Заполнить или изменить поля программы и КП (как если бы пользователь ввёл их сам): размеры и режим камеры, продукт, двери, изоляция, климат, люди и техника; добавить или переименовать камеру; тексты подачи КП, условия, разделы, позиции. Правки проверяются (допустимые значения, диапазоны, длина текстов под место на листе) и применяются сразу; пользователь видит список «было → стало» и может отменить. Возвращает изменения, ошибки по каждой правке, Q0 камер до и после и предупреждения расчёта.
Правка: {action: "set", field, value, chamber?, target?} — chamber: имя камеры или её номер (по умолчанию открытая камера); {action: "add_chamber", chamber (к какой камере), wall: wallA|wallB|wallC|wallD, name?} — новая камера за стеной, копия конструкции; {action: "rename_chamber", chamber, value}; {action: "kp", field, value, target?} — правка КП.
План (сбор данных на объекте): {action: "add_room", kind: chamber (камера с холодом) | existing (существующее помещение без холода: цех, офис, склад) | corridor | machine (агрегатная), name?, x?, y?, length, width, height?} — новое помещение прямоугольником, м: x, y — его левый нижний внутренний угол (стены А слева и Б снизу), length — вдоль x, width — вдоль y; соседи вплотную — общая стена (x соседа справа = x + length этого); без x, y — справа ко всем; помещение целиком внутри другого и ниже его — внутреннее (офис в цехе). Новая камера копирует режим первой камеры — после add_room задай product, t и прочее полями. {action: "place_room", chamber, x?, y?, length?, width?} — перенести или изменить размеры; {action: "remove_chamber", chamber}. Текущие места — plan у камер в get_project. В новом проекте уже есть «Камера 1» в (0; 0): первую камеру задай через place_room и поля, а не добавляй новую.`;

/**
 * One flat object serves all actions, and no list of required members is passed: which ones an
 * action needs is told by `EDIT_HELP`. `value` has no type, because some fields take a number or a
 * string and those of the proposal also an array or an object.
 */
const EDIT_SCHEMA = objectSchema({
  action: member(
    'string',
    'set (по умолчанию), add_chamber, rename_chamber, kp, add_room, place_room, remove_chamber',
    { enum: ACTIONS },
  ),
  field: member('string', 'поле, например room.length или pitch.key'),
  value: {
    description: 'новое значение: число, строка, да/нет; для полей КП — также массив или объект',
  },
  chamber: member('string', 'имя или номер камеры'),
  target: member(['string', 'integer'], 'поверхность (wallA…floor, walls, all) или номер двери'),
  wall: member('string', 'стена для add_chamber', { enum: WALLS }),
  name: member('string', 'название новой камеры'),
  kind: member('string', 'add_room: что за помещение', { enum: ROOM_KINDS }),
  x: member('number', 'add_room/place_room: x левого нижнего угла, м'),
  y: member('number', 'add_room/place_room: y, м'),
  length: member('number', 'add_room/place_room: длина вдоль x, м'),
  width: member('number', 'ширина вдоль y, м'),
  height: member('number', 'add_room: высота, м'),
});

/**
 * Input is described twice in a tool: `input_schema` is for the model, `input` gives `run` its
 * typed arguments. A member added to one belongs in the other too. Where there is nothing to show,
 * these tools return an `error` as their result instead of throwing, so the model can pass the
 * reason on.
 */
export const PROJECT_TOOLS: readonly ToolSpec[] = [
  tool({
    def: {
      name: 'get_project',
      description:
        'Текущий проект Кельвора, открытый у пользователя: камеры (размеры, режим, исходные данные: методика, климат, ограждения, двери, продукт, часы работы, запас), Q0 и статьи теплопритока, подобранная система (t0, tк, хладагент, ВО, узлы агрегата, трасса), предупреждения, стоимость по разделам КП с НДС и закупка/маржа (internal). Вызывай, когда вопрос касается «этого проекта», «этой камеры», «нашего склада», «этого КП».',
      input_schema: objectSchema({}),
    },
    label: 'Смотрю проект',
    input: z.object({}),
    run: (_, context) => getProject(context),
  }),
  tool({
    def: {
      name: 'get_load_trace',
      description:
        'Формулы и промежуточные значения статей теплопритока камеры текущего проекта (ограждения, вентиляция, инфильтрация через дверь, продукт, дыхание, освещение, люди, погрузчики, оттайка, вентиляторы ВО). Вызывай, чтобы объяснить, откуда взялась нагрузка, или найти, что её завышает.',
      input_schema: objectSchema(
        {
          chamber: member('string', 'имя камеры из get_project'),
          load: member(
            'string',
            'статья: id (walls, infiltration, product…) или часть названия; без неё — все статьи',
          ),
        },
        ['chamber'],
      ),
    },
    label: 'Разбираю статьи баланса',
    input: z.object({ chamber: z.string(), load: z.string().optional() }),
    // `load` stays undefined when the model leaves it out; the default of `getLoadTrace` then
    // makes it an empty string, which means all loads.
    run: ({ chamber, load }, context) => getLoadTrace(context, chamber, load),
  }),
  tool({
    def: {
      name: 'edit_project',
      description: [EDIT_HELP, fieldsHelp(), kpFieldsHelp()].join('\n'),
      input_schema: objectSchema(
        {
          edits: {
            type: 'array',
            description: 'правки по порядку',
            minItems: 1,
            maxItems: MAX_EDITS,
            items: EDIT_SCHEMA,
          },
        },
        ['edits'],
      ),
    },
    label: 'Вношу правки',
    input: z.object({ edits: EDITS.min(1).max(MAX_EDITS) }),
    run: ({ edits }, context) => editProject(context, edits),
  }),
  tool({
    def: {
      name: 'get_kp',
      description:
        'КП текущего проекта: что сейчас на листах (подзаголовок, три карточки, «почему мы» — автотексты или написанные под объект), решения расчёта с обоснованием («что приняли и почему», «иначе»), чувствительность мощности, опции «не включили и почему», цена по системам и за м³, условия, разделы, свои разделы, позиции вне расчёта, строки состава (key для скрытия), пределы длины текстов (limits). Вызывай перед тем, как писать или менять КП.',
      input_schema: objectSchema({}),
    },
    label: 'Читаю КП',
    input: z.object({}),
    // The snapshot goes to the model whole, with the `limits` and the keys of lines that edits of
    // the proposal refer to.
    run: (_, { project }) =>
      project?.kp ?? { error: 'КП не передано: откройте программу и задайте вопрос из панели «Помощник».' },
  }),
];

/**
 * Gives the project without its bulky parts: the traces have `get_load_trace`, the proposal has
 * `get_kp`, and of `raw` just the name of the open chamber is told.
 */
function getProject({ project }: ToolContext): object {
  // Comes before the destructuring below, which would throw on a missing project.
  if (!isRecord(project)) {
    return { error: 'Проект не передан: откройте Кельвора и задайте вопрос из панели «Помощник».' };
  }
  // The underscored names exist to keep these members out of `shown`. Whatever else the payload
  // holds, now or after a change, goes to the model.
  const { traces: _traces, raw, kp: _kp, ...shown } = project;
  // A window that could not make the project says so in its place.
  return { ...shown, ...(raw && { open_chamber: findChamber(raw).name }) };
}

/**
 * Finds the chamber first, then its loads. A miss at either step answers with the names that do
 * exist, so the model can ask again.
 */
function getLoadTrace({ project }: ToolContext, chamber: string, load = ''): object {
  const { traces } = project ?? {};
  if (!traces) return { error: 'Трассировки нет: обновите страницу Кельвора и задайте вопрос снова.' };
  const names = Object.keys(traces);
  // From the strictest match to the loosest: the name as given, then a bare number such as "2"
  // after `CHAMBER_NAME`, then a part of a name. With the loose match first, "Камера 1" could find
  // "Камера 10". `Object.hasOwn` keeps inherited names such as "constructor" from passing for a
  // chamber. An empty name falls through to the loose match and gets the first chamber.
  const name =
    [chamber, `${CHAMBER_NAME} ${chamber}`].find((one) => Object.hasOwn(traces, one)) ??
    names.find((one) => contains(one, chamber));
  if (name === undefined) {
    return { error: `Нет камеры «${chamber}». Камеры с холодом: ${names.join(', ') || 'нет'}.` };
  }
  // `name` came from the keys of `traces` on both ways above, so the entry exists.
  const all = traces[name]!;
  // An id has to match exactly, a title may match in part and in another case. Several loads can
  // therefore come back for one word.
  const loads = all.filter(({ id, title }) => load === '' || id === load || contains(title, load));
  // Returns the name that was found, not the one asked for: after a loose match the model sees
  // whose loads these are.
  if (loads.length > 0) return { chamber: name, loads };
  return {
    error: `Нет статьи «${load}». Есть: ${all.map(({ id, title }) => `${id} (${title})`).join(', ')}.`,
  };
}

/**
 * Compares without regard to case. An empty `part` is contained in every text.
 */
function contains(text: string, part: string): boolean {
  return text.toLowerCase().includes(part.toLowerCase());
}
