// The views as markup, as a printed sheet or a test without a page has them.
import { renderToStaticMarkup } from 'react-dom/server';
import { expect, it } from 'vitest';
import { room } from '../../../tools/objects/testRooms.ts';
import { workingChambers } from '../../core/placement/coolerLoads.ts';
import { syncLinks } from '../../core/plan/links.ts';
import type { ModelSpan } from '../../core/plan/modelElement.ts';
import { roomsAround } from '../../core/scene/roomModel.ts';
import { Model3dView } from './Model3dView.tsx';
import type { ModelAxis } from './ModelAxes.tsx';
import { Room3dLegend } from './Room3dLegend.tsx';
import { Room3dSvg } from './Room3dSvg.tsx';
import { WarehouseModelView } from './WarehouseModelView.tsx';

/**
 * The second room starts at x = 12, where the first one ends, and the third at y = 6, its other
 * edge, so both stand against the first. Only the first sets its temperature; the 2 °C expected
 * below for the others is not set here.
 */
const chambers = workingChambers(
  syncLinks([
    room('Камера 1', [0, 0], [12, 6, 4], { tRoom: -18 }),
    room('Соседняя', [12, 0], [6, 6, 4]),
    room('Старый цех', [0, 6], [12, 6, 5], { existingRoom: true }),
  ]),
  undefined,
);
/**
 * Takes the text that directly follows an opening tag, in the order of the markup. A text element
 * that begins with a nested element gives an empty string, which the filter drops.
 */
const textsOf = (markup: string) =>
  [...markup.matchAll(/<text[^>]*>([^<]*)</g)].map(([, text]) => text).filter(Boolean);

it('is only a picture on a printed sheet', () => {
  const still = renderToStaticMarkup(<WarehouseModelView chambers={chambers} still />);
  expect(still).toMatch(/<svg[^>]*aria-label="Объёмная модель склада с агрегатами"/);
  expect(still).not.toContain('button');
  // Without `still` the same model does show the name of a view, so the check above cannot pass
  // merely because nothing was drawn.
  expect(renderToStaticMarkup(<WarehouseModelView chambers={chambers} />)).toContain('Аксонометрия');
});

it('names the nearest of the axes that stand behind each other', () => {
  const bubbles = ['1', '2', '3'].map((t, i): ModelAxis => ({ t, p: [6 * i, 0, 0] }));
  const box: ModelSpan = { min: [0, 0, 0], max: [12, 6, 4] };
  const namesFrom = (yaw: number) =>
    textsOf(
      renderToStaticMarkup(
        <Model3dView model={[]} box={box} bubbles={bubbles} label="" initial={{ yaw, pitch: 0.1 }} still />,
      ),
    );
  // The axes stand at x = 0, 6 and 12. Seen from yaw 0 they lie side by side and keep their names;
  // at 90 and -90 the view runs along x, they fall on one spot, and the end nearer to the viewer
  // wins: '1' at x = 0, then '3' at x = 12.
  expect(namesFrom(0)).toEqual(['1', '2', '3']);
  expect(namesFrom(90)).toEqual(['1']);
  expect(namesFrom(-90)).toEqual(['3']);
});

it('names a room, what stands around it and the sides of the world', () => {
  const neighbors = roomsAround(chambers, 'Камера 1');
  const { input } = chambers[0]!;
  const view = { input, neighbors, chamberId: 'Камера 1', chamberName: 'Камера 1', onSelect: () => {} };
  const texts = textsOf(renderToStaticMarkup(<Room3dSvg {...view} />));
  // Holds the order of drawing as well: the compass comes before all other texts, as north, east,
  // south and west.
  expect(texts.slice(0, 4)).toEqual(['С', 'В', 'Ю', 'З']);
  // Order does not matter here, but presence does: a neighbour's name is left out when it finds no
  // free place, so both must find one.
  expect(texts).toEqual(
    expect.arrayContaining(['−18 °C', 'Соседняя', '2 °C', 'Старый цех', '2 °C · существующее']),
  );
  const legend = renderToStaticMarkup(<Room3dLegend input={input} neighbors={neighbors} />);
  expect(legend).toContain('Существующее помещение (не в поставке)');
  expect(legend).not.toContain('Стена существующего здания');
});
