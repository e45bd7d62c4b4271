// Objects as an engineer enters them on an ordinary day: the form of a new project, rooms on the plan, a product
// for each, and everything else as the program chooses it. Nobody has tuned them to read well in a proposal.
import type { RoomKind } from '../../src/core/plan/roomOperations.ts';
import { editInputs } from '../../src/core/project/edits/editInputs.ts';
import type { EditOp } from '../../src/core/project/edits/editState.ts';
import { applyEdits } from '../../src/core/project/edits/projectEdits.ts';
import { newProjectCost } from '../../src/core/project/file/projectFile.ts';
import { projectFromWizard } from '../../src/core/project/newProjectForm.ts';
import type { ObjectTypeId, ProjectState, SiteKind, StackKindId } from '../../src/core/records.ts';
import { setStackKind } from '../../src/core/storage/storageEdits.ts';
import { roundTo, sumOf } from '../../src/core/text/numbers.ts';

/**
 * The answers to the form of a new project, and the rooms drawn after it. The name of the project
 * is not here: it is the key under which the object stands in the table, and it is handed over
 * beside the record.
 */
interface EnteredObject {
  customer: string;
  city: string;
  /**
   * Absent: a warehouse.
   */
  type?: ObjectTypeId;
  /**
   * Absent: a new building.
   */
  kind?: SiteKind;
  /** The construction part is switched on. */
  build?: true;
  /**
   * The order counts. The place in this list gives the number by which the edits address a
   * chamber, and the same place is used again to find the chamber that gets the storage. The first
   * entry takes over the room that a blank project already has.
   */
  rooms: readonly EnteredRoom[];
}

/**
 * Everything but the storage becomes edits in one batch; the storage is set afterwards, on the
 * chambers which that batch gives. What is absent here is not sent as an edit, so the value that
 * the program has chosen stays. A kind given for the first room would have no effect, since that
 * room is placed and not added.
 */
interface EnteredRoom {
  /** Absent: the program numbers the chamber. */
  name?: string;
  /** Absent: a chamber. */
  kind?: RoomKind;
  /**
   * The corner with the smallest x and y. Rooms touch when one starts where the other ends: a room
   * at 0 with a length of 12 has its neighbour at 12.
   */
  at: readonly [x: number, y: number];
  /**
   * Length runs along x and width along y. These two travel with the place of the room, while the
   * height is entered as a field of its own.
   */
  size: readonly [length: number, width: number, height: number];
  /** Values by the names of the fields, in the order in which they are entered. */
  fields?: Readonly<Record<string, string | number | boolean>>;
  /**
   * Absent: the way of storing is left as the edits have made it.
   */
  storage?: StackKindId;
}

/**
 * Keys become the names of the projects, and field names go to the edits just as they are written
 * here. Some places are computed: the four potato stores form a grid of two by two, so the last,
 * with index 3, stands at 30 and 18. In the supermarket each room starts at 1 m plus the lengths
 * before it, so the third stands at 1 + 3.2 + 2.6 = 6.8; rounding to 0.1 removes the tail of the
 * floating-point sum, so that neighbours meet at clean coordinates.
 */
