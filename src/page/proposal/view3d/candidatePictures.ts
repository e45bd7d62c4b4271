import type { PendingAttachment } from '../../assistant/draft.ts';
import type { SceneRenderer } from '../../scene/lit/SceneRenderer.ts';
import type { SceneLook } from '../../scene/lit/sceneFrame.ts';
import type { CandidateView } from './candidateViews.ts';

const WIDTH = 1000;
const QUALITY = 0.82;
const MARK = { at: 34, radius: 24 };

/**
 * Numbered pictures of the views, one a frame: with drawing by software they would stop the page for seconds. Ends
 * without those that are left once the signal aborts.
 */
export async function candidatePictures(
  renderer: SceneRenderer,
  views: readonly CandidateView[],
  labels: SceneLook['labels'],
  { signal, onDrawn }: { signal: AbortSignal; onDrawn: (count: number) => void },
): Promise<PendingAttachment[]> {
  const pictures: PendingAttachment[] = [];
  for (const view of views) {
    await nextFrame();
    if (signal.aborted) break;
    pictures.push(pictureOf(renderer, view, labels));
    onDrawn(pictures.length);
  }
  return pictures;
}

function pictureOf(
  renderer: SceneRenderer,
  { n, cam }: CandidateView,
  labels: SceneLook['labels'],
): PendingAttachment {
  const drawn = renderer.render({ cam, ...(labels && { labels }) });
  const canvas = document.createElement('canvas');
  canvas.width = WIDTH;
  canvas.height = Math.round((drawn.height * WIDTH) / drawn.width);
  const context = canvas.getContext('2d')!;
  context.fillStyle = '#fff';
  context.fillRect(0, 0, canvas.width, canvas.height);
  context.drawImage(renderer.canvas, 0, 0, canvas.width, canvas.height);
  context.fillStyle = '#0b2e45';
  context.beginPath();
  context.arc(MARK.at, MARK.at, MARK.radius, 0, 2 * Math.PI);
  context.fill();
  context.fillStyle = '#fff';
  context.font = '600 26px Arial, sans-serif';
  context.textAlign = 'center';
  context.textBaseline = 'middle';
  context.fillText(String(n), MARK.at, MARK.at + 1);
  const preview = canvas.toDataURL('image/jpeg', QUALITY);
  const data = preview.slice(preview.indexOf(',') + 1);
  return {
    id: `v3d${n - 1}`,
    name: `Ракурс ${n} (az ${cam.az}°, el ${cam.el}°).jpg`,
    type: 'image/jpeg',
    size: Math.round((data.length * 3) / 4),
    data,
    preview,
  };
}

/** Waits for the next frame, also where none is drawn, as in a window that lies under another one. */
function nextFrame(): Promise<void> {
  return new Promise((resolve) => {
    const go = () => setTimeout(resolve);
    requestAnimationFrame(go);
    setTimeout(go, 100);
  });
}
