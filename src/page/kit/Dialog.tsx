import { Dialog as Base } from '@base-ui/react/dialog';
import { type ReactNode, type RefObject, useRef } from 'react';
import { IconButton } from './Button.tsx';
import { classes } from './classes.ts';
import styles from './Dialog.module.css';

export interface DialogProps {
  title: string;
  /** Called on Escape, on the cross and on a press on the backdrop. The dialog is open while it is drawn. */
  onClose: () => void;
  /** Buttons at the foot, the main one last. */
  footer?: ReactNode;
  /** CSS length; the dialog never grows over the window. */
  width?: string | undefined;
  /** Takes the focus first; else the first field or button does. */
  initialFocus?: RefObject<HTMLElement | null> | undefined;
  className?: string | undefined;
  children: ReactNode;
}

export function Dialog(props: DialogProps) {
  const { title, onClose, footer, width = '480px', initialFocus, className, children } = props;
  const body = useRef<HTMLDivElement>(null);
  const firstControl = () => body.current?.querySelector<HTMLElement>(CONTROLS);
  return (
    <Base.Root open onOpenChange={(open) => open || onClose()} disablePointerDismissal>
      <Base.Portal>
        <Base.Backdrop className={styles.backdrop} />
        <Base.Viewport
          className={styles.viewport}
          // On the press, not on the click: a selection that ends outside must not close the dialog.
          onMouseDown={(event) => event.target === event.currentTarget && onClose()}
        >
          <Base.Popup
            className={classes(styles.popup, className)}
            style={{ width }}
            initialFocus={initialFocus ?? firstControl}
          >
            <header className={styles.header}>
              <Base.Title className={styles.title}>{title}</Base.Title>
              <IconButton icon="x" title="Закрыть" onClick={onClose} />
            </header>
            <div ref={body} className={styles.body}>
              {children}
            </div>
            {footer && <footer className={styles.footer}>{footer}</footer>}
          </Base.Popup>
        </Base.Viewport>
      </Base.Portal>
    </Base.Root>
  );
}

const CONTROLS = ':is(input, select, textarea, button, a[href]):not(:disabled)';
