import { useState } from 'react';
import { balanceOf } from '../../../core/project/derived.ts';
import { WARNING_SCREEN } from '../../../core/project/workspace.ts';
import { plural } from '../../../core/text/words.ts';
import { LinkButton } from '../../kit/Button.tsx';
import type { EditorProps } from '../editor.ts';
import styles from './StepBody.module.css';

/** More of them would push the fields out of sight that mend them. */
const SHOWN = 3;

/** What the heat balance finds wrong in the open step. */
export function StepWarnings({ editor }: EditorProps) {
  const { project, room, screen } = editor;
  const [all, setAll] = useState(false);
  const ofStep = balanceOf(project, room.id).warnings.filter(({ area }) => WARNING_SCREEN[area] === screen);
  // Two doors may have the same fault.
  const warnings = [...new Set(ofStep.map(({ text }) => text))];
  if (warnings.length === 0) return null;
  const hidden = warnings.length - SHOWN;
  const foldable = hidden > 1;
  return (
    <ul className={styles.warnings} aria-label="Замечания">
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
