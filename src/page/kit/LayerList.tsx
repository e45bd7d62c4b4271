import { useState } from 'react';
import { readText, writeText } from './browserStorage.ts';
import { Switch } from './fields/Switches.tsx';
import styles from './LayerList.module.css';
import { tip } from './tip.ts';
import { documentZoom } from './uiScale.ts';

export interface Layer {
  id: string;
  title: string;
  /** Colour of the layer in the picture. */
  colour: string;
}

export interface LayerListProps {
  layers: readonly Layer[];
  hidden: readonly string[];
  onLayer: (id: string, shown: boolean) => void;
  onReset: () => void;
}

export const LAYERS_OPEN_KEY = 'nivalo-calc:layersOpen';

/** What the picture shows, each layer with its switch. Nothing for a picture without layers. */
export function LayerList({ layers, hidden, onLayer, onReset }: LayerListProps) {
  const [open, setOpen] = useState(wasOpen);
  if (layers.length === 0) return null;
  const count = layers.filter(({ id }) => hidden.includes(id)).length;
  const toggle = () => {
    setOpen(!open);
    writeText(LAYERS_OPEN_KEY, open ? '0' : '1');
  };
  const hiddenText = count > 0 && `скрыто ${count}`;
  return (
    <section className={open ? styles.list : undefined} aria-label="Слои">
      {/* The same button, so that it keeps the focus. */}
      <button
        type="button"
        className={open ? styles.head : styles.strip}
        aria-expanded={open}
        onClick={toggle}
        {...tip(open ? 'Свернуть список слоев' : 'Показать список слоев')}
      >
        Слои {open ? <small>{hiddenText}</small> : hiddenText && `· ${hiddenText}`}
      </button>
      {open &&
        layers.map(({ id, title, colour }) => (
          <Switch
            key={id}
            className={styles.layer}
            label={
              <>
                <span className={styles.swatch} style={{ background: colour }} />
                {title}
              </>
            }
            checked={!hidden.includes(id)}
            onChange={(shown) => onLayer(id, shown)}
          />
        ))}
      {open && (
        <button type="button" className={styles.reset} onClick={onReset}>
          Как по умолчанию для этапа
        </button>
      )}
    </section>
  );
}

/** Until the user has chosen, it is open where the picture can spare the place. */
const ROOMY_WINDOW_PX = 1600;

function wasOpen(): boolean {
  const stored = readText(LAYERS_OPEN_KEY);
  return stored === '' ? window.innerWidth / documentZoom() >= ROOMY_WINDOW_PX : stored !== '0';
}
