import type { ReactNode } from 'react';
import { Field, type FieldFrameProps } from '../../kit/fields/Field.tsx';
import styles from './ShownValue.module.css';

/** What the program worked out, in the place of a field. */
export function ShownValue({
  action,
  children,
  ...frame
}: FieldFrameProps & {
  /** Leads to where it can be changed. */
  action?: ReactNode;
  children: ReactNode;
}) {
  return (
    <Field {...frame}>
      {({ id }) => (
        <span className={styles.value}>
          <output id={id}>{children}</output>
          {frame.unit && <span className={styles.unit}>{frame.unit}</span>}
          {action}
        </span>
      )}
    </Field>
  );
}
