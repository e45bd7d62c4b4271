import { designCanopy } from '../../../core/construction/canopy/canopy.ts';
import { kpView3dLook } from '../../../core/proposal/view3d.ts';
import type { BuildSettings, KpView3d, WorkingChamber } from '../../../core/records.ts';
import { objectScene } from '../../../core/scene/objectScene.ts';
import { besideCanopyElements } from '../../../core/scene/warehouseModel.ts';
import { CanopyModelView } from '../CanopyModelView.tsx';
import { WarehouseModelView } from '../WarehouseModelView.tsx';
import { SceneImage, type SceneImageProps } from './SceneImage.tsx';
import { sceneBounds } from './sceneBounds.ts';

export interface ObjectImageProps extends Pick<SceneImageProps, 'alt' | 'width' | 'height'> {
  chambers: readonly WorkingChamber[];
  build: BuildSettings | undefined;
  /** How the engineer shows the object to his customer. */
  view3d: KpView3d | undefined;
}

/** The whole object as the first sheet of the proposal shows it; drawn as vectors where there is no WebGL. */
export function ObjectImage({ chambers, build, view3d, ...image }: ObjectImageProps) {
  const scene = objectScene(chambers, build);
  const { content } = sceneBounds(scene); // in the directions of the canopy, where there is one
  const fallback =
    build && scene.canopy ? (
      <CanopyModelView
        canopy={designCanopy(chambers, build)}
        build={build}
        extra={besideCanopyElements(chambers)}
        frame={content}
        still
      />
    ) : (
      <WarehouseModelView chambers={chambers} frame={content} still />
    );
  return (
    <SceneImage {...image} scene={scene} look={kpView3dLook(view3d, scene.canopy)} fallback={fallback} />
  );
}
