import { useEffect, useRef, useState } from 'react';
import type { Remark } from '../../core/remark.ts';
import { plural } from '../../core/text/words.ts';
import { LinkButton } from '../kit/Button.tsx';
import styles from './WarningList.module.css';

/** More warnings would cover the fields that mend them. */
const SHOWN = 3;

/** What is wrong with the fields above: always in sight at the foot of the panel, where it moves none of them. */
export function WarningList({ remarks }: { remarks: readonly Remark[] }) {
  const [all, setAll] = useState(false);
  // Two doors may have the same fault.
  const warnings = [...new Set(remarks.map(({ text }) => text))];
  const hidden = warnings.length - SHOWN;
  const isLong = hidden > 1;
  const { list, isCut } = useIsCut(warnings.join());
  if (warnings.length === 0) return null;
  const more = isLong
    ? `Ещё ${hidden} ${plural(hidden, 'предупреждение', 'предупреждения', 'предупреждений')}`
    : 'Показать целиком';
  return (
    <div className={styles.warnings} data-open={all || undefined} data-foot>
      <ul ref={list} aria-label="Замечания">
        {warnings.slice(0, all || !isLong ? undefined : SHOWN).map((text) => (
          <li key={text}>
            <span className={styles.mark}>⚠</span>
            {text}
          </li>
        ))}
      </ul>
      {(all || isLong || isCut) && (
        <LinkButton className={styles.more} aria-expanded={all} onClick={() => setAll(!all)}>
          {all ? 'Свернуть' : more}
        </LinkButton>
      )}
    </div>
  );
}

/** Whether a list has more lines than it has room for, which changes with its texts and with the panel. */
function useIsCut(texts: string) {
  const list = useRef<HTMLUListElement>(null);
  const [isCut, setCut] = useState(false);
  useEffect(() => {
    const { current } = list;
    if (!current) return;
    const resized = new ResizeObserver(() => setCut(current.scrollHeight > current.clientHeight));
    resized.observe(current);
    return () => resized.disconnect();
  }, [texts]); // other texts may need more lines than a list of the same size has
  return { list, isCut };
}
