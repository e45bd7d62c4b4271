import type { CSSProperties } from 'react';
import type { ModelElement } from '../../core/plan/modelElement.ts';
import { LinkButton } from '../kit/Button.tsx';
import styles from './Model3dView.module.css';

export interface ModelTipProps {
  element: ModelElement;
  /** The pointer in the frame, px; a pinned tip stands in the corner. */
  at: { x: number; y: number } | undefined;
  onClose?: () => void;
}

/** What an element of the model is. */
export function ModelTip({ element: { title, info }, at, onClose }: ModelTipProps) {
  const place = at && ({ '--x': `${at.x}px`, '--y': `${at.y}px` } as CSSProperties);
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: a press on the tip is none on the picture under it
    // biome-ignore lint/a11y/useKeyWithClickEvents: the same
    <div
      className={styles.tip}
      style={place}
      data-pinned={at ? undefined : ''}
      onPointerDown={(event) => event.stopPropagation()}
      onClick={(event) => event.stopPropagation()}
    >
      <b>{title}</b>
      {info && <span>{info}</span>}
      {!at && onClose && <LinkButton onClick={onClose}>закрыть</LinkButton>}
    </div>
  );
}