const OBJECTS: Readonly<Record<string, EnteredObject>> = {
  'Ресторан «Причал»': {
    customer: 'ИП Савельева Н. В.',
    city: 'Сочи',
    kind: 'reconstruction',
    rooms: [
      {
        name: 'Овощная',
        at: [0.5, 0.5],
        size: [2.4, 2.1, 2.4],
        fields: {
          product: 'Томаты',
          'product.storedMass': 600,
          'product.mass': 150,
          'product.tIn': 18,
          'door.width': 0.9,
          'door.height': 2,
        },
      },
      {
        name: 'Мясная',
        at: [2.9, 0.5],
        size: [2.4, 2.1, 2.4],
        fields: {
          product: 'Говядина жирная',
          purpose: 'chilled',
          'product.storedMass': 400,
          'product.mass': 80,
          'product.tIn': 6,
          'door.width': 0.9,
          'door.height': 2,
        },
      },
      {
        name: 'Морозильная',
        at: [5.3, 0.5],
        size: [1.8, 2.1, 2.4],
        fields: {
          purpose: 'frozen',
          product: 'Лосось',
          'product.storedMass': 350,
          'product.mass': 45,
          'door.width': 0.9,
          'door.height': 2,
        },
      },
    ],
  },
  'Мясокомбинат «Степной»': {
    customer: 'ООО «Степной»',
    city: 'Оренбург',
    build: true,
    rooms: [
      {
        name: 'Хранение охлаждённого',
        at: [12, 0],
        size: [12, 9, 5],
        fields: { purpose: 'chilled', product: 'Свинина', 'product.mass': 8000, 'product.tIn': 4 },
        storage: 'hanging',
      },
      {
        name: 'Охлаждение полутуш',
        at: [0, 0],
        size: [12, 6, 5],
        fields: {
          product: 'Свинина',
          purpose: 'blastChill',
          'product.mass': 8000,
          'product.storedMass': 8000,
          'product.tIn': 38,
          'product.tOut': 4,
          'product.processHours': 16,
        },
        storage: 'hanging',
      },
      {
        name: 'Шоковая заморозка',
        at: [24, 0],
        size: [6, 6, 4],
        fields: {
          product: 'Говядина постная',
          purpose: 'blastFreeze',
          'product.mass': 3000,
          'product.storedMass': 3000,
          'product.processHours': 6,
          'product.tIn': 4,
        },
      },
      {
        name: 'Хранение замороженного',
        at: [0, 13],
        size: [18, 12, 6],
        fields: { purpose: 'frozen', product: 'Говядина постная', 'product.mass': 6000, 'product.tIn': -15 },
        storage: 'racks',
      },
      {
        name: 'Цех обвалки',
        at: [18, 13],
        size: [12, 12, 4.5],
        fields: { purpose: 'workshop', 'product.mass': 10_000, 'internal.people': 14, 'product.tIn': 4 },
      },
      { kind: 'corridor', at: [0, 9], size: [30, 4, 4] },
      { kind: 'machine', at: [30, 0], size: [6, 6, 4] },
    ],
  },
  'Картофелехранилище на 5000 т': {
    customer: 'АО «Агрофирма „Заволжье“»',
    city: 'Казань',
    build: true,
    rooms: [0, 1, 2, 3].map((i) => ({
      at: [(i % 2) * 30, Math.floor(i / 2) * 18],
      size: [30, 18, 6],
      fields: {
        product: 'Картофель',
        'product.mass': 60_000,
        'product.tIn': 14,
        'door.width': 4,
        'door.height': 4,
      },
      storage: 'bulk',
    })),
  },
  'Фруктохранилище «Сады Кубани»': {
    customer: 'ООО «Сады Кубани»',
    city: 'Краснодар',
    build: true,
    rooms: [
      ...[0, 1, 2].map(
        (i): EnteredRoom => ({
          at: [i * 12, 0],
          size: [12, 18, 7],
          fields: { product: 'Яблоки', 'product.mass': i === 2 ? 11_000 : 14_000, 'product.tIn': 20 },
          storage: 'bins',
        }),
      ),
      {
        at: [0, 24],
        size: [12, 12, 7],
        fields: { product: 'Груши', 'product.mass': 9000, 'product.tIn': 20 },
        storage: 'bins',
      },
      {
        at: [12, 24],
        size: [12, 12, 7],
        fields: { product: 'Черешня', 'product.mass': 5000 },
        storage: 'bins',
      },
      // As projects of earlier versions have it: nobody sells it.
      { name: 'Коридор', kind: 'existing', at: [0, 18], size: [36, 6, 7] },
    ],
  },
  'Распределительный центр «Север»': {
    customer: 'АО «Северная торговая компания»',
    city: 'Вологда',
    build: true,
    rooms: [
      {
        name: 'Заморозка',
        at: [0, 0],
        size: [36, 24, 10],
        fields: {
          purpose: 'frozen',
          product: 'Мороженое',
          'product.mass': 40_000,
          'internal.forkliftKw': 12,
        },
        storage: 'racks',
      },
      {
        name: 'Молочная продукция',
        at: [36, 0],
        size: [24, 24, 10],
        fields: { purpose: 'chilled', product: 'Молоко', 'product.mass': 30_000, 'product.tIn': 6 },
        storage: 'racks',
      },
      {
        name: 'Овощи и фрукты',
        at: [60, 0],
        size: [24, 24, 10],
        fields: {
          purpose: 'produce',
          product: 'Бананы и плантаны',
          'product.mass': 25_000,
          'product.tIn': 16,
        },
        storage: 'pallets',
      },
      {
        name: 'Экспедиция',
        at: [0, 24],
        size: [84, 12, 6],
        fields: { purpose: 'dispatch', 'product.mass': 95_000, 'internal.people': 12, 'door.width': 2.75 },
      },
    ],
  },
  'Заморозка ягод': {
    customer: 'КФХ Орлов',
    city: 'Смоленск',
    type: 'outdoor',
    rooms: [
      {
        at: [0, 0],
        size: [6, 4, 3],
        fields: {
          product: 'Клубника',
          purpose: 'blastFreeze',
          'product.mass': 1500,
          'product.storedMass': 1500,
          'product.tIn': 12,
          'product.processHours': 6,
        },
      },
    ],
  },
  'Камеры в бывшем цехе': {
    customer: 'ООО «Завод „Маяк“»',
    city: 'Тула',
    kind: 'reconstruction',
    rooms: [
      {
        at: [1, 1],
        size: [9, 6, 4],
        fields: { purpose: 'chilled', product: 'Колбаса вареная', 'product.mass': 2500 },
        storage: 'racks',
      },
      {
        at: [10, 1],
        size: [6, 6, 4],
        fields: { purpose: 'frozen', product: 'Пельмени', 'product.mass': 1800 },
        storage: 'racks',
      },
      {
        at: [1, 9],
        size: [9, 7, 3.5],
        fields: {
          purpose: 'produce',
          product: 'Капуста белокочанная',
          'product.mass': 2000,
          'product.tIn': 12,
        },
        storage: 'bins',
      },
    ],
  },
  'Молочный завод': {
    customer: 'ООО «Луговое»',
    city: 'Киров',
    rooms: [
      {
        name: 'Сырьё',
        at: [0, 0],
        size: [6, 6, 4],
        fields: { purpose: 'chilled', product: 'Молоко', 'product.mass': 12_000, 'product.tIn': 8 },
      },
      {
        name: 'Готовая продукция',
        at: [6, 0],
        size: [15, 9, 5],
        fields: { purpose: 'chilled', product: 'Сметана (40%)', 'product.mass': 9000, 'product.tIn': 12 },
        storage: 'racks',
      },
      {
        name: 'Масло',
        at: [21, 0],
        size: [6, 9, 5],
        fields: { purpose: 'frozen', product: 'Масло сливочное', 'product.mass': 1500, 'product.tIn': -5 },
        storage: 'pallets',
      },
      {
        name: 'Погрузка',
        at: [6, 9],
        size: [21, 6, 5],
        fields: { purpose: 'dispatch', 'product.mass': 10_500 },
      },
    ],
  },
  'Сыроварня на ферме': {
    customer: 'Фермер Гаврилов',
    city: 'Кострома',
    type: 'outdoor',
    rooms: [
      {
        name: 'Камера созревания',
        at: [0, 0],
        size: [5, 3.2, 2.7],
        fields: {
          purpose: 'chilled',
          product: 'Сыры',
          'room.tRoom': 12,
          'room.rhRoom': 90,
          'product.mass': 60,
          'product.tIn': 16,
        },
        storage: 'shelves',
      },
    ],
  },
  'Склад стройматериалов': {
    customer: 'ООО «Терем»',
    city: 'Пермь',
    type: 'dry',
    rooms: [
      { name: 'Склад', at: [0, 0], size: [24, 15, 6] },
      { name: 'Контора', at: [24, 0], size: [6, 6, 3], fields: { purpose: 'none' } },
    ],
  },
  'Цветочная база': {
    customer: 'ООО «Букет-Опт»',
    city: 'Самара',
    rooms: [
      {
        name: 'Розы',
        at: [0, 0],
        size: [9, 6, 3.5],
        fields: {
          purpose: 'produce',
          product: 'Салат-латук',
          'room.tRoom': 4,
          'room.rhRoom': 90,
          'product.mass': 800,
          'product.tIn': 10,
          'internal.people': 3,
        },
        storage: 'shelves',
      },
      {
        name: 'Горшечные',
        at: [9, 0],
        size: [9, 6, 3.5],
        fields: { purpose: 'none', 'room.tRoom': 18 },
      },
      {
        name: 'Сборка заказов',
        at: [0, 6],
        size: [18, 6, 3.5],
        fields: { purpose: 'workshop', 'room.tRoom': 12, 'product.mass': 800, 'internal.people': 8 },
      },
    ],
  },
  'Супермаркет «Родник»': {
    customer: 'ООО «Родник-Трейд»',
    city: 'Ярославль',
    kind: 'reconstruction',
    rooms: [
      ...(
        [
          ['Молочная', 3.2, 'Молоко', 'chilled', 900, 350, 8],
          ['Мясная', 2.6, 'Свинина', 'chilled', 500, 120, 6],
          ['Рыба', 2, 'Рыба жирная', 'chilled', 250, 60, 4],
          ['Фрукты', 3, 'Апельсины', 'produce', 1200, 300, 16],
          ['Заморозка', 3.6, 'Пельмени', 'frozen', 1500, 180, -15],
        ] as const
      ).map(
        ([name, length, product, purpose, stored, mass, tIn], i, all): EnteredRoom => ({
          name,
          at: [roundTo(1 + sumOf(all.slice(0, i).map(([, before]) => before)), 0.1), 1],
          size: [length, 2.8, 2.6],
          fields: {
            purpose,
            product,
            'product.storedMass': stored,
            'product.mass': mass,
            'product.tIn': tIn,
            'door.width': 0.9,
            'door.height': 2,
          },
        }),
      ),
    ],
  },
  'Склад мороженого': {
    customer: 'ИП Кузнецов А. А.',
    city: 'Екатеринбург',
    build: true,
    rooms: [
      {
        name: 'Морозильный склад',
        at: [0, 0],
        size: [24, 15, 8],
        fields: {
          purpose: 'frozen',
          product: 'Мороженое',
          'room.tRoom': -25,
          'product.mass': 15_000,
          'product.tIn': -18,
          'internal.forkliftKw': 6,
        },
        storage: 'racks',
      },
      {
        name: 'Доковая зона',
        at: [0, 15],
        size: [24, 6, 5],
        fields: {
          purpose: 'dispatch',
          'room.tRoom': 2,
          'product.mass': 15_000,
          'internal.people': 4,
          'door.width': 2.75,
          'door.height': 3,
        },
      },
    ],
  },
  'Овощебаза № 3': {
    customer: 'МУП «Горовощ»',
    city: 'Пенза',
    kind: 'reconstruction',
    rooms: [
      {
        at: [0.5, 0.5],
        size: [12, 9, 5],
        fields: { product: 'Морковь', 'product.mass': 12_000 },
        storage: 'bins',
      },
      {
        at: [12.5, 0.5],
        size: [12, 9, 5],
        fields: { product: 'Свёкла', 'product.mass': 12_000 },
        storage: 'bins',
      },
      {
        at: [0.5, 13.5],
        size: [24, 8, 5],
        fields: { product: 'Капуста белокочанная', 'product.mass': 15_000, 'product.tIn': 14 },
        storage: 'bins',
      },
      { kind: 'corridor', at: [0.5, 9.5], size: [24, 4, 5] },
    ],
  },
};

