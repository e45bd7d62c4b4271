/*
 * Checks the numbers and texts that cuttingPicture and wallKey return for rooms made by a shared
 * helper. Surfaces come from panelLayout, and the rooms of the key pass through syncLinks and
 * workingChambers, so the expected values rest on those steps as well. One check renders markup;
 * the others compare plain data.
 */
import { renderToStaticMarkup } from 'react-dom/server';
import { describe, expect, it } from 'vitest';
import { room } from '../../../../tools/objects/testRooms.ts';
import { panelLayout } from '../../../core/construction/panels/panelLayout.ts';
import { workingChambers } from '../../../core/placement/coolerLoads.ts';
import { syncLinks } from '../../../core/plan/links.ts';
import type { ChamberInput, Door, RoofInput } from '../../../core/records.ts';
import { int } from '../../../core/text/numbers.ts';
import { CuttingElevation } from './CuttingElevation.tsx';
import { cuttingPicture } from './cuttingPicture.ts';
import { wallKey } from './wallKey.ts';

/**
 * Serves below as the base of a second door, put into another wall.
 */
const { door } = room('', [0, 0], [1, 1, 1]).input;

/**
 * Size is length, width and height in metres. The first surface whose title begins with the text
 * is taken; a title that matches none gives undefined in spite of the assertion.
 */
function surfaceOf(title: string, size: [number, number, number], changes: Partial<ChamberInput> = {}) {
  const { surfaces } = panelLayout(room('К', [0, 0], size, changes).input);
  return surfaces.find((surface) => surface.title.startsWith(title))!;
}

/**
 * The texts hold non-breaking spaces, such as those around the sign ×. They match \s and become
 * ordinary ones, so that expectations can be typed.
 */
const plain = (text: string) => text.replaceAll(/\s/g, ' ');

describe('a surface cut into panels', () => {
  // In the first row the width limits the scale: 296 / 12 000 gives 98.7 units of height, plus two
  // margins of 2. In the second the height does: 200 / 6 000 gives a width of 100, centred in 300.
  it.each([
    { runMm: 12_000, lengthMm: 4000, width: 296, left: 2, height: 102.7 },
    { runMm: 3000, lengthMm: 6000, width: 100, left: 100, height: 204 },
  ])('is $width units wide at $runMm × $lengthMm', ({ runMm, lengthMm, width, left, height }) => {
    // The pieces stay those of the 12 m wall; only the two sizes that set the scale are replaced.
    const picture = cuttingPicture({ ...surfaceOf('Стена Б', [12, 6, 4]), runMm, lengthMm });
    expect(picture).toMatchObject({ width, height });
    expect(picture.view.x(0)).toBe(left);
  });

  it('tells where the door is cut, and what is sawn', () => {
    const { size, caption } = cuttingPicture(surfaceOf('Стена А', [12, 6, 4]));
    expect(plain(size)).toBe('6 000 × 4 000');
    expect(plain(caption)).toBe('6 панелей, доборная 250 мм, проём 2 000 × 2 500 в 2 000 от левого края');
  });

  // The same ceiling turned by a quarter: in both rows the way follows the 12 m side.
  it.each([
    [12, 6, 'от стены А к стене В'],
    [6, 12, 'от стены Б к стене Г'],
  ])('of a ceiling of %i × %i m tells which way it lies', (length, width, way) => {
    expect(cuttingPicture(surfaceOf('Потолок', [length, width, 4])).caption).toContain(way);
  });

  it('writes lengths on panels that differ in them, and lists those without room for it', () => {
    const roof: RoofInput = { kind: 'shed', highM: 5, lowWall: 'wallB', eaveM: 0.25, vergeM: 0.1 };
    const high = cuttingPicture(surfaceOf('Стена В', [12, 6, 4], { roof }));
    expect(plain(high.size)).toMatch(/ × до /);
    expect(high.caption).toMatch(/целые \(пунктир\), подрезка по скату на месте/);
    // Each size has to be found somewhere. The drawing writes it with String and the caption with
    // int, hence two spellings to look for.
    for (const { piece, lengthMm } of high.elevation.panels) {
      const inDrawing = high.figures.some(({ text }) => plain(text) === `${piece.widthMm} × ${lengthMm}`);
      const inCaption = plain(high.caption).includes(
        `${int(piece.widthMm)} × ${int(lengthMm)}`.replaceAll(/\s/g, ' '),
      );
      expect(inDrawing || inCaption).toBe(true);
    }
  });

  // With panels of 1 150 mm, as (6 000 − 250) / 5 gives for the wall above, 30 m leaves about 11.4
  // units for a panel. One column needs 18.7 + 1 for a figure, two need 8.9 + 1, so two are taken.
  it.each([
    [12, 1],
    [30, 2],
    [60, 4],
  ])('of %i m takes %i columns, so that its figures can be read', (run, columns) => {
    expect(cuttingPicture(surfaceOf('Стена Б', [run, 6, 5]))).toMatchObject({ columns });
  });

  it('names each row of a long slope', () => {
    // The ridge is 4 m above the walls at half of the 40 m, which makes the slope 4 / 20 = 20 %.
    const roof: RoofInput = { kind: 'gable', highM: 8, lowWall: 'wallB', eaveM: 0.25, vergeM: 0.1 };
    const slope = surfaceOf('Кровля', [12, 40, 4], { roof });
    expect(plain(cuttingPicture(slope).caption)).toContain(
      ' в 2 ряда по 10 530 мм с нахлёстом 300 мм, уклон 20,0 %; снизу карниз, сверху конёк',
    );
    expect(renderToStaticMarkup(<CuttingElevation surface={slope} />)).toContain('кровля, скат к стене Б');
  });
});

describe('the key of the walls', () => {
  // The second chamber adjoins the right wall of the first and the corridor lies above both. The
  // last room begins at 100 m, far outside the picture, and must not be listed.
  const object = workingChambers(
    syncLinks([
      room('Камера 1', [0, 0], [12, 6, 4], { moreDoors: [{ ...door, wall: 'wallC' } as Door] }),
      room('Камера 2', [12, 0], [12, 6, 4]),
      room('Коридор', [0, 6], [24, 3, 4], { existingRoom: true }),
      room('Вдали', [100, 0], [6, 6, 4]),
    ]),
    undefined,
  );

  it('shows doors where they are, and neighbours as far as they are seen', () => {
    const { room: box, doors, neighbours, caption } = wallKey(object, 'Камера 1')!;
    // 140 units for 12 m.
    expect(box).toMatchObject({ x: 30, y: 30, w: 140, h: 70 });
    // Middles are compared, so the check does not depend on how thick a door is drawn.
    expect(doors.map(({ x, y, w, h }) => [x + w / 2, y + h / 2])).toEqual([
      [30, 65],
      [170, 65],
    ]);
    expect(neighbours.map(({ id, existing }) => [id, existing])).toEqual([
      ['Камера 2', false],
      ['Коридор', true],
    ]);
    expect(caption).toBe(
      'камера 1, вид сверху: буквы — стены на развёртках; двери в стенах А и В (оранжевым); пунктиром — соседние помещения',
    );
  });

  it('is not drawn for a room that is not there', () => {
    expect(wallKey(object, 'Камера 9')).toBeUndefined();
  });
});
