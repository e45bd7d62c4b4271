import { type ReactNode, useEffect, useState } from 'react';
import type { SceneDescription } from '../../../core/scene/sceneDescription.ts';
import { classes } from '../../kit/classes.ts';
import type { ImageSize, SceneImageData } from './renderSceneImage.ts';
import styles from './SceneImage.module.css';
import type { SceneLook } from './sceneFrame.ts';
import { knownSceneImage, sceneImage, sceneImageKey, sceneImageSize } from './sceneImages.ts';

export interface SceneImageProps {
  scene: SceneDescription;
  /** Pixels: a low object gets a lower picture. */
  width?: number;
  height?: number;
  look?: SceneLook | undefined;
  alt: string;
  /** Stands in where the picture cannot be drawn, and for one that is late until it comes. */
  fallback: ReactNode;
}

/** No document waits longer for its picture: a busy computer without a graphics card may take minutes. */
const LATE_MS = 20_000;

/** A lit picture of the object. It takes its place at once and is busy until it is drawn. */
export function SceneImage({ scene, width = 1800, height = 1000, look, alt, fallback }: SceneImageProps) {
  const key = sceneImageKey(scene, { width, height }, look);
  const [last, setLast] = useState<{ key: string; image: SceneImageData | undefined }>();
  useEffect(() => {
    let isWanted = true;
    const late = setTimeout(() => setLast({ key, image: undefined }), LATE_MS);
    sceneImage(key, scene, { width, height }, look).then((image) => {
      clearTimeout(late);
      if (isWanted) setLast({ key, image });
    });
    return () => {
      isWanted = false;
      clearTimeout(late);
    };
  }, [key]);

  const image = knownSceneImage(key);
  if (!image && last?.key === key) return fallback;
  const size = image ?? sceneImageSize(key, scene, { width, height }, look);
  if (!size) return fallback;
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

/** An empty image of this size: without a source it would have no proportions. */
function blankOf({ width, height }: ImageSize): string {
  return `data:image/svg+xml,${encodeURIComponent(`<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}"/>`)}`;
}