/** The objects by the names of their projects. */
export function enteredObjects(): Record<string, ProjectState> {
  // The projects are entered anew at each call. One object with a rejected edit makes the whole
  // call throw, so no caller gets a part of the table.
  return Object.fromEntries(Object.entries(OBJECTS).map(([name, object]) => [name, entered(name, object)]));
}

/**
 * Goes the way of the engineer: the form gives a blank project, one batch of edits draws and fills
 * the rooms, the storage is set for the rooms that name one, and the chambers are put back into
 * the blank project.
 */
function entered(name: string, object: EnteredObject): ProjectState {
  const { customer, city, type = 'warehouse', kind = 'new', build, rooms } = object;
  // Used twice: the edits start from it, and the result takes from it everything except what is
  // replaced at the end.
  const blank = projectFromWizard({ name, customer, city, kind, type });
  // The index that flatMap passes along reaches opsOf, which derives the number of the chamber
  // from it. All rooms go in one batch, in the order of the list, because the edits of a room name
  // a chamber that must have been added before them.
  const { state, errors } = applyEdits(blank, rooms.flatMap(opsOf));
  // An edit that is refused must not pass unnoticed, or the object would be looked at with a value
  // that nobody entered. All messages are joined under the name of the project, so one run shows
  // every refused edit of that object.
  if (errors.length > 0) throw new Error(`${name}: ${errors.map(({ error }) => error).join('\n')}`);
  // Storage comes after the whole batch, when the product, purpose and size of the room are
  // already entered. The chamber is found by its position, which holds only while the chambers
  // stand in the order of the rooms. It is looked up in the list as it is after the previous step,
  // not in the one the edits gave, because the comparison is by identity and a step may hand on
  // new objects. In the dairy plant the first and last rooms name no storage, so their steps
  // return the list untouched; the second gets racks and the third pallets.
  const chambers = rooms.reduce(
    (all, { storage }, i) =>
      storage
        ? editInputs(
            all,
            (room) => room === all[i],
            (input) => setStackKind(input, storage),
          )
        : all,
    state.chambers,
  );
  // Only the chambers are taken from the edited state; the rest is that of the blank project, so
  // an edit of anything outside the rooms would not reach the result. The active room is the first
  // one. Construction is switched on only if the object asks for it and the blank project has such
  // settings; otherwise the spread adds nothing and the settings of the blank project stay as they
  // are.
  return {
    ...blank,
    chambers,
    activeId: chambers[0]!.id,
    cost: newProjectCost(),
    ...(build && blank.build && { build: { ...blank.build, enabled: true } }),
  };
}

