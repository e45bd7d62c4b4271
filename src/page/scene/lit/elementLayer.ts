import type { ModelElement } from '../../../core/plan/modelElement.ts';

/** What can be hidden together. */
export type SceneLayer = ModelElement['layer'] | 'doors' | 'building' | 'labels' | 'ground';

/** The layer of an element. Doors and the old building are hidden on their own. */
export function layerOf({ layer, tone, item }: ModelElement): SceneLayer {
  if (layer !== 'chambers') return layer;
  if (tone === 'door' || tone === 'opening') return 'doors';
  return tone === 'existing' && !item ? 'building' : layer;
}
