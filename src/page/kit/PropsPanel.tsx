import { type ReactNode, useEffect, useRef } from 'react';
import { IconButton } from './Button.tsx';
import { Grip } from './Grip.tsx';
import styles from './PropsPanel.module.css';
import { tip } from './tip.ts';
import { useHeldField } from './useHeldField.ts';

export interface PropsPanelProps {
  /** px; without one the panel has its own width. */
  width?: number | undefined;
  onWidth: (width: number) => void;
  onReset: () => void;
  folded: boolean;
  onFold: (folded: boolean) => void;
  head: ReactNode;
  footer?: ReactNode;
  /** A new value scrolls the body to its top. */
  scrollKey?: string | undefined;
  children: ReactNode;
}

/** The panel of properties at the left of the picture. */
export function PropsPanel(props: PropsPanelProps) {
  const { width, onWidth, onReset, folded, onFold, head, footer, scrollKey, children } = props;
  const panel = useRef<HTMLElement>(null);
  if (folded) {
    return (
      <button
        type="button"
        className={styles.folded}
        onClick={() => onFold(false)}
        {...tip('Показать свойства')}
      >
        Свойства
      </button>
    );
  }
  return (
    <aside ref={panel} className={styles.panel} style={width ? { width } : {}} aria-label="Свойства">
      <div className={styles.head}>
        <div className={styles.headContent}>{head}</div>
        <IconButton icon="left" title="Свернуть свойства" onClick={() => onFold(true)} />
      </div>
      <Body scrollKey={scrollKey}>{children}</Body>
      {footer && <div className={styles.footer}>{footer}</div>}
      <Grip
        edge="right"
        label="Ширина свойств"
        title="Потяните, чтобы изменить ширину"
        size={() => panel.current?.offsetWidth ?? width ?? 0}
        min={280}
        max={() => 760}
        onSize={onWidth}
        onReset={onReset}
      />
    </aside>
  );
}

function Body({ scrollKey, children }: Pick<PropsPanelProps, 'scrollKey' | 'children'>) {
  const body = useRef<HTMLDivElement>(null);
  useEffect(() => {
    body.current!.scrollTop = 0;
  }, [scrollKey]);
  useHeldField(body);
  return (
    <div ref={body} className={styles.body}>
      <div>{children}</div>
    </div>
  );
}
