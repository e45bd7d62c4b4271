import { Tooltip } from '@base-ui/react/tooltip';
import type { RefObject } from 'react';
import { classes } from '../classes.ts';
import styles from '../Tips.module.css';

/**
 * Why a field does not take what was typed: over the page, so that nothing moves under the user's hands, and above the
 * field, since he goes on to the next one below or beside it.
 */
export function Refusal({ at, children }: { at: RefObject<Element | null>; children: string }) {
  return (
    <Tooltip.Root open disableHoverablePopup>
      <Tooltip.Portal>
        <Tooltip.Positioner className={styles.positioner} anchor={at} side="top" align="end" sideOffset={3}>
          <Tooltip.Popup role="alert" className={classes(styles.tip, styles.refusal)}>
            {children}
          </Tooltip.Popup>
        </Tooltip.Positioner>
      </Tooltip.Portal>
    </Tooltip.Root>
  );
}
