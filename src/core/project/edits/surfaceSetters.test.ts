import { expect, it } from 'vitest';
import type { ChamberInput, Surface, SurfaceId } from '../../records.ts';
import { outdoorInput } from '../../room/defaultInput.ts';
import { SURFACE_IDS } from '../../room/surfaces.ts';
import {
  editDoor,
  setAdjacency,
  setBeyondT,
  setExistingWall,
  setInsulationMaterial,
  setInsulationMm,
  setManualBeyond,
  setRoofKind,
  setWallBase,
  setWallBaseMm,
  setWallBearing,
} from './surfaceSetters.ts';

const at = (id: SurfaceId) => SURFACE_IDS.indexOf(id);
const layersOf = ({ layers }: Surface) =>
  layers.map(({ material, thicknessMm }) => `${material} ${thicknessMm}`);

/** A room in the open under air of `tOutside` °C, with something else about its wall B. */
function input(tOutside = 30, wallB: Partial<Surface> = {}): ChamberInput {
  const room = outdoorInput();
  room.climate.tOutside = tOutside;
  Object.assign(room.surfaces[1]!, wallB);
  return room;
}
const brick = { material: 'Кирпич силикатный', lambda: 0.87, thicknessMm: 250 };
const pir = { material: 'PIR плита', lambda: 0.025, thicknessMm: 80 };

it.each([
  [30, 25],
  [20, 20],
])('puts an existing building at the most at 25 °C behind a wall: %d → %d', (tOutside, beyond) => {
  const room = input(tOutside);
  setExistingWall(room, 'wallB', true);
  expect(room.surfaces[1]).toMatchObject({
    noPanels: true,
    adjacency: 'corridor',
    adjacentName: 'Существующее здание',
    tOutside: beyond,
  });
});

it('gives the panels of the other walls back', () => {
  const room = input(30, { noPanels: true, bearing: false, layers: [brick] });
  room.surfaces[0]!.layers = [{ material: 'Сэндвич-панель минвата', lambda: 0.048, thicknessMm: 150 }];
  setExistingWall(room, 'wallB', false);
  expect(layersOf(room.surfaces[1]!)).toEqual(['Сэндвич-панель минвата 150']);
  expect(room.surfaces[1]!.layers[0]).not.toBe(room.surfaces[0]!.layers[0]);
  expect(room.surfaces[1]).not.toHaveProperty('bearing');
});

it('lets the roof frame rest on existing walls only', () => {
  const room = input();
  setWallBearing(room, 'wallB', false);
  expect(room.surfaces[1]).not.toHaveProperty('bearing');
  setExistingWall(room, 'wallB', true);
  setWallBearing(room, 'wallB', false);
  expect(room.surfaces[1]!.bearing).toBe(false);
  setWallBearing(room, 'wallB', true);
  expect(room.surfaces[1]).not.toHaveProperty('bearing');
});

it.each([
  // A room's own wall: the base goes under the panel.
  { wall: {}, name: 'Железобетон', mm: undefined, layers: ['Железобетон 200', 'Сэндвич-панель PIR 100'] },
  { wall: {}, name: 'Железобетон', mm: 90, layers: ['Железобетон 90', 'Сэндвич-панель PIR 100'] },
  { wall: { layers: [brick, pir] }, name: '', mm: undefined, layers: ['PIR плита 80'] },
  // 250 mm is usual for concrete, too; no aerated block is 120 mm thick.
  {
    wall: { layers: [brick, pir] },
    name: 'Бетон тяжёлый',
    mm: undefined,
    layers: ['Бетон тяжёлый 250', 'PIR плита 80'],
  },
  {
    wall: { noPanels: true, layers: [{ ...brick, thicknessMm: 120 }] },
    name: 'Газобетон D500',
    mm: undefined,
    layers: ['Газобетон D500 300'],
  },
] satisfies { wall: Partial<Surface>; name: string; mm: number | undefined; layers: string[] }[])(
  'sets the base "$name": $layers',
  ({ wall, name, mm, layers }) => {
    const room = input(30, wall);
    setWallBase(room, 1, name, mm);
    expect(layersOf(room.surfaces[1]!)).toEqual(layers);
  },
);

it('adds extra insulation to an existing wall, changes it and takes it away', () => {
  const room = input(30, { noPanels: true, layers: [brick] });
  const layers = () => layersOf(room.surfaces[1]!);
  setInsulationMaterial(room, 1, 'PIR плита');
  expect(layers()).toEqual(['Кирпич силикатный 250', 'PIR плита 50']); // 30 mm is usual, but too little
  setInsulationMm(room, 1, 120);
  setInsulationMaterial(room, 1, 'Пеностекло');
  expect(layers()).toEqual(['Кирпич силикатный 250', 'Пеностекло 120']);
  expect(room.surfaces[1]!.layers[1]!.lambda).toBe(0.05);
  setInsulationMaterial(room, 1, '');
  expect(layers()).toEqual(['Кирпич силикатный 250']);
});