/** The edits that enter a room. The first room is there from the start; the others are drawn beside it. */
function opsOf({ name, kind = 'chamber', at: [x, y], size, fields = {} }: EnteredRoom, i: number): EditOp[] {
  const [length, width, height] = size;
  // Chambers are addressed by numbers counted from one, as text: index 0 is "1". This is not the
  // id, which for an added room has an "r" in front, so the room with index 5 has the id "r6" and
  // is addressed as "6".
  const chamber = String(i + 1);
  // Shared by both ways of making a room. The height is missing on purpose of the shape of these
  // edits: it follows as a field.
  const place = { x, y, length, width };
  // The order matters: the room must exist before its height, name and fields can be set, and the
  // fields keep the order in which the table lists them. In the meat plant the first room becomes
  // a placing of chamber "1" at 12 and 0, 12 by 9 m, then a height of 5, a new name and four
  // fields. Its corridor, the sixth entry, is added as "r6" at 0 and 9, 30 by 4 m, and gets only a
  // height of 4: it has no name, so no renaming is sent, and no fields.
  return [
    i === 0 ? { op: 'place_room', chamber, ...place } : { op: 'add_room', id: `r${chamber}`, kind, ...place },
    { field: 'room.height', value: height, chamber },
    ...(name ? [{ op: 'rename_chamber', value: name, chamber }] : []),
    ...Object.entries(fields).map(([field, value]) => ({ field, value, chamber })),
  ];
}
