import { useState } from 'react';
import { plural } from '../../core/text/words.ts';
import { LinkButton } from '../kit/Button.tsx';
import styles from './WarningList.module.css';

/** More warnings would cover the fields that mend them. */
const SHOWN = 3;

/** What is wrong with the fields above: always in sight at the foot of the panel, where it moves none of them. */
export function WarningList(props: { warnings: readonly string[] }) {
  const [all, setAll] = useState(false);
  // Two doors may have the same fault.
  const warnings = [...new Set(props.warnings)];
  if (warnings.length === 0) return null;
  const hidden = warnings.length - SHOWN;
  const foldable = hidden > 1;
  return (
    <ul className={styles.warnings} aria-label="Замечания" data-foot>
      {warnings.slice(0, all || !foldable ? undefined : SHOWN).map((text) => (
        <li key={text}>
          <span className={styles.mark}>⚠</span>
          {text}
        </li>
      ))}
      {foldable && (
        <li>
          <span className={styles.mark} />
          <LinkButton aria-expanded={all} onClick={() => setAll(!all)}>
            {all
              ? 'Свернуть'
              : `Ещё ${hidden} ${plural(hidden, 'предупреждение', 'предупреждения', 'предупреждений')}`}
          </LinkButton>
        </li>
      )}
    </ul>
  );
}
