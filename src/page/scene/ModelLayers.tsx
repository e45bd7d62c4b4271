/*
 * Lists the layers found in a model as a menu of checkboxes, with the total mass of each. The
 * layers are gathered anew when `model` changes and come in the order of `LAYER_ORDER`. Which of
 * them are hidden is not kept here: a tick hands a new set to `onHidden`, and the boxes change
 * once the caller passes that set back as `hidden`.
 */
import { Menu } from '@base-ui/react/menu';
import { useMemo } from 'react';
import type { ModelElement, ModelLayer } from '../../core/plan/modelElement.ts';
import { fixed } from '../../core/text/numbers.ts';
import buttonStyles from '../kit/Button.module.css';
import { classes } from '../kit/classes.ts';
import { Icon } from '../kit/Icon.tsx';
import popup from '../kit/popup.module.css';
import styles from './Model3dView.module.css';
import { LAYER_ORDER, MODEL_LAYERS } from './modelLooks.ts';

export interface ModelLayersProps {
  model: readonly ModelElement[];
  titles: Partial<Record<ModelLayer, string>>;
  hidden: ReadonlySet<ModelLayer>;
  onHidden: (hidden: ReadonlySet<ModelLayer>) => void;
}

/** The layers that the model holds, each with its mass and a box to hide it. */
export function ModelLayers({ model, titles, hidden, onHidden }: ModelLayersProps) {
  const layers = useMemo(() => layersOf(model), [model]);
  if (layers.length === 0) return null;
  // `hidden` may name layers that this model lacks, so its size could overstate the number on the
  // button.
  const count = layers.filter(({ id }) => hidden.has(id)).length;
  return (
    <Menu.Root modal={false}>
      <Menu.Trigger className={classes(buttonStyles.button, buttonStyles.quiet)}>
        <Icon name="layers" />
        Слои{count > 0 && ` · скрыто ${count}`}
        <Icon name="down" size={12} />
      </Menu.Trigger>
      <Menu.Portal>
        <Menu.Positioner className={popup.positioner} align="end" sideOffset={4}>
          <Menu.Popup className={popup.popup}>
            {layers.map(({ id, kg }) => (
              <Menu.CheckboxItem
                key={id}
                className={popup.item}
                checked={!hidden.has(id)}
                onCheckedChange={(shown) => {
                  // The layer is taken out first and added again when unticked: the caller's set
                  // stays as it was, and hidden layers outside this menu stay hidden.
                  const others = [...hidden].filter((one) => one !== id);
                  onHidden(new Set(shown ? others : [...others, id]));
                }}
              >
                <Menu.CheckboxItemIndicator className={styles.tick} keepMounted>
                  <Icon name="check" size={14} />
                </Menu.CheckboxItemIndicator>
                <span className={styles.swatch} style={{ background: MODEL_LAYERS[id].colour }} />
                <span className={styles.layer}>
                  {titles[id] ?? MODEL_LAYERS[id].title}
                  {kg > 0 && ` · ${fixed(kg / 1000, 2)} т`}
                </span>
              </Menu.CheckboxItem>
            ))}
          </Menu.Popup>
        </Menu.Positioner>
      </Menu.Portal>
    </Menu.Root>
  );
}

function layersOf(model: readonly ModelElement[]): { id: ModelLayer; kg: number }[] {
  const masses = new Map<ModelLayer, number>();
  // A missing mass counts as 0 but still enters its layer: masses of 1200, none and 300 give 1500
  // kg, or 1.5 t in the menu.
  for (const { layer, mass = 0 } of model) masses.set(layer, (masses.get(layer) ?? 0) + mass);
  // The filter leaves just the ids that have an entry, which the `!` relies on.
  return LAYER_ORDER.filter((id) => masses.has(id)).map((id) => ({ id, kg: masses.get(id)! }));
}