it.each([
  [
    'За этой стеной камера проекта',
    { adjacentChamberId: 'c2' },
    (r: ChamberInput) => setExistingWall(r, 'wallB', true),
  ],
  [
    'У стены существующего здания должна быть конструкция',
    { noPanels: true },
    (r: ChamberInput) => setWallBase(r, 1, ''),
  ],
  ['У этого ограждения нет основы', {}, (r: ChamberInput) => setWallBaseMm(r, 1, 200)],
  ['Без изоляции ограждение камеры не бывает', {}, (r: ChamberInput) => setInsulationMaterial(r, 1, '')],
  [
    'У стены здания нет дополнительного утепления',
    { noPanels: true },
    (r: ChamberInput) => setInsulationMm(r, 1, 50),
  ],
] satisfies [string, Partial<Surface>, (room: ChamberInput) => void][])(
  'refuses before it changes: %s',
  (reason, wall, set) => {
    const room = input(30, wall);
    expect(() => set(room)).toThrow(reason);
    expect(room).toEqual(input(30, wall));
  },
);

it('knows the temperature of what lies beyond', () => {
  const room = input(30);
  const set = (id: SurfaceId, adjacency?: Parameters<typeof setAdjacency>[2]) => {
    setAdjacency(room, at(id), adjacency);
    const { adjacency: beyond, tOutside } = room.surfaces[at(id)]!;
    return [beyond, tOutside];
  };
  expect(set('floor', 'ground')).toEqual(['ground', 16]);
  expect(set('wallB', 'corridor')).toEqual(['corridor', 25]);
  expect(set('wallB')).toEqual([undefined, 25]);
  expect(set('ceiling', 'outdoor')).toEqual(['outdoor', 35]);
});

it('sets a temperature by hand over climate and neighbours, else in the surface itself', () => {
  const room = input(30);
  setBeyondT(room, 1, 40);
  expect(room.surfaces[1]!.manual).toEqual({ adjacency: 'outdoor', tOutside: 40 });
  setAdjacency(room, 0, 'corridor');
  setBeyondT(room, 0, 18);
  expect(room.surfaces[0]).toMatchObject({ tOutside: 18 });
  expect(room.surfaces[0]).not.toHaveProperty('manual');
  // The screen shows a hall there that the stored surface does not know.
  setBeyondT(room, 0, 19, { ...room.surfaces[0]!, byBuilding: true, adjacentName: 'Зал здания' });
  expect(room.surfaces[0]!.manual).toEqual({
    adjacency: 'corridor',
    tOutside: 19,
    adjacentName: 'Зал здания',
  });
});

it('forgets name and temperature when something else lies beyond', () => {
  const manual = { adjacency: 'corridor', tOutside: 12, adjacentName: 'Склад' } as const;
  const room = input(30, { manual });
  const set = (change: Parameters<typeof setManualBeyond>[2]) => {
    setManualBeyond(room, 1, change, room.surfaces[1]!);
    return room.surfaces[1]!.manual;
  };
  expect(set({ adjacency: 'corridor' })).toEqual(manual);
  expect(set({ adjacency: 'outdoor' })).toEqual({ adjacency: 'outdoor', tOutside: 30 });
  expect(set({ adjacentName: 'Двор', tOutside: 33 })).toEqual({
    adjacency: 'outdoor',
    tOutside: 33,
    adjacentName: 'Двор',
  });
  expect(set({ adjacentName: '' })).toEqual({ adjacency: 'outdoor', tOutside: 33 });
  expect(set(undefined)).toBeUndefined();
});

it('puts a room with a roof of its own into the open', () => {
  const room: ChamberInput = { ...input(30), existingBuilding: true };
  setAdjacency(room, at('ceiling'), 'corridor');
  setRoofKind(room, 'shed');
  expect(room.roof).toMatchObject({ kind: 'shed', highM: 5 });
  expect(room.surfaces[at('ceiling')]).toMatchObject({ adjacency: 'outdoor', tOutside: 35 });
  expect(room).not.toHaveProperty('existingBuilding');
  room.roof!.highM = 7;
  setRoofKind(room, 'gable');
  expect(room.roof).toMatchObject({ kind: 'gable', highM: 7 });
  setRoofKind(room, 'flat');
  expect(room).not.toHaveProperty('roof');
});

it('changes a door that is there', () => {
  const room: ChamberInput = { ...input(), moreDoors: [{ ...input().door }] };
  const widen = (index: number) => editDoor(room, index, (door) => Object.assign(door, { width: 3 }));
  widen(1);
  widen(2);
  expect([room.door.width, room.moreDoors!.map(({ width }) => width)]).toEqual([2, [3]]);
  room.noDoors = true;
  widen(0);
  expect(room.door.width).toBe(2);
});
