import { type ReactNode, useEffect, useState } from 'react';
import type { SceneDescription } from '../../../core/scene/sceneDescription.ts';
import { classes } from '../../kit/classes.ts';
import type { ImageSize, SceneImageData } from './renderSceneImage.ts';
import styles from './SceneImage.module.css';
import { frameScene, type SceneLook } from './sceneFrame.ts';
import { knownSceneImage, sceneImage, sceneImageKey } from './sceneImages.ts';

export interface SceneImageProps {
  scene: SceneDescription;
  /** Pixels: a low object gets a lower picture. */
  width?: number;
  height?: number;
  look?: SceneLook | undefined;
  alt: string;
  /** Stands in where the picture cannot be drawn. */
  fallback: ReactNode;
}

/** A lit picture of the object. It takes its place at once and is busy until it is drawn. */
export function SceneImage({ scene, width = 1800, height = 1000, look, alt, fallback }: SceneImageProps) {
  const key = sceneImageKey(scene, { width, height }, look);
  const [last, setLast] = useState<{ key: string; image: SceneImageData | undefined }>();
  useEffect(() => {
    let isWanted = true;
    sceneImage(key, scene, { width, height }, look).then((image) => {
      if (isWanted) setLast({ key, image });
    });
    return () => {
      isWanted = false;
    };
  }, [key]);

  const image = knownSceneImage(key);
  const size = image ?? sizeBefore(scene, { width, height }, look);
  if (!size || (!image && last?.key === key)) return fallback;
  return (
    <img
      className={classes('kpd-3d-img', styles.image)}
      src={image?.url ?? last?.image?.url ?? blankOf(size)}
      width={size.width}
      height={size.height}
      alt={alt}
      aria-busy={!image}
    />
  );
}

/** Known before it is drawn, so that pages are counted right at once. */
function sizeBefore(
  scene: SceneDescription,
  size: ImageSize,
  look: SceneLook | undefined,
): ImageSize | undefined {
  const frame = frameScene(scene, size, look);
  return frame && { width: size.width, height: frame.height };
}

/** An image without a source would have no proportions. */
function blankOf({ width, height }: ImageSize): string {
  return `data:image/svg+xml,${encodeURIComponent(`<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}"/>`)}`;
}
