/*
 * Lists the drafts of closed windows as cards, to go on with or to remove. The list is read when
 * the component appears, again shortly after the user comes back, and after each removal.
 */
import { useCallback, useEffect, useState } from 'react';
import { projectDigest } from '../../core/project/digest.ts';
import { ask } from '../kit/ask.tsx';
import { onComeBack } from '../kit/comeBack.ts';
import { dropLeftWork, leftWork } from '../project/leftWork.ts';
import type { LeftDraft } from '../project/projectDraft.ts';
import { DraftCard } from './DraftCard.tsx';

/** A tab that was closed a moment ago still has its draft for itself. */
const CLOSING_MS = 500;

/** What closed windows have left, ready to be gone on with. */
export function LeftDrafts({ onOpen }: { onOpen: (place: number) => void }) {
  const [drafts, setDrafts] = useState<readonly LeftDraft[]>([]);
  // Kept the same between renders, since the effect below depends on it and would otherwise
  // subscribe anew each time.
  const look = useCallback(() => void leftWork().then(setDrafts), []);
  useEffect(() => {
    look();
    let timer: ReturnType<typeof setTimeout> | undefined;
    // Each return starts the wait again, so several in quick succession lead to one reading, 500
    // ms after the last.
    const stopLooking = onComeBack(() => {
      clearTimeout(timer);
      timer = setTimeout(look, CLOSING_MS);
    });
    // The timer has to go too, or it would still read the drafts after the list has left the
    // screen.
    return () => {
      clearTimeout(timer);
      stopLooking();
    };
  }, [look]);

  const remove = async ({ place, project }: LeftDraft) => {
    const question = `Удалить черновик «${project.meta.name}»?\n\nПравки, которых нет в папке проектов, пропадут.`;
    if (!(await ask(question, { ok: 'Удалить', danger: true }))) return;
    // Awaited before the list is read again, which could otherwise still contain the removed
    // draft.
    await dropLeftWork(place);
    look();
  };

  return drafts.map((draft) => (
    <DraftCard
      key={draft.place}
      name={draft.project.meta.name}
      digest={projectDigest(draft.project, 0)}
      about={
        draft.link
          ? 'Правки из закрытого окна — в файл проекта они ещё не попали.'
          : 'Черновик из закрытого окна — ещё не сохранён в папку проектов.'
      }
      onContinue={() => onOpen(draft.place)}
      onRemove={() => remove(draft)}
    />
  ));
}
