import { Dialog as Base } from '@base-ui/react/dialog';
import { type ReactNode, type RefObject, useRef } from 'react';
import { IconButton } from './Button.tsx';
import { classes } from './classes.ts';
import styles from './Dialog.module.css';

export interface DialogFrameProps {
  /** Called on Escape and on a press on the backdrop. The dialog is open while it is drawn. */
  onClose: () => void;
  /** CSS length; the dialog never grows over the window. */
  width?: string | undefined;
  /** The element that takes the focus first. */
  initialFocus?: RefObject<HTMLElement | null> | (() => HTMLElement | null | undefined) | undefined;
  /** Whether what had the focus before gets it back. By default it does. */
  givesFocusBack?: (() => boolean) | undefined;
  className?: string | undefined;
  /** What a screen reader calls the dialog, if not by its title. */
  name?: string | undefined;
  /** Holds a `DialogTitle`, which names the dialog. */
  children: ReactNode;
}

/** A dialog that arranges its inside by itself. */
export function DialogFrame(props: DialogFrameProps) {
  const { onClose, width, initialFocus, givesFocusBack, className, name, children } = props;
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
            initialFocus={initialFocus}
            finalFocus={givesFocusBack}
            {...(name && { 'aria-label': name, 'aria-labelledby': undefined })}
          >
            {children}
          </Base.Popup>
        </Base.Viewport>
      </Base.Portal>
    </Base.Root>
  );
}

export function DialogTitle({ children }: { children: ReactNode }) {
  return <Base.Title className={styles.title}>{children}</Base.Title>;
}

export interface DialogProps extends DialogFrameProps {
  title: string;
  /** Buttons at the foot, the main one last. */
  footer?: ReactNode;
}

/** A dialog with its title and a cross at the top; without `initialFocus` its first control gets the focus. */
export function Dialog(props: DialogProps) {
  const { title, footer, width = '480px', initialFocus, children, ...frame } = props;
  const body = useRef<HTMLDivElement>(null);
  const firstControl = () => body.current?.querySelector<HTMLElement>(CONTROLS);
  return (
    <DialogFrame {...frame} width={width} initialFocus={initialFocus ?? firstControl}>
      <header className={styles.header}>
        <DialogTitle>{title}</DialogTitle>
        <IconButton icon="x" title="Закрыть" onClick={frame.onClose} />
      </header>
      <div ref={body} className={styles.body}>
        {children}
      </div>
      {footer && <footer className={styles.footer}>{footer}</footer>}
    </DialogFrame>
  );
}

const CONTROLS = ':is(input, select, textarea, button, a[href]):not(:disabled)';
