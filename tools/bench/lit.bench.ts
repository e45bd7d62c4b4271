// The lit picture of the object: what it consists of, its meshes, and what the page computes for one step of turning.
// How fast they are drawn depends on the graphics card; the number of calls to it stands beside the meshes.
import { workingChambers } from '../../src/core/placement/coolerLoads.ts';
import { syncLinks } from '../../src/core/plan/links.ts';
import { warehouseScene } from '../../src/core/scene/warehouseScene.ts';
import { buildScene } from '../../src/page/scene/lit/buildScene.ts';
import { autoCamera } from '../../src/page/scene/lit/sceneCamera.ts';
import { frameScene } from '../../src/page/scene/lit/sceneFrame.ts';
import { SAMPLE_SIZES, sampleRooms } from '../objects/sampleProjects.ts';
import { type BenchRow, timeOf } from './timing.ts';

const VIEW = { width: 1920, height: 1000, fill: true, labelPx: 22 };

export function rows(): BenchRow[] {
  return SAMPLE_SIZES.flatMap((size) => {
    const rooms = workingChambers(syncLinks(sampleRooms(size)), undefined);
    const scene = warehouseScene(rooms);
    const calls = buildScene(scene).root.children.length + scene.labels.length;
    const { az, el } = autoCamera(scene);
    let step = 0;
    const turn = () => {
      step += 1;
      frameScene(scene, VIEW, { cam: { az: az + 3 * step, el } });
    };
    return [
      { what: `rooms: ${size}, the scene`, ms: timeOf(() => warehouseScene([...rooms])) },
      { what: `  its meshes (${calls} calls to draw them)`, ms: timeOf(() => buildScene(scene)) },
      { what: '  one step of turning', ms: timeOf(turn) },
    ];
  });
}
